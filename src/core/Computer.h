// Which computer this is, as the trading server knows it, and what its user may do and runs here.
#pragma once

#include <QString>

// "00-1A-2B-3C-4D-5E" of the adapter that leads to other networks; empty when none does.
QString GetMacAddress();
// The adapter's address. Where there is none, an id that is made up once and kept in the settings.
QString GetDeviceId();
QString GetComputerNameText();
QString CreateGuidText();
bool IsUserAdministrator();
bool IsProcessRunning(qint64 id);
