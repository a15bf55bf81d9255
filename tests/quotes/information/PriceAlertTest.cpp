#include <QComboBox>
#include <QDateEdit>
#include <QMenu>
#include <QScrollArea>
#include <QScrollBar>
#include <QTreeWidget>

#include "controls/edit/CFloatEdit.h"
#include "core/AppMessages.h"
#include "platform/Clock.h"
#include "quotes/information/InformationFixture.h"
#include "resources/Text.h"
#include "shell/dialogs/MessageDialog.h"
#include "shell/windows/PriceAlertWindow.h"
#include "support/Listener.h"

namespace {

class AlertWindows : public InformationFixture {
 protected:
  AlertWindows() {
    file("SYMBOL_LISTSINGLE", R"(<ANSWER Symbol="00005" Exchange="HKG" SymbolShortName="Orient"/>)");
    file("SYMBOL_LISTSINGLE", R"(<ANSWER Symbol="ACRN" Exchange="USEX" SymbolShortName="Acorn"/>)");
    gate.answers["SYMBOL_GET_MARKETPRICE"] = R"(<ANSWER Symbol="00005" Exchange="HKG" Nominal="98.6"/>)";
    gate.answers["SYMBOL_LISTSINGLE"] = R"(<ANSWER Symbol="" Exchange=""/>)";
  }

  // `more` holds over what an alert usually has.
  static QByteArray alert(int seqNo, QByteArray more, const QByteArray& element = "ROW") {
    for (const QByteArray usual : {"AccountID='U1'", "AccountType='M'", "Exchange='HKG'", "Symbol='00005'", "Type='0'",
                                   "TriggerCondition='0'", "Price='12.34'", "EffectiveDateTo='20200301'"})
      if (!(' ' + more).contains(' ' + usual.left(usual.indexOf('=') + 1))) more += ' ' + usual;
    return '<' + element + " SeqNo='" + QByteArray::number(seqNo) + "' " + more + "/>";
  }
  void hold(const QByteArray& rows) { file("ACCOUNTTRIGGERPRICE_LISTBYACCOUNTID", "<ANSWERS>" + rows + "</ANSWERS>"); }
  void dayIs(const QByteArray& day) {
    file("EXCHANGESTATUS_LISTALL", "<ANSWERS><ROW Exchange='HKG' Description='TRADE' Date='" + day + "'/></ANSWERS>");
  }
  void openForm(WindowKind kind = WindowKind::TriggerPriceInput) { form = &openView(kind); }

  template <class Field = QLineEdit>
  Field& field(const QString& label) {
    for (QLabel* caption : form->findChildren<QLabel*>()) {
      if (caption->text() != label) continue;
      auto& grid = *static_cast<QGridLayout*>(caption->parentWidget()->layout());
      int row = 0, rest = 0;
      grid.getItemPosition(grid.indexOf(caption), &row, &rest, &rest, &rest);
      QWidget* beside = grid.itemAtPosition(row, 1)->widget();
      return qobject_cast<Field*>(beside) ? *qobject_cast<Field*>(beside) : *beside->findChild<Field*>();
    }
    qFatal("The form has no \"%s\"", qPrintable(label));
  }
  void choose(const QString& label, int index) {
    field<QComboBox>(label).setCurrentIndex(index);
    emit field<QComboBox>(label).activated(index);
  }
  // What was sent; else what the user was told.
  QString save() {
    gate.requests.clear();
    button(*form, "Save").click();
    return gate.requests.isEmpty() ? alerts.take().join(u'|') : gate.requests.last();
  }
  QTreeWidget& tree() { return *form->findChild<QTreeWidget*>(); }
  QStringList lines() {
    QStringList texts;
    for (QTreeWidgetItemIterator item(&tree()); *item; ++item) texts << (*item)->text(0);
    return texts;
  }
  QStringList menuAt(const QTreeWidgetItem* item) {
    emit tree().customContextMenuRequested(item ? tree().visualItemRect(item).center()
                                                : QPoint(5, tree().height() - 10));
    auto* menu = qobject_cast<QMenu*>(QApplication::activePopupWidget());
    QStringList offered;
    for (const QAction* entry : menu->actions())
      if (entry->isEnabled()) offered << entry->text();
    menu->close();
    return offered;
  }

