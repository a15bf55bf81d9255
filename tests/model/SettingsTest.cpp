// The user's settings, options and hotkeys, on their way to the server and back.
#include <QTemporaryFile>

#include "ModelTest.h"
#include "core/Deployment.h"
#include "model/options/OptionValues.h"

class SettingsTest : public ModelTest {
 protected:
  SettingsTest() {
    load();
    gate.requests.clear();
    host.told.clear();
  }

  static QString update(const char* name, const char* value, const char* user = "U1") {
    return QStringLiteral("<ACCOUNTSETTINGS_UPDATE AccountID=\"%1\" SettingName=\"%2\" SettingValue=\"%3\" />\r\n")
        .arg(user, name, value);
  }
  // What `flush` says of it: "taken", "refused" or nothing yet.
  QString flushed;
  void flush() {
    flushed.clear();
    model.settings.FlushSettings([this](bool taken) { flushed = taken ? "taken" : "refused"; });
  }
  // A logon after the link has broken; what it sends first to keep settings.
  QString sentFirstAfterReconnect() {
    gate.forgetAnswers();
    gate.connected = true;
    model.Clear();
    gate.requests.clear();
    load();
    return gate.requests.first();
  }
  QString setting(const char* name) { return model.accounts.GetSetting(name)->SettingValue; }
};

TEST_F(SettingsTest, AreSentTogetherOnceWithTheirLastValue) {
  model.settings.SetPendingSetting("HV_POS_B", "1");
  model.settings.SetPendingSetting("HV_POS_A", "<&>");
  model.settings.SetPendingSetting("HV_POS_B", "2");
  EXPECT_EQ(setting("HV_POS_B"), "2");
  EXPECT_TRUE(gate.requests.isEmpty());
  flush();
  EXPECT_EQ(gate.requests, QStringList(update("HV_POS_A", "&lt;&amp;&gt;") + update("HV_POS_B", "2")));
  EXPECT_EQ(flushed, "");
  answerAll();
  EXPECT_EQ(flushed, "taken");

  flush();
  EXPECT_EQ(flushed, "taken") << "there was nothing to take";
  EXPECT_EQ(gate.requests.size(), 1);
}

TEST_F(SettingsTest, GoInSeveralMessagesWhereOneCouldNotHoldThem) {
  const QString codes = QStringLiteral("五").repeated(1000);
  for (int i = 0; i < 20; ++i) model.settings.SetPendingSetting(QStringLiteral("HV_MULTIQUOTE_%1").arg(i), codes);
  flush();
  EXPECT_GT(gate.requests.size(), 1);
  for (const QString& request : gate.requests) EXPECT_LT(request.toUtf8().size(), 16000);
  EXPECT_EQ(gate.requests.join("").count(codes), 20);
  answer(gate.takeAnswer());
  EXPECT_EQ(flushed, "") << "the others are not taken yet";
  answerAll();
  EXPECT_EQ(flushed, "taken");
}

TEST_F(SettingsTest, SurviveALostLinkAndARefusal) {
  gate.connected = false;
  model.settings.SetPendingSetting("HV_POS_A", "1");
  flush();
  EXPECT_EQ(flushed, "refused");
  EXPECT_EQ(sentFirstAfterReconnect(), update("HV_POS_A", "1")) << "before the settings are asked for again";

  model.settings.SetPendingSetting("HV_POS_A", "2");
  flush();  // and the link breaks before the answer
  EXPECT_EQ(sentFirstAfterReconnect(), update("HV_POS_A", "2"));

  gate.answers["ACCOUNTSETTINGS_UPDATE"] = "<ERROR ErrNo='1'/>";
  model.settings.SetPendingSetting("HV_POS_A", "3");
  flush();
  answerAll();
  EXPECT_EQ(flushed, "refused");
  gate.answers.erase("ACCOUNTSETTINGS_UPDATE");
  gate.requests.clear();
  flush();
  EXPECT_EQ(gate.requests, QStringList(update("HV_POS_A", "3")));
}

TEST_F(SettingsTest, OneOfManyMayBeRefused) {
  for (const char* name : {"HV_POS_A", "HV_POS_B", "HV_POS_C"}) model.settings.SetPendingSetting(name, "1");
  flush();
  CApiReplyData reply = gate.takeAnswer();
  for (const char* element : {"<ANSWER/>", "<ERROR ErrNo='1'/>", "<ANSWER/>"}) {
    reply.element = XmlNode::parse(QByteArray(element));
    answer(reply);
  }
  EXPECT_EQ(flushed, "taken");
  gate.requests.clear();
  flush();
  EXPECT_EQ(gate.requests, QStringList(update("HV_POS_B", "1")));
}

TEST_F(SettingsTest, ARefusedValueNeverComesBackOverANewerOne) {
  for (const QString value : {"old", "new"}) model.settings.send({{QStringLiteral("HV_OPT_FOCUS"), value}});
  CApiReplyData refusal = gate.takeAnswer();
  refusal.element = XmlNode::parse(QByteArray("<ERROR ErrNo='1'/>"));
  answer(refusal);
  answerAll();
  gate.requests.clear();
  flush();
  EXPECT_TRUE(gate.requests.isEmpty());
}

