// The program with the windows of market information, an account in each zone, and a server that says what the test
// has written down.
#pragma once

#include <QAbstractButton>
#include <QLabel>
#include <QTest>
#include <QThread>

#include "controls/grid/GridView.h"
#include "quotes/MarketInformation.h"
#include "support/AlertWatch.h"
#include "support/ShellFixture.h"

class InformationFixture : public ShellFixture {
 protected:
  InformationFixture() {
    registerMarketInformation(app);
    file("EXCHANGE_LISTALL", R"(<ANSWERS>
        <ROW Exchange="HKG" Zone="ZoneA" IsActive="Y" AllowTrade="Y"/>
        <ROW Exchange="SSE" Zone="ZoneA" IsActive="Y" AllowTrade="Y"/>
        <ROW Exchange="SZSE" Zone="ZoneA" IsActive="Y" AllowTrade="N"/>
        <ROW Exchange="JPX" Zone="ZoneB" IsActive="Y" AllowTrade="Y"/>
        <ROW Exchange="USEX" Zone="ZoneB" IsActive="Y" AllowTrade="Y"/></ANSWERS>)");
    file("EXCHANGEACCOUNTTYPE_LISTALL",
         "<ANSWERS><ROW Exchange='HKG' AccountType='M'/><ROW Exchange='USEX' AccountType='MG'/></ANSWERS>");
    file("ACCOUNTTYPE_LIST_TUPLE", R"(<ANSWERS><ROW AccountID="U1" AccountType="M" AccountTypeStatus="1"/>
        <ROW AccountID="U1" AccountType="MG" AccountTypeStatus="1"/></ANSWERS>)");
    gate.forgetAnswers();
    app.mainFrame().activateWindow();
    EXPECT_TRUE(waitFor([&] { return app.mainFrame().isActiveWindow(); }));
  }

  CProcessorView& openView(WindowKind kind, const CHalvexClientDoc& document = {}) {
    CProcessorView& view = *app.m_windows.openOrRaise(kind, document)->GetActiveView();
    settle();
    return view;
  }
  void speak(int language) {
    app.m_pLogonInfo->Language = language;
    app.mainFrame().RefreshLanguage();
    settle();
  }

  // By the beginning of its caption.
  static QAbstractButton& button(const QWidget& window, const QString& caption) {
    for (QAbstractButton* one : window.findChildren<QAbstractButton*>())
      if (one->text().startsWith(caption)) return *one;
    qFatal("There is no button \"%s\"", qPrintable(caption));
  }
  static bool shows(const QWidget& window, const QString& text) {
    return std::ranges::any_of(window.findChildren<QLabel*>(),
                               [&](const QLabel* label) { return label->isVisible() && label->text().contains(text); });
  }
  // Each row's cells, joined by "|".
  static QStringList rowsOf(const QWidget& window) {
    const QAbstractItemModel& list = *window.findChild<GridView*>()->model();
    QStringList rows;
    for (int row = 0; row < list.rowCount(); ++row) {
      QStringList cells;
      for (int column = 0; column < list.columnCount(); ++column) cells << list.index(row, column).data().toString();
      rows << cells.join(u'|');
    }
    return rows;
  }
  // `x`: from the cell's left edge.
  void clickCell(const QWidget& window, int row, int column, int x = 40) {
    GridView& list = *window.findChild<GridView*>();
    const QModelIndex cell = list.model()->index(row, column);
    static_cast<QAbstractItemView&>(list).scrollTo(cell);
    const QPoint at(list.visualRect(cell).left() + x, list.visualRect(cell).center().y());
    QTest::mouseClick(app.mainFrame().windowHandle(), Qt::LeftButton, {}, list.viewport()->mapTo(&app.mainFrame(), at));
  }
  // A line feed is Enter.
  void type(const char* keys) {
    QWindow* window = app.mainFrame().windowHandle();
    QThread::msleep(20);  // no hand presses a key again any sooner
    for (const char* key = keys; *key; ++key)
      *key == '\n' ? QTest::keyClick(window, Qt::Key_Return) : QTest::keyClick(window, *key);
  }

  AlertWatch alerts;
};
