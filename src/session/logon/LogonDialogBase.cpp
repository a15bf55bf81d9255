#include "session/logon/LogonDialogBase.h"

#include "controls/button/TextLink.h"
#include "core/AppMessages.h"
#include "core/CFileVersionInfo.h"
#include "core/Deployment.h"
#include "look/Look.h"
#include "session/form/Alerts.h"
#include "session/logon/LogonBanner.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CConnectionDlg.h"
#include "shell/frame/WebPages.h"

namespace {

constexpr int kProduct = 1000;
constexpr int kWrongPin = 103561;
constexpr int kLogonFailure = 103562;
constexpr int kInvalidRegistration = 200197;
constexpr int kHotline = 103159;
constexpr int kNotice = 105728;

constexpr int kRegistrationCode = 8;  // the server does not know this computer (any more)
constexpr int kLanguages[] = {103532, 103533, 103534};
constexpr int kBannerHeight = 160;

TextLink* linkTo(const char* page, FormTexts& texts, int textId) {
  auto* link = texts.caption(new TextLink, textId);
  link->setVisible(!Deployment::current().page(QLatin1String(page)).isEmpty());
  QObject::connect(link, &TextLink::clicked, link,
                   [page] { openPage(Deployment::current().page(QLatin1String(page), theApp().GetLanguage())); });
  return link;
}

}  // namespace

LogonDialogBase::LogonDialogBase(CLogonInfo& logon) : LogonDialogBase(logon, new LogonBanner(kBannerHeight)) {}

LogonDialogBase::LogonDialogBase(CLogonInfo& logon, LogonBanner* banner)
    : SessionDialog(kProduct, banner),
      logon_(logon),
      pin_(new FormEdit(FormEdit::Secret)),
      banner_(banner),
      server_(new QComboBox),
      language_(new QComboBox),
      wrongPin_(new QLabel),
      hotline_(new QLabel) {
  form_.keepRoomForNotice();
  auto* settings = new QPushButton(look::icon(look::Icon::More), {});
  settings->setAutoDefault(false);
  connect(settings, &QPushButton::clicked, this, [this] { openConnectionSettings(); });
  form_.addRow(1067, {server_, settings});
  fillServers();

  // Each language under its own name
  for (int i = 0; i < int(std::size(kLanguages)); ++i)
    language_->addItem(theApp().m_textTable.GetText(unsigned(kLanguages[i]), i));
  language_->setCurrentIndex(logon_.Language);
  form_.addRow(1068, language_);
  connect(language_, &QComboBox::activated, this, [this](int language) {
    logon_.Language = language;
    texts.apply();
  });
}

void LogonDialogBase::finish(int logonTextId) {
  pin_->setSubmits(true);
  connect(pin_, &QLineEdit::returnPressed, this, [this] { submit(); });
  connect(pin_, &QLineEdit::textEdited, this, [this] { sayWrongPin(false); });
  QPalette onPaper = wrongPin_->palette();
  onPaper.setColor(QPalette::Window, look::kPaper);
  onPaper.setColor(QPalette::WindowText, look::kSellText);
  wrongPin_->setPalette(onPaper);
  wrongPin_->setFont(look::font(look::kSizes[0].text, QFont::Bold));
  wrongPin_->setAlignment(Qt::AlignCenter);
  wrongPin_->setFixedWidth(120);
  form_.addRow(1070, {pin_, wrongPin_});
  form_.addRow(0, linkTo("password", texts, 103310));

  logonButton_ = form_.addAction(logonTextId);
  connect(logonButton_, &QPushButton::clicked, this, [this] { submit(); });
  connect(form_.addCancel(300001), &QPushButton::clicked, this, [this] { reject(); });
  form_.makeButtonsBig();
  layout()->addWidget(makeFooter());
  texts.add([this] {
    banner_->setNotice(theApp().GetText(kNotice));
    hotline_->setText(theApp().GetText(kHotline) + QStringLiteral(": ") + Deployment::current().hotline);
    sayWrongPin(isPinWrong_);
  });
}

QWidget* LogonDialogBase::makeFooter() {
  auto* footer = new QWidget;
  auto* row = new QHBoxLayout(footer);
  row->setContentsMargins(16, 0, 16, 8);
  CFileVersionInfo program;
  program.ReadFromModule();
  row->addWidget(new QLabel(QStringLiteral("Ver. ") + program.GetFileVersion()));
  row->addStretch();
  row->addWidget(linkTo("userGuide", texts, 104267));
  row->addStretch();
  row->addWidget(hotline_);
  return footer;
}

void LogonDialogBase::sayWrongPin(bool wrong) {
  isPinWrong_ = wrong;
  wrongPin_->setText(wrong ? theApp().GetText(kWrongPin) : QString());
  wrongPin_->setAutoFillBackground(wrong);
}

void LogonDialogBase::fillServers() {
  server_->clear();
  for (const CServer& server : logon_.BuildServerList()) server_->addItem(server.text);
  server_->setCurrentIndex(std::max(0, server_->findText(logon_.LastLogonServer, Qt::MatchFixedString)));
}

void LogonDialogBase::openConnectionSettings() {
  logon_.SaveLanguage();
  CConnectionDlg(logon_).exec();
  fillServers();
}

void LogonDialogBase::keepChoices() {
  logon_.LastLogonServer = server_->currentText();
  logon_.SaveLanguage();
}

void LogonDialogBase::logOn(const char* logonType) {
  keepChoices();
  logon_.SetPin(pin_->text().trimmed());
  logon_.LogonType = QLatin1String(logonType);
  setConnecting(true);
  platform::post(theApp().targetId(), WM_APP_START_API);
}

void LogonDialogBase::onLinkRefused(LinkFailure why) {
  setConnecting(false);
  form_.sayError(linkFailureText(why, theApp().GetLanguage()));
}

void LogonDialogBase::onLogonRefused(int code, const XmlNode& answer) {
  setConnecting(false);
  const QString reason = theApp().GetErrorText(QString::number(code));
  if (code == kRegistrationCode)
    showAlert(kProduct, kInvalidRegistration);
  else if (!reason.isEmpty())
    showAlert(kProduct, reason);
  else if (answer.is("ERROR") || answer.is("ERRORS"))
    showServerError(kProduct, answer, kLogonFailure);
  else if (!answer)
    showAlert(kProduct, kLogonFailure);
  else {
    sayWrongPin(true);
    pin_->refuse();
  }
}
