#include "session/risk/CRiskDlg.h"

#include "look/Look.h"

namespace {

constexpr int kNoticeWidth = 560;

}  // namespace

CRiskDlg::CRiskDlg() : SessionDialog(104011) {
  form_.addText(104012)->setFont(look::font(look::kSizes[0].text, QFont::Medium));
  QLabel* disclosure = form_.addText(104013, kNoticeWidth);
  disclosure->setMargin(10);
  disclosure->setFrameShape(QFrame::StyledPanel);
  disclosure->setAutoFillBackground(true);
  QPalette paper = disclosure->palette();
  paper.setColor(QPalette::Window, look::kPaper);
  disclosure->setPalette(paper);
  form_.addText(104014, kNoticeWidth);
  connect(form_.addAction(103009), &QPushButton::clicked, this, [this] { accept(); });
  connect(form_.addCancel(103010), &QPushButton::clicked, this, [this] { reject(); });
}
