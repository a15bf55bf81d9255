#include "shell/dialogs/MessageDialog.h"

#include <QApplication>
#include <QHBoxLayout>
#include <QVBoxLayout>

#include "look/Look.h"
#include "platform/windows/InsideDialog.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/MessageText.h"
#include "shell/dialogs/WrappedText.h"
#include "shell/frame/CMainFrame.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CMdiBackground.h"
#include "shell/views/CProcessorView.h"
#include "shell/views/FormLayout.h"
#include "shell/views/FormZoom.h"

namespace {

// The zoom level of the window in use, 0 to 2.
int sizeInUse() {
  const auto* frame = qobject_cast<const CChildFrame*>(theApp().mainFrame().desktop().activeFrame());
  const CProcessorView* view = frame ? frame->GetActiveView() : nullptr;
  return view ? view->chosenZoom() : 0;
}

}  // namespace

MessageDialog::MessageDialog(int textWidth)
    : zoom_(sizeInUse()),
      picture_(new QLabel),
      heading_(new QLabel),
      text_(new WrappedText(textWidth, zoom_)),
      words_(new QVBoxLayout),
      buttons_(dialogButtons({})) {
  constexpr int margin = 16, gap = 12;
  heading_->setFont(look::font(look::kSizes[0].text, QFont::Medium));
  heading_->setTextFormat(Qt::PlainText);
  heading_->hide();
  picture_->setAlignment(Qt::AlignTop);

  words_->setSpacing(0);
  words_->addWidget(heading_);
  words_->addWidget(text_, 1, Qt::AlignTop);
  auto* message = new QHBoxLayout;
  message->setSpacing(gap);
  message->addWidget(picture_, 0, Qt::AlignTop);
  message->addLayout(words_, 1);

  auto* all = new QVBoxLayout(this);
  all->setContentsMargins(margin, margin, margin, margin);
  all->setSpacing(margin);
  all->addLayout(message, 1);
  all->addLayout(buttons_);
}

void MessageDialog::SetText(int textId) {
  m_nTextMode = TextMode::TextId;
  m_nTextId = textId;
}

void MessageDialog::SetMessageKey(const QString& key) {
  m_nTextMode = TextMode::TextKey;
  m_strTextKey = key;
}

void MessageDialog::SetMessageKeys(const QStringList& keys) {
  m_nTextMode = TextMode::TextKeys;
  m_pTextKeys = keys;
}

void MessageDialog::SetPlainText(const QString& text) {
  m_nTextMode = TextMode::Literal;
  m_strText = text;
}

QString MessageDialog::message() const {
  switch (m_nTextMode) {
    case TextMode::TextId:
      return labelText(textOf(m_nTextId));
    case TextMode::TextKey:
      return theApp().GetErrorText(m_strTextKey);
    case TextMode::TextKeys:
      return errorLines(m_pTextKeys.value_or(QStringList()), false);
    case TextMode::Literal:
      return m_strText;
    default:
      return {};
  }
}

QString MessageDialog::GetPlainText() const { return message().replace("\r\n", "\n"); }

MessageDialog* MessageDialog::saying(const QString& text) {
  for (auto* box : platform::dialogsOf<MessageDialog>(theApp().mainFrame()))
    if (box->GetPlainText() == text) return box;
  return nullptr;
}

void MessageDialog::correct(const QString& text) {
  SetPlainText(text);
  text_->setText(text);
  if (action_) action_->setAccessibleDescription(text);
  setPicture(look::Icon::Information);
}

void MessageDialog::speakOnly(const QString& part) { text_->setSpoken(part); }

int MessageDialog::exec() {
  if (!isAside_) return ProgramDialog::exec();
  showAside();
  return Accepted;
}

bool MessageDialog::DoModal() {
  if (windowTitle().isEmpty()) setWindowTitle(labelText(textOf(m_nTitleId ? m_nTitleId : Text::Message)));
  text_->setText(GetPlainText());
  if (m_nHeadingId) heading_->setText(textOf(m_nHeadingId) + u':');
  heading_->setVisible(m_nHeadingId);
  prepare();
  zoomForm(*this, zoom_);
  if (action_) {  // a screen reader tells the message with the button that has the keyboard
    action_->setAccessibleDescription(QString(heading_->text() + u' ' + GetPlainText()).trimmed());
    action_->setFocus();
  }
  return exec() == Accepted;
}

void MessageDialog::setSize(const QSize& size) {
  words_->setAlignment(text_, {});  // the text fills the dialog
  setFixedSize(zoomedWidth(size.width(), zoom_), zoomedWidth(size.height(), zoom_));
}

void MessageDialog::setPicture(look::Icon icon) {
  const int side = zoomedWidth(32, zoom_);
  picture_->setPixmap(look::signIcon(icon).pixmap(QSize(side, side), devicePixelRatio()));
}

QPushButton* MessageDialog::addButton(int textId, std::function<void()> clicked) {
  QPushButton* button = dialogButton(buttonText(textOf(textId)));
  connect(button, &QPushButton::clicked, this, std::move(clicked));
  buttons_->addWidget(button);
  if (!action_) answerEnterWith(button);
  return button;
}

void MessageDialog::answerEnterWith(QPushButton* button) {
  action_ = button;
  action_->setDefault(true);
}

void MessageDialog::addBesideButtons(QWidget* widget) { buttons_->insertWidget(0, widget); }
