#include "shell/app/CommandLineSwitches.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// The number after the switch; 0 when anything but digits follows.
int numberAfter(QStringView token, QStringView name) {
  const QStringView rest = token.mid(name.size());
  const bool isNumber = std::ranges::all_of(rest, [](QChar c) { return c >= u'0' && c <= u'9'; });
  return isNumber ? rest.toInt() : 0;
}

struct Rule {
  QStringView name;
  bool isWhole;  // false: the name may stand anywhere in the word
  void (*apply)(CommandLineSwitches&, QStringView token);
  bool isForOneStart = false;
};

// The first row that fits a word applies.
const Rule rules[] = {
    {u"-REP", true, [](auto& s, auto) { s.m_bReplaceUpdate = true; }, true},
    {u"/REP", true, [](auto& s, auto) { s.m_bReplaceUpdate = true; }, true},
    {u"-NOPRECRD", true, [](auto& s, auto) { s.m_bNoPreCreditCheck = true; }},
    {u"/NOPRECRD", true, [](auto& s, auto) { s.m_bNoPreCreditCheck = true; }},
    {u"-ALG", true, [](auto& s, auto) { s.m_bAllowAlgoModify = true; }},
    {u"-SS", true, [](auto& s, auto) { s.m_bFastActionGuard = s.m_bSilentPadErrors = true; }},
    {u"-ODD", true, [](auto& s, auto) { s.m_bOddLotExtended = true; }},
    {u"-U", true, [](auto& s, auto) { s.appliesUpdate = true; }, true},
    {u"-L", true, [](auto& s, auto) { s.m_bLogging = true; }},
    {u"-QT", false,
     [](auto& s, QStringView token) {
       if (const int count = numberAfter(token, u"-QT")) s.m_nMiniQuoteSlots = count;
     }},
    {u"-PORD", false,
     [](auto& s, QStringView token) { s.m_nOrderRetryDelay = std::max(100, numberAfter(token, u"-PORD")); }},
    {u"-UPLOAD", false, [](auto& s, auto) { s.m_bOrderUpload = true; }},
};

}  // namespace

CommandLineSwitches CommandLineSwitches::parse(const QStringList& arguments) {
  CommandLineSwitches switches;
  const QString line = arguments.join(u' ').toUpper();
  switches.forgetsSettings = line.contains(u"CLEAN"_s);
  for (const QString& token : line.split(u' ', Qt::SkipEmptyParts)) {
    const auto rule = std::ranges::find_if(
        rules, [&](const Rule& r) { return r.isWhole ? r.name == token : token.contains(r.name); });
    if (rule == std::end(rules)) continue;
    rule->apply(switches, token);
    if (!rule->isForOneStart) switches.lasting << token;
  }
  return switches;
}
