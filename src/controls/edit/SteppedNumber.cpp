#include "controls/edit/SteppedNumber.h"

#include <QHBoxLayout>

#include "controls/edit/CFloatEdit.h"
#include "model/records/CSymbol.h"

namespace {

class GrowingNumber : public CFloatEdit {
 public:
  explicit GrowingNumber(QWidget* parent) : CFloatEdit(parent) {
    connect(this, &QLineEdit::textChanged, this, [this] {
      if (const int needed = minimumSizeHint().width(); std::exchange(told_, needed) != needed) updateGeometry();
    });
  }
  QSize sizeHint() const override { return minimumSizeHint(); }
  QSize minimumSizeHint() const override {
    const QFontMetrics type = fontMetrics();
    const int figure = std::max(type.horizontalAdvance(QStringLiteral("10,000,000")), type.horizontalAdvance(text()));
    return {figure + 12, CFloatEdit::minimumSizeHint().height()};
  }

 private:
  int told_ = 0;
};

}  // namespace

SteppedNumber::SteppedNumber(int decimals, QWidget* parent)
    : down(new StepButton(false, parent)), edit(makeGrowingNumber(decimals, parent)), up(new StepButton(true, parent)) {
  for (StepButton* button : {down, up}) button->setFixedSize(look::kSizes[0].field, look::kSizes[0].field);
}

QHBoxLayout* SteppedNumber::row() const {
  auto* parts = new QHBoxLayout;
  parts->setSpacing(1);
  parts->addWidget(down);
  parts->addWidget(edit);
  parts->addWidget(up);
  return parts;
}

void SteppedNumber::setEnabled(bool enabled) const {
  for (QWidget* part : QList<QWidget*>{down, edit, up}) part->setEnabled(enabled);
}

void SteppedNumber::setVisible(bool visible) const {
  for (QWidget* part : QList<QWidget*>{down, edit, up}) part->setVisible(visible);
}

void SteppedNumber::stepByTick(const CSymbol* symbol, bool upwards, double start) const {
  if (!symbol) return;
  const double price = steppedPrice(symbol, edit->value() != 0 ? edit->value() : start, upwards);
  if (price != edit->value()) edit->stepTo(price);
  edit->selectAll();
}

CFloatEdit* makeGrowingNumber(int decimals, QWidget* parent) {
  auto* edit = new GrowingNumber(parent);
  edit->setDecimals(decimals);
  edit->SetValue(0);
  edit->setFont(look::font(look::kSizes[0].figure, QFont::Bold));
  return edit;
}

double steppedPrice(const CSymbol* symbol, double price, bool up) {
  if (!symbol) return price;
  const double next = up ? symbol->TickUp(price, 1) : symbol->TickDown(price, 1);
  return next > 0 ? next : price;
}
