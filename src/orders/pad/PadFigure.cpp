#include "orders/pad/PadFigure.h"

#include "controls/text/ColourControls.h"
#include "core/Format.h"
#include "model/storages/CMainStorage.h"
#include "orders/pad/COrderTicketView.h"
#include "orders/pad/PadControls.h"
#include "orders/ticket/MaxQuantities.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/LogonChain.h"

PadFigure::PadFigure(COrderTicketView& pad, int caption)
    : label(pad.texts.caption(new QLabel(&pad), caption)), value_(new CColorStatic(&pad)) {
  pad::styleValue(*value_);
  value_->SetBkColor(look::kPaper);
  value_->setContentsMargins({});
  clear();
}

QLabel* PadFigure::value() const { return value_; }

// Negative numbers stand on white, since red is readable only there.
void PadFigure::show(double number, int decimals) {
  number_ = number;
  isWanted_ = true;
  const QString text = FormatNumber(number, decimals, true);
  const bool isNegative = text.startsWith(u'-');  // what rounds to zero has no sign
  value_->setText(text);
  value_->setAutoFillBackground(isNegative);
  value_->SetTextColor(isNegative ? look::kDown : look::kInk);
}

void PadFigure::clear() {
  setUnknown();
  isWanted_ = false;
}

void PadFigure::setUnknown() {
  show(0, 0);
  value_->clear();
}

void PadFigure::followHolding(const COrderTicketView& pad, double CInstrumentBalance::*quantity) {
  const CAccountType* own = pad.account();
  if (const CInstrumentBalance* holding = holdingOf(own, pad.symbol())) return show(holding->*quantity, 0);
  if (!isWanted_ || !forgetsUnknown(own)) return;
  const MissingData& missing = theApp().logon().missingData();
  const bool isKnown =
      own && missing.whyIncomplete("INSTRUMENTBALANCE_LISTSEARCH", own->AccountID, own->AccountType).isEmpty();
  isKnown ? show(0, 0) : setUnknown();
}

void PadFigure::showHolding(const COrderTicketView& pad, const CBalanceForNewOrder& answer,
                            double CInstrumentBalance::*quantity) {
  const CAccountType* own = pad.account();
  const CInstrumentBalance* holding =
      own ? theModel().balances.GetInstrumentBalance(own->AccountID, own->AccountType, answer.Exchange, answer.Symbol)
          : nullptr;
  show(holding ? holding->*quantity : answer.Holding, 0);
}
