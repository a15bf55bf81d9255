#include "account/PortfolioFixture.h"

#include "account/Portfolio.h"
#include "resources/Text.h"

PortfolioFixture::PortfolioFixture(const QByteArray& hongKongType)
    : hongKong_("AccountID='H1' AccountType='" + hongKongType + "' ") {
  providePortfolioWindows(app.m_windows);
  file("EXCHANGE_LISTALL",
       "<ANSWERS><ROW Exchange='HKG' Zone='ZoneA' IsActive='Y' AllowTrade='Y' EvaluatePnL='Y'/>"
       "<ROW Exchange='BJSE' Zone='ZoneA' IsActive='Y' AllowTrade='Y'/><ROW Exchange='GEM' Zone='ZoneA'/>"
       "<ROW Exchange='SSE' Zone='ZoneA' IsActive='Y' AllowTrade='Y' EvaluatePnL='Y'/>"
       "<ROW Exchange='USEX' Zone='ZoneB' IsActive='Y' AllowTrade='Y' EvaluatePnL='Y'/>"
       "<ROW Exchange='SGEX' Zone='ZoneB' IsActive='Y'/></ANSWERS>");
  file("EXCHANGEACCOUNTTYPE_LISTALL",
       "<ANSWERS><ROW Exchange='HKG' AccountType='M'/><ROW Exchange='HKG' AccountType='U'/>"
       "<ROW Exchange='USEX' AccountType='MG'/></ANSWERS>");
  file("SYSTEM_ACCTTYPE_LIST",
       "<ANSWERS><ROW AccountType='M' BaseCurrency='HKD'/><ROW AccountType='MG' BaseCurrency='USD'/></ANSWERS>");
  file("CURRENCY_LISTALL",
       "<ANSWERS><ROW Currency='HKD' XRate='1'/><ROW Currency='CNY' XRate='1.085'/><ROW Currency='USD' XRate='7.8'/>"
       "</ANSWERS>");
  file(
      "SPREADTABLE_LISTALL",
      "<ANSWERS><ROW Exchange='HKG' SpreadTableCode='1' FromPrice='0.05' ToPrice='100' SpreadValue='0.05'/></ANSWERS>");
  if (!hongKongType.isEmpty()) {
    for (const QByteArray& account : {hongKong_, QByteArray("AccountID='G1' AccountType='MG' ")}) {
      const QByteArray row = "<ROW " + account + "AccountTypeStatus='1'/>";
      // As if they had been chosen at the logon.
      const_cast<std::vector<CEAccount>&>(app.GetEAccountList())
          .push_back(CEAccount::CreateFromXml(XmlNode::parse(row)));
      file("ACCOUNTTYPE_LIST_TUPLE", "<ANSWERS>" + row + "</ANSWERS>");
    }
  }
  gate.requests.clear();
  app.mainFrame().activateWindow();
  EXPECT_TRUE(waitFor([this] { return app.mainFrame().isActiveWindow(); }));
}

ListControls PortfolioFixture::openList(WindowKind kind, const CHalvexClientDoc& document) {
  CChildFrame* frame = document.instance < 0 ? app.m_windows.openOrRaise(kind) : app.m_windows.open(kind, document);
  frame->fitContent();
  frame->setPlace({{0, 0}, frame->place().size()});
  settle();
  return ListControls(*frame->GetActiveView());
}

void PortfolioFixture::speak(int language) {
  app.m_pLogonInfo->Language = language;
  app.mainFrame().RefreshLanguage();
  settle();
}

void PortfolioFixture::knowSymbol(const QByteArray& exchange, const QByteArray& code, const QByteArray& attributes) {
  file("SYMBOL_LISTSINGLE", "<ANSWER Exchange='" + exchange + "' Symbol='" + code + "' " + attributes + "/>");
}

void PortfolioFixture::pushHolding(const QByteArray& exchange, const QByteArray& code, const QByteArray& attributes) {
  const bool isGlobal = exchange == "USEX" || exchange == "SGEX";
  const QByteArray account = isGlobal ? "AccountID='G1' AccountType='MG' " : hongKong_;
  const QByteArray currency = isGlobal ? "USD" : exchange == "HKG" ? "HKD" : "CNY";
  push("PUSH_INS_BAL", "<ANSWER " + account + "Exchange='" + exchange + "' Symbol='" + code + "' Currency='" +
                           currency + "' " + attributes + "/>");
}

void PortfolioFixture::pushPortfolio(const QByteArray& attributes) {
  push("PUSH_CSH_ALL", "<ANSWER " + hongKong_ + attributes + "/>");
}

void PortfolioFixture::pushCash(const QByteArray& currency, const QByteArray& attributes) {
  push("PUSH_CSH_BAL", "<ANSWER " + hongKong_ + "Currency='" + currency + "' " + attributes + "/>");
}

void PortfolioFixture::passAMoment() {
  settle();
  clock.advance(std::chrono::milliseconds(50));
  settle();
}

const CInstrumentBalance& PortfolioFixture::holding(const char* exchange, const char* code) const {
  for (const CInstrumentBalance& held : app.m_mainStorage.balances.GetInstrumentBalances())
    if (held.Exchange == exchange && held.Symbol == code) return held;
  qFatal("Nothing of %s is held", code);
}

void PortfolioFixture::refresh(const ListControls& window, const QByteArray& answer) {
  const qsizetype before = gate.requests.size();
  window.button(app.GetText(Text::RefreshButton)).click();
  ASSERT_GT(gate.requests.size(), before);
  gate.answers[gate.namesSent().at(before)] = answer;
  answerAll();
  passAMoment();
}

void PortfolioFixture::clickAt(const QPoint& at, Qt::KeyboardModifiers modifiers) {
  QTest::mouseClick(app.mainFrame().windowHandle(), Qt::LeftButton, modifiers, at);
}

void PortfolioFixture::doubleClickAt(const QPoint& at) {
  QTest::mouseDClick(app.mainFrame().windowHandle(), Qt::LeftButton, {}, at);
}

void PortfolioFixture::typeInto(QWidget& field, const QString& text) {
  field.window()->activateWindow();
  ASSERT_TRUE(waitFor([&] { return field.window()->isActiveWindow(); }));
  field.setFocus();
  for (const QChar c : text) QTest::keyClick(field.window()->windowHandle(), c.toLatin1());
}

void PortfolioFixture::pressKey(Qt::Key key) { QTest::keyClick(QApplication::activeWindow()->windowHandle(), key); }
