#include "orders/ticket/ContractChoice.h"

#include "model/routing/ReplyDecoder.h"
#include "ticket/TicketTest.h"

using namespace Qt::StringLiterals;

namespace {

class ContractChoiceTest : public TicketTest {
 protected:
  using enum ContractChoice::Level;

  ContractChoiceTest() { choice.setExchange(u"USEX"_s); }

  // To the request that was sent last, or to one before it.
  void answer(const QByteArray& element, int back = 0) {
    CApiReplyData reply;
    reply.requestText = std::make_shared<QString>(sent.at(sent.size() - 1 - back));
    reply.API = XmlNode::parse(*reply.requestText).name();
    reply.element = XmlNode::parse(element);
    reply.rows = decodeReply(reply.API, reply.element);
    model.RouteApiMessage(reply);
    choice.onReply(reply);
  }
  void answerRows(const QByteArray& attribute, const QByteArrayList& values, int back = 0) {
    QByteArray rows;
    for (const QByteArray& value : values) rows += "<ROW " + attribute + "='" + value + "' UnderlyingName='Name'/>";
    answer("<ANSWERS>" + rows + "</ANSWERS>", back);
  }
  void pick(ContractChoice::Level level, int index) {
    choice.choose(level, index);
    choice.leave(level);
  }
  // Until that list is filled.
  void goTo(ContractChoice::Level level) {
    choice.search(u"A"_s);
    answerRows("UnderlyingSymbol", {"AAPL", "AMD"});
    pick(Underlying, 0);
    answerRows("MaturityDate", {"20250117000000", "bad", "20250221000000"});
    if (level == Maturity) return;
    pick(Maturity, 1);
    answerRows("PutOrCall", {"C", "P"});
    pick(PutOrCall, 1);
    answerRows("StrikePrice", {"4.35", "150", "1250"});
  }
  std::string listed(ContractChoice::Level level) const {
    QStringList texts;
    for (const auto& item : choice.items(level)) texts << item.text;
    return texts.join(u'|').toStdString();
  }
  std::string last() const { return sent.last().toStdString(); }

  static constexpr char kCall150[] = "<ANSWER Symbol='AAPL5A17015000' Exchange='USEX' LotSize='100'/>";
  static constexpr char kNoContract[] = "<ANSWER Symbol='' Exchange='USEX'/>";

