// Pages of the brokerage, in the system's browser.
#pragma once

#include <QString>

class QUrl;

// The general setting of this name, with the ending of the user's language: "NorlaResearchURL" leads to
// "NorlaResearchURL_TW". Nothing opens when the server has none.
void openSettingPage(const char* setting);
QString settingInUsersLanguage(const char* setting);
// Opens only http and https addresses. If no browser takes one, the user gets it to copy.
void openPage(const QUrl& url);
// Shows the address of a page that could not be opened.
void showAddress(const QUrl& url);
