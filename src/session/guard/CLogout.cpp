#include "session/guard/CLogout.h"

#include "resources/Text.h"
#include "resources/icons/ResourceIcons.h"

namespace {

constexpr int kIcon = 379;
constexpr int kPicture = 627;

}  // namespace

CLogout::CLogout() : SessionDialog(Text::LogoutTitle) {
  setWindowIcon(resourceIcon(kIcon));
  auto* picture = new QLabel;
  picture->setPixmap(resourceIcon(kPicture).pixmap(resourceSize(kPicture), devicePixelRatio()));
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
  connect(form_.addAction(Text::DoNotSaveLayoutButton), &QPushButton::clicked, this,
          [=] { choose(SessionControl::Logout::KeepLayout); });
  connect(form_.addCancel(Text::CancelButton), &QPushButton::clicked, this, [this] { reject(); });
}