  QStringList sent;
  bool isConnected = true;
  ContractChoice choice{{.send =
                             [this](const QString& request) {
                               if (isConnected) sent << request;
                               return isConnected;
                             },
                         .listChanged = [](ContractChoice::Level) {},
                         .contractChanged = [] {}}};
};

TEST_F(ContractChoiceTest, FourListsLeadToTheContractThatTheServerKnowsOnlyByItsTerms) {
  goTo(Strike);
  EXPECT_EQ(listed(Maturity), "|2025-01-17|2025-02-21");
  EXPECT_EQ(listed(Strike), "|4.35|150.00|1,250.00");
  pick(Strike, 2);
  answer(kNoContract);
  EXPECT_EQ(choice.contract(), nullptr);
  answer(kCall150);
  ASSERT_NE(choice.contract(), nullptr);
  EXPECT_EQ(choice.contract()->LotSize, 100);
  EXPECT_EQ(sent.join(u'\n').toStdString(),
            R"(<SYMBOLOPTIONS_LISTSEARCH Exchange="USEX" UnderlyingSymbol="A" />
<SYMBOLOPTIONS_LISTBYMATURITYDATE Exchange="USEX" UnderlyingSymbol="AAPL" />
<SYMBOLOPTIONS_LISTBYPUTORCALL Exchange="USEX" UnderlyingSymbol="AAPL" MaturityDate="20250117" />
<SYMBOLOPTIONS_LISTBYSTRIKEPRICE Exchange="USEX" UnderlyingSymbol="AAPL" MaturityDate="20250117" PutOrCall="C" />
<SYMBOL_LISTSINGLE Symbol="AAPL5A17015000" Exchange="USEX" />
<SYMBOLOPTIONS_LISTSINGLE Exchange="USEX" UnderlyingSymbol="AAPL" MaturityDate="20250117" PutOrCall="C" StrikePrice="150.00" />)");
}

TEST_F(ContractChoiceTest, AStrikeIsTheOneThatWasListedToTheCent) {
  goTo(Strike);
  pick(Strike, 1);
  EXPECT_EQ(choice.code(), u"AAPL5A17000435");
  answer(kNoContract);
  EXPECT_NE(last().find(R"(StrikePrice="4.35")"), std::string::npos);
}

TEST_F(ContractChoiceTest, OnlyTheChosenContractIsTakenAndAnUnknownOneIsNotAskedForForEver) {
  goTo(Strike);
  pick(Strike, 2);
  pick(Strike, 3);
  answer(kCall150, 1);
  EXPECT_EQ(choice.contract(), nullptr);
  answer(kNoContract);
  const qsizetype asked = sent.size();
  answer(kNoContract);
  EXPECT_EQ(sent.size(), asked);
  EXPECT_EQ(choice.contract(), nullptr);
}

TEST_F(ContractChoiceTest, LateAndCrossedListsAreIgnored) {
  choice.search(u"A"_s);
  choice.search(u"AM"_s);
  answerRows("UnderlyingSymbol", {"AMD"});
  answerRows("UnderlyingSymbol", {"AAPL", "AMD"}, 1);
  EXPECT_EQ(listed(Underlying), "AMD");

  goTo(Maturity);
  pick(Maturity, 1);
  pick(Maturity, 2);
  answerRows("PutOrCall", {"P"});
  answerRows("PutOrCall", {"C"}, 1);
  EXPECT_EQ(listed(PutOrCall), "|P");

  pick(PutOrCall, 1);
  choice.choose(Underlying, 1);
  answerRows("StrikePrice", {"150"});
  EXPECT_EQ(listed(Maturity) + listed(PutOrCall) + listed(Strike), "");
}

TEST_F(ContractChoiceTest, WhatWasDroppedCanBeChosenAgain) {
  goTo(Strike);
  pick(Strike, 2);
  answer(kCall150);
  choice.choose(Strike, 1);
  EXPECT_EQ(choice.contract(), nullptr);
  pick(Strike, 2);
  EXPECT_NE(choice.contract(), nullptr);

  const qsizetype asked = sent.size();
  choice.leave(Underlying);
  EXPECT_EQ(sent.size(), asked) << "the same underlying, and its lists are there";
  EXPECT_NE(choice.contract(), nullptr);
  choice.choose(Underlying, 1);
  pick(Underlying, 0);
  EXPECT_EQ(last(), R"(<SYMBOLOPTIONS_LISTBYMATURITYDATE Exchange="USEX" UnderlyingSymbol="AAPL" />)");
}

TEST_F(ContractChoiceTest, AnUnderlyingThatIsLeftBeforeTheAnswerIsJudgedByThatAnswer) {
  for (const bool exists : {false, true}) {
    choice.clear();
    choice.search(u" amd "_s);
    choice.leave(Underlying);
    EXPECT_FALSE(choice.isUnderlyingUnknown());
    answerRows("UnderlyingSymbol", {exists ? "AMD" : "AMDX"});
    EXPECT_EQ(choice.isUnderlyingUnknown(), !exists);
    EXPECT_EQ(last().find(R"(MATURITYDATE Exchange="USEX" UnderlyingSymbol="AMD")") != std::string::npos, exists);
  }
}

TEST_F(ContractChoiceTest, AStepThatFailedIsRepeatedByLeavingTheListAgain) {
  goTo(Strike);
  choice.choose(Strike, 2);
  const std::function<void()> failures[] = {[&] { answer("<ERRORS/>"); }, [&] { choice.onLinkLost(); }};
  isConnected = false;
  choice.leave(Strike);
  isConnected = true;
  sent.clear();
  for (const auto& fail : failures) {
    choice.leave(Strike);
    choice.leave(Strike);
    fail();
  }
  choice.leave(Strike);
  EXPECT_EQ(sent.size(), 3);
}

}  // namespace
