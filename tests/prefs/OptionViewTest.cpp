#include <QCheckBox>
#include <QComboBox>
#include <QFileDialog>
#include <QLineEdit>
#include <QPushButton>

#include "core/AppMessages.h"
#include "model/options/OptionValues.h"
#include "prefs/PrefsFixture.h"
#include "prefs/options/COptionView.h"
#include "resources/Text.h"
#include "shell/dialogs/CTermsAndCondition.h"
#include "support/Dialogs.h"

namespace {

class OptionViewTest : public PrefsFixture {
 protected:
  OptionViewTest() {
    setAccount("1");
    file("ACCOUNTCONTACT_LISTBYACCOUNTTYPE",
         "<ANSWERS><ROW AccountID='H1' AccountType='M' SeqNo='1' ContactType='E' Details='a@example.com'/></ANSWERS>");
    // What the first "Apply" would else send for the lists.
    store("HV_OPT_FOCUS", "FOCSYMBOL");
    store("HV_OPT_FOCUS_MAXBUYSELL", "FOCSYMBOL");
    store("HV_OPT_PRICESELECT", "Norminal");
  }
  void setAccount(const char* nature) {
    file("ACCOUNT_LISTSINGLE", QByteArray("<ANSWER AccountID='H1' LanguagePreferences='en-US' NotifyType='NYNN' "
                                          "ConfirmationChannel='YNYNY' AccountNature='") +
                                   nature + "'/>");
  }

  void openPage() {
    if (page) page->GetParentFrame()->closeFrame();
    page = open<COptionView>(WindowKind::OptionView);
    gate.requests.clear();
  }
  QAbstractButton& button(int textId) const { return captioned(*page, textId); }
  void tick(int textId) { click(button(textId)); }
  bool canApply() const { return button(Text::Apply).isEnabled(); }
  QStringList apply() {
    tick(Text::Apply);
    return takeSent();
  }
  void retype(const char* name, const QString& text) {
    auto& field = named<QLineEdit>(*page, name);
    field.selectAll();
    QTest::keyClicks(&field, text);
  }
  void answerDisclosure(int titleId, bool accepts) {
    inNextDialog([=, this](QWidget& terms) {
      EXPECT_EQ(terms.windowTitle(), app.GetText(titleId));
      if (accepts) terms.findChild<QCheckBox*>()->click();
      captioned(terms, accepts ? Text::AgreeButton : Text::NotAgreeButton).click();
    });
  }

  COptionView* page = nullptr;
};

}  // namespace

TEST_F(OptionViewTest, EachBoxChangesItsOwnSetting) {
  file("GENERALSETTINGS_LISTSELECTED",
       "<ANSWERS><ROW SettingName='HV_AllowIncrementQty' SettingCategory='SYSTEM' SettingValue='Y'/></ANSWERS>");
  file("ACCOUNTQUOTE_LISTSINGLE", "<ANSWER AccountID='U1' QuoteProvider='AAStocks' WithinRanage='Y'/>");
  const std::pair<int, const char*> boxes[] = {
      {Text::HideNorlaNotice, "STATUSFLAG=YN"},
      {Text::NoAutoSorting, "NO_AUTO_SORT_ORDERBOOK=Y"},
      {Text::UnlockQtyIfSellHolding, "UNLOCKQTY_SELLHOLD=Y"},
      {Text::OneSellInputForHoldings, "OPENSELLINPUT_SELLHOLD=Y"},
      {Text::UnlockQty, "UNLOCKQTY_MAXBUYSELL=Y"},
      {Text::NoHotPickReceive, "NO_HOT_PICK_RECEIVE=Y"},
      {Text::AAStockFullVersion, "AASTOCK_BIG_QUOTE_OUTSIDE=Y"},
      {Text::DisableOrderFillPrice, "MEGA_DISABLE_ORDER_FILL_PRICE=Y"},
      {Text::NotShowPromotion, "NO_ADS_POP=Y"},
      {Text::NoQuoteWebsitePopup, "NO_REALTIME_QUOTE_POP=Y"},
      {Text::NoOnlineCreditPopup, "NO_REMIND_EXTRA_CREDIT=Y"},
      {Text::HideFillSummary, "ORD_BOOK_HIDE_FILL_SUMMARY=Y"},
      {Text::AllowIncreaseOrderQuantity, "ALLOW_INC_QTY=Y"},
      {Text::PopUpRejectedOrder, "POP_ALERT_ORDER=Y"},
      {Text::CombineMultiLotOrder, "COMBINE_LAREGE_ORDER=Y"},
      {Text::KeepQuantityOnNewSymbol, "KEEP_QTY_CHANGE_SYMBOL=Y"},
      {Text::NoMouseScroll, "NO_MOUSE_SCROLL_PRICE_QTY=Y"},
      {Text::DoubleClickDoubleOrder, "DBLCLICK_DBLORDER=Y"},
      {Text::CorrectToBoardLot, "AUTO_CORRECT_LOT_SIZE=Y"},
      {Text::HighlightNewOrder, "ORD_BOOK_NEW_ORDER_HIGHLIGHT=Y"},
  };
  openPage();
  for (const auto& [caption, setting] : boxes) {
    EXPECT_FALSE(canApply());
    tick(caption);
    EXPECT_EQ(apply(), QStringList(QByteArray("HV_OPT_") + setting));
  }
  EXPECT_EQ(alerts.take(), said(Text::RestartRequired));
  openPage();
  for (const auto& [caption, setting] : boxes) EXPECT_TRUE(button(caption).isChecked()) << setting;
}

