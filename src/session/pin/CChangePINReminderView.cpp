#include "session/pin/CChangePINReminderView.h"

#include "core/CLogonInfo.h"
#include "core/XmlElement.h"
#include "look/Look.h"
#include "resources/Text.h"

namespace {

constexpr int kPictureSize = 128;
constexpr int kTextWidth = 260;

}  // namespace

CChangePINReminderView::CChangePINReminderView(const CLogonInfo& logon) : SessionDialog(Text::ProductName) {
  removeCloseBox();
  auto* picture = new QLabel;
  picture->setPixmap(
      look::icon(look::Icon::Key, look::kInkSoft).pixmap(QSize(kPictureSize, kPictureSize), devicePixelRatio()));
  auto* heading = texts.caption(new QLabel, Text::ImportantNotice);
  heading->setFont(look::font(look::kSizes[0].text, QFont::Bold));
  auto* advice = texts.caption(new QLabel, Text::ChangePasswordAdvice);
  advice->setWordWrap(true);
  advice->setFixedWidth(kTextWidth);

  auto* notice = new QWidget;
  auto* words = new QVBoxLayout;
  words->addStretch();
  words->addWidget(heading);
  words->addWidget(advice);
  words->addStretch();
  auto* row = new QHBoxLayout(notice);
  row->setContentsMargins({});
  row->setSpacing(16);
  row->addWidget(picture, 0, Qt::AlignTop);
  row->addLayout(words);
  form_.addWide(notice);

  connect(form_.addAction(Text::ChangePasswordButton), &QPushButton::clicked, this, [this] { reject(); });
  QPushButton* later = form_.addAction(Text::LaterButton);
  connect(later, &QPushButton::clicked, this, [this] { accept(); });
  later->setDefault(true);
  later->setFocus();
  // Tells the server that the reminder was seen, so that the next one comes when it is due.
  SendRequest(XmlElement("SSO_NEXTNOTIFY_CHANGEPIN").attr("LogonID", logon.LogonID).text());
}
