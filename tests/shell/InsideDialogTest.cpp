// Dialogs and notes that lie inside the main window, over a desktop with two fields and a button.
#include <QLineEdit>
#include <QPushButton>
#include <QVBoxLayout>
#include <QWheelEvent>
#include <QWindow>

#include "controls/edit/SelectAllEdit.h"
#include "platform/Clock.h"
#include "platform/windows/InsideDialog.h"
#include "platform/windows/KeyboardPlace.h"
#include "resources/Text.h"
#include "shell/dialogs/CInformationDlg.h"
#include "shell/dialogs/CMessageDlg.h"
#include "shell/views/CMdiBackground.h"
#include "shell/views/ProgramDialog.h"
#include "support/Hands.h"
#include "support/ShellFixture.h"

using namespace Qt::StringLiterals;

namespace {

class InsideDialogTest : public ShellFixture {
 protected:
  struct Dialog : ProgramDialog {
    QLineEdit field{u"41"_s, this};
    QPushButton button{this};

    Dialog() {
      button.move(0, 40);
      resize(200, 100);
    }
  };

  InsideDialogTest() {
    frame.resize(780, 760);  // all on the screen of the tests
    frame.activateWindow();
    first.setText(u"500"_s);
    first.move(0, 0);
    second.move(0, 100);
    button.move(0, 200);
    for (QWidget* control : std::initializer_list<QWidget*>{&first, &second, &button}) control->show();
    first.setFocus();
    EXPECT_TRUE(waitFor([this] { return first.hasFocus(); }));
    settle();
  }

  // What happens while the dialog is open. It is closed afterwards.
  template <class Act>
  static void during(QDialog& dialog, Act act) {
    QTimer::singleShot(0, &dialog, [&dialog, act] {
      act();
      dialog.accept();
    });
    const platform::Turn byUser(platform::Turn::User);
    dialog.exec();
  }

  static void press(int key, Qt::KeyboardModifiers modifiers, const QString& text = {}) {
    for (const QEvent::Type type : {QEvent::KeyPress, QEvent::KeyRelease}) {
      QKeyEvent event(type, key, modifiers, text);
      hands::stamp(event);
      QCoreApplication::sendEvent(QGuiApplication::focusWindow(), &event);
    }
  }

