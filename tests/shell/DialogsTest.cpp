#include <QAbstractEventDispatcher>
#include <QAccessible>
#include <QCheckBox>
#include <QLineEdit>
#include <QMenu>
#include <QPushButton>
#include <QTest>
#include <QTimer>
#include <QWindow>

#include "controls/edit/CFloatEdit.h"
#include "platform/Clock.h"
#include "platform/windows/KeyMessage.h"
#include "platform/windows/KeyboardPlace.h"
#include "resources/Text.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CInformationDlg.h"
#include "shell/dialogs/CMessageDlg.h"
#include "shell/dialogs/CTermsAndCondition.h"
#include "support/Hands.h"
#include "support/Listener.h"
#include "support/ShellFixture.h"

namespace {

using std::chrono::seconds;

bool isReaderOn = false;

class DialogsTest : public ShellFixture {
 protected:
  // What happens once the dialog is up.
  template <class Act>
  static void whenShown(Act act) {
    QTimer::singleShot(0, [act] { act(*static_cast<QDialog*>(platform::frontDialog())); });
  }
  static QPushButton* button(QDialog& dialog, const QString& caption) {
    for (QPushButton* button : dialog.findChildren<QPushButton*>())
      if (button->text().startsWith(caption)) return button;
    ADD_FAILURE() << "no button " << caption.toStdString();
    return nullptr;
  }
  // Presses Space on a button of the main window, which opens a dialog at its release.
  void openBySpace(
      const std::function<void()>& open, const std::function<void()>& whileDown = [] {}) {
    QPushButton order(&app.mainFrame());
    app.mainFrame().show();
    app.mainFrame().activateWindow();
    ASSERT_TRUE(waitFor([this] { return QGuiApplication::focusWindow() == app.mainFrame().windowHandle(); }));
    order.show();
    order.setFocus();
    QObject::connect(&order, &QPushButton::clicked, open);
    hands::send(QEvent::KeyPress, Qt::Key_Space, " ");
    whileDown();
    hands::send(QEvent::KeyRelease, Qt::Key_Space, " ");
  }
  static QPoint middleOf(QDialog& dialog) {
    const QPushButton& only = *dialog.findChild<QPushButton*>();
    return only.mapTo(&dialog, only.rect().center());
  }
};

}  // namespace

// Stands in the place of Qt's own: off the screen, Qt never has a reader.
bool QAccessible::isActive() { return isReaderOn; }

