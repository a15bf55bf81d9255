#include "session/logon/CDemoDisclamer.h"

namespace {

constexpr int kTextWidth = 560;

}  // namespace

CDemoDisclamer::CDemoDisclamer() : SessionDialog(103217) {
  form_.addText(103219, kTextWidth);
  connect(form_.addAction(103009), &QPushButton::clicked, this, [this] { accept(); });
  connect(form_.addCancel(103010), &QPushButton::clicked, this, [this] { reject(); });
}