  CMainFrame& frame = app.mainFrame();
  SelectAllEdit first{&frame.desktop()}, second{&frame.desktop()};
  QPushButton button{&frame.desktop()};
};

TEST_F(InsideDialogTest, WhatIsTypedRightAfterTheKeyThatOpensOrClosesItArrives) {
  Dialog dialog;
  QObject::connect(&dialog, &QDialog::accepted,
                   [] { hands::type(u"77"_s); });  // read together with the Enter before it
  during(dialog, [&] {
    EXPECT_TRUE(frame.isAncestorOf(&dialog));
    hands::type(u"65"_s);
    EXPECT_EQ(dialog.field.text(), u"65") << "it replaces what stood there";
  });
  second.setFocus();  // where the caller leads on
  settle();
  EXPECT_EQ(second.text(), u"77");
  EXPECT_EQ(first.text(), u"500");
}

// The program has stood still for a moment: it reads the Enter, the click and the digits together.
TEST_F(InsideDialogTest, AClickReadTogetherWithTheKeyThatClosesItOpensADialogThatHearsKeys) {
  Dialog dialog, next;
  QObject::connect(&button, &QPushButton::clicked, [&] {
    during(next, [&] {
      hands::type(u"65"_s);
      EXPECT_EQ(next.field.text(), u"65");
    });
  });
  QObject::connect(&dialog, &QDialog::accepted, [this] { hands::click(button.mapToGlobal(QPoint(5, 5))); });
  during(dialog, [] {});
  EXPECT_FALSE(next.isVisible()) << "not before the first one's exec() has returned";
  settle();
  EXPECT_EQ(next.field.text(), u"65");
}

TEST_F(InsideDialogTest, ADialogThatComesByItselfAsTheOneBeforeClosesHearsKeys) {
  Dialog dialog, next;
  QObject::connect(&dialog, &QDialog::accepted, [&] {
    during(next, [&] {
      hands::type(u"65"_s);
      EXPECT_EQ(next.field.text(), u"65");
    });
  });
  during(dialog, [] {});
  EXPECT_EQ(next.field.text(), u"65");
}

// Qt shows the children of a frame with it.
TEST_F(InsideDialogTest, ItIsShownOnce) {
  struct : QObject {
    bool eventFilter(QObject*, QEvent* event) override {
      times += event->type() == QEvent::Show;
      return false;
    }
    int times = 0;
  } watch;
  Dialog dialog;
  dialog.installEventFilter(&watch);
  during(dialog, [] {});
  EXPECT_EQ(watch.times, 1);
}

TEST_F(InsideDialogTest, AfterItTheKeyboardIsWhereItWasOrWhereTheProgramHasPutItMeanwhile) {
  for (const bool isMoved : {false, true}) {
    first.setFocus();
    first.setSelection(1, 1);
    Dialog dialog, above;
    during(dialog, [&] {
      during(above, [&] {
        if (isMoved) second.setFocus();
        EXPECT_TRUE(above.field.hasFocus());
        EXPECT_EQ(platform::focusAround(frame), isMoved ? &second : &first);
      });
      EXPECT_TRUE(dialog.field.hasFocus());
    });
    EXPECT_TRUE((isMoved ? second : first).hasFocus());
    EXPECT_EQ(first.selectedText(), u"0") << isMoved;
  }
}

TEST_F(InsideDialogTest, TheButtonThatHasOpenedItGetsTheKeyboardBackWhenItCanBeUsedAgain) {
  button.setFocus();
  Dialog dialog;
  during(dialog, [this] { button.setEnabled(false); });
  EXPECT_FALSE(first.hasFocus() || second.hasFocus());
  button.setEnabled(true);
  EXPECT_TRUE(button.hasFocus());
}

// As "Confirm" is when the order has ended.
TEST_F(InsideDialogTest, ItHearsEscapeAlsoWhenTheButtonWithTheKeyboardHasBeenSwitchedOff) {
  for (const bool isUnderMessage : {false, true}) {
    Dialog dialog, message;
    during(dialog, [&] {
      dialog.button.setFocus();
      const auto switchOff = [&] { dialog.button.setEnabled(false); };
      isUnderMessage ? during(message, switchOff) : switchOff();
      settle();
      if (!isUnderMessage) {
        QWidget other;
        other.show();
        for (QWidget* window : {&other, static_cast<QWidget*>(&frame)}) {
          window->activateWindow();
          EXPECT_TRUE(QTest::qWaitForWindowActive(window));
        }
      }
      press(Qt::Key_Escape, {});
      EXPECT_FALSE(dialog.isVisible()) << "under a message: " << isUnderMessage;
    });
  }
}

TEST_F(InsideDialogTest, NothingBehindItHearsAKeyAClickTheWheelOrAlt) {
  int clicks = 0;
  QObject::connect(&button, &QPushButton::clicked, [&clicks] { ++clicks; });
  button.setText(u"&Buy"_s);
  Dialog dialog;
  during(dialog, [&] {
    const QPoint at = button.mapToGlobal(button.rect().center());
    hands::click(at);
    press(Qt::Key_B, Qt::AltModifier, u"b"_s);
    press(Qt::Key_Alt, {});
    EXPECT_TRUE(dialog.field.hasFocus());
    QWheelEvent wheel(button.mapTo(&frame, QPointF()), at, {}, {0, 120}, {}, {}, Qt::NoScrollPhase, false);
    QCoreApplication::sendEvent(frame.windowHandle(), &wheel);
    for (int tabs = 0; tabs < 5; ++tabs) press(Qt::Key_Tab, {}, u"\t"_s);
    EXPECT_TRUE(dialog.isAncestorOf(QApplication::focusWidget()));
  });
  EXPECT_EQ(clicks, 0);
}

TEST_F(InsideDialogTest, ANoteLeavesTheKeyboardAndTheSelectionAndIsClosedByAKey) {
  first.selectAll();
  const auto note = [] {
    MessageDialog* box = MessageDialog::saying(u"Deposit"_s);
    return box && box->isVisible() ? box : nullptr;
  };
  const auto show = [] {
    hands::byItself([] { CInformationDlg::TellAside(Text::Alert, u"Deposit"_s); });
    settle();
  };
  show();
  hands::click(note()->mapToGlobal(QPoint(5, 5)));
  EXPECT_TRUE(first.hasFocus());
  EXPECT_EQ(first.selectedText(), u"500");
  const QPushButton& only = *note()->findChild<QPushButton*>();
  hands::click(only.mapToGlobal(only.rect().center()));
  settle();
  EXPECT_FALSE(note());
  show();
  press(Qt::Key_Escape, {});
  settle();
  EXPECT_FALSE(note());
  hands::type(u"3"_s);
  EXPECT_EQ(first.text(), u"3");
}

TEST_F(InsideDialogTest, SpaceAndEnterPressAButtonOnlyByThemselves) {
  int clicks = 0;
  Dialog dialog;
  QObject::connect(&dialog.button, &QPushButton::clicked, [&clicks] { ++clicks; });
  during(dialog, [&] {
    dialog.button.setFocus();
    for (const Qt::KeyboardModifier with : {Qt::ControlModifier, Qt::ShiftModifier, Qt::AltModifier})
      for (const int key : {Qt::Key_Space, Qt::Key_Return}) press(key, with);
    EXPECT_EQ(clicks, 0);
    press(Qt::Key_Space, {});
    EXPECT_EQ(clicks, 1);
  });
}

TEST_F(InsideDialogTest, WhatIsTypedOnAtAQuestionThatTheUserMayNotMeanIsNoConsent) {
  platform::TestClock clock;
  CMessageDlg question;
  QTimer::singleShot(0, &question, [&] {
    question.beginWithRefusal(*question.findChildren<QPushButton*>().back());
    press(Qt::Key_Tab, {}, u"\t"_s);
    hands::type(u"9"_s);
    clock.advance(std::chrono::seconds(1));
    press(Qt::Key_Return, {});
  });
  const platform::Turn byUser(platform::Turn::User);
  EXPECT_FALSE(question.DoModal());
}

TEST_F(InsideDialogTest, ItHearsTheKeyboardAlsoAfterWindowsOfTheDesktopThatLayOnEachOther) {
  struct Guard : Dialog {
    bool standsOverLock() const override { return true; }
  };
  Guard lock, lostLink;
  during(lock, [&] { during(lostLink, [] {}); });
  EXPECT_FALSE(frame.desktop().testAttribute(Qt::WA_NativeWindow));
  frame.activateWindow();  // as a window manager does
  ASSERT_TRUE(waitFor([this] { return frame.isActiveWindow(); }));
  Dialog dialog;
  during(dialog, [&] {
    hands::type(u"65"_s);
    EXPECT_EQ(dialog.field.text(), u"65");
  });
}

TEST_F(InsideDialogTest, ItsFrameIsAsLargeAsWhatItShows) {
  Dialog dialog;
  auto* layout = new QVBoxLayout(&dialog);
  layout->setSizeConstraint(QLayout::SetFixedSize);
  auto* list = new QWidget;
  list->setFixedSize(500, 300);
  layout->addWidget(list);
  during(dialog, [&] {
    settle();
    EXPECT_GE(dialog.width(), 500);
    EXPECT_GE(dialog.parentWidget()->width(), dialog.width());
  });
}

TEST_F(InsideDialogTest, InASmallMainWindowItsButtonsAreInSight) {
  frame.resize(400, 300);
  settle();
  Dialog dialog;
  dialog.setFixedSize(500, 600);
  during(dialog, [&] {
    const QPoint corner = dialog.mapTo(&frame, dialog.rect().bottomRight());
    EXPECT_TRUE(frame.rect().contains(corner));
  });
}

}  // namespace
