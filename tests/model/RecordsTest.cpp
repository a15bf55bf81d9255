// Whatever a record does beyond taking its attributes over.
#include <gtest/gtest.h>

#include "core/Format.h"
#include "model/InstrumentKey.h"
#include "model/records/AIOrderRecord.h"
#include "model/records/BalanceRecords.h"
#include "model/records/CSymbol.h"
#include "model/records/HistoryRecords.h"
#include "model/records/OrderRecords.h"
#include "model/records/ReferenceRecords.h"
#include "model/records/SystemRecords.h"
#include "resources/Text.h"
#include "support/FakeModelHost.h"

namespace {

XmlNode row(const char* attributes) { return XmlNode::parse(QByteArray("<ROW ") + attributes + "/>"); }

TEST(Records, NameThingsInTheUsersLanguage) {
  CBroker broker;
  broker.Name = "E";
  broker.Name1 = "T";
  CBank bank;
  bank.BankName = "E";
  bank.BankName1 = "T";
  CSymbol symbol;
  symbol.SymbolName = "long";
  symbol.SymbolShortName = "E";
  symbol.Name1 = "T";
  const char* expected[][4] = {{"E", "T", "T", "E"}, {"E", "T", "E", "E"}, {"E", "T", "E", "E"}};
  for (int language = 0; language < 4; ++language) {
    FakeModelHost host;
    host.language = language;
    EXPECT_EQ(broker.GetName(language), expected[0][language]);
    EXPECT_EQ(bank.GetName(language), expected[1][language]);
    EXPECT_EQ(symbol.GetName(), expected[2][language]);
  }
}

TEST(Records, PutCodesIntoWords) {
  const FakeModelHost host;
  const std::pair<int, int> types[] = {{0, Text::Undefined},    {1, Text::StartDate},      {6, Text::Offset},
                                       {7, Text::Undefined},    {8, Text::ResetOnSettled}, {31, Text::IpoDeposit},
                                       {32, Text::CashDeposit}, {33, Text::Undefined}};
  for (const auto& [type, text] : types) {
    CPLDetail detail;
    detail.PLType = type;
    EXPECT_EQ(detail.GetPLTypeText(), QStringLiteral("text %1").arg(text)) << type;
  }
  EXPECT_EQ(CTxnHistory::CreateFromXml(row("TransactionType='3'")).GetTransactionTypeText(), "text 104251");
  EXPECT_EQ(CTxnHistory().GetTransactionTypeText(), "text 104252");
  EXPECT_EQ(CLogonHistory::CreateFromXml(row("Action='CHANGEPIN'")).GetActionText(), "text 103582");
  EXPECT_EQ(CLogonHistory::CreateFromXml(row("Action='changepin'")).GetActionText(), "changepin");
  EXPECT_EQ(COrdersModify::CreateFromXml(row("Action='6'")).GetActionText(), "text 103663");
  EXPECT_EQ(COrdersAlgo::CreateFromXml(row("Status='7'")).GetStatusText(), "7");
  const CCashVoucher voucher = CCashVoucher::CreateFromXml(row("Status='5' VoucherType='?' StatusFlag='MMA'"));
  EXPECT_EQ(voucher.GetStatusText() + voucher.GetVoucherTypeText() + voucher.GetSourceText(),
            "text 104315?text 104403");
  EXPECT_EQ(CCashVoucher::CreateFromXml(row("StatusFlag='MM'")).GetSourceText(), "text 103711");
}

TEST(InstrumentKey, ReadsACodeWithoutTheMarketBehindANumber) {
  for (const auto& [typed, code] :
       {std::pair("700.HK", "700"), {"00700.", "00700"}, {" ７００ ", "700"}, {"BRK.B", "BRK.B"}})
    EXPECT_EQ(InstrumentKey::typed(typed, {}).code.toStdString(), code);
}

TEST(CNotice, DecodesItsDetailAndLanguage) {
  const char* attributes = "LanguageCode='fr_FR' DetailB64='5L2g5aW9' Detail='5L2g5aW9'";
  const CNotice notice = CNotice::CreateFromXml(row(attributes));
  const CAdvertisement advertisement = CAdvertisement::CreateFromXml(row(attributes));
  EXPECT_EQ(notice.Detail, QStringLiteral("你好"));
  EXPECT_EQ(advertisement.Detail, "5L2g5aW9");
  EXPECT_EQ(notice.LanguageIndex, 0);
  EXPECT_EQ(advertisement.LanguageIndex, 1);
  EXPECT_EQ(CAdvertisement::CreateFromXml(row("LanguageCode='en_US'")).LanguageIndex, 0);
  EXPECT_EQ(CNotice::CreateFromXml(row("LanguageCode='zh_CN'")).LanguageIndex, 2);
}

TEST(CHotPick, StaysViewedOrNotWhenItChanges) {
  CHotPick pick = CHotPick::CreateFromXml(row("HotPickID='1' Title='a'"));
  pick.UpdateFromPush("PUSH_HOTPICK_CHECKED", row("HotPickID='2' Title='b' IsViewed='Y'"));
  pick.UpdateFromPush("PUSH_OTHER", row("Title='c'"));
  EXPECT_EQ(pick.HotPickID + pick.Title, "1b");
  EXPECT_FALSE(pick.IsViewed);
}

TEST(CSymbol, KeepsAnOptionsTermsWhenARowDoesNotTellThem) {
  CSymbol option = CSymbol::CreateFromOptionXml(row(
      "Symbol='S' SymbolName='n' UnderlyingSymbol='AAPL' StrikePrice='150.5' MaturityDate='20261231' LotSize='100'"));
  EXPECT_EQ(option.SymbolShortName + option.MarketCode + option.Currency + option.SecurityType, "nMAINUSDOPT");
  EXPECT_EQ(option.ExpiryDate, ParseDate(u"20261231"));
  option.UpdateFromXml(row("SecurityType='EQ' StrikePrice='1' LotSize='10'"));
  EXPECT_EQ(option.LotSize, 10);
  EXPECT_EQ(option.StrikePrice, 150.5);
  EXPECT_EQ(option.ISIN, "AAPL");
  option.UpdateFromXml(row("SecurityType='OPT' StrikePrice='1'"));
  EXPECT_EQ(option.StrikePrice, 1);
  EXPECT_EQ(option.ISIN, "");
  EXPECT_EQ(CSymbol::CreateFromXml(row("StrikePrice='1'")).StrikePrice, 0);
  EXPECT_EQ(CSymbol::CreateFromXml(row("")).SpreadTableCode, "") << "not the 1 of a new record";
}

TEST(CInstrumentBalance, ShowsTheValuesThatTheAccountMaySee) {
  CInstrumentBalance holding =
      CInstrumentBalance::CreateFromXml(row("Dly='D' DlyPx='1' DlyMktVal='2' RTPx='3' RTMktVal='4'"));
  EXPECT_EQ(holding.CurPx + holding.CurMktVal, 3);
  holding.UpdateFromXml(row("Dly='R' DlyPx='1' DlyMktVal='2' RTPx='3' RTMktVal='4'"));
  EXPECT_EQ(holding.CurPx + holding.CurMktVal, 7);
  EXPECT_EQ(CBalanceForNewOrder::CreateFromXml(row("Dly='D' RTBid='3'")).CurBid, 0);
  EXPECT_EQ(CPortfolio::CreateFromXml(row("Opening='1000' CashIn='200' CashOut='50' MTDInterest='3'")).AdjustedOpening,
            1147);
}

TEST(CCashVoucher, IsCancelledOnlyWhileItIsNew) {
  EXPECT_TRUE(CCashVoucher::CreateFromXml(row("Status='0' DepositMethod='1'")).CanCancel());
  EXPECT_FALSE(CCashVoucher::CreateFromXml(row("Status='0' DepositMethod='6'")).CanCancel());
  EXPECT_FALSE(CCashVoucher::CreateFromXml(row("Status='2' DepositMethod='1'")).CanCancel());
}

TEST(AIOrderRecord, AllowsWhatItsStatusAllows) {
  AIOrderRecord order =
      AIOrderRecord::CreateFromXml(row("AIRefNo='0012' Status='0' ActionPx='5' ConditionControl='YNY'"));
  EXPECT_EQ(order.AIRefNo, "0012");
  EXPECT_EQ(order.AIRefNoValue, 12);
  EXPECT_TRUE(order.UseQueueInc && order.UseQueueRatio);
  EXPECT_FALSE(order.UseFilledQty || order.UseQueueQty || order.UseQueueBroker);

  const struct {
    const char* status;
    const char* can;  // run, stop, adjust the price, cancel, redo
    const char* tabs;
  } cases[] = {{"0", "r_pc_", "01"}, {"1", "_sp__", "02"}, {"2", "r_pc_", "01"}, {"3", "____d", "03"},
               {"4", "____d", "03"}, {"5", "_____", "0"},  {"", "_____", "0"},   {"02", "_____", "0"}};
  for (const auto& c : cases) {
    order.UpdateFromPush("PUSH_AIORDERS_UPDATESTATUS", row(("Status='" + QByteArray(c.status) + "'").constData()));
    const QString can = QString(order.CanRun ? "r" : "_") + (order.CanStop ? "s" : "_") +
                        (order.CanAdjustPrice ? "p" : "_") + (order.CanCancel ? "c" : "_") +
                        (order.CanRedo ? "d" : "_");
    EXPECT_EQ(can, c.can) << c.status;
    EXPECT_EQ(order.IsWorking, order.CanAdjustPrice);
    for (int tab = 0; tab < 4; ++tab)
      EXPECT_EQ(order.MatchesStatusTab(tab), QString(c.tabs).contains(QString::number(tab))) << c.status;
  }
  EXPECT_EQ(order.ActionPx, 5);
  order.UpdateFromPush("PUSH_AIORDERS_UPDATE", row("BidPx='1'"));
  EXPECT_EQ(order.ActionPx, 0);
}

TEST(CServices, KnowsWhomItIsOpenFor) {
  CServices service = CServices::CreateFromXml(row("OpenFor='NY'"));
  EXPECT_FALSE(service.OpenForU || service.OpenForUGMG);
  EXPECT_TRUE(service.OpenForM);
  for (const char* request : {"SERVICESPOPUP_LISTALL", "SERVICESPOPUP_LISTALL", "OTHER"})
    service.AddRejectCode(request, row(request[0] == 'O' ? "RejectCode='2'" : "RejectCode='1'"));
  EXPECT_EQ(service.RejectCodes, std::set<QString>{"1"});
}

TEST(ErrorCodeRecord, MarksWhereGroupsGo) {
  const QByteArray text = QByteArray("{1} of {0}").toBase64();
  const ErrorCodeRecord record =
      ErrorCodeRecord::CreateFromXml(row(("ErrorCode='1' DescENG='" + text + "'").constData()));
  EXPECT_EQ(record.DescENG, "%s of %s");
}

TEST(COrdersFees, ReadsAllTenFees) {
  const COrdersFees fees =
      COrdersFees::CreateFromXml(row("Fee1='1.5' FeeID1='A' Fee10='2' FeeID10='B' TotalFees='3.5'"));
  EXPECT_EQ(fees.items[0].Fee + fees.items[9].Fee, fees.TotalFees);
  EXPECT_EQ(fees.items[0].FeeID + fees.items[9].FeeID, "AB");
}

// Rows of a list share a faster way to read dates; it must give what the slow one gives.
TEST(AttributeReader, ReadsDatesAsTheRestOfTheProgramDoes) {
  AttributeReader reader(AttributeReader::Many);
  for (const char* text : {"20240229093000",
                           "20240230235959",
                           "20261228000000",
                           "20261228235959999",
                           "20261228240000",
                           "20261228236000",
                           "2026122809300",
                           "20261328093000",
                           "20260028093000",
                           "20261200093000",
                           "18991231093000",
                           "19691231093000",
                           "30010101093000",
                           "2026122x093000",
                           "20261228 93000",
                           "20261228-93000",
                           "2026年12月28日0930",
                           "",
                           "abc",
                           "20260329013000",
                           "20261025013000"}) {
    EXPECT_EQ(reader.dateTime("Time", text), ParseDateTime(QString::fromUtf8(text))) << text;
    EXPECT_EQ(reader.date("Date", text), ParseDate(QString::fromUtf8(text))) << text;
  }
}

TEST(AttributeReader, ReadsNumbersAsTheRestOfTheProgramDoes) {
  for (const char* text : {"",
                           "-",
                           "0",
                           "-5",
                           " -5",
                           "+7",
                           "12abc",
                           "007",
                           "1.",
                           ".5",
                           "-.5",
                           "1.5E2",
                           "1e",
                           "0.29",
                           "0x10",
                           "inf",
                           "-inf",
                           "nan",
                           "1e999",
                           "1e-999",
                           "2147483648",
                           "-2147483649",
                           "99999999999999999999"}) {
    EXPECT_EQ(AttributeReader::integer("N", text), leadingInt(QByteArrayView(text))) << text;
    EXPECT_EQ(AttributeReader::longInteger("N", text), leadingInt64(QByteArrayView(text))) << text;
    EXPECT_EQ(AttributeReader::real("N", text), leadingDouble(QByteArrayView(text))) << text;
  }
}

}  // namespace