TEST_F(OptionViewTest, ListsStoreWordsAndAnUnknownOneBecomesTheFirst) {
  store("HV_OPT_FOCUS", "OFANEWERVERSION");
  store("HV_OPT_FOCUS_MAXBUYSELL", "FOCQTY");
  openPage();
  const auto lists = page->findChildren<QComboBox*>();
  QTest::keyClick(lists[1], Qt::Key_End);
  QTest::keyClick(lists[2], Qt::Key_Up);
  EXPECT_EQ(apply(),
            QStringList({"HV_OPT_FOCUS=FOCSYMBOL", "HV_OPT_PRICESELECT=BestAsk", "HV_OPT_FOCUS_MAXBUYSELL=FOCPRICE"}));
}

TEST_F(OptionViewTest, SwitchingOffAConfirmationAsksFirst) {
  const std::tuple<int, int, const char*> boxes[] = {{Text::PlaceOrderTitle, Text::ConfirmNoOrderConfirmation, "NYY"},
                                                     {Text::CancelOrderTitle, Text::ConfirmNoCancelConfirmation, "NNY"},
                                                     {Text::ReleaseOrder, Text::ConfirmNoReleaseConfirmation, "NNN"}};
  openPage();
  for (const auto& [caption, question, flags] : boxes) {
    alerts.confirms = false;
    tick(caption);
    EXPECT_EQ(alerts.take(), said(question));
    EXPECT_TRUE(button(caption).isChecked());
    EXPECT_FALSE(canApply());

    alerts.confirms = true;
    tick(caption);
    EXPECT_EQ(alerts.take(), said(question));
    EXPECT_EQ(apply(), QStringList(QByteArray("HV_OPT_CONFIRM_FLAG=") + flags));
  }
  tick(Text::PlaceOrderTitle);
  EXPECT_EQ(alerts.take(), QStringList());
}

TEST_F(OptionViewTest, IdleTimeHasItsLimits) {
  openPage();
  for (const char* minutes : {"4", "1201"}) {
    retype("idleMinutes", minutes);
    EXPECT_EQ(apply(), QStringList());
    EXPECT_EQ(alerts.take(), said(Text::IdleTimeOutOfRange));
    EXPECT_TRUE(canApply());
  }
  tick(Text::Never);
  EXPECT_EQ(apply(), QStringList("HV_OPT_INACTIVE_TIMEOUT=0"));
  openPage();
  EXPECT_FALSE(named<QLineEdit>(*page, "idleMinutes").isEnabled());
  tick(Text::IdleTime);
  for (const char* minutes : {"5", "1200"}) {
    retype("idleMinutes", minutes);
    EXPECT_EQ(apply(), QStringList(QByteArray("HV_OPT_INACTIVE_TIMEOUT=") + minutes));
  }
}

