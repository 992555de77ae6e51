// Compiled once for each library: what most of its files include of others, and of the floors below it.
#pragma once

#include <algorithm>
#include <array>
#include <atomic>
#include <chrono>
#include <cmath>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <ranges>
#include <set>
#include <utility>
#include <variant>
#include <vector>

#include <QCoreApplication>
#include <QDateTime>
#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QHash>
#include <QMap>
#include <QPointer>
#include <QRegularExpression>
#include <QSet>
#include <QStringList>
#include <QTimer>
#include <QUrl>

#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

// A library finds only the headers of what it links.
#if __has_include("KovenarAlan/Json/JSONKayit.h")
#include "KovenarAlan/Json/JSONKayit.h"
#include "KovenarAlan/Json/JSONOkuma.h"
#endif

#ifdef QT_WIDGETS_LIB
#include <QApplication>
#include <QBoxLayout>
#include <QKeyEvent>
#include <QMenu>
#include <QPainter>
#include <QScrollArea>
#include <QTextEdit>
#endif
