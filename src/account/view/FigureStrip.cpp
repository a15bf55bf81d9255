#include "account/view/FigureStrip.h"

#include <QBoxLayout>
#include <QEvent>

#include "controls/text/ColourControls.h"
#include "core/Format.h"
#include "look/Look.h"
#include "shell/views/FormTexts.h"

namespace {

constexpr QColor kTotalInk = look::kBuyText;
constexpr size_t kFiguresAlwaysShown = 1;
constexpr int kFigureWidth = 110;  // so that its neighbours stand still while a figure changes

}  // namespace

Figure::Figure(FormTexts& texts, int captionId)
    : caption_(texts.caption(new QLabel, captionId)), value_(new CColorStatic) {
  look::setTextColour(*caption_, look::kInkSoft);
  ApplyLargeBoldFont(*value_);
  auto* column = new QVBoxLayout(this);
  column->setContentsMargins({});
  column->setSpacing(0);
  column->addWidget(caption_);
  column->addWidget(value_);
  column->addStrut(kFigureWidth);
}

void Figure::setAmount(double amount) {
  const QString text = FormatAmount(amount);
  value_->setText(text);
  value_->SetTextColor(text.startsWith(u'-') ? look::kDown : look::kInk);
}

void Figure::setTotal(double total, const QString& currency) {
  const QString amount = FormatAmount(total);
  value_->setText(currency.isEmpty() ? amount : QStringLiteral("(%1) %2").arg(currency, amount));
  value_->SetTextColor(amount.startsWith(u'-') ? look::kDown : kTotalInk);
}

void Figure::setUnknown() { value_->setText({}); }

FigureStrip::FigureStrip() {
  setBackgroundRole(QPalette::Base);  // red is readable on white only
  setAutoFillBackground(true);
  auto* row = new QHBoxLayout(this);
  row->setContentsMargins(8, 3, 8, 3);
  row->setSpacing(20);
  row->setSizeConstraint(QLayout::SetNoConstraint);
  row->addStretch();
}

Figure* FigureStrip::add(FormTexts& texts, int captionId) {
  auto* figure = new Figure(texts, captionId);
  static_cast<QHBoxLayout*>(layout())->insertWidget(int(figures_.size()), figure);
  return figures_.emplace_back(figure);
}

int FigureStrip::widthOfFirst(size_t count) const {
  int width = layout()->contentsMargins().left() + layout()->contentsMargins().right() - layout()->spacing();
  for (size_t i = 0; i < std::min(count, figures_.size()); ++i)
    width += figures_[i]->sizeHint().width() + layout()->spacing();
  return width;
}

QSize FigureStrip::minimumSizeHint() const { return {widthOfFirst(kFiguresAlwaysShown), sizeHint().height()}; }

bool FigureStrip::event(QEvent* event) {
  if (event->type() == QEvent::Resize || event->type() == QEvent::LayoutRequest)
    for (size_t i = kFiguresAlwaysShown; i < figures_.size(); ++i)
      figures_[i]->setVisible(widthOfFirst(i + 1) <= width());
  return QWidget::event(event);
}
