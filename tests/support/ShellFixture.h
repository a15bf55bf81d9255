// A program with an empty desktop, for tests of windows: settings in a folder of its own, and a server that answers
// what the test has written down.
#pragma once

#include <gtest/gtest.h>

#include <QTemporaryDir>

#include "look/Look.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CMdiBackground.h"
#include "shell/views/CProcessorView.h"
#include "shell/windows/Command.h"
#include "support/FakeGate.h"
#include "support/Hands.h"
#include "support/Wait.h"

class ShellFixture : public testing::Test {
 protected:
  ShellFixture() {
    app.m_pLogonInfo->Language = 0;
    app.m_strUserID = QStringLiteral("U1");
    app.mainFrame().resize(1280, 900);
    app.mainFrame().show();
  }

  // As the client's packet thread and the program's queue hand them over.
  void file(const char* api, const QByteArray& element, bool isPush = false) {
    CApiReplyData data;
    data.API = QString::fromLatin1(api);
    data.element = XmlNode::parse(element);
    data.isPush = isPush;
    const platform::Turn byItself(platform::Turn::Others);
    isPush ? app.m_router.OnApiPushMessage(data) : app.m_router.OnApiReplyMessage(data);
  }
  void push(const char* api, const QByteArray& element) { file(api, element, true); }
  // Answers what was sent, and what is sent over that.
  void answerAll() {
    const platform::Turn byItself(platform::Turn::Others);
    while (gate.hasAnswer()) app.m_router.OnApiReplyMessage(gate.takeAnswer());
  }

  // Opens a kind of window that a feature provides, and gives back its view.
  template <class View>
  View* open(WindowKind kind, const CHalvexClientDoc& document = {}) {
    CChildFrame* frame = app.m_windows.open(kind, document);
    return frame ? dynamic_cast<View*>(frame->GetActiveView()) : nullptr;
  }

  // Lets posted messages arrive: all that are on their way now.
  static void settle() {
    struct : platform::MessageTarget {
      bool isHere = false;
      qintptr onMessage(platform::Message&) override { return isHere = true; }
    } last;
    platform::post(last.targetId(), 1);
    EXPECT_TRUE(waitFor([&] { return last.isHere; }));
    QCoreApplication::processEvents();
  }

 private:
  // The settings are named before anything reads them. Random users play one program after the other in one test.
  struct Settings {
    QTemporaryDir folder;
    Settings() {
      hands::forget();
      qputenv("HALVEX_SETTINGS", folder.filePath("settings.json").toUtf8());
      look::dress();
    }
    ~Settings() { qunsetenv("HALVEX_SETTINGS"); }
  } settings_;

 protected:
  CHalvexClientApp app;
  FakeGate gate;  // in place of the program's own
};

// A window with nothing in it.
struct PlainView : CProcessorView {
  void OnInitialUpdate() override { AttachProcessor(false); }
};
