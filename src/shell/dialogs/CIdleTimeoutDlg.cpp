#include "shell/dialogs/CIdleTimeoutDlg.h"

#include <QBoxLayout>
#include <QLabel>
#include <QPushButton>

#include "look/Look.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/views/FormLayout.h"
#include "shell/windows/Command.h"

namespace {

QLabel* addLine(QBoxLayout& column, const char* name, int height, int weight) {
  auto* label = new QLabel;
  label->setObjectName(QLatin1String(name));
  label->setTextFormat(Qt::PlainText);
  label->setFont(look::font(height, weight, look::Language(theApp().GetLanguage())));
  column.addWidget(label);
  return label;
}

}  // namespace

CIdleTimeoutDlg::CIdleTimeoutDlg(int countdownSeconds) : m_nCountdownSeconds(countdownSeconds) {
  const CHalvexClientApp& app = theApp();
  setWindowTitle(textOf(Text::ProductName));

  auto* warning = new QLabel;
  warning->setPixmap(look::signIcon(look::Icon::Warning).pixmap(QSize(32, 32), devicePixelRatio()));
  auto* texts = new QVBoxLayout;
  texts->setSpacing(8);
  m_heading = addLine(*texts, "heading", 20, QFont::Bold);
  m_rest = addLine(*texts, "rest", 15, QFont::Normal);
  m_heading->setText(textOf(Text::SessionAboutToExpire));
  auto* top = new QHBoxLayout;
  top->setSpacing(16);
  top->addWidget(warning, 0, Qt::AlignTop);
  top->addLayout(texts, 1);

  const auto makeButton = [&](const char* name, int textId, auto pressed) {
    QPushButton* button = dialogButton(textOf(textId));
    button->setObjectName(QLatin1String(name));
    connect(button, &QPushButton::clicked, this, pressed);
    return button;
  };
  m_settings = makeButton("idleSettings", Text::IdleTimeSettings, &CIdleTimeoutDlg::openSettings);
  m_logOut = makeButton("logOut", Text::LogOutButton, &CIdleTimeoutDlg::logOut);
  m_stay = makeButton("stay", Text::StayLoggedOnButton, &CIdleTimeoutDlg::reject);
  m_logIn = makeButton("logIn", Text::LogInButton, &CIdleTimeoutDlg::logInAgain);
  m_logIn->hide();
  m_settings->setEnabled(app.m_commands.isEnabled(opening(WindowKind::OptionView)));
  m_stay->setDefault(true);
  QHBoxLayout* buttons = dialogButtons({m_logOut, m_stay, m_logIn});
  buttons->insertWidget(0, m_settings);

  auto* column = new QVBoxLayout(this);
  column->setContentsMargins(16, 16, 16, 16);
  column->setSpacing(20);
  column->addLayout(top);
  column->addLayout(buttons);
  m_stay->setFocus();

  showRest();
  m_timer.start(std::chrono::seconds(1), [this] { onSecond(); });
  QMetaObject::invokeMethod(this, &CIdleTimeoutDlg::onSecond, Qt::QueuedConnection);  // the countdown may begin at 0
}

// Counts by a clock that goes on while the computer sleeps. The 0 is shown for a second, too.
int CIdleTimeoutDlg::secondsLeft() const {
  return m_nCountdownSeconds -
         int(std::chrono::floor<std::chrono::seconds>(platform::steadyNow() - m_openedAt).count());
}

void CIdleTimeoutDlg::onSecond() {
  if (!m_timer.isActive()) return;
  secondsLeft() < 0 ? expire() : showRest();
}

void CIdleTimeoutDlg::showRest() {
  m_rest->setText(
      QString(textOf(Text::LogoutCountdown)).replace(QLatin1String("%d"), QString::number(std::max(secondsLeft(), 0))));
}

void CIdleTimeoutDlg::expire() {
  m_timer.stop();
  m_bExpired = true;
  m_heading->setText(textOf(Text::SessionExpired));
  const QString unfinished = theApp().mainFrame().unfinishedWork();
  m_rest->setText(unfinished);
  m_rest->setWordWrap(true);
  m_rest->setMinimumHeight(m_rest->heightForWidth(m_rest->width()));  // the dialog grows with it
  m_rest->setVisible(!unfinished.isEmpty());
  m_logOut->hide();
  m_stay->hide();
  m_settings->setEnabled(false);
  m_logIn->show();
  m_logIn->setDefault(true);
  m_logIn->setFocus();

  theApp().m_bClosing = true;
  theApp().StopApiThread();
  theApp().mainFrame().UpdateConnectionPanes(StatusBar::Lost);
  theApp().mainFrame().CloseAllChildren();
}

void CIdleTimeoutDlg::noteUser() {
  if (isVisible() && !m_bExpired) reject();
}

void CIdleTimeoutDlg::reject() {
  if (m_bExpired) return logOut();
  if (secondsLeft() < 0) return expire();
  m_timer.stop();
  ProgramDialog::reject();
}

void CIdleTimeoutDlg::openSettings() {
  reject();
  if (m_bExpired) return;
  CMainFrame& frame = theApp().mainFrame();
  frame.setWindowState(frame.windowState() & ~Qt::WindowMinimized);
  frame.activateWindow();
  theApp().m_commands.run(opening(WindowKind::OptionView));
}

void CIdleTimeoutDlg::logOut() {
  m_timer.stop();
  theApp().m_bForcedOff = true;
  theApp().mainFrame().PostClose();
  ProgramDialog::reject();
}

void CIdleTimeoutDlg::logInAgain() {
  theApp().m_bForcedOff = true;
  theApp().RestartWith({});
  ProgramDialog::reject();
}
