#include "monkey/Mischief.h"

#include "monkey/Dice.h"
#include "practice/MarketThread.h"
#include "practice/control/Commands.h"

namespace {

// "%1" is the account and its type.
constexpr struct {
  int weight;
  const char* command;
} kMischiefs[] = {
    {20, "trade %1 12 30"},
    {6, "price HKG 00700 400"},
    {6, "price HKG 00700 440"},
    {6, "price HKG 00728 39"},
    {6, "price HKG 00728 43"},
    {6, "price USEX ACRN 205"},
    {6, "price USEX ACRN 222"},
    {20, "cut trading"},
    {6, "cut-after 300 sent"},
    {6, "cut-after 200 received"},
    {8, "cut feed"},
    {8, "cut distributor"},
    {4, "answer ORDERS_CREATE drop"},
    {4, "answer ORDERS_CREATE delay 2000"},
    {3, "answer ORDERS_REQUEST_CANCEL drop"},
    {2, "answer SYMBOL_LISTSINGLE drop"},
    {6, "answer SYMBOL_LISTSINGLE delay 800"},
    {6, "answer BALANCESFORNEWORDERS delay 800"},
    {2, "answer ORDERS_LISTBYACCOUNTID instead <ERROR API='ORDERS_LISTBYACCOUNTID' ErrNo='59999' ErrDesc='%s' />"},
    {2, "session closed"},
    {8, "session open"},
    {3, "push all <ANSWER API='PUSH_DAYEND' Zone='ZoneB' />"},
    {2, "end-day"},
    {1, "push all <ANSWER API='PUSH_MON_FORCELOGOFF' />"},
    {1, "push all <ANSWER API='PUSH_MON_KICKOUT' />"},
};

}  // namespace

QString makeMischief(Dice& dice, MarketThread& market, const QString& account) {
  std::vector<const char*> lots;
  for (const auto& [weight, command] : kMischiefs) lots.insert(lots.end(), size_t(weight), command);
  const QString command = QString::fromLatin1(dice.oneOf(lots));
  const QString line = QString(command).replace(QLatin1String("%1"), account);
  const QString answer = market.run([&](PracticeMarket& m) { return runCommand(m, line); });
  if (!answer.startsWith(u"ok")) qFatal("The market does not do \"%s\": %s", qPrintable(line), qPrintable(answer));
  return command.section(u' ', 0, 0);
}