TEST_F(OptionViewTest, OneKindOfMailStaysAndTheOtherGoesOnlyAfterItsDisclosure) {
  const auto notices = [](const char* channels, const char* types) {
    return QStringList(
        QStringLiteral(
            R"(<ACCOUNT_UPDATECONFIRMATION AccountID="H1" ConfirmationChannel="%1" ConfirmationType="%2" />)")
            .arg(channels, types));
  };
  openPage();
  answerDisclosure(Text::TradeNoticeOptOutHeading, false);
  tick(Text::ClientOrdersByEmail);
  EXPECT_TRUE(button(Text::ClientOrdersByEmail).isChecked());
  EXPECT_FALSE(canApply());

  answerDisclosure(Text::TradeNoticeOptOutHeading, true);
  tick(Text::ClientOrdersByEmail);
  EXPECT_FALSE(button(Text::OrderRejected).isEnabled());
  tick(Text::SystemLoginByEmail);
  EXPECT_EQ(alerts.take(), said(Text::SelectOneEmailNotification));
  EXPECT_EQ(apply(), notices("YNNNY", "NYNN"));

  tick(Text::ClientOrdersByEmail);
  tick(Text::ModifyRejected);
  answerDisclosure(Text::LoginNoticeOptOutHeading, true);
  tick(Text::SystemLoginByEmail);
  EXPECT_EQ(apply(), notices("YNYNN", "YYNY")) << "fills come with the mails about orders";

  tick(Text::SimplifiedChinese);
  EXPECT_TRUE(apply().value(0).contains(u"LanguagePreferences=\"zh-CN\""));
}

TEST_F(OptionViewTest, WithoutAnAddressMailsCannotBeChosen) {
  file("ACCOUNTCONTACT_LISTBYACCOUNTTYPE",
       "<ANSWERS><ROW AccountID='H1' AccountType='M' SeqNo='1' ContactType='E' Details=''/></ANSWERS>");
  openPage();
  EXPECT_FALSE(button(Text::ClientOrdersByEmail).isEnabled() || button(Text::SystemLoginByEmail).isEnabled());
}

TEST_F(OptionViewTest, ConversionsAreThoseOfTheAccountOnScreen) {
  const auto flag = [](const char* type, int position, const char* value) {
    return QStringLiteral(R"(<ACCOUNTTYPE_UPDATE_STATUSFLAG AccountID="H1" AccountType="%1" Pos="%2" Value="%3" />)")
        .arg(type, QString::number(position), value);
  };
  openPage();
  for (const bool on : {true, false}) {
    const QByteArray flags = QByteArray(16, 'N') + (on ? 'Y' : 'N');
    push("PUSH_MSR_ACCOUNTTYPE",
         "<ANSWER AccountID='H1' AccountType='M' AccountTypeStatus='1' StatusFlag='" + flags + "'/>");
    EXPECT_EQ(button(Text::ConvertToMaxBuy).isChecked(), on) << "changed elsewhere";
  }
  tick(Text::ConvertToMaxBuy);
  EXPECT_EQ(apply(), QStringList(flag("M", 16, "Y")));
  openPage();
  EXPECT_TRUE(button(Text::ConvertToMaxBuy).isChecked()) << "though the server has not pushed it yet";

  app.mainFrame().SwitchZone();
  ASSERT_TRUE(waitFor([&] { return button(Text::ConvertToMaxSell).isChecked(); }));
  gate.requests.clear();
  tick(Text::ConvertToMaxSell);
  EXPECT_EQ(apply(), QStringList(flag("MG", 17, "N")));
}

TEST_F(OptionViewTest, WhatABeginnerIsNotShownStaysAsItIs) {
  store("HV_OPT_MINIQUOTE_ADDRESS", "quotes.example:7001");
  store("HV_OPT_DBLCLICK_DBLORDER", "Y");
  for (const int level : {1, 2}) {
    app.m_nUserLevel = level;
    openPage();
    for (const int forExperts : {Text::DoubleClickDoubleOrder, Text::ConvertToMaxSell, Text::UnlockQty,
                                 Text::HideFillSummary, Text::PopUpRejectedOrder, Text::CombineMultiLotOrder})
      EXPECT_EQ(button(forExperts).isVisible(), level == 2) << app.GetText(forExperts).toStdString();
    EXPECT_EQ(named<QLineEdit>(*page, "miniQuoteHost").isVisible(), level == 2);
    tick(Text::NotShowPromotion);
    EXPECT_EQ(apply(), QStringList(QStringLiteral("HV_OPT_NO_ADS_POP=") + (level == 1 ? u'Y' : u'N')));
  }
  retype("miniQuoteHost", " other.example ");
  retype("miniQuotePort", "8x0");
  EXPECT_EQ(apply(), QStringList("HV_OPT_MINIQUOTE_ADDRESS=other.example:80"));
}

