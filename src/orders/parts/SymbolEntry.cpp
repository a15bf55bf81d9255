#include "orders/parts/SymbolEntry.h"

#include "model/records/CSymbol.h"
#include "model/requests/Requests.h"
#include "orders/pad/COrderTicketView.h"
#include "orders/pad/PadControls.h"
#include "orders/pad/PadTrace.h"
#include "orders/parts/ExchangeList.h"
#include "platform/UsersTurn.h"
#include "platform/windows/KeyNames.h"
#include "platform/windows/TypingKey.h"
#include "resources/Text.h"

using namespace std::chrono_literals;

namespace {

// Grows with the code, since options have long ones.
class GrowingCode : public CSymbolEdit {
 public:
  explicit GrowingCode(QWidget* parent) : CSymbolEdit(parent) {
    setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
    connect(this, &QLineEdit::textChanged, this, [this] { updateGeometry(); });
  }
  QSize sizeHint() const override { return minimumSizeHint(); }
  QSize minimumSizeHint() const override {
    constexpr int kFrame = 12;
    return {std::max(pad::kCodeWidth, fontMetrics().horizontalAdvance(text()) + kFrame),
            CSymbolEdit::minimumSizeHint().height()};
  }
};

}  // namespace

SymbolEntry::SymbolEntry(COrderTicketView& pad, int length, Accepts accepts)
    : InstrumentPicker(pad),
      edit_(length == kAnyLength ? new GrowingCode(&pad) : new CSymbolEdit(&pad)),
      accepts_(accepts) {
  if (length != kAnyLength) {
    edit_->setMaxLength(length);
    edit_->setFixedWidth(pad::kCodeWidth);
  }
  pad.fields().add(PadField::Symbol, Text::Symbol, edit_).clear = [this] {
    edit_->clear();
    edit_->setModified(false);  // cleared by the pad, not typed
    clearedAt_ = platform::pressedAt() - 1ms;  // the key that clears the last order may type the next one's number
    forget();
  };
  pad.fields().addLock(PadField::Symbol, Text::LockSymbolTip);
  connect(edit_, &QLineEdit::textChanged, this, &SymbolEntry::showName);  // the name may say that there is no such code
}

void SymbolEntry::fieldLeft(PadField field) {
  if (field == PadField::Symbol) OnEnKillfocusEditSymbol();
}

// Enter moves on, which looks the code up. There may be no field to move to, so it is looked up here as well.
bool SymbolEntry::takeKey(const QKeyEvent& key) {
  if (edit_->hasFocus() && platform::isEnter(key)) OnEnKillfocusEditSymbol();
  return false;
}

// The codes of the global markets are made of letters.
bool SymbolEntry::typesInPart(const QKeyEvent& key) {
  const int letter = platform::keyCode(key);
  return pad_.zone().isGlobal() && edit_->hasFocus() && letter >= 'A' && letter <= 'Z' &&
         !(key.modifiers() & (Qt::ControlModifier | Qt::AltModifier));
}

void SymbolEntry::OnEnKillfocusEditSymbol() {
  const QString code = InstrumentKey::typed(edit_->text().toUpper(), {}).code;
  if (auto* exchanges = pad_.find<ExchangeList>()) exchanges->follow(code);
  const InstrumentKey typed = InstrumentKey::typed(code, pad_.exchange());
  if (typed.code.isEmpty()) return;
  const bool isRepeated = !edit_->isModified() && !pad_.symbol();
  if (typed.code != edit_->text()) edit_->setText(typed.code);
  edit_->setModified(false);  // the code is complete: an answer may take the keyboard on from here
  PadTrace trace(pad_, "OnEnKillfocusEditSymbol", PadTrace::symbol(typed.code));
  OrderTicket& ticket = pad_.ticket();
  if ((pad_.symbol() && InstrumentKey::of(*pad_.symbol()) == typed) || ticket.isLookingUp(typed) ||
      ticket.isUnavailable(typed)) {
    trace.stopEarly();
    return reload();
  }

  pad_.noteSeen();
  pad_.tell(&PadPart::codeTyped);
  if (!isRepeated) forget();
  if (IsRestrictedExchange(typed.exchange)) {
    trace.stopEarly();
    return showUnknown();
  }
  const auto typedSince = isRepeated ? 0ms : clearedAt_;
  ticket.expectProposal(PadField::Quantity);
  keepTypedSince(typedSince);  // an instrument that is known already proposes its lot at once
  lookUp(typed);
  pad_.tell(&PadPart::priceWanted, typed);
  keepTypedSince(typedSince);  // the price was only expected now
  pad_.showInQuotes();
}

void SymbolEntry::lookUp(const InstrumentKey& instrument) {
  if (const CSymbol* symbol = instrument.loaded())
    ShowSymbol(*symbol);
  else if (pad_.SendRequest(BuildSymbolListSingleRequest(instrument.code, instrument.exchange)))
    setAsked(instrument);
}

// Keeps numbers from being replaced that were typed before the pad's first code, or before the code is looked up again
// because its first answer was lost. A field that was emptied again waits for its number.
void SymbolEntry::keepTypedSince(std::chrono::milliseconds then) {
  for (const auto& [name, field] : pad_.fields().all()) {
    const auto* number = qobject_cast<const CFloatEdit*>(field.editor);
    if (number && number->value() != 0 && number->isTypedSince(then)) pad_.ticket().fieldChanged(name);
  }
}

void SymbolEntry::lookUpAgain() { OnEnKillfocusEditSymbol(); }

bool SymbolEntry::isLookingUp() const { return pad_.ticket().isLookingUp(pad_.typedInstrument()); }

void SymbolEntry::setAsked(const InstrumentKey& typed) {
  pad_.ticket().setAsked(typed);
  showName();
  patience_.startOnce(AwaitedAnswer::kPatience, [this] { showName(); });
}

void SymbolEntry::linkLost() {
  pad_.ticket().setAnswered();
  showName();
}

// An answer about another instrument than the typed one is late, and changes nothing.
void SymbolEntry::onReply(const CApiReplyData& reply) {
  if (reply.API != u"SYMBOL_LISTSINGLE" || reply.callerTag != 0) return;
  const InstrumentKey asked = InstrumentKey::askedBy(reply);
  if (!pad_.ticket().hasAskedFor(asked)) return;
  const CSymbol* symbol = asked.loaded();
  pad_.ticket().setAnswered();
  if (symbol) return ShowSymbol(*symbol);
  if (!reply.element.is("ANSWER")) return showName();
  pad_.ticket().setUnavailable(asked);
  showUnknown();
}

void SymbolEntry::ShowSymbol(const CSymbol& symbol) {
  const PadTrace trace(pad_, "ShowSymbol", PadTrace::symbol(symbol.Symbol));
  if (InstrumentKey::of(symbol) != pad_.typedInstrument()) return showName();
  if (accepts(symbol)) {
    clearedAt_ = std::chrono::milliseconds::max();
    return accept(symbol);
  }
  pad_.ticket().setUnavailable(InstrumentKey::of(symbol));
  showUnknown();
}

void SymbolEntry::set(const InstrumentKey& instrument) {
  forget();
  edit_->setText(instrument.code);
  lookUp(instrument);
  pad_.showInQuotes();
}
