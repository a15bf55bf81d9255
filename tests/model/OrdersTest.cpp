#include "model/records/COrders.h"

#include <gtest/gtest.h>

#include "core/Format.h"
#include "model/records/ReferenceRecords.h"
#include "model/schema/RecordMap.h"
#include "resources/Text.h"
#include "support/FakeModelHost.h"

namespace {

XmlNode node(const QString& attributes) { return XmlNode::parse(QStringLiteral("<ROW %1/>").arg(attributes)); }

// `flags` puts single characters into StatusFlag: "14H 23Y".
QString statusFlag(const QString& flags) {
  QString text(60, u'N');
  for (const QString& flag : flags.split(u' ', Qt::SkipEmptyParts)) text[flag.chopped(1).toInt()] = flag.back();
  return text;
}

COrders order(int status, const QString& flags = {}, const QString& attributes = {}) {
  COrders read = COrders::CreateFromXml(
      node(QStringLiteral(
               "OrderNo='7' Exchange='HKG' OrdType='LL' TimeInForce='DAY' VersionNo='5' Status='%1' StatusFlag='%2' %3")
               .arg(status)
               .arg(statusFlag(flags), attributes)));
  read.DecodeStatus();
  return read;
}

QString actions(const COrders& o) {
  QString text;
  for (const auto& [can, letter] : {std::pair{o.CanRelease, 'R'},
                                    {o.CanCancel, 'C'},
                                    {o.CanModify, 'M'},
                                    {o.CanHide, 'H'},
                                    {o.CanAddAlgo, 'A'},
                                    {o.CanModifyAutoAlgo, 'a'}})
    if (can) text += QLatin1Char(letter);
  return text;
}

TEST(COrders, ShowsItsStatus) {
  const struct {
    int status;
    const char* flags;
    int textId;
    quint32 colour;
    int icon;
    int group;
  } cases[] = {{101, "14H", Text::StatusHeld, 0x7A83FF, 394, 101},
               {101, "", Text::StatusNextOpen, 0x00FF00, 394, 101},
               {113, "", Text::StatusHeldCancelRefused, 0xFF6666, 394, 101},
               {209, "", Text::StatusNewCredit, 0xFFB366, 413, 201},
               {209, "22Y", Text::StatusNewStaffCredit, 0xFFB366, 413, 201},
               {301, "", Text::StatusQueued, 0x89D313, 390, 301},
               {301, "48Q", Text::StatusQueued, 0x83CCCC, 390, 301},
               {361, "48Q", 600361, 0x89D313, 390, 301},
               {402, "", Text::StatusCancelled, 0xFF6666, 386, 402},
               {501, "6Y", Text::StatusWaiting, 0x83CCCC, 405, 501},
               {202, "", Text::StatusNewWaiting, 0xFFF542, 32515, 201},
               {831, "", Text::StatusFilledS, 0xB366FF, 418, 801},
               {999, "", Text::StatusUnknown, 0xFF6666, 419, 999},
               {0, "", Text::StatusUnknown, 0xFF6666, 419, 0},
               {-5, "", Text::StatusUnknown, 0xFF6666, 419, -5}};
  for (const auto& c : cases) {
    const COrders o = order(c.status, c.flags);
    EXPECT_EQ(o.StatusTextId, c.textId) << c.status << c.flags;
    EXPECT_EQ(o.StatusBackColor, c.colour) << c.status << c.flags;
    EXPECT_EQ(kOrderStatusIcons[size_t(o.StatusIconIndex)], c.icon) << c.status;
    EXPECT_EQ(o.StatusGroup, c.group) << c.status;
  }
  EXPECT_EQ(IconIndexOf(388), 0);
  EXPECT_EQ(IconIndexOf(413), 32);
}

TEST(COrders, AllowsWhatItsStatusAndKindAllow) {
  const struct {
    int status;
    const char* flags;
    const char* attributes;
    const char* actions;
  } cases[] = {{101, "", "", "RCM"},
               {202, "", "", "C"},
               {205, "", "", ""},
               {301, "", "", "CMA"},
               {301, "", "TimeInForce='GT'", "CM"},
               {301, "", "OrdType='MO'", "CM"},
               {301, "", "Exchange='SSE'", "C"},
               {301, "2Y", "", "C"},
               {301, "12D", "", "C"},
               {301, "12G", "GMBrk='?'", "CM"},
               {301, "23Y", "", "CM"},
               {301, "46Y", "", "C"},
               {301,
                "56"
                "1",
                "", "CA"},
               {301, "30Y 24P", "", "CMa"},
               {301, "30Y 24S", "", "C"},
               {402, "", "", "H"},
               {999, "", "", ""}};
  for (const auto& c : cases) {
    // What comes first in an element holds, so the case's own attributes stand in front.
    const QString text = QStringLiteral("%1 OrderNo='7' %2 %3 %4 Status='%5' StatusFlag='%6'")
                             .arg(c.attributes, QString(c.attributes).contains("Exchange") ? "" : "Exchange='HKG'",
                                  QString(c.attributes).contains("OrdType") ? "" : "OrdType='LL'",
                                  QString(c.attributes).contains("TimeInForce") ? "" : "TimeInForce='DAY'")
                             .arg(c.status)
                             .arg(statusFlag(c.flags));
    COrders o = COrders::CreateFromXml(node(text));
    o.DecodeStatus();
    EXPECT_EQ(actions(o), c.actions) << c.status << " " << c.flags << " " << c.attributes;
  }
  EXPECT_TRUE(order(321).IsModifyPending);
  EXPECT_TRUE(order(611).IsCancelPending);
}

TEST(COrders, StandsInTheTabsOfItsStatus) {
  // For each status: the tabs that show it, and the check box of the custom tab that does.
  const struct {
    int status;
    const char* flags;
    bool queue, executed;
    OrderStatusFamily family;
  } cases[] = {
      {101, "14H", false, false, OrderStatusFamily::Held},   {161, "", false, false, OrderStatusFamily::NextOpen},
      {205, "", false, false, OrderStatusFamily::New},       {227, "", false, false, OrderStatusFamily::New},
      {327, "", true, false, OrderStatusFamily::Queued},     {401, "", false, false, OrderStatusFamily::Rejected},
      {402, "", false, false, OrderStatusFamily::Cancelled}, {403, "", false, false, OrderStatusFamily::Deleted},
      {561, "", true, false, OrderStatusFamily::Waiting},    {627, "", true, true, OrderStatusFamily::PartlyDone},
      {761, "", true, true, OrderStatusFamily::PartlyDone},  {832, "", false, true, OrderStatusFamily::Done},
      {999, "", true, true, OrderStatusFamily::None},        {428, "", true, true, OrderStatusFamily::None}};
  for (const auto& c : cases) {
    COrders o = order(c.status, c.flags);
    EXPECT_EQ(o.PassesStatusFilter(COrders::QueueTab, {}), c.queue) << c.status;
    EXPECT_EQ(o.PassesStatusFilter(COrders::ExecutedTab, {}), c.executed) << c.status;
    EXPECT_EQ(o.PassesStatusFilter(COrders::CustomTab, {}), c.family == OrderStatusFamily::None) << c.status;
    if (c.family != OrderStatusFamily::None) {
      OrderStatusFilter only{};
      only[size_t(c.family)] = true;
      EXPECT_TRUE(o.PassesStatusFilter(COrders::CustomTab, only)) << c.status;
    }
    o.IsHidden = true;
    EXPECT_FALSE(o.PassesStatusFilter(COrders::ExecutedTab, {})) << c.status;
    EXPECT_TRUE(o.PassesStatusFilter(COrders::HiddenTab, {}));
  }
}

TEST(COrders, ReadsEveryFlagHoweverShortTheTextIs) {
  const COrders read = COrders::CreateFromXml(node("OrderNo='7' StatusFlag='  ABY '"));
  EXPECT_EQ(read.StatusFlag, "ABY" + QString(60, u'N'));
  EXPECT_TRUE(read.IsOddLot);
  EXPECT_EQ(read.StatusFlag47Code, u'N');
  EXPECT_EQ(COrders::CreateFromXml(node("OrderNo='7'")).StatusFlag, QString(60, u'N'));
  EXPECT_EQ(order(301, "23Y").ROrderNo, "7");
  EXPECT_EQ(order(301, "23Y", "ROrderNo='6'").ROrderNo, "6");
}

TEST(COrders, TakesFromEachPushWhatItCarries) {
  const QString start =
      "Price='1' OrderQty='2' CumQty='3' TriggerPx='4' Dealer='d' BrokerID='b' ControlFlag='NNNY' BSpd='9'";
  const QString flag = statusFlag("28Y 48Q");
  const struct {
    const char* push;
    const char* carried;
    const char* after;  // Status Price CumQty TriggerPx Dealer BrokerID BSpd
    OrderSound sound = OrderSound::None;
    bool attention = false;
    bool keepsFlags = false;
  } cases[] = {
      {"PUSH_ORD_QUE", "Status='301' Price='8' Dealer='x'", "301 1 3 4 x  9", OrderSound::Queued},
      {"PUSH_ORD_REJ", "Status='401' Price='8'", "401 8 0 4 d  9", OrderSound::Alert, true},
      {"PUSH_ORD_MOD_APP", "Status='301' Price='8' TriggerPx=''", "301 8 0 4 d b 9"},
      {"PUSH_ORD_MOD_REQ", "Status='321' Price='8' TriggerPx='0'", "321 8 0 0 d b 9"},
      {"PUSH_ORD_MOD_REJ", "Status='301'", "301 0 0 4 d b 9", OrderSound::None, true},
      {"PUSH_ORD_CTL_UPD", "Status='999' ControlFlag=''", "201 1 3 4 d b 9", OrderSound::None, false, true},
      {"PUSH_ORD_FIL", "Status='601' CumQty='5'", "601 0 5 4 d b 9", OrderSound::Filled, false, true},
      {"PUSH_ORD_STATUS_UPD", "Status='601' BrokerID='y'", "601 0 0 4 d y 9", OrderSound::None, false, true},
      {"PUSH_ORD_MOD_AUTO_ALGO", "Status='999' BSpd='2'", "201 1 3 4 d b 2"},
      {"PUSH_ORD_WRN_ABT", "Status='205' Price='8'", "205 1 3 4 d b 9", OrderSound::None, false, true},
      {"PUSH_ORD_OTHER", "Status='205' Price='8'", "201 1 3 4 d b 9", OrderSound::None, false, true},
  };
  for (const auto& c : cases) {
    COrders o = order(201, "28Y 48Q", start);
    o.AttentionNoted = true;
    EXPECT_EQ(o.UpdateFromPush(c.push, node(c.carried), 6), c.sound) << c.push;
    const QString after = QStringLiteral("%1 %2 %3 %4 %5 %6 %7")
                              .arg(o.Status)
                              .arg(o.Price)
                              .arg(o.CumQty)
                              .arg(o.TriggerPx)
                              .arg(o.Dealer, o.BrokerID)
                              .arg(o.BSpd);
    EXPECT_EQ(after, c.after) << c.push;
    EXPECT_EQ(o.VersionNo, 6) << c.push;
    EXPECT_EQ(o.NeedsAttention, c.attention) << c.push;
    EXPECT_EQ(o.AttentionNoted, !c.attention) << c.push;
    EXPECT_EQ(o.StatusFlag.startsWith(flag), c.keepsFlags) << c.push;
    EXPECT_EQ(o.IsPartialFill, QLatin1String(c.push) != QLatin1String("PUSH_ORD_MOD_AUTO_ALGO")) << c.push;
    EXPECT_EQ(o.StatusTextId, orderStatusInfo(o.Status).textId) << c.push;
  }
}

TEST(COrders, KeepsTheNewestVersionInTheSameObject) {
  RecordMap<COrders, &COrders::OrderNo> orders;
  COrders& first = orders.fill(order(201));
  orders.fill(order(301));
  EXPECT_EQ(first.Status, 201) << "the same version";
  COrders newer = order(301);
  newer.VersionNo = 6;
  newer.Symbol = "00005";
  EXPECT_EQ(&orders.fill(newer), &first);
  EXPECT_EQ(first.Status, 301);
  EXPECT_EQ(first.StatusTextId, Text::StatusQueued);
  EXPECT_EQ(first.Symbol, "") << "never changes";
  EXPECT_EQ(first.VersionNo, 6);

  first.AddOrUpdateFill(COrdersFill::CreateFromXml(node("OrderNo='7' SeqNo='1'")));
  first.NeedsAttention = true;
  orders.clear();
  EXPECT_EQ(&orders.fill(order(201)), &first);
  EXPECT_EQ(first.VersionNo, 5) << "starts afresh";
  EXPECT_FALSE(first.NeedsAttention);
  EXPECT_EQ(first.Fills.find(QString("1")), nullptr);
}

TEST(COrders, KeepsItsFillsAndConditions) {
  COrders o = order(301);
  COrdersFill& fill = o.AddOrUpdateFill(COrdersFill::CreateFromXml(node("OrderNo='7' SeqNo='1' FillQty='100'")));
  o.AddOrUpdateFill(COrdersFill::CreateFromXml(node("OrderNo='7' SeqNo='2' FillQty='5'")));
  EXPECT_EQ(&o.AddOrUpdateFill(COrdersFill::CreateFromXml(node("SeqNo='1' FillQty='200'"))), &fill);
  EXPECT_EQ(fill.FillQty, 200);
  EXPECT_EQ(fill.OrderNo, "7");

  COrdersAlgo& algo = o.AddOrUpdateAlgo(node("SeqNo='1' StatusFlag='YNY' Comparator1='1' Comparator2='1' Status='0'"));
  EXPECT_EQ(algo.GetComparator1Text(), ">=");
  EXPECT_EQ(algo.GetComparator2Text(), "") << "is not used";
  EXPECT_EQ(o.GetActiveAlgo(), &algo);
  o.AddOrUpdateAlgo(node("API='PUSH_ORD_ALG_REJ' SeqNo='1' Status='3' RejectReason='r' Comparator1='0'"));
  o.AddOrUpdateAlgo(node("API='PUSH_ORD_ALG_NEW' SeqNo='1' Status='2' RejectReason='q'"));
  EXPECT_EQ(algo.Status, 2);
  EXPECT_EQ(algo.RejectReason, "r");
  EXPECT_EQ(algo.GetComparator1Text(), ">=");
  EXPECT_EQ(o.GetActiveAlgo(), nullptr);
}

TEST(COrders, LetsThePriceOfAMarketOrderChangeOnlyOnceItIsQueued) {
  COrderType market;
  COrders o = order(301, "", "");
  o.OrdType = "MO";
  EXPECT_TRUE(o.CanModifyPrice(&market));
  o.Status = 101;
  EXPECT_FALSE(o.CanModifyPrice(&market));
  market.IsPriceRequired = true;
  EXPECT_TRUE(o.CanModifyPrice(&market));
  EXPECT_FALSE(o.CanModifyPrice(nullptr));
}

TEST(COrders, PutsItsTermsIntoWords) {
  const FakeModelHost host;
  const struct {
    const char* flags;
    const char* attributes;
    QString (COrders::*text)() const;
    QString expected;
  } cases[] = {{"", "", &COrders::FormatTimeInForce, "text 104202"},
               {"3"
                "0",
                "", &COrders::FormatTriggerCondition, "text 104224"},
               {"3"
                "1",
                "TriggerPx='1234.5'", &COrders::FormatTriggerCondition, "text 104217 1,234.500"},
               {"3"
                "2",
                "TriggerPx='1'", &COrders::FormatTriggerCondition, "text 104220 1.000"},
               {"19Y", "", &COrders::FormatAllOrNothing, "text 104402"},
               {"19Y", "", &COrders::FormatLoop, "text 104403"},
               {"25"
                "2",
                "", &COrders::FormatTradingSession, "text 104407"},
               {"", "", &COrders::FormatTradingSession, "text 104404"},
               {"12G", "", &COrders::FormatGreyOrder, "text 104402"},
               {"", "Side='B'", &COrders::FormatSide, "text 103810"},
               {"12G", "Side='B'", &COrders::FormatSide, "text 103812"},
               {"12D", "Side='S'", &COrders::FormatSide, "text 103816"},
               {"47S", "Side='S'", &COrders::FormatSide, "text 103815 text 103820"},
               {"47S 52Y", "Side='S'", &COrders::FormatSide, "text 103815 text 103821"},
               {"30Y", "Side='S'", &COrders::FormatSide, "text 103815 text 103823"},
               {"", "", &COrders::GetDisplayOrdType, "EL"}};
  for (const auto& c : cases)
    EXPECT_EQ((order(301, c.flags, c.attributes).*c.text)(), c.expected) << c.expected.toStdString();

  COrders o = order(301, "47S", "Side='B'");
  o.AddOrUpdateAlgo(node("SeqNo='1'"));
  EXPECT_EQ(o.FormatSide(), "text 103810 text 103822");
  for (const auto& [code, date, text] :
       {std::tuple{"FOK", 0, "text 104204"}, {"X", 0, "X"}, {"GT", 0, "text 104203 "}}) {
    o.TimeInForce = code;
    o.ExpiryDate = date;
    EXPECT_EQ(o.FormatTimeInForce(), text);
  }
  o.TimeInForce = "X";
  o.ExpiryDate = ParseDate(u"20261228");
  EXPECT_EQ(o.FormatTimeInForce(), "text 104203 2026/12/28");
}

TEST(COrders, SoundsForWhatAnAIOrderPlaced) {
  COrders o = order(201, "", "AIRefNo='12'");
  EXPECT_EQ(o.GetAIOrderSound("PUSH_ORD_NEW"), std::nullopt) << "the zone is not known";
  o.Zone = "ZoneA";
  EXPECT_EQ(o.GetAIOrderSound("PUSH_ORD_NEW"), 0);
  EXPECT_EQ(o.GetAIOrderSound("ORDERS_LISTBYACCOUNTID"), std::nullopt);
  o.OrdType = "SL";
  EXPECT_EQ(o.GetAIOrderSound("PUSH_ORD_HLD"), 1);
  o.OrdType = "MO";
  EXPECT_EQ(o.GetAIOrderSound("PUSH_ORD_HLD"), std::nullopt);
}

}  // namespace