TEST_F(OptionViewTest, WhatIsTypedIntoAFieldIsNoHotkey) {
  store("HV_KEYSTROKE_WINDOWS", "Q,LOCKLAYOUT;");
  openPage();
  app.mainFrame().activateWindow();
  ASSERT_TRUE(waitFor([&] { return app.mainFrame().isActiveWindow(); }));
  auto& host = named<QLineEdit>(*page, "miniQuoteHost");
  host.setFocus();
  QTest::keyClick(app.mainFrame().windowHandle(), 'q');
  EXPECT_EQ(host.text(), "q");
  EXPECT_TRUE(app.mainFrame().IsLayoutUnlocked());

  button(Text::Never).setFocus();
  QTest::keyClick(app.mainFrame().windowHandle(), 'q');
  EXPECT_TRUE(waitFor([&] { return !app.mainFrame().IsLayoutUnlocked(); }));
}

TEST_F(OptionViewTest, StaffCannotCombineOrders) {
  setAccount("4");
  store("HV_OPT_COMBINE_LAREGE_ORDER", "Y");
  openPage();
  EXPECT_FALSE(button(Text::CombineMultiLotOrder).isEnabled());
  EXPECT_TRUE(button(Text::CombineMultiLotOrder).text().contains(u"Not For Staff"));
  tick(Text::Never);
  EXPECT_EQ(apply().value(0), "HV_OPT_COMBINE_LAREGE_ORDER=N");
}

TEST_F(OptionViewTest, NewsOfTheAccountAreShownButDropNoChangeOfTheUsers) {
  const auto tellAnew = [&](const char* language) {
    file("ACCOUNT_LISTSINGLE", QByteArray("<ANSWER AccountID='H1' LanguagePreferences='") + language + "'/>");
    platform::post(page->targetId(), WM_APP_REFRESH, 1);
    settle();
  };
  openPage();
  tellAnew("zh-TW");
  EXPECT_TRUE(button(Text::TraditionalChinese).isChecked());
  tick(Text::NotShowPromotion);
  tellAnew("zh-TW");
  EXPECT_TRUE(button(Text::NotShowPromotion).isChecked() && canApply());
}

TEST_F(OptionViewTest, AnOptionThatAnotherWindowHasSetIsShownAndNotTakenBack) {
  openPage();
  tick(Text::NotShowPromotion);
  app.m_mainStorage.options.SetNoRemindExtraCredit(true);
  settle();
  EXPECT_TRUE(button(Text::NoOnlineCreditPopup).isChecked());
  EXPECT_TRUE(button(Text::NotShowPromotion).isChecked());
  EXPECT_EQ(takeSent(), QStringList({"HV_OPT_NO_REMIND_EXTRA_CREDIT=Y"}));
  EXPECT_EQ(apply(), QStringList({"HV_OPT_NO_ADS_POP=Y"}));
}

TEST_F(OptionViewTest, WithoutALinkNothingIsCalledSaved) {
  openPage();
  tick(Text::NotShowPromotion);
  gate.connected = false;
  tick(Text::Apply);
  EXPECT_TRUE(alerts.take().value(0).contains(u"not saved yet"));
  EXPECT_TRUE(canApply());

  gate.connected = true;
  app.m_mainStorage.settings.request();
  EXPECT_EQ(takeSent().value(0), "HV_OPT_NO_ADS_POP=Y");
}

