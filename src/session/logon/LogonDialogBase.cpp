#include "session/logon/LogonDialogBase.h"

#include <QWindow>

#include "controls/button/TextLink.h"
#include "core/AppMessages.h"
#include "core/CFileVersionInfo.h"
#include "core/Edition.h"
#include "look/Look.h"
#include "platform/SettingsStore.h"
#include "resources/Text.h"
#include "session/form/Alerts.h"
#include "session/logon/CDemoDisclamer.h"
#include "session/logon/LogonBanner.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CConnectionDlg.h"
#include "shell/dialogs/MessageText.h"
#include "shell/frame/CMainFrame.h"
#include "shell/frame/WebPages.h"
#include "shell/views/ControlNames.h"

namespace {

constexpr int kLanguages[] = {Text::English, Text::TraditionalChinese, Text::SimplifiedChinese};
constexpr int kBannerHeight = 160;
constexpr int kSettingsWidth = 32;

QUrl forgotPasswordPage() { return Deployment::current().page(QStringLiteral("password"), theApp().GetLanguage()); }
QUrl userGuide() { return Deployment::current().page(QStringLiteral("userGuide"), theApp().GetLanguage()); }

}  // namespace

LogonDialogBase::LogonDialogBase(CLogonInfo& logon) : LogonDialogBase(logon, new LogonBanner(kBannerHeight)) {}

LogonDialogBase::LogonDialogBase(CLogonInfo& logon, LogonBanner* banner)
    : SessionDialog(Text::ProductName, banner),
      logon_(logon),
      pin_(new FormEdit(FormEdit::Secret)),
      banner_(banner),
      server_(new QComboBox),
      language_(new QComboBox),
      wrongPin_(new ErrorLine),
      hotline_(new QLabel) {
  setWindowFlag(Qt::WindowStaysOnTopHint);
  form_.keepRoomForNotice();
  auto* settings = new QPushButton(look::icon(look::Icon::More), {});
  settings->setFixedWidth(kSettingsWidth);
  connect(settings, &QPushButton::clicked, this, [this] { OnConnectionSettings(); });
  form_.addRow(Text::Server, {server_, settings});
  fillServers();

  // Each language under its own name
  for (int i = 0; i < int(std::size(kLanguages)); ++i)
    language_->addItem(theApp().m_textTable.GetText(unsigned(kLanguages[i]), i));
  language_->setCurrentIndex(logon_.Language);
  auto* gap = new QWidget;
  gap->setFixedWidth(kSettingsWidth);
  form_.addRow(Text::Language, {language_, gap});
  connect(language_, &QComboBox::activated, this, [this](int language) { ApplyLanguage(language); });
}

void LogonDialogBase::ApplyLanguage(int language) {
  logon_.Language = language;
  theApp().mainFrame().RefreshLanguage();  // the font, too, is the language's
  form_.sayError({});
  texts.apply();
  nameControls(*this);
}

void LogonDialogBase::finish(int logonTextId) {
  pin_->setSubmits(true);
  // A second Enter does not send the same wrong PIN again, which would use up another attempt.
  connect(pin_, &QLineEdit::returnPressed, this, [this] { isPinWrong_ ? refusePin() : Submit(); });
  connect(pin_, &QLineEdit::textChanged, this, [this] { sayWrongPin(false); });
  QPalette onPaper = wrongPin_->palette();
  onPaper.setColor(QPalette::Window, look::kPaper);
  onPaper.setColor(QPalette::WindowText, look::kSellText);
  wrongPin_->setPalette(onPaper);
  wrongPin_->setAutoFillBackground(true);
  wrongPin_->setContentsMargins({});
  wrongPin_->keepRoom();
  wrongPin_->setFont(look::font(look::kSizes[0].text, QFont::Bold));
  wrongPin_->setAlignment(Qt::AlignCenter);
  wrongPin_->setFixedWidth(kAsideWidth);
  form_.addRow(Text::LoginPin, {pin_, wrongPin_});
  if (edition::demonstration) {
    setTextColour(*form_.addText(Text::DemoPlatform), look::kError);
  } else if (!forgotPasswordPage().isEmpty()) {
    auto* link = texts.caption(new TextLink, Text::ForgetPassword);
    connect(link, &TextLink::clicked, this, [this] { OnForgotPassword(); });
    form_.addRow(0, link);
  }

  logonButton_ = form_.addAction(logonTextId);
  connect(logonButton_, &QPushButton::clicked, this, [this] { Submit(); });
  connect(form_.addCancel(Text::CancelButton), &QPushButton::clicked, this, [this] { reject(); });
  form_.makeButtonsBig();
  logonButton_->setEnabled(canLogOn());
  pin_->setEnabled(canLogOn());
  layout()->addWidget(makeFooter());
  texts.add([this] {
    banner_->setNotice(textOf(Text::TwoFactorNotice));
    const QString& hotline = Deployment::current().hotline;
    if (!hotline.isEmpty()) hotline_->setText(textOf(Text::CustomerHotline) + QStringLiteral(": ") + hotline);
    sayWrongPin(isPinWrong_);
    sayWhatIsDamaged();
  });
}

