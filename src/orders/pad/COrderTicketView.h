// The window of every order pad. It holds the pad's parts, and tells each of them what happens; see
// docs/adding-a-pad.md.
//
// Every pad adds an InstrumentPicker, a SideChoice, and fields for price and quantity. Without an ExchangeList it
// trades on its zone's main exchange, and without an OrderTypeList it places limit orders.
#pragma once

#include <QPointer>
#include <memory>
#include <vector>

#include "controls/edit/CFloatEdit.h"
#include "orders/pad/COrderInputView.h"
#include "orders/pad/PadFields.h"
#include "orders/pad/PadFocus.h"
#include "orders/pad/PadKeys.h"
#include "orders/pad/PadSpec.h"
#include "orders/ticket/OrderTicket.h"
#include "platform/windows/KeyTaker.h"

class InstrumentPicker;
class OnceFilled;
class OrderCompleter;
class OrderSender;
class SideChoice;

class COrderTicketView : public COrderInputView, public platform::KeyTaker {
  Q_OBJECT
 public:
  ~COrderTicketView() override;

  // Its parts
  template <class Part, class... Arguments>
  Part& add(Arguments&&... arguments) {
    auto part = std::make_unique<Part>(*this, std::forward<Arguments>(arguments)...);
    return static_cast<Part&>(*parts_.emplace_back(std::move(part)));
  }
  template <class Part>
  Part* find() const {
    for (const auto& part : parts_)
      if (auto* found = dynamic_cast<Part*>(part.get())) return found;
    return nullptr;
  }
  template <class... Parameters, class... Arguments>
  void tell(void (PadPart::*event)(Parameters...), Arguments&&... arguments) const {
    for (const auto& part : parts_) (part.get()->*event)(arguments...);
  }
  // Asks one part after the other, until one says yes.
  template <class... Parameters, class... Arguments>
  bool ask(bool (PadPart::*question)(Parameters...), Arguments&&... arguments) const {
    return std::ranges::any_of(parts_, [&](const auto& part) { return (part.get()->*question)(arguments...); });
  }

  PadFields& fields() const { return fields_; }
  PadFocus& focus() const { return focus_; }
  PadKeys& keys() const { return keys_; }
  OrderSender& sender() const { return sender_; }
  InstrumentPicker& picker() const;
  SideChoice& sides() const;
  OrderTicket& ticket() { return ticket_; }
  using CProcessorView::texts;

  // What stands in it
  const PadSpec& description() const { return description_; }
  Zone zone() const { return description_.zone; }
  const CAccountType* account() const { return zone().tradingAccount(); }  // null when the client has none in this zone
  QString exchange() const;
  InstrumentKey typedInstrument() const { return {GetSymbolText(), exchange()}; }
  const CSymbol* symbol() const { return ticket_.symbol(); }  // null until the typed code has been found
  std::optional<OrderSide> side() const;                      // nothing while the pad is on neither side
  QString orderType() const;
  bool takesPrice() const { return fields_.at(PadField::Price).isUsable; }
  CFloatEdit& price() const { return fields_.number(PadField::Price); }
  CFloatEdit& quantity() const { return fields_.number(PadField::Quantity); }
  QWidget* editorOf(PadField field) const;   // null when the pad has no such field
  QList<const QWidget*> mainFields() const;  // code and quantity, where the pad shows them
  // A draft of what stands in the fields. Before it is placed, tell the parts to lookUpTyped().
  OrderDraft draft(OrderSide side) const;
  void noteSeen();  // keeps a draft of the fields, before an instrument fills them

  // What it does
  void ClearPad(bool afterOrder = false);
  void emptyFields(bool afterOrder, bool keepsExchange = false);  // orders that wait for an answer are still sent
  void StepPrice(bool up) { fields_.step(PadField::Price, up); }
  void StepQuantity(bool up) { fields_.step(PadField::Quantity, up); }
  void SubmitOrder(OrderSide side);

  // For its parts
  // False once the pad has been closed, which can happen while one of its dialogs is open.
  bool isOpen() const;
  bool isInUse() const;                    // false for an answer that comes while another window is active
  void later(std::function<void()> work);  // when the handler that is running has ended
  // Runs `find`, which works out this share of the largest quantity, once the instrument is there; see OnceFilled.
  void onceFilled(OrderSide side, double share, std::function<void()> find);
  QString withKey(const QString& caption, const char* action) const;
  void wear(std::optional<QColor> ground);
  void fitFrame();
  void showInQuotes() const;
  void focusOnward(bool forwards) { focusNextPrevChild(forwards); }  // as by the Tab key

  // For the shell
  void OnInitialUpdate() override;
  void ApplyZoom() override;
  bool mayClose() override { return !ask(&PadPart::keepsPadOpen); }
  QString unfinishedWork() const override;
  bool takes(const OrderFillRequest& order) const override;
  void FillOrder(const OrderFillRequest& order) override;
  void RequestQuotePrice(const MarketPriceRequestContext& key) override;
  void ActivateOrderPad() override;
  void SetTargetPad(OrderSide side) override;
  void ClearTargetPad(OrderSide side) override;
  bool wantsKey(const QKeyEvent& key) const override { return keys_.wants(key); }
  bool takeKey(const QKeyEvent& key) override { return keys_.take(key); }
  bool repeatsKey(const QKeyEvent& key) const override { return keys_.repeats(key); }
  bool leavesToField(const QKeyEvent& key) const override { return keys_.typesInField(key); }
  bool hasHotkeysInFields() const override { return true; }
  bool isBeingFilled() const override { return keys_.isBeingFilled(); }
  void OnApiReply(const CApiReplyData& reply) override;
  void OnApiPush(const CApiReplyData& push) override { tell(&PadPart::onPush, push); }

 protected:
  explicit COrderTicketView(PadSpec description);

  QString GetSymbolText() const;
  void OnModelChanged(const ModelChanges& changes) override { tell(&PadPart::modelChanged, changes); }
  void OnLanguageChanged() override;
  qintptr onMessage(platform::Message& message) override;
  void focusInEvent(QFocusEvent* event) override;
  void paintEvent(QPaintEvent* event) override;
  void wheelEvent(QWheelEvent* event) override { fields_.turnWheel(*event); }

 private:
  bool isFreshlyFilled() const;
  bool isAsSeen(const OrderDraft& order) const;

  const PadSpec description_;
  OrderTicket ticket_;
  struct Seen {
    int press;
    OrderDraft order;
  };
  std::optional<Seen> seen_;  // from noteSeen()
  std::optional<QColor> ground_;
  std::vector<std::unique_ptr<PadPart>> parts_;
  PadFields& fields_;
  PadFocus& focus_;
  PadKeys& keys_;
  OnceFilled& onceFilled_;  // before sender_: its waiting work is done before waiting orders are sent
  OrderSender& sender_;
  OrderCompleter& completer_;
  QPointer<QWidget> lastFocused_;
};