// Whether it is kept with the settings or with the account.
TEST_F(OptionViewTest, WhatTheServerRefusesIsToldAndCanBeAppliedAgain) {
  file("ACCOUNT_LISTSINGLE", "<ANSWER AccountID='H1' LanguagePreferences='en-US' Email='a@b.hk'/>");
  const struct {
    int box;
    const char* request;
  } cases[] = {{Text::NotShowPromotion, "ACCOUNTSETTINGS_UPDATE"},
               {Text::TraditionalChinese, "ACCOUNT_UPDATELANGUAGEPREFERENCE"}};
  for (const auto& [box, request] : cases) {
    openPage();
    gate.answers[request] =
        QByteArray("<ERRORS API='") + request + "'><ROW ErrNo='1' ErrDesc='Out of order'/></ERRORS>";
    tick(box);
    const QStringList first = apply();
    answerAll();
    EXPECT_EQ(alerts.take(), QStringList{"Preference\nOut of order"}) << request;
    ASSERT_TRUE(canApply()) << request;
    gate.answers.erase(request);
    EXPECT_EQ(apply(), first) << "the server has not got it yet";
    answerAll();
    EXPECT_FALSE(canApply());
  }
}

// Of two changes to the account, the server tells the first before it answers the second.
TEST_F(OptionViewTest, WhatIsAppliedToTheAccountStaysTickedUntilTheServerHasDecided) {
  for (const bool isRefused : {false, true}) {
    setAccount("1");
    openPage();
    tick(Text::OrderCancelled);
    tick(Text::TraditionalChinese);
    apply();
    gate.answers["ACCOUNT_UPDATECONFIRMATION"] =
        isRefused ? "<ERRORS><ROW ErrNo='1' ErrDesc='Out of order'/></ERRORS>" : "<ANSWER/>";
    setAccount("1");
    settle();
    EXPECT_TRUE(button(Text::OrderCancelled).isChecked());
    answerAll();
    EXPECT_TRUE(button(Text::OrderCancelled).isChecked());
    EXPECT_EQ(canApply(), isRefused);
  }
  alerts.take();
}

TEST_F(OptionViewTest, AfterTwoRefusedChangesTheFirstValueIsBack) {
  file("ACCOUNT_LISTSINGLE", "<ANSWER AccountID='H1' LanguagePreferences='en-US' Email='a@b.hk'/>");
  for (const char* request : {"ACCOUNTSETTINGS_UPDATE", "ACCOUNT_UPDATELANGUAGEPREFERENCE"})
    gate.answers[request] = "<ERRORS><ROW ErrNo='1' ErrDesc='Out of order'/></ERRORS>";
  openPage();
  for (const int language : {Text::TraditionalChinese, Text::SimplifiedChinese}) {
    tick(Text::NotShowPromotion);
    tick(language);
    apply();
  }
  answerAll();
  alerts.take();
  EXPECT_FALSE(app.m_mainStorage.options.current().noAdsPop);
  EXPECT_EQ(app.m_mainStorage.accounts.GetAccount("H1")->LanguagePreferences, "en-US");
}

#ifdef Q_OS_LINUX
TEST_F(OptionViewTest, EverySoundCanBeHeardAndChosen) {
  // A player that notes the names of its files
  const QTemporaryDir folder;
  QFile player(folder.filePath("pw-play")), heard(folder.filePath("heard"));
  ASSERT_TRUE(player.open(QIODevice::WriteOnly) && heard.open(QIODevice::ReadWrite));
  player.write("#!/bin/sh\necho \"${1##*/}\" >> '" + heard.fileName().toLocal8Bit() + "'\n");
  player.close();
  player.setPermissions(QFile::ReadOwner | QFile::ExeOwner);
  const auto restorePath = qScopeGuard([path = qgetenv("PATH")] { qputenv("PATH", path); });
  qputenv("PATH", folder.path().toLocal8Bit());
  const auto clickOn = [&](const QString& name) { click(named(*page, name)); };
  const auto play = [&](const QString& name) {
    clickOn(name);
    return waitFor([&] { return heard.size() > heard.pos(); }) ? heard.readAll().trimmed() : QByteArray();
  };

  openPage();
  const std::pair<QString, const char*> sounds[] = {
      {"fill", "fill1.wav"}, {"queued", "ding.wav"}, {"alert", "alert.wav"}, {"priceAlert", "price_alert.wav"}};
  for (const auto& [event, sound] : sounds) {
    EXPECT_FALSE(named(*page, event + ".playBuiltIn").isEnabled());
    clickOn(event + ".builtIn");
    EXPECT_EQ(play(event + ".playBuiltIn"), sound);
  }
  named<QComboBox>(*page, "fill.builtInName").setCurrentIndex(1);
  EXPECT_EQ(play("fill.playBuiltIn"), "fill2.wav");

  const QString own = folder.filePath("bells, loud.wav");
  ASSERT_TRUE(QFile::copy(":/sounds/ding.wav", own));
  clickOn("alert.own");
  inNextDialog([&](QWidget& dialog) {
    dialog.findChild<QLineEdit*>("fileNameEdit")->setText(own);
    static_cast<QDialog&>(dialog).accept();
  });
  clickOn("alert.find");
  EXPECT_EQ(play("alert.playFile"), "bells, loud.wav");
  auto& file = named<QLineEdit>(*page, "alert.file");
  for (const QString& silent : {folder.filePath("pw-play"), QStringLiteral("bells, loud.wav")}) {
    file.setText(silent);
    clickOn("alert.playFile");
    EXPECT_TRUE(file.property("invalid").toBool()) << "it is never heard: " << qPrintable(silent);
  }
  file.setText(own);

  EXPECT_EQ(apply(), QStringList({"HV_OPT_FEX_SOUND=1,IDR_WAV_FEX2", "HV_OPT_QUEUE_SOUND=1,",
                                  "HV_OPT_ALERT_SOUND=2," + own, "HV_OPT_PX_ALERT_SOUND=1,"}));
  app.m_mainStorage.options.LoadFromSettings();
  openPage();
  EXPECT_EQ(named<QLineEdit>(*page, "alert.file").text(), own);
  EXPECT_EQ(named<QComboBox>(*page, "fill.builtInName").currentIndex(), 1);

  EXPECT_FALSE(canApply());
  retype("alert.file", "/not/there.wav");
  EXPECT_EQ(apply(), QStringList("HV_OPT_ALERT_SOUND=2,/not/there.wav")) << "another file is a change, too";
}
#endif