TEST_F(SettingsTest, AChangeWhoseAnswerIsLostNeverComesBackOverANewerOne) {
  using Changes = QList<std::pair<QString, QString>>;
  model.settings.send(Changes{{"HV_OPT_FOCUS", "old"}, {"HV_OPT_PRICE", "kept"}});
  gate.forgetAnswers();
  model.settings.send(Changes{{"HV_OPT_FOCUS", "new"}});
  answerAll();
  EXPECT_EQ(sentFirstAfterReconnect(), update("HV_OPT_PRICE", "kept"));
}

TEST_F(SettingsTest, GoToTheUserWhoChangedThem) {
  gate.connected = false;
  model.settings.SetPendingSetting("HV_POS_A", "1");
  flush();
  host.userId = "U2";
  model.settings.SetPendingSetting("HV_POS_A", "2");
  EXPECT_EQ(sentFirstAfterReconnect(), update("HV_POS_A", "1", "U1"));
  EXPECT_EQ(setting("HV_POS_A"), "2");
  flush();
  EXPECT_EQ(gate.requests.last(), update("HV_POS_A", "2", "U2"));
}

TEST_F(SettingsTest, WhatHadNoAnswerWaitsOnThisComputerWithoutNamingTheAccount) {
  const QTemporaryDir folder;
  QFile file(folder.filePath("settings.json"));
  qputenv("HALVEX_SETTINGS", file.fileName().toUtf8());
  Deployment::use({.localPassPhrase = "phrase"});
  EXPECT_TRUE(UnansweredSettings().keep({{"880101", "HV_POS_A", "1"}, {"880102", "HV_POS_A", "2"}}));
  EXPECT_TRUE(file.open(QFile::ReadOnly) && !file.readAll().contains("8801"));
  for (const qsizetype due : {1, 0}) {
    const auto changes = UnansweredSettings().take("880101");
    ASSERT_EQ(changes.size(), due);
    if (due) {
      EXPECT_EQ(changes[0].value, "1");
    }
  }
  Deployment::use({});
  qunsetenv("HALVEX_SETTINGS");
}

TEST_F(SettingsTest, WithoutThemNothingIsOpenedOrSaved) {
  model.Clear();
  gate.answers["ACCOUNTSETTINGS_LISTSEARCH"] = "<ERRORS><ROW ErrNo='1'/></ERRORS>";
  load();
  EXPECT_TRUE(host.told.contains("settings refused"));
  EXPECT_FALSE(host.told.contains("settings loaded"));
  model.settings.SetPendingSetting("HV_POS_MnFrm", "0,0,0,0");
  gate.requests.clear();
  flush();
  EXPECT_TRUE(gate.requests.isEmpty());
  EXPECT_EQ(flushed, "refused");
}

TEST_F(SettingsTest, TheLayoutGoesBackToWhatTheServerKnows) {
  model.settings.SetPendingSetting("HV_POS_MnFrm", "9,9,9,9");
  model.accounts.SetSetting("HV_OPT_FOCUS", "FOCQTY");
  model.accounts.RestoreLayoutSettings();
  EXPECT_EQ(setting("HV_POS_MnFrm"), "1,2,3,4");
  EXPECT_EQ(setting("HV_OPT_FOCUS"), "FOCQTY") << "is no part of the layout";
  model.settings.SetPendingSetting("HV_W_Wnd", "a");
  flush();
  model.accounts.SetSetting("HV_W_Wnd", "b");
  model.accounts.RestoreLayoutSettings();
  EXPECT_EQ(setting("HV_W_Wnd"), "a");
  EXPECT_EQ(setting("HV_POS_MnFrm"), "9,9,9,9") << "was still waiting, and the server has it now";
}

TEST_F(SettingsTest, OptionsSendWhatHasChanged) {
  OptionValues& edited = model.options.edited();
  edited.confirmCancel = true;
  edited.noAdsPop = true;
  edited.inactiveTimeout = 30;
  edited.miniQuoteHost = "quotes.example.com";
  edited.miniQuotePort = "8000";
  model.options.Save();
  EXPECT_EQ(gate.requests, QStringList(update("HV_OPT_CONFIRM_FLAG", "YYN") +
                                       update("HV_OPT_MINIQUOTE_ADDRESS", "quotes.example.com:8000") +
                                       update("HV_OPT_NO_ADS_POP", "Y") + update("HV_OPT_INACTIVE_TIMEOUT", "30")));
  EXPECT_TRUE(model.options.current().noAdsPop);

  gate.requests.clear();
  model.options.Save();
  EXPECT_EQ(gate.requests, QStringList("")) << "the server hears of it all the same";
  model.options.SetStatusFlag(true);
  EXPECT_EQ(gate.requests.last(), update("HV_OPT_STATUSFLAG", "NY"));
}

