// The settings of the trading server that this program reads, asked for by name after each logon.
#pragma once

#include <QStringList>

const QStringList& usedGeneralSettings();
