#include "session/logon/CDemoDisclamer.h"

namespace {

constexpr int kTextWidth = 560;

}  // namespace

CDemoDisclamer::CDemoDisclamer() : SessionDialog(103217) {
  auto* terms = texts.caption(new QLabel, 103219);
  terms->setTextFormat(Qt::PlainText);
  terms->setWordWrap(true);
  terms->setFixedWidth(kTextWidth);
  form_.addWide(terms);
  connect(form_.addAction(103009), &QPushButton::clicked, this, [this] { accept(); });
  connect(form_.addCancel(103010), &QPushButton::clicked, this, [this] { reject(); });
}
