// Pages of the brokerage, in the system's browser.
#pragma once

#include <QString>

class QUrl;

// The general setting of this name, with the ending of the user's language: "NorlaResearchURL" leads to
// "NorlaResearchURL_TW". Nothing opens when the server has none.
void openSettingPage(const char* setting);
QString settingInUsersLanguage(const char* setting);
// Opens http and https only, whoever names the address. Where no browser takes it, the user gets it to copy.
void openPage(const QUrl& url);
// Of a page that could not be opened.
void showAddress(const QUrl& url);
