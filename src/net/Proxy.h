// The proxy that the user's desktop or environment names for a server.
#pragma once

#include <QNetworkProxy>
#include <QUrl>

#include <functional>

// Asks the system on another thread: it may have to download a script first, which says what goes through a proxy.
// Answers on the thread of `asker`, and not at all once that has gone. Without a proxy, the answer is of type NoProxy.
// A password that the proxy refuses is left out.
void findProxy(const QUrl& server, QObject* asker, std::function<void(const QNetworkProxy&)> answer);