namespace {

TEST_F(DialogsTest, ServerErrorsAreToldInTheUsersWords) {
  app.m_textTable.AddErrorText("70001", "No such account", "", "");
  const struct {
    const char* reply;
    const char* message;
  } cases[] = {
      {R"(<ERROR ErrNo="70001" ErrDesc="E-ACC"/>)", "No such account"},
      {R"(<ERROR ErrNo="79999" ErrDesc="Out &lt;b&gt;of order"/>)", "Out <b>of order"},
      {R"(<ERRORS><ROW ErrNo="70001"/><ROW ErrDesc="second"/><ROW ErrDesc="third"/></ERRORS>)",
       "No such account\nsecond\nthird"},
      {R"(<ANSWERS><ROW Code="70001"/><ROW OrderNo="5"/></ANSWERS>)", "No such account"},
      {"<ERRORS/>", "The server has refused this without giving a reason."},
      {R"(<ANSWER Result="1"/>)", ""},
  };
  for (const auto& c : cases) {
    CAlertDlg alert;
    alert.SetReply(XmlNode::parse(QByteArray(c.reply)));
    EXPECT_EQ(alert.GetPlainText(), c.message);
  }
}

TEST_F(DialogsTest, OneOfSeveralMessagesIsNeverLost) {
  app.m_textTable.AddErrorText("known", "A text", "", "");
  CAlertDlg alert;
  alert.SetMessageKeys({"known", "unheard"});
  EXPECT_EQ(alert.GetPlainText(), "A text\nunheard - Please contact Customer Service");
  CInformationDlg information;
  information.SetMessageKeys({"known", "unheard"});
  EXPECT_EQ(information.GetPlainText(), "A text\n");
}

TEST_F(DialogsTest, AnAlertCountsDownAndConfirmsItself) {
  platform::TestClock clock;
  CAlertDlg alert;
  alert.m_nAutoCloseSeconds = 15;
  whenShown([&](QDialog& dialog) {
    clock.advance(seconds(1));
    EXPECT_EQ(button(dialog, "Confirm")->text(), "Confirm (15)");
    clock.advance(seconds(14));
    EXPECT_EQ(button(dialog, "Confirm")->text(), "Confirm (1)");
    EXPECT_TRUE(dialog.isVisible());
    clock.advance(seconds(1));
    EXPECT_FALSE(dialog.isVisible());
  });
  EXPECT_TRUE(alert.DoModal());
}

TEST_F(DialogsTest, AQuestionTellsHowItWasConfirmed) {
  CMessageDlg later;
  later.m_bShowApplyNow = later.m_bShowNeverRemind = true;
  whenShown([](QDialog& dialog) { button(dialog, "Apply Now")->click(); });
  EXPECT_TRUE(later.DoModal());
  EXPECT_TRUE(later.m_bApplyNowPressed);

  CMessageDlg never;
  never.m_bShowNeverRemind = true;
  whenShown([](QDialog& dialog) {
    dialog.findChild<QCheckBox*>()->click();
    button(dialog, "Confirm")->click();
  });
  EXPECT_TRUE(never.DoModal());
  EXPECT_TRUE(never.m_bNeverRemind);

  platform::TestClock clock;
  CMessageDlg quiet;
  quiet.m_nAutoCloseSeconds = 10;
  whenShown([&](QDialog&) { clock.advance(seconds(10)); });
  EXPECT_TRUE(quiet.DoModal());

  CMessageDlg refused;
  whenShown([](QDialog& dialog) { dialog.reject(); });
  EXPECT_FALSE(refused.DoModal());
}

TEST_F(DialogsTest, AQuestionAboutCancellingSaysWhatEachAnswerDoes) {
  const struct {
    const char* caption;
    bool isCancelled;
  } answers[] = {{"Confirm\nCancel Orders (3)", true}, {"Cancel\nKeep Orders", false}};
  for (const auto& [caption, isCancelled] : answers) {
    whenShown([&, caption = caption](QDialog& dialog) {
      QPushButton* pressed = button(dialog, caption);
      ASSERT_TRUE(pressed);
      EXPECT_GE(pressed->width(), pressed->sizeHint().width());
      EXPECT_GE(pressed->height(), pressed->sizeHint().height());
      pressed->click();
    });
    EXPECT_EQ(CMessageDlg::Ask(Text::RequestCancel, Text::ConfirmCancelAll, kOrdersOutcomes.counting(3)), isCancelled);
  }
}

TEST_F(DialogsTest, EscapeDoesNotEndTheProgram) {
  CMessageDlg question;
  question.m_nCancelCaption = CMessageDlg::Shutdown;
  whenShown([](QDialog& dialog) {
    QTest::keyClick(&dialog, Qt::Key_Escape);
    dialog.close();
    EXPECT_TRUE(dialog.isVisible());
    button(dialog, "Shutdown")->click();
  });
  EXPECT_FALSE(question.DoModal());
}

TEST_F(DialogsTest, TermsAreAcceptedWithEveryTick) {
  CTermsAndCondition terms;
  terms.SetCheckBoxTexts("one", "two", "three");
  whenShown([](QDialog& dialog) {
    QPushButton* agree = button(dialog, "Agree");
    const auto boxes = dialog.findChildren<QCheckBox*>();
    ASSERT_EQ(boxes.size(), 3);
    for (QCheckBox* box : boxes) {
      EXPECT_FALSE(agree->isEnabled());
      box->click();
    }
    EXPECT_TRUE(agree->isEnabled());
    boxes[1]->click();
    EXPECT_FALSE(agree->isEnabled());
    boxes[1]->click();
    agree->click();
  });
  EXPECT_TRUE(terms.DoModal());
  EXPECT_FALSE(terms.m_bLearnMorePressed);
}

TEST_F(DialogsTest, TheButtonsOfLongTermsStayOnALowScreen) {
  CTermsAndCondition terms;
  terms.m_nHeight = 3000;
  whenShown([](QDialog& dialog) {
    EXPECT_LT(dialog.height(), dialog.screen()->availableGeometry().height());
    dialog.reject();
  });
  terms.DoModal();
}

TEST_F(DialogsTest, TermsHaveOtherForms) {
  CTermsAndCondition more;
  more.m_bLearnMore = true;
  whenShown([](QDialog& dialog) {
    EXPECT_TRUE(button(dialog, "Agree")->isEnabled());
    QTest::keyClick(dialog.findChild<QTextEdit*>(), Qt::Key_Return);  // meant for what lay below
    EXPECT_TRUE(dialog.isVisible());
    button(dialog, "Learn More")->click();
  });
  EXPECT_TRUE(more.DoModal());
  EXPECT_TRUE(more.m_bLearnMorePressed);

  CTermsAndCondition information;
  information.m_bInfoOnly = information.m_bNextButton = true;
  whenShown([](QDialog& dialog) {
    EXPECT_EQ(dialog.findChildren<QPushButton*>().size(), 1);
    button(dialog, "Confirm")->click();
  });
  EXPECT_FALSE(information.DoModal());
}

TEST_F(DialogsTest, EnterPressesTheButtonThatHasTheFocus) {
  CTermsAndCondition terms;
  whenShown([](QDialog& dialog) {
    dialog.findChild<QCheckBox*>()->click();
    QPushButton* refuse = button(dialog, "Not Agree");
    refuse->setAutoDefault(false);  // as the program's own buttons are
    refuse->setFocus();
    button(dialog, "Agree")->setDefault(true);
    QTest::keyClick(refuse, Qt::Key_Return);
  });
  EXPECT_FALSE(terms.DoModal());
}

TEST_F(DialogsTest, NeitherAKeyThatIsStillHeldNorAHotkeyWithEnterAnswersAnything) {
  CMessageDlg question;
  whenShown([](QDialog& dialog) {
    dialog.activateWindow();
    const auto press = [&dialog](Qt::KeyboardModifier with, bool isRepeated) {
      EXPECT_TRUE(dialog.isVisible());
      QKeyEvent enter(QEvent::KeyPress, Qt::Key_Return, with, "\r", isRepeated);
      QApplication::sendEvent(dialog.window()->windowHandle(), &enter);
    };
    for (const auto with : {Qt::ControlModifier, Qt::AltModifier, Qt::ShiftModifier}) press(with, false);
    for (const bool isRepeated : {true, false}) press(Qt::NoModifier, isRepeated);
    if (dialog.isVisible()) dialog.reject();
  });
  EXPECT_TRUE(question.DoModal());
}

TEST_F(DialogsTest, OneThatComesByItselfHearsNothingUntilTheHandsHaveRested) {
  platform::TestClock clock;
  constexpr auto enter = "\r", click = "click";
  const struct {
    bool isByUser;
    std::vector<std::pair<int, const char*>> goUnheard;  // after so many milliseconds
    std::pair<int, const char*> closes;
  } cases[] = {
      {true, {{100, enter}}, {800, enter}},  // it is a report, and has to be read
      {true, {}, {100, click}},
      {false, {{100, enter}, {200, "5"}, {600, enter}}, {200, enter}},
      {false, {{100, click}, {500, click}}, {200, click}},
      {false, {{600, "5"}}, {200, click}},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(&c - cases);
    clock.advance(seconds(1));  // after the last one's Enter
    const platform::Turn turn(c.isByUser ? platform::Turn::User : platform::Turn::Others);
    whenShown([&](QDialog& dialog) {
      awaitKeyboard(dialog);
      const auto act = [&](const std::pair<int, const char*>& next) {
        clock.advance(std::chrono::milliseconds(next.first));
        if (next.second == click) return hands::click(dialog.mapToGlobal(middleOf(dialog)));
        hands::hold(next.second == enter ? int(Qt::Key_Return) : *next.second, 0, next.second);
      };
      for (const auto& one : c.goUnheard) {
        act(one);
        EXPECT_TRUE(dialog.isVisible()) << one.first << one.second;
      }
      act(c.closes);
      EXPECT_FALSE(dialog.isVisible());
      if (dialog.isVisible()) dialog.reject();
    });
    CAlertDlg::Show(Text::ConnectionBrokenAdvice);
  }
}

TEST_F(DialogsTest, AnEnterThatWasTypedBeforeItCameUpAnswersNothing) {
  platform::TestClock clock;
  hands::click(app.mainFrame().geometry().center());  // they are at work
  whenShown([&](QDialog& question) {
    awaitKeyboard(question);
    clock.advance(seconds(1));
    {
      const QScopedValueRollback pause(hands::late, std::chrono::milliseconds(1200));
      hands::hold(Qt::Key_Return, 0, "\r");
    }
    EXPECT_TRUE(question.isVisible()) << "the program has stood still since";
    clock.advance(seconds(1));
    hands::hold(Qt::Key_Return, 0, "\r");
    EXPECT_FALSE(question.isVisible());
  });
  const platform::Turn byItself(platform::Turn::Others);
  EXPECT_TRUE(CMessageDlg::Ask(Text::Alert, Text::ConnectionBrokenAdvice));
}

TEST_F(DialogsTest, TheSecondOfTwoQuickEntersAnswersNothingThatLayBelow) {
  platform::TestClock clock;
  const auto enterAfter = [&](QDialog& dialog, int ms) {
    awaitKeyboard(dialog);
    clock.advance(std::chrono::milliseconds(ms));
    hands::hold(Qt::Key_Return, 0, "\r");
  };
  CMessageDlg order;
  whenShown([&](QDialog& below) {
    whenShown([&](QDialog& lostLink) { enterAfter(lostLink, 800); });
    hands::byItself([] { CAlertDlg::Show(Text::ConnectionBrokenAdvice); });
    enterAfter(below, 200);
    EXPECT_TRUE(below.isVisible());
    enterAfter(below, 500);
    EXPECT_FALSE(below.isVisible());
  });
  EXPECT_TRUE(order.DoModal());
}

// xrdp releases a held key before each repeat.
TEST_F(DialogsTest, AKeyThatARemoteDesktopHoldsAnswersNothing) {
  platform::TestClock clock;
  struct Press {
    int after;  // the release of the press before
    Qt::Key key;
    bool isHeard;
  };
  const struct {
    int down;
    std::vector<Press> presses;
  } cases[] = {
      {500, {{500, Qt::Key_Space, true}}},
      {500, {{0, Qt::Key_Space, false}, {1, Qt::Key_Space, false}, {200, Qt::Key_Space, true}}},
      {500, {{0, Qt::Key_Return, true}}},
      {30, {{0, Qt::Key_Space, true}}},  // a slow desktop brings both presses at once
  };
  for (const auto& [down, presses] : cases) {
    CMessageDlg order;
    const auto dialog = [&] {
      whenShown([&](QDialog& question) {
        awaitKeyboard(question);
        for (const auto& [after, key, isHeard] : presses) {
          clock.advance(std::chrono::milliseconds(after));
          hands::hold(key, 0, " ");
          EXPECT_EQ(question.isVisible(), !isHeard) << presses.size();
        }
        if (question.isVisible()) question.reject();
      });
      EXPECT_TRUE(order.DoModal());
    };
    openBySpace(dialog, [&] { clock.advance(std::chrono::milliseconds(down)); });
    clock.advance(seconds(1));
  }
}

TEST_F(DialogsTest, ADoublePressDoesNotCloseUnreadWhatItHasOpened) {
  platform::TestClock clock;
  openBySpace([&] {
    whenShown([&](QDialog& refusal) {
      awaitKeyboard(refusal);
      for (const int pause : {200, 500}) {
        EXPECT_TRUE(refusal.isVisible());
        clock.advance(std::chrono::milliseconds(pause));
        hands::hold(Qt::Key_Space, 0, " ");
      }
      EXPECT_FALSE(refusal.isVisible());
      if (refusal.isVisible()) refusal.reject();
    });
    CAlertDlg::Show(Text::ConnectionBrokenAdvice);
  });
}

TEST_F(DialogsTest, AnEnterAfterAClickIsMeantForWhatLiesBelow) {
  CMessageDlg order;
  whenShown([&](QDialog& below) {
    whenShown([&](QDialog& alert) { hands::click(alert.mapToGlobal(middleOf(alert))); });
    const platform::Turn byUser(platform::Turn::User);
    CAlertDlg::Show(Text::ConnectionBrokenAdvice);
    awaitKeyboard(below);
    hands::hold(Qt::Key_Return, 0, "\r");
    EXPECT_FALSE(below.isVisible());
  });
  EXPECT_TRUE(order.DoModal());
}

TEST_F(DialogsTest, ANoteBesideTheWorkTakesNoEnterFromAQuestionAsItEnds) {
  platform::TestClock clock;
  CMessageDlg order;
  CInformationDlg::TellAside(Text::Alert, QStringLiteral("Deposit"));
  whenShown([&](QDialog& question) {
    awaitKeyboard(question);
    clock.advance(std::chrono::seconds(1));
    hands::byItself([] { CInformationDlg::EndAside(QStringLiteral("Deposit")); });
    hands::hold(Qt::Key_Return, 0, "\r");
    EXPECT_FALSE(question.isVisible());
    if (question.isVisible()) question.reject();
  });
  EXPECT_TRUE(order.DoModal());
}

TEST_F(DialogsTest, AMessageIsAsLargeAsTheWindowInUseAndSpokenWithItsButton) {
  app.m_windows.provide<PlainView>(WindowKind::OrderBookHKG);
  auto* view = open<PlainView>(WindowKind::OrderBookHKG);
  const QString text = app.GetText(Text::PriceAndQuantityUnchanged);
  for (const int level : {0, 1, 2}) {
    view->SetZoomType(level);
    whenShown([&](QDialog& dialog) {
      EXPECT_EQ(dialog.focusWidget()->accessibleDescription(), text);
      for (const QLabel* label : dialog.findChildren<QLabel*>()) {
        if (label->text() != text) continue;
        EXPECT_EQ(label->font().pixelSize(), look::kSizes[level].text);
        EXPECT_GE(label->height(), label->heightForWidth(label->width()));
      }
      dialog.accept();
    });
    CAlertDlg::Show(Text::PriceAndQuantityUnchanged);
  }
}

TEST_F(DialogsTest, ANoteThatIsToldAnewAgainAndAgainStandsThereOnce) {
  for (int i = 0; i < 4; ++i) CInformationDlg::TellAside(Text::Alert, QStringLiteral("Deposit"));
  const auto notes = app.mainFrame().findChildren<CInformationDlg*>();
  EXPECT_EQ(std::ranges::count_if(notes, &QWidget::isVisible), 1);
}

TEST_F(DialogsTest, ANoteBesideTheWorkClearsTheWindowThatTheUserOpensUnderIt) {
  const WindowKind kind = WindowKind::InstrumentBalanceView;
  app.m_windows.provide<PlainView>(kind);
  app.m_windows.provide<PlainView>(WindowKind::OrderBookHKG);
  const auto placeOf = [](const QWidget& window) { return QRect(window.mapToGlobal(QPoint()), window.size()); };
  const QRect usual = placeOf(*app.m_windows.openOrRaise(kind));
  CInformationDlg::TellAside(Text::Alert, QStringLiteral("Deposit"));
  MessageDialog& note = *MessageDialog::saying(QStringLiteral("Deposit"));
  for (const bool isOpen : {true, false}) {
    app.m_windows.openOrRaise(WindowKind::OrderBookHKG);
    if (!isOpen) app.m_windows.find(kind)->closeFrame();
    settle();
    note.move(usual.topLeft());
    const QRect opened = placeOf(*app.m_windows.openOrRaise(kind));
    EXPECT_TRUE(opened.contains(usual.center())) << isOpen;
    EXPECT_FALSE(note.frameGeometry().intersects(opened)) << isOpen;
  }
}

TEST_F(DialogsTest, ANoteBesideTheWorkClearsTheWindowThatTheUserClicks) {
  app.m_windows.provide<PlainView>(WindowKind::InstrumentBalanceView);
  app.m_windows.provide<PlainView>(WindowKind::OrderBookHKG);
  CChildFrame& clicked = *app.m_windows.openOrRaise(WindowKind::InstrumentBalanceView);
  app.m_windows.openOrRaise(WindowKind::OrderBookHKG);
  CInformationDlg::TellAside(Text::Alert, QStringLiteral("Deposit"));
  MessageDialog& note = *MessageDialog::saying(QStringLiteral("Deposit"));
  const QRect place(clicked.mapToGlobal(QPoint()), clicked.size());
  note.move(place.center());
  hands::click(place.topLeft() + QPoint(40, 10));
  EXPECT_TRUE(clicked.isActive());
  EXPECT_FALSE(note.frameGeometry().intersects(place));
}

TEST_F(DialogsTest, WhereTheWindowInUseLeavesNoRoomANoteKeepsClearOfItsButtons) {
  struct Form : PlainView {
    Form() {
      auto* corner = new QGridLayout(this);
      corner->addWidget(save, 0, 0, Qt::AlignRight | Qt::AlignBottom);
    }
    QPushButton* save = new QPushButton(QStringLiteral("Save"));
  };
  app.m_windows.provide<Form>(WindowKind::InstrumentBalanceView);
  CChildFrame& window = *app.m_windows.openOrRaise(WindowKind::InstrumentBalanceView);
  window.setState(CChildFrame::State::Maximised);
  settle();
  CInformationDlg::TellAside(Text::Alert, QStringLiteral("Deposit"));
  const MessageDialog& note = *MessageDialog::saying(QStringLiteral("Deposit"));
  const QPushButton& save = *static_cast<Form&>(*window.GetActiveView()).save;
  EXPECT_FALSE(QRect(note.mapToGlobal(QPoint()), note.size()).contains(save.mapToGlobal(save.rect().center())));
}

TEST_F(DialogsTest, ANoteBesideTheWorkLeavesAnOpenMenuOpenAndAQuestionClosesIt) {
  QMenu menu(&app.mainFrame());
  menu.addAction(QStringLiteral("P&L Enquiry"));
  menu.popup({});
  CInformationDlg::TellAside(Text::Alert, QStringLiteral("Deposit"));
  EXPECT_TRUE(MessageDialog::saying(QStringLiteral("Deposit"))->isVisible());
  EXPECT_TRUE(menu.isVisible());
  whenShown([&menu](QDialog& question) {
    EXPECT_FALSE(menu.isVisible()) << "it would lie over the question, and obey";
    question.reject();
  });
  CMessageDlg::Ask(Text::Alert, Text::IsThisMeant);
}

TEST_F(DialogsTest, ANoteBesideTheWorkKeepsClearOfTheMouse) {
  const auto placeOfNote = [] {
    CInformationDlg::TellAside(Text::Alert, QStringLiteral("Deposit"));
    const MessageDialog& note = *MessageDialog::saying(QStringLiteral("Deposit"));
    const QRect place(note.mapToGlobal(QPoint()), note.size());
    CInformationDlg::EndAside(QStringLiteral("Deposit"));
    settle();
    return place;
  };
  const QPoint mouse = placeOfNote().center();
  QCursor::setPos(mouse);
  EXPECT_FALSE(placeOfNote().contains(mouse));
}

TEST_F(DialogsTest, ManyNotesBesideTheWorkLieInThreePilesWhoseLowerOnesShowTheirEdges) {
  std::set<std::pair<int, int>> places;
  QRegion covered;
  QSize size;
  for (const QChar which : QStringLiteral("1234567")) {
    CInformationDlg::TellAside(Text::Alert, which);
    const MessageDialog& note = *MessageDialog::saying(which);
    const QPoint at = note.mapToGlobal(QPoint());
    places.insert({at.x(), at.y()});
    covered += QRect(at, size = note.size());
    EXPECT_EQ(app.mainFrame().childAt(app.mainFrame().mapFromGlobal(at + QPoint(3, 3))), &note) << "the newest is seen";
  }
  EXPECT_EQ(places.size(), 7u);
  int area = 0;
  for (const QRect& part : covered) area += part.width() * part.height();
  EXPECT_LT(area, 4 * size.width() * size.height());
  for (int open = 7; open > 0; --open) EXPECT_TRUE(ProgramDialog::closeNote(app.mainFrame())) << open;
}

// Whoever types a code at a question has not seen it.
TEST_F(DialogsTest, TheEnterAfterACodeOrAHotkeyAnswersNothing) {
  platform::TestClock clock;
  const auto type = [&](const QString& text) {
    for (const QChar c : text) {
      clock.advance(std::chrono::milliseconds(100));
      hands::hold(c == u'\r' ? int(Qt::Key_Return) : c.unicode(), 0, c);
    }
  };
  CMessageDlg question;
  whenShown([&](QDialog& dialog) {
    awaitKeyboard(dialog);
    type("ACRN\r203.92\r90\r");
    EXPECT_TRUE(dialog.isVisible());
    clock.advance(std::chrono::milliseconds(700));
    hands::hold(Qt::Key_F10, 0);  // for another question
    type("\r");
    EXPECT_TRUE(dialog.isVisible());
    clock.advance(std::chrono::milliseconds(700));
    type("\r");
    EXPECT_FALSE(dialog.isVisible());
  });
  EXPECT_TRUE(question.DoModal());
}

TEST_F(DialogsTest, AQuestionThatAKeyHasCutShortIsReadAgainBeforeItHearsEnter) {
  platform::TestClock clock;
  app.mainFrame().show();
  const auto press = [&clock](int key) {
    clock.advance(std::chrono::milliseconds(800));
    hands::hold(key, 0, QString(QChar(key == Qt::Key_Return ? u'\r' : char16_t(key))));
  };
  for (const bool isOn : {false, true}) {
    isReaderOn = isOn;
    const Listener reader;
    CMessageDlg question;
    question.SetPlainText("Buy 00700 500?");
    whenShown([&](QDialog& dialog) {
      awaitKeyboard(dialog);
      for (const int key : {Qt::Key_7, Qt::Key_2, Qt::Key_8, Qt::Key_Return}) press(key);
      EXPECT_EQ(dialog.isVisible(), isOn) << "the code of the next order, typed slowly";
      EXPECT_EQ(reader.heard.join(u'|'), isOn ? "Buy 00700 500?, Confirm" : "");
      if (isOn) press(Qt::Key_Return);
      EXPECT_FALSE(dialog.isVisible());
    });
    EXPECT_TRUE(question.DoModal());
  }
  isReaderOn = false;
}

TEST_F(DialogsTest, TheRestOfANumberReachesItsFieldWhenADialogHasComeByItself) {
  CFloatEdit number(&app.mainFrame());
  app.mainFrame().show();
  number.show();
  app.mainFrame().activateWindow();
  ASSERT_TRUE(waitFor([this] { return QGuiApplication::focusWindow() == app.mainFrame().windowHandle(); }));
  number.setFocus();
  hands::type("5");
  whenShown([&](QDialog& dialog) {
    awaitKeyboard(dialog);
    hands::type("00");
    EXPECT_EQ(number.value(), 500);
    hands::hold(Qt::Key_Return, 0, "\r");
    hands::type("7");
    EXPECT_TRUE(dialog.isVisible());
    dialog.reject();
  });
  hands::byItself([] { CMessageDlg::Ask(Text::Alert, Text::ConnectionBrokenAdvice); });
  EXPECT_EQ(number.value(), 500) << "the next number is not its rest";
}

TEST_F(DialogsTest, MarkUpIsShownAsItIsWritten) {
  const QString text = "<h1>Refused</h1><img src='x'>";
  CAlertDlg alert;
  alert.SetPlainText(text);
  whenShown([&](QDialog& dialog) {
    const auto labels = dialog.findChildren<QLabel*>();
    EXPECT_TRUE(
        std::ranges::any_of(labels, [&](QLabel* l) { return l->text() == text && l->textFormat() == Qt::PlainText; }));
    dialog.accept();
  });
  alert.DoModal();
}

TEST_F(DialogsTest, ADialogEndsWhileAnotherStandsOnIt) {
  auto lower = std::make_unique<CAlertDlg>();
  whenShown([&](QDialog& below) {
    CAlertDlg upper;
    whenShown([&](QDialog& above) {
      below.accept();
      EXPECT_FALSE(below.isVisible());
      EXPECT_TRUE(above.isVisible());
      button(above, "Confirm")->click();
    });
    EXPECT_TRUE(upper.DoModal());
  });
  EXPECT_TRUE(lower->DoModal());
  lower.reset();
}

}  // namespace
