// A peer that vanishes (a pulled cable, a sleeping router) closes nothing, and a socket that waits for it waits for
// hours. This makes the system ask after it, and close the socket when no answer comes.
#pragma once

#include <QAbstractSocket>

#include <chrono>

// For a connected socket. Slow lines get more than `silence`, by the round trips measured so far.
void watchPeer(const QAbstractSocket& socket, std::chrono::milliseconds silence);