// "Place Order" is a tick box here, and a heading there; each row of the sounds has the same buttons.
TEST_F(OptionViewTest, AScreenReaderTellsOfEachControlWhereItBelongs) {
  app.m_nUserLevel = 2;
  openPage();
  const auto groupOf = [](QWidget& control) {
    const QAccessibleInterface* group = QAccessible::queryAccessibleInterface(&control)->parent();
    return group->role() == QAccessible::Form ? group->text(QAccessible::Name) : QString();
  };
  EXPECT_EQ(groupOf(button(Text::PlaceOrderTitle)), "Popup Confirmation Box");
  QStringList lists;
  for (QComboBox* list : page->findChildren<QComboBox*>())
    lists << groupOf(*list) + u'|' + list->accessibleDescription();
  EXPECT_TRUE(lists.contains("Place Order|Focus") && lists.contains("Max Buy/Sell|Focus"))
      << qPrintable(lists.join(u'\n'));
  EXPECT_EQ(named<QAbstractButton>(*page, "queued.silent").accessibleDescription(), "Order queued sound");
}

TEST_F(OptionViewTest, AllWindowsFitASmallScreenInEveryLanguage) {
  file("GENERALSETTINGS_LISTSELECTED",
       "<ANSWERS><ROW SettingName='HV_AllowIncrementQty' SettingCategory='SYSTEM' SettingValue='Y'/></ANSWERS>");
  file("ACCOUNTQUOTE_LISTSINGLE", "<ANSWER AccountID='U1' QuoteProvider='AAStocks' WithinRanage='Y'/>");
  // 1366 by 768, less the system's task bar and title; for a window on the desktop, less menu and status bar too
  const QSize forDialogs(1350, 690), onDesktop(1350, 640);
  for (const int language : {2, 1, 0}) {
    app.m_pLogonInfo->Language = language;
    QApplication::setFont(look::font(look::kSizes[0].text, QFont::Normal, look::Language(language)));
    for (const int level : {0, 2}) {
      app.m_nUserLevel = level;
      openPage();
      const QSize size = page->GetParentFrame()->sizeHint().expandedTo(page->sizeHint() + QSize(2, look::kCaption));
      EXPECT_EQ(size.boundedTo(onDesktop), size) << size.width() << " by " << size.height();
      inNextDialog([&](QWidget& dialog) {
        EXPECT_EQ(dialog.size().boundedTo(forDialogs), dialog.size()) << dialog.width() << " by " << dialog.height();
        dialog.close();
      });
      EXPECT_TRUE(app.m_commands.run(Command::HkHotkeys));
    }
  }
}
