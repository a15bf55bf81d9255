#include "session/risk/CRiskDlg.h"

#include "look/Look.h"
#include "resources/Text.h"

namespace {

constexpr int kNoticeWidth = 560;

}  // namespace

CRiskDlg::CRiskDlg(const std::function<void()>& whenAgreed) : SessionDialog(Text::RiskDisclosure) {
  form_.addText(Text::ReadRiskDisclosurePrompt)->setFont(look::font(look::kSizes[0].text, QFont::Medium));
  QLabel* disclosure = form_.addText(Text::InternetTradingRisks, kNoticeWidth);
  disclosure->setMargin(10);
  disclosure->setFrameShape(QFrame::StyledPanel);
  disclosure->setAutoFillBackground(true);
  QPalette paper = disclosure->palette();
  paper.setColor(QPalette::Window, look::kPaper);
  disclosure->setPalette(paper);
  form_.addText(Text::AcceptRiskDisclosure, kNoticeWidth);
  form_.keepRoomForNotice();
  connect(form_.addAction(Text::Agree), &QPushButton::clicked, this, [=, this] {
    form_.setConnecting(true);
    whenAgreed();
  });
  connect(form_.addCancel(Text::NotAgree), &QPushButton::clicked, this, [this] { reject(); });
}
