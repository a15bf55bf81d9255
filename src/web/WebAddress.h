// The only addresses that the program opens, whoever names them. Others would read files or start programs.
#pragma once

#include <QUrl>

inline bool isWebAddress(const QUrl& address) { return address.scheme() == u"http" || address.scheme() == u"https"; }