  CProcessorView* form = nullptr;
};

TEST_F(AlertWindows, AnAlertIsCheckedSentAndShown) {
  openForm();
  EXPECT_EQ(save(), "Please fill-in Symbol");
  type("9x\n");
  answerAll();
  EXPECT_TRUE(shows(*form, "Symbol not exist"));
  EXPECT_EQ(save().section(u' ', 0, 0), "<SYMBOL_LISTSINGLE");
  EXPECT_EQ(alerts.take(), QStringList{"Invalid Symbol"});

  field("Symbol").setText("5");
  EXPECT_TRUE(save().startsWith("<SYMBOL_GET_MARKETPRICE Symbol=\"00005\""));
  EXPECT_EQ(alerts.take(), QStringList{"Please fill-in Price"});
  answerAll();
  EXPECT_EQ(field("Price").text(), "98.600");

  field<CFloatEdit>("Price").SetValue(1234.5);
  choose("Trigger Condition", 1);
  field("Comment").setText("<a & \"b\"");
  const QDate last = QDate::currentDate().addDays(60);
  field<QDateEdit>("Effective Date").setDate(last);
  EXPECT_EQ(save(),
            "<ACCOUNTTRIGGERPRICE_INSERT AccountID=\"U1\" AccountType=\"M\" Exchange=\"HKG\" Symbol=\"00005\" "
            "Type=\"0\" Price=\"1234.500\" Percentage=\"\" EffectiveDateTo=\"" +
                last.toString("yyyyMMdd") +
                "\" TriggerPriceSession=\"2\" TriggerCondition=\"1\" NotifyByEmail=\"N\" NotifyByGoogleGCM=\"N\" "
                "Comment=\"&lt;a &amp; &quot;b&quot;\" />");
  EXPECT_FALSE(button(*form, "Save").isEnabled());

  gate.answers["ACCOUNTTRIGGERPRICE_INSERT"] = alert(1, "Status='0'", "ANSWER");
  answerAll();
  EXPECT_EQ(lines(), (QStringList{"00005 Orient", "Price,If Price >=,12.340"}));
  EXPECT_TRUE(shows(*form, "Expired") && button(*form, "Add").isVisible() && !field("Price").isEnabled());
  EXPECT_EQ(field<QDateEdit>("Effective Date").date(), QDate(2020, 3, 1));
}

TEST_F(AlertWindows, TheFormIsWholeAtItsRightWithLongerWordsAndInALowWindow) {
  openForm();
  const auto* room = form->findChild<QScrollArea*>();
  const auto isWhole = [room] { return room->viewport()->width() >= room->widget()->minimumSizeHint().width(); };
  form->GetParentFrame()->setPlace({0, 0, 800, 700});
  settle();
  field<QComboBox>("Type").setMinimumWidth(field<QComboBox>("Type").width() + 40);
  EXPECT_TRUE(waitFor(isWhole));
  form->GetParentFrame()->setPlace({0, 0, 800, 200});
  settle();
  EXPECT_GT(room->verticalScrollBar()->maximum(), 0);
  EXPECT_TRUE(waitFor(isWhole));
}

TEST_F(AlertWindows, AFallInPercentIsNotTakenForARise) {
  openForm();
  field("Symbol").setText("5");
  choose("Trigger Condition", 1);
  choose("Type", 1);
  EXPECT_EQ(field<QComboBox>("Trigger Condition").currentText(), "");
  field("Change %").setFocus();
  type("-2");
  EXPECT_EQ(field("Change %").text(), "-2.00");
  EXPECT_EQ(save(), app.GetText(Text::AlertNotForFall));
}

TEST_F(AlertWindows, WhoIsToldOfAnInvalidLastDayReadsWhichDaysArePossible) {
  dayIs("20261231");
  openForm();
  field("Symbol").setText("5");
  field<CFloatEdit>("Price").SetValue(98.6);
  field<QDateEdit>("Effective Date").setDate({2026, 12, 30});
  save();
  EXPECT_EQ(alerts.take(), QStringList{"Invalid Date Range\nEffective Date: 2026/12/31 - 2027/03/01"});
}

TEST_F(AlertWindows, AnAlertWaitsUntilItsLastDayInItsMarketHasPassed) {
  dayIs("20261231");
  hold(alert(1, "Status='0' EffectiveDateTo='20261231'"));
  openForm();
  EXPECT_EQ(field<QDateEdit>("Effective Date").date(), QDate(2026, 12, 31));
  dayIs("20270101");
  EXPECT_EQ(field<QDateEdit>("Effective Date").date(), QDate(2027, 1, 1)) << "of the next alert";

  dayIs("20261231");
  tree().setCurrentItem(tree().topLevelItem(0)->child(0));
  EXPECT_TRUE(shows(*form, "Waiting"));
  dayIs("20270101");
  EXPECT_TRUE(shows(*form, "Expired"));
  EXPECT_EQ(field<QDateEdit>("Effective Date").date(), QDate(2026, 12, 31));
}

TEST_F(AlertWindows, AnAlertCanBeSavedWhileItsCodeIsBeingLookedUp) {
  gate.answers["SYMBOL_LISTSINGLE"] = R"(<ANSWER Symbol="00728" Exchange="HKG" LotSize="500"/>)";
  gate.answers["SYMBOL_GET_MARKETPRICE"].replace("00005", "00728");
  openForm();
  type("728\n");
  field<CFloatEdit>("Price").SetValue(88.5);
  const QString sent = save();
  EXPECT_TRUE(sent.contains("Exchange=\"HKG\" Symbol=\"00728\" Type=\"0\" Price=\"88.500\"")) << qPrintable(sent);
  answerAll();
  EXPECT_EQ(field("Price").text(), "88.500");
}

TEST_F(AlertWindows, EnterPressesTheButtonThatHasTheKeyboard) {
  openForm();
  type("5\n");
  field<CFloatEdit>("Price").SetValue(88.5);
  button(*form, "Save").setFocus();
  gate.requests.clear();
  type("\n");
  EXPECT_EQ(gate.namesSent(), QStringList{"ACCOUNTTRIGGERPRICE_INSERT"});
}

TEST_F(AlertWindows, ALateMarketPriceReplacesNothingThatTheUserHasTypedOrOpened) {
  hold(alert(1, "Status='0'"));
  openForm();
  type("5\n");
  field<CFloatEdit>("Price").SetValue(101);
  answerAll();
  EXPECT_EQ(field("Price").text(), "101.000");

  choose("Exchange", 0);
  field("Symbol").setFocus();
  type("5\n");
  tree().setCurrentItem(tree().topLevelItem(0)->child(0));
  answerAll();
  EXPECT_EQ(field("Price").text(), "12.340");
}

TEST_F(AlertWindows, ANumberTypedRightAfterTheCodeIsThePriceOrTheChange) {
  openForm();
  type("5\n");
  choose("Type", 1);
  type("4.5");
  EXPECT_EQ(field("Change %").text(), "4.50");

  choose("Type", 0);
  field<QComboBox>("Type").setFocus();
  type("350");
  answerAll();
  EXPECT_TRUE(save().contains("Price=\"350.000\"")) << "the market's price replaces it no more";
}

TEST_F(AlertWindows, AListThatComesLateLeavesTheAlertThatIsBeingEntered) {
  openForm();
  button(*form, "Refresh").click();
  letTimePass(2);
  field("Symbol").setFocus();
  type("5");
  answerAll();
  EXPECT_EQ(field("Symbol").text(), "5");
}

TEST_F(AlertWindows, RefreshKeepsTheAlertThatIsSelectedAndTheOneThatIsProposed) {
  const QByteArray rows = alert(1, "Status='0'") + alert(2, "Status='0' Price='23.45'");
  gate.answers["ACCOUNTTRIGGERPRICE_LISTBYACCOUNTID"] = "<ANSWERS>" + rows + "</ANSWERS>";
  hold(rows);
  openForm();
  tree().setCurrentItem(tree().topLevelItem(0)->child(1));
  button(*form, "Refresh").click();
  answerAll();
  EXPECT_EQ(field("Price").text(), "23.450");
  EXPECT_EQ(tree().selectedItems().value(0), tree().topLevelItem(0)->child(1));

  openPriceAlert({"5", "HKG"}, 12.34);
  button(*form, "Refresh").click();
  answerAll();
  EXPECT_EQ(field("Symbol").text() + u' ' + field("Price").text(), "00005 12.340");
}

TEST_F(AlertWindows, APresetBringsItsExchangeAndKeepsItsPrice) {
  openForm();
  EXPECT_EQ(field<QComboBox>("Exchange").count(), 2);
  choose("Exchange", 1);
  type("18\n");
  EXPECT_EQ(field("Symbol").text(), "000018");

  openPriceAlert({"5", "HKG"}, 12.34);
  answerAll();
  speak(2);
  speak(0);
  EXPECT_TRUE(save().contains("Exchange=\"HKG\" Symbol=\"00005\" Type=\"0\" Price=\"12.340\""));

  openChangeAlert({"00005", "HKG"});
  EXPECT_EQ(save(), "Please fill-in Change %");
  type("5");
  EXPECT_TRUE(save().contains("Type=\"2\" Price=\"\" Percentage=\"5.00\""));
}

TEST_F(AlertWindows, WhatIsOnlyChosenAgainChangesNothing) {
  openForm();
  type("5\n");
  answerAll();
  choose("Trigger Condition", 1);
  choose("Type", 0);
  EXPECT_EQ(field<QComboBox>("Trigger Condition").currentIndex(), 1) << "it would go off at a rise";
  choose("Exchange", 0);
  EXPECT_EQ(field("Symbol").text(), "00005");
}

TEST_F(AlertWindows, ThePriceOfAPresetIsNotThatOfTheNextCode) {
  file("SYMBOL_LISTSINGLE", R"(<ANSWER Symbol="00006" Exchange="HKG" SymbolShortName="Other"/>)");
  openForm();
  openPriceAlert({"00006", "HKG"}, 12.34);
  answerAll();
  field("Symbol").setFocus();
  field("Symbol").selectAll();
  type("5\n");
  answerAll();
  EXPECT_EQ(field<CFloatEdit>("Price").value(), 98.6);
}

TEST_F(AlertWindows, SaveComesBackWhenNothingCameOfIt) {
  app.mainFrame().SwitchZone();
  openForm(WindowKind::TriggerPriceGlobalInput);
  type("acrn\n");
  field<CFloatEdit>("Price").SetValue(20);
  gate.connected = false;
  EXPECT_EQ(save(), app.GetText(Text::NotConnected));
  gate.connected = true;
  const QString request = save();
  EXPECT_TRUE(request.contains("AccountType=\"MG\" Exchange=\"USEX\" Symbol=\"ACRN\"")) << qPrintable(request);
  EXPECT_TRUE(request.contains("TriggerPriceSession=\"1\""));

  gate.answers["ACCOUNTTRIGGERPRICE_INSERT"] = R"(<ERRORS><ROW ErrNo="59999" ErrDesc="Too many"/></ERRORS>)";
  alerts.stoppedUser = false;
  answerAll();
  EXPECT_EQ(alerts.take(), QStringList("Price Alert ACRN\nToo many"));
  EXPECT_FALSE(alerts.stoppedUser);

  EXPECT_EQ(save(), request);
  platform::send(form->targetId(), WM_APP_API_DISCONNECTED);
  EXPECT_TRUE(button(*form, "Save").isEnabled());
}

TEST_F(AlertWindows, TwinsAreToldApartAndAnInstrumentGoesWithItsLastAlert) {
  hold(alert(1, "Status='0'") + alert(2, "Status='0'") + alert(3, "Status='0' Exchange='USEX'") +
       alert(4, "Status='0' Symbol='00700' Type='2' Percentage='5'"));
  openForm();
  const QString twin = "Price,If Price >=,12.340";
  EXPECT_EQ(lines(), (QStringList{"00005 Orient", twin, twin, "00700", "Prev. Closing Price,5.00%"}));
  EXPECT_EQ(menuAt(nullptr), (QStringList{"Refresh", "Add"}));
  EXPECT_EQ(menuAt(tree().topLevelItem(0)), QStringList{"Refresh"});
  EXPECT_EQ(menuAt(tree().topLevelItem(0)->child(1)), (QStringList{"Refresh", "Delete"}));

  push("PUSH_TRIGGER_PX_TRIGGERED", alert(2, "Status='1' TriggeredDateTime='20200102030405'", "ANSWER"));
  EXPECT_TRUE(shows(*form, "2020/01/02 03:04:05") && !button(*form, "Delete").isEnabled());
  button(*form, "Acknowledge").click();
  EXPECT_EQ(gate.requests.last(),
            "<ACCOUNTTRIGGERPRICE_ACKNOWLEDGED AccountID=\"U1\" AccountType=\"M\" Exchange=\"HKG\" "
            "Symbol=\"00005\" SeqNo=\"2\" />");

  tree().setCurrentItem(tree().topLevelItem(1)->child(0));
  button(*form, "Delete").click();
  EXPECT_EQ(lines().size(), 5);
  gate.answers["ACCOUNTTRIGGERPRICE_DELETE"] = alert(4, "Symbol='00700'", "ANSWER");
  answerAll();
  EXPECT_EQ(lines(), (QStringList{"00005 Orient", twin, twin}));
}

// After a reconnect, all instruments come again, one after the other.
TEST_F(AlertWindows, OnlyTheInstrumentOfAnAlertFillsTheFormAgain) {
  hold(alert(1, "Status='0' Comment='c'"));
  openForm();
  tree().setCurrentItem(tree().topLevelItem(0)->child(0));
  int changes = 0;
  for (const QLineEdit* field : form->findChildren<QLineEdit*>())
    QObject::connect(field, &QLineEdit::textChanged, form, [&] { ++changes; });
  file("SYMBOL_LISTSINGLE", R"(<ANSWER Symbol="00006" Exchange="HKG" SymbolShortName="Other"/>)");
  EXPECT_EQ(changes, 0);
  file("SYMBOL_LISTSINGLE", R"(<ANSWER Symbol="00005" Exchange="HKG" SymbolShortName="Orient"/>)");
  EXPECT_TRUE(shows(*form, "Orient"));
}

TEST_F(AlertWindows, TheReportHasTheTriggeredOnesOfItsAccountUntilTheyAreAcknowledged) {
  platform::TestClock clock;
  dayIs("20200102");
  hold(alert(1, "Status='0'") + alert(2, "Status='2'") + alert(3, "Status='1' AccountID='U2'") +
       alert(4, "Status='1' Exchange='USEX'") + alert(5, "Status='1' TriggeredDateTime='20200102030405' Comment='c'"));
  const QWidget& report = openView(WindowKind::TriggerPriceView);
  app.m_windows.find(WindowKind::TriggerPriceView)->setPlace({0, 0, 1200, 300});
  const QString first = "00005|Orient|HKG|Price|If Price >=|12.340|0.00|Normal Hour|03:04:05|Acknowledge|c";
  EXPECT_EQ(rowsOf(report), QStringList{first});

  push("PUSH_TRIGGER_PX_TRIGGERED", alert(1, "Status='1' TriggeredDateTime='20200102040000'", "ANSWER"));
  auto& list = *report.findChild<GridView*>();
  const std::vector<int> selected = list.selectedRows();
  ASSERT_EQ(selected.size(), 1u);
  EXPECT_TRUE(rowsOf(report).value(selected[0]).contains("04:00:00"));
  list.choose(1 - selected[0]);
  push("PUSH_TRIGGER_PX_TRIGGERED", alert(4, "Status='1' Exchange='USEX'", "ANSWER"));
  EXPECT_EQ(list.selectedRows(), std::vector{1 - selected[0]}) << "another zone's";
  gate.requests.clear();
  QApplication::processEvents();  // the window is seen at its place
  clock.advance(2 * platform::kTimeToReach);
  clickCell(report, selected[0], 8);
  clickCell(report, selected[0], 9);
  ASSERT_EQ(gate.namesSent(), QStringList{"ACCOUNTTRIGGERPRICE_ACKNOWLEDGED"});
  EXPECT_TRUE(gate.requests[0].contains("SeqNo=\"1\""));
  EXPECT_EQ(rowsOf(report).size(), 2);
  push("PUSH_TRIGGER_PX_ACK", alert(1, "Status='2'", "ANSWER"));
  EXPECT_EQ(rowsOf(report), QStringList{first});

  push("PUSH_TRIGGER_PX_TRIGGERED",
       alert(6, "Status='1' Type='2' Price='' Percentage='2' TriggerCondition=''", "ANSWER"));
  EXPECT_TRUE(rowsOf(report).join(u'\n').contains("|HKG|Prev. Closing Price (%)|2.00%||2.00|"));
}

TEST_F(AlertWindows, AScreenReaderHearsOfEachThatGoesOffWhateverIsOpen) {
  platform::TestClock clock;
  hold(alert(1, "Status='0'") + alert(2, "Status='0' Exchange='USEX' Symbol='ACRN' Type='2' Percentage='5'"));
  const Listener reader;
  push("PUSH_TRIGGER_PX_TRIGGERED", alert(1, "Status='1'", "ANSWER"));
  push("PUSH_TRIGGER_PX_TRIGGERED", alert(2, "Status='1' Exchange='USEX' Symbol='ACRN'", "ANSWER"));
  clock.advance(std::chrono::seconds(1));
  EXPECT_EQ(reader.heard.join(u'|').toStdString(),
            "Price Alert Triggered 00005, Price,If Price >=,12.340, "
            "Price Alert Triggered ACRN, Prev. Closing Price,5.00%");
}

TEST_F(AlertWindows, TheReportTellsAnEarlierDaysAlertFromTodays) {
  dayIs("20200102");
  hold(alert(1, "Status='1' TriggeredDateTime='20200102150000'"));
  const QWidget& report = openView(WindowKind::TriggerPriceView);
  EXPECT_TRUE(rowsOf(report).value(0).contains("|15:00:00|"));

  dayIs("20200103");
  push("PUSH_TRIGGER_PX_TRIGGERED", alert(2, "Status='1' TriggeredDateTime='20200103100000'", "ANSWER"));
  report.findChild<GridView*>()->sortBy(8, Qt::AscendingOrder);
  EXPECT_TRUE(rowsOf(report).value(0).contains("|2020/01/02 15:00:00|"));
  EXPECT_TRUE(rowsOf(report).value(1).contains("|10:00:00|"));
}

TEST_F(AlertWindows, TheReportsOfBothZonesShowTheSameChoice) {
  const QList boxes{openView(WindowKind::TriggerPriceView).findChild<QCheckBox*>(),
                    openView(WindowKind::TriggerPriceGlobalView).findChild<QCheckBox*>()};
  for (QCheckBox* clicked : boxes) {
    clicked->click();
    EXPECT_EQ(boxes[0]->isChecked(), boxes[1]->isChecked());
  }
}

}  // namespace