void LogonDialogBase::sayWhatIsDamaged() {
  const auto say = [this](int textId, const QString& file) {
    // The zero-width spaces let a long path wrap after each folder.
    form_.sayError(fillIn(textOf(textId), {QString(file).replace(u'/', QStringLiteral("/\u200b"))}));
  };
  const auto settings = platform::SettingsStore::user().faults();
  // In the order of Deployment::Fault::Cause.
  constexpr int kCauses[] = {Text::DeploymentMissing, Text::DeploymentClosed, Text::DeploymentDamaged};
  if (const auto& fault = Deployment::current().fault)
    say(kCauses[fault->cause], fault->file);
  else if (!settings.damagedCopy.isEmpty())
    say(Text::SettingsSetAside, settings.damagedCopy);
  else if (settings.isUnusable)
    say(Text::SettingsUnusable, settings.file);
}

QWidget* LogonDialogBase::makeFooter() {
  auto* footer = new QWidget;
  auto* row = new QHBoxLayout(footer);
  row->setContentsMargins(16, 0, 16, 8);
  CFileVersionInfo program;
  program.ReadFromModule();
  row->addWidget(new QLabel(QStringLiteral("Ver. ") + program.GetFileVersion()));
  row->addStretch();
  if (!userGuide().isEmpty()) {
    auto* link = texts.caption(new TextLink, Text::UserGuide);
    connect(link, &TextLink::clicked, this, [this] { OnUserGuide(); });
    row->addWidget(link);
    row->addStretch();
  }
  row->addWidget(hotline_);
  return footer;
}

void LogonDialogBase::sayWrongPin(bool wrong) {
  isPinWrong_ = wrong;
  wrongPin_->say(wrong ? textOf(Text::WrongPin) : QString());
}

void LogonDialogBase::refusePin() {
  pin_->refuse();      // first: Orca drops a notice that comes before the keyboard moves
  sayWrongPin(false);  // or a screen reader would not read it out again
  sayWrongPin(true);
}

void LogonDialogBase::fillServers() {
  server_->clear();
  for (const CServer& server : logon_.BuildServerList()) server_->addItem(server.text);
  server_->setCurrentIndex(std::max(0, server_->findText(logon_.LastLogonServer, Qt::MatchFixedString)));
}

void LogonDialogBase::OnConnectionSettings() {
  logon_.SaveLanguage();
  CConnectionDlg(logon_).exec();
  fillServers();
}

void LogonDialogBase::OnForgotPassword() { openPage(forgotPasswordPage()); }

void LogonDialogBase::OnUserGuide() {
  windowHandle()->setFlag(Qt::WindowStaysOnTopHint, false);  // or it would cover the guide
  openPage(userGuide());
}

void LogonDialogBase::logOn(const char* logonType) {
  logon_.SetPin(pin_->text().trimmed());
  begin(logonType, WM_APP_START_API);
}

void LogonDialogBase::begin(const char* logonType, int message) {
  setConnecting(true);
  if (edition::demonstration && CDemoDisclamer().exec() != Accepted) return reject();
  logon_.LastLogonServer = server_->currentText();
  logon_.LogonType = QLatin1String(logonType);
  logon_.SaveLanguage();
  platform::post(theApp().targetId(), message);
}

void LogonDialogBase::onLinkRefused(LinkFailure why) {
  setConnecting(false);
  form_.sayError(textOf(linkFailureText(why)));
}

void LogonDialogBase::OnLogonFailed(const LogonRefusal& refusal) {
  setConnecting(false);
  if (refusal.kind != LogonRefusal::WrongPin) return showAlert(Text::ProductName, refusal.sentence);
  refusePin();
}
