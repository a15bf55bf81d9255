// A peer that vanishes (a pulled cable, a sleeping router) closes nothing, and a socket that waits for it waits for
// hours. This makes the system ask after it, and close the socket when no answer comes.
#pragma once

#include <QAbstractSocket>

#include <chrono>

// A peer that has said nothing for so long, not even that our bytes arrived, is gone. Long enough for a lost packet to
// be sent again several times.
inline constexpr std::chrono::milliseconds kSilenceLimit = std::chrono::seconds(10);

// For a connected socket.
void watchPeer(const QAbstractSocket& socket);
