#include "session/risk/CRiskDlg.h"

#include "look/Look.h"

namespace {

constexpr int kTextWidth = 560;

}  // namespace

CRiskDlg::CRiskDlg() : SessionDialog(104011) {
  auto* heading = texts.caption(new QLabel, 104012);
  heading->setFont(look::font(look::kSizes[0].text, QFont::Medium));
  form_.addWide(heading);

  auto* disclosure = texts.caption(new QLabel, 104013);
  disclosure->setTextFormat(Qt::PlainText);
  disclosure->setWordWrap(true);
  disclosure->setFixedWidth(kTextWidth);
  disclosure->setMargin(10);
  disclosure->setFrameShape(QFrame::StyledPanel);
  disclosure->setAutoFillBackground(true);
  QPalette paper = disclosure->palette();
  paper.setColor(QPalette::Window, look::kPaper);
  disclosure->setPalette(paper);
  form_.addWide(disclosure);

  auto* question = texts.caption(new QLabel, 104014);
  question->setWordWrap(true);
  form_.addWide(question);
  connect(form_.addAction(103009), &QPushButton::clicked, this, [this] { accept(); });
  connect(form_.addCancel(103010), &QPushButton::clicked, this, [this] { reject(); });
}
