#pragma once

#include <QTcpServer>

class QTcpSocket;

namespace kovenar::deneme {

// A line to a server on this computer that can go dead in the middle of an answer.
class KesikHat
{
public:
    explicit KesikHat(quint16 hedef);

    quint16 port() const { return dinleyici_.serverPort(); }
    // The next answer breaks off a few bytes into its body.
    void yanitiKes() { kesilecek_ = true; }
    // Every connection that is open now breaks.
    void kopar();
    // While it is down every connection breaks at once; the port stays ours.
    void durdur(bool durdu);
    // The next request to this path breaks off a few bytes into its body.
    void istegiKes(const QString& yol) { kesilecekYol_ = yol.toUtf8(); }

private:
    void bagla(QTcpSocket* arayan);

    QTcpServer dinleyici_;
    quint16 hedef_;
    bool durdu_ = false;
    bool kesilecek_ = false;
    QByteArray kesilecekYol_;
};

} // namespace kovenar::deneme
