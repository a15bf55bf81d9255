// Makes the system close a socket whose peer has vanished (a pulled cable, a sleeping router). By itself, an idle
// socket would stay open for hours.
#pragma once

#include <QAbstractSocket>

#include <chrono>

// A peer is given up when nothing has come from it for so long, not even an acknowledgement. Meanwhile a lost packet is
// sent again several times.
inline constexpr std::chrono::milliseconds kSilenceLimit = std::chrono::seconds(10);

// For a connected socket.
void watchPeer(const QAbstractSocket& socket);
