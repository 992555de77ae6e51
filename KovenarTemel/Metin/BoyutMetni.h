#pragma once

#include <QString>

namespace kovenar {

// A size for the user's eyes, in steps of 1000: "812 bayt", "48 KB", "1,2 MB", "3,45 GB".
QString boyutMetni(qint64 bayt);

} // namespace kovenar
