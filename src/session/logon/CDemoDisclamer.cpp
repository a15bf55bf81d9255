#include "session/logon/CDemoDisclamer.h"

#include "resources/Text.h"

namespace {

constexpr int kTextWidth = 560;

}  // namespace

CDemoDisclamer::CDemoDisclamer() : SessionDialog(Text::DemoTermsHeading) {
  form_.addText(Text::DemoTerms, kTextWidth);
  connect(form_.addAction(Text::Agree), &QPushButton::clicked, this, [this] { accept(); });
  connect(form_.addCancel(Text::NotAgree), &QPushButton::clicked, this, [this] { reject(); });
}