TEST_F(SettingsTest, NoticesAndConversionsGoToTheAccount) {
  file("ACCOUNT_LISTSINGLE", "<ANSWER AccountID='H1' LanguagePreferences='zh-TW' ConfirmationChannel='YN'/>");
  model.options.LoadFromAccount();
  EXPECT_EQ(model.options.edited().noticeLanguage, 1);
  model.options.edited().notices.systemLogonByMail = true;
  model.options.edited().notices.rejected = true;
  model.options.edited().convertToMaxSell = true;
  model.options.Save();
  EXPECT_EQ(
      gate.requests.mid(1),
      QStringList({"<ACCOUNT_UPDATELANGUAGEPREFERENCE AccountID=\"H1\" LanguagePreferences=\"zh-TW\" "
                   "UpdateBy=\"H1\" />",
                   "<ACCOUNT_UPDATECONFIRMATION AccountID=\"H1\" ConfirmationChannel=\"YNNNY\" "
                   "ConfirmationType=\"NYNN\" />",
                   "<ACCOUNTTYPE_UPDATE_STATUSFLAG AccountID=\"H1\" AccountType=\"M\" Pos=\"17\" Value=\"Y\" />"}));
}

TEST_F(SettingsTest, ReadsOptionsHoweverTheyAreWritten) {
  const struct {
    const char* setting;
    const char* value;
    std::function<QString(const OptionValues&)> read;
    const char* expected;
  } cases[] = {
      {"HV_OPT_FEX_SOUND", "1,IDR_WAV_FEX2", [](auto& v) { return v.fillSound.builtIn; }, "IDR_WAV_FEX2"},
      {"HV_OPT_FEX_SOUND", "2,/a,b", [](auto& v) { return v.fillSound.file; }, "/a,b"},
      {"HV_OPT_FEX_SOUND", "1", [](auto& v) { return QString::number(v.fillSound.kind); }, "0"},
      {"HV_OPT_QUEUE_SOUND", "1,", [](auto& v) { return QString::number(v.queuedSound.kind); }, "1"},
      {"HV_OPT_QUEUE_SOUND", "3,x", [](auto& v) { return QString::number(v.queuedSound.kind); }, "0"},
      {"HV_OPT_MINIQUOTE_ADDRESS", "host", [](auto& v) { return v.miniQuoteHost; }, ""},
      {"HV_OPT_INACTIVE_TIMEOUT", "soon", [](auto& v) { return QString::number(v.inactiveTimeout); }, "0"},
      {"HV_OPT_NO_ADS_POP", "y", [](auto& v) { return QString::number(v.noAdsPop); }, "0"},
  };
  for (const auto& c : cases) {
    model.Clear();
    model.accounts.SetSetting(c.setting, c.value);
    model.options.LoadFromSettings();
    EXPECT_EQ(c.read(model.options.current()), c.expected) << c.setting << " " << c.value;
  }
}

TEST_F(SettingsTest, PlaysOnlyWaveFilesOfThisComputer) {
  QTemporaryFile sound(QDir::temp().filePath("XXXXXX.wav")), noSound;
  ASSERT_TRUE(sound.open() && noSound.open());
  for (const QString& file : {sound.fileName(), noSound.fileName(), QStringLiteral("https://example.com/a.wav"),
                              QStringLiteral("//server/share/a.wav"), QStringLiteral("a.wav"), QString()}) {
    model.options.edited().alertSound = {.kind = SoundChoice::File, .file = file};
    model.options.Save();
    model.options.PlayAlertSound();
  }
  EXPECT_EQ(host.told, QStringList("sound " + sound.fileName()));
}

TEST_F(SettingsTest, HotkeysBelongToTheirZone) {
  model.options.SaveHkKeystrokes({"F2,ORDERBOOK;,MINIQUOTE;F9,CASHBALANCE;"});
  model.options.SaveGlobalKeystrokes({"F9,CASHBALANCE;"});
  EXPECT_EQ(gate.requests, QStringList({update("HV_KEYSTROKE_WINDOWS", "F2,ORDERBOOK;,MINIQUOTE;F9,CASHBALANCE;"),
                                        update("HV_KEYSTROKE_GLOBAL_WINDOWS", "F9,CASHBALANCE;")}));
  EXPECT_EQ(model.options.LookupKeyAction("ZoneA", "F2"), "ORDERBOOK");
  EXPECT_EQ(model.options.LookupKeyAction("ZoneA", ";"), "MINIQUOTE");
  EXPECT_EQ(model.options.LookupKeyAction("ZoneA", "F9"), "");
  EXPECT_EQ(model.options.LookupKeyAction("ZoneB", "F9"), "CASHBALANCE");
  EXPECT_EQ(model.options.GetActionKeyText("ZoneA", "ORDERBOOK", true), "(F2)");
  EXPECT_EQ(model.options.GetActionKeyText("ZoneB", "ORDERBOOK", true), "");
}
