#include "session/guard/CLogout.h"

#include "look/Look.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/LayoutKeeper.h"

CLogout::CLogout() : SessionDialog(Text::LogoutTitle) {
  setWindowIcon(look::icon(look::Icon::Logout));
  auto* picture = new QLabel;
  picture->setPixmap(look::icon(look::Icon::Logout, look::kInkSoft).pixmap(QSize(32, 32), devicePixelRatio()));
  auto* question = new QWidget;
  auto* row = new QHBoxLayout(question);
  row->setContentsMargins({});
  row->setSpacing(12);
  row->addWidget(picture);
  row->addWidget(texts.caption(new QLabel, Text::ConfirmLogout), 1);
  form_.addWide(question);

  const auto choose = [this](SessionControl::Logout choice) {
    choice_ = choice;
    accept();
  };
  connect(form_.addAction(Text::SaveLayoutButton), &QPushButton::clicked, this,
          [=] { choose(SessionControl::Logout::SaveLayout); });
  QPushButton* keep = form_.addAction(Text::DoNotSaveLayoutButton);
  connect(keep, &QPushButton::clicked, this, [=] { choose(SessionControl::Logout::KeepLayout); });
  connect(form_.addCancel(Text::CancelButton), &QPushButton::clicked, this, [this] { reject(); });
  if (theApp().layout().isUnchangedTrial()) {
    keep->setDefault(true);
    keep->setFocus();
  }
}
