// True for http and https. The program opens no other addresses, whoever names them: they would read files or start
// programs.
#pragma once

#include <QUrl>

inline bool isWebAddress(const QUrl& address) { return address.scheme() == u"http" || address.scheme() == u"https"; }
