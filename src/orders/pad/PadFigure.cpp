#include "orders/pad/PadFigure.h"

#include "controls/text/ColourControls.h"
#include "core/Format.h"
#include "orders/pad/COrderTicketView.h"
#include "orders/pad/PadParts.h"

PadFigure::PadFigure(COrderTicketView& pad, int caption)
    : label(pad.texts.caption(new QLabel(&pad), caption)), value_(new CColorStatic(&pad)) {
  pad::styleValue(*value_);
  value_->SetBkColor(look::kPaper);
  value_->setContentsMargins({});
  clear();
}

QLabel* PadFigure::value() const { return value_; }

// Red is readable on white only.
void PadFigure::show(double number, int decimals) {
  number_ = number;
  value_->setText(FormatNumber(number, decimals, true));
  value_->setAutoFillBackground(number < 0);
  value_->SetTextColor(number < 0 ? look::kDown : look::kInk);
}

void PadFigure::clear() {
  show(0, 0);
  value_->clear();
}
