// What can be done to a running market from outside, a line each: "price HKG 00700 420.2", "cut trading" …
// "help" tells them all.
#pragma once

#include <QString>

class PracticeMarket;

// "ok", with what was asked for behind it, or a sentence that says what is wrong.
QString runCommand(PracticeMarket& market, const QString& line);
