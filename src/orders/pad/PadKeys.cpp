#include "orders/pad/PadKeys.h"

#include <QAbstractButton>
#include <QComboBox>
#include <QDateTimeEdit>

#include "controls/combo/ListSearch.h"
#include "controls/edit/StepKeys.h"
#include "orders/pad/BoundKeys.h"
#include "orders/pad/COrderTicketView.h"
#include "orders/pad/InstrumentPicker.h"
#include "orders/pad/OrderSender.h"
#include "orders/pad/PadTrace.h"
#include "orders/pad/SideChoice.h"
#include "platform/Clock.h"
#include "platform/UsersTurn.h"
#include "platform/windows/Application.h"
#include "platform/windows/Hand.h"
#include "platform/windows/KeyNames.h"
#include "platform/windows/PressStages.h"
#include "platform/windows/TypingKey.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "trading/PriceWord.h"

using namespace Qt::StringLiterals;

namespace {

constexpr struct {
  PadField field;
  const char *lock, *focus, *up, *down;
  bool steps(const QString& word) const { return up && (word == QLatin1String(up) || word == QLatin1String(down)); }
} kFieldWords[] = {{PadField::Symbol, "LOCKSYMBOL", "FOCSYMBOL"},
                   {PadField::Price, "LOCKPRICE", "FOCPRICE", "PXUP", "PXDOWN"},
                   {PadField::Quantity, "LOCKQTY", "FOCQTY", "QTYUP", "QTYDOWN"},
                   {PadField::OrderType, "LOCKORDERTYPE", "FOCORDTYPE"}};

bool writes(const QKeyEvent& key) {
  if (key.matches(QKeySequence::Paste)) return true;
  const bool isText = !key.text().isEmpty() && key.text().front().isPrint();
  return platform::isTypingKey(key) && (isText || key.key() == Qt::Key_Backspace || key.key() == Qt::Key_Delete);
}

bool placesAsItStands(const QString& word) {
  return word == u"ORDERBUY" || word == u"ORDERSELL" || word == u"ORDSUBMIT";
}

bool placesOrder(const QString& word) {
  const auto price = parsePriceWord(word, PriceWords::All);
  return placesAsItStands(word) || (price && price->IsSend);
}

// Actions of the order book for the order that is selected there.
bool isForSelectedOrder(const QString& word) {
  constexpr const char* kWords[] = {"CANCEL",       "DETAIL",       "RELEASE",    "HIDDEN",       "NOTED",
                                    "COPYORDER",    "MODIFYPRICE",  "MODIFYQTY",  "MODIFYINCSPD", "MODIFYDECSPD",
                                    "MODIFYINCLOT", "MODIFYDECLOT", "MODBESTBID", "MODBESTASK"};
  return std::ranges::any_of(kWords, [&](const char* known) { return word == QLatin1String(known); });
}

bool isForOrderBook(const QString& word) {
  return isForSelectedOrder(word) || word == u"REFRESH" || word == u"AVERAGE" || word == u"CHANGETAB";
}

// True for a key that edits a field or presses a button. Letters don't count: PadKeys::typesInField() deals with them.
bool isForField(const QKeyEvent& key) {
  const bool isText = !key.text().isEmpty() && key.text().front().isPrint();
  if (isText) return beginsNumber(key) || key.key() == Qt::Key_Space;
  return platform::editsText(key) && !stepOf(key);
}

}  // namespace

PadKeys::PadKeys(COrderTicketView& pad) : PadPart(pad) {
  on("ORDERCLEAR", [this] { pad_.ClearPad(); });
  on("CLEARFIELD", [this] { clearFocusedField(); });
  onSide("ORDERBUY", BuySide, [this] { pad_.SubmitOrder(BuySide); });
  onSide("ORDERSELL", SellSide, [this] { pad_.SubmitOrder(SellSide); });
  on("ORDSUBMIT", [this] {
    if (pad_.sides().settledButton()) pad_.SubmitOrder(pad_.side().value_or(BuySide));
  });
  addFieldWords();
}

void PadKeys::addFieldWords() {
  for (const auto& words : kFieldWords) {
    const PadField name = words.field;
    offer(words.lock, [this, name] {
      const TicketField* field = pad_.fields().find(name);
      if (!field || !field->lock) return false;
      field->lock->click();
      return true;
    });
    offer(words.focus, [this, name] {
      pad_.focus().moveTo(name);
      return pad_.editorOf(name) != nullptr;
    });
    if (!words.up) continue;
    for (const bool up : {true, false})
      on(up ? words.up : words.down, [this, name, up] {
        pad_.fields().step(name, up);
        pad_.focus().moveTo(name);
      });
  }
}

void PadKeys::offer(const char* word, std::function<bool()> action) {
  actions_[QLatin1String(word)] = std::move(action);
}

void PadKeys::on(const char* word, std::function<void()> action) {
  offer(word, [action] {
    action();
    return true;
  });
}

void PadKeys::onSide(const char* word, OrderSide side, std::function<void()> action) {
  offer(word, [this, side, action] {
    const bool isUnsettled = !pad_.side() && pad_.sides().settledButton();  // the checks ask for the side
    const bool isOffered = pad_.sides().offers(side) || isUnsettled;
    isOffered ? action() : refuseSide();
    return isOffered || !passesOtherSideOn;
  });
}

void PadKeys::refuseSide() {
  otherSidePress_ = platform::Application::presses();
  pad_.sides().sayHowToTurn();
}

void PadKeys::leave(const QList<const char*>& words) {
  for (const char* word : words) left_.insert(QLatin1String(word));
}

bool PadKeys::typesInField(const QKeyEvent& key) const {
  const bool isInDate = qobject_cast<QDateTimeEdit*>(pad_.focusWidget());
  const bool goesOn = platform::isEnter(key);
  return (isInDate && !goesOn && platform::editsText(key)) || pad_.ask(&PadPart::typesInPart, key);
}

bool PadKeys::isHotkey(const QKeyEvent& key) const {
  const int code = platform::keyCode(key);
  if (typesInField(key)) return false;
  if (!isAlone(key)) return true;  // with Ctrl, Alt or Shift, every key can be a hotkey
  if (classes.never.contains(code)) return false;
  if (classes.alone.contains(code)) return true;
  return !needsModifier(key) && !classes.withModifier.contains(code);
}

QString PadKeys::boundWord(const QKeyEvent& key) const {
  const QString name = isHotkey(key) ? MakeKeystrokeName(key, false) : QString();
  return name.isEmpty() ? name : pad_.zone().keyAction(name);
}

QString PadKeys::actionOf(const QKeyEvent& key) const {
  const QString word = boundWord(key);
  return word.isEmpty() ? boundToStepKey(key, pad_.zone()) : word;
}

struct PadKeys::Rule {
  const char* words;  // as the log tells it
  bool (PadKeys::*takes)(const QKeyEvent& key);
};

// In the order in which a key meets them. The first rule that takes the key ends its way; a key that none takes is for
// the focused field.
const PadKeys::Rule PadKeys::kRules[] = {
    {"a part of the pad has a use of its own for the key", &PadKeys::takeByPart},
    {"a hotkey runs its action", &PadKeys::InvokeShortCutKey},
    {"a key that steps numbers does what it is bound to", &PadKeys::takeBoundStep},
    {"Enter and \"/\" lead through the fields, and arrows step the number", &PadKeys::takeFixedKey}};

bool PadKeys::take(const QKeyEvent& key) {
  if (beginsNext(key)) pad_.sender().beginNext();
  for (const Rule& rule : kRules) {
    if (!(this->*rule.takes)(key)) continue;
    qCDebug(pressLog, "in an order pad, %s", rule.words);
    return true;
  }
  if (writes(key) && pad_.fields().focused() == PadField::Symbol) pad_.sender().trustNext();  // another order
  if (writes(key) || key.key() == Qt::Key_Tab) notePress();
  return false;
}

bool PadKeys::changesOrder(const QKeyEvent& key) const {
  const QString word = actionOf(key);
  if (word.isEmpty()) return writes(key) || stepsNumber(key);
  if (isForOrderBook(word)) return writes(key);  // Delete edits the field also when it is bound to "Cancel"
  const bool isForMainWindow = !parsePriceWord(word) && theApp().m_hotkeys.IsHotkey(key);
  return !placesOrder(word) && !isForMainWindow;
}

bool PadKeys::beginsNext(const QKeyEvent& key) const {
  const bool leadsOn = key.key() == Qt::Key_Tab || key.key() == Qt::Key_Backtab;
  return leadsOn || (changesOrder(key) && boundWord(key) != u"ORDERCLEAR");
}

bool PadKeys::repeats(const QKeyEvent& key) const {
  const QString word = actionOf(key);
  if (word.isEmpty()) return stepsNumber(key);
  return std::ranges::any_of(kFieldWords, [&](const auto& words) { return words.steps(word); });
}

// True for a key that steps the number in the focused field, also while a dialog has the keyboard.
bool PadKeys::stepsNumber(const QKeyEvent& key) const {
  using namespace platform::keys;
  constexpr int steps[] = {Up, Down, NumPlus, NumMinus};
  if (std::ranges::find(steps, platform::keyCode(key)) == std::end(steps)) return false;
  const QWidget* focus = pad_.focusWidget();
  return std::ranges::any_of(pad_.fields().all(),
                             [focus](const auto& field) { return field.second.editor == focus && field.second.step; });
}

void PadKeys::notePress() { lastPress_ = platform::Application::presses(); }

bool PadKeys::isBeingFilled() const {
  return lastPress_ == platform::Application::presses() && !platform::Application::hand().isResting();
}

bool PadKeys::isOnOrderButton() const { return pad_.sides().buttons().contains(pad_.focusWidget()); }

// Runs the action that the user has bound to an arrow, or to plus or minus of the keypad. Unbound, these keys step a
// number or a list. A bound one must never do that, even if this pad lacks its action.
bool PadKeys::takeBoundStep(const QKeyEvent& key) {
  using namespace platform::keys;
  if (typesInField(key) || isHotkey(key)) return false;
  const auto field = pad_.fields().focused();
  const bool isArrow = platform::keyCode(key) == Up || platform::keyCode(key) == Down;
  const bool isInList = qobject_cast<const QComboBox*>(pad_.focusWidget()) && field != PadField::OrderType;
  const QString word = isArrow && isInList ? QString() : boundToStepKey(key, pad_.zone());
  if (word.isEmpty()) return false;
  const bool isOwnStep =
      std::ranges::any_of(kFieldWords, [&](const auto& words) { return words.field == field && words.steps(word); });
  if (isOwnStep) return actions_.value(word)();
  return run(word, key) || !theApp().m_hotkeys.IsHotkey(key);
}

// Not for a key that the main window has as a hotkey: earlier versions let users bind Enter.
bool PadKeys::takeFixedKey(const QKeyEvent& key) {
  using namespace platform::keys;
  if (typesInField(key) || isHotkey(key) || theApp().m_hotkeys.IsHotkey(key)) return false;
  const int code = platform::keyCode(key);
  switch (code) {
    case Left:
    case Right:
      return isOnOrderButton();
    case Enter:
      enter();
      return true;
    case Up:
    case Down:
    case NumPlus:
    case NumMinus: {
      const auto field = pad_.fields().focused();
      if (!field) return isOnOrderButton();
      if (!pad_.fields().at(*field).step) return false;
      pad_.fields().step(*field, code == Up || code == NumPlus);
      return true;
    }
    case NumDivide:
    case Slash:
      pad_.focusOnward(false);
      return true;
    default:
      return false;
  }
}

// On the order button, Enter places the order. Elsewhere it moves on like Tab, but not from a missing code or a list
// without a choice; from a list that has opened a number, as a stop order does, to that number. Right after the order
// key for the other side, Enter does nothing: that key has placed no order, and the user means to confirm one.
void PadKeys::enter() {
  if (platform::Application::presses() == otherSidePress_ + 1) return;
  QAbstractButton* button = pad_.sides().settledButton();
  if (button && button->hasFocus() && knows(u"ORDERBUY"_s)) return button->click();
  if (pad_.fields().focused() == PadField::Symbol && pad_.focus().lacksCode()) return;
  if (pad_.picker().lacksChoice()) return;
  pad_.sender().beginNext();
  notePress();
  auto* list = qobject_cast<QComboBox*>(pad_.focusWidget());
  QLineEdit* opened = list ? ListSearch::of(*list).openedNumber() : nullptr;
  opened ? opened->setFocus(Qt::TabFocusReason) : pad_.focusOnward(true);
}

bool PadKeys::takeByPart(const QKeyEvent& key) { return pad_.ask(&PadPart::takeKey, key); }

bool PadKeys::InvokeShortCutKey(const QKeyEvent& key) {
  const QString word = boundWord(key);
  return !word.isEmpty() && run(word, key);
}

bool PadKeys::run(const QString& word, const QKeyEvent& key) {
  PadTrace::note(pad_, "InvokeShortCutKey", u"Key="_s + MakeKeystrokeName(key, false));
  if (knows(word)) return actions_.value(word)();
  if (pad_.ask(&PadPart::runWord, word)) return true;
  const bool isForOthers = (isForSelectedOrder(word) && !isForField(key)) || ::placesOrder(word);
  const bool isForNobody = isForOthers && !theApp().m_hotkeys.IsHotkey(key);
  if (!isForNobody) return false;
  CAlertDlg::Show(isForSelectedOrder(word) ? Text::KeyIsForOrderBook : Text::KeyNotOfThisPad);
  return true;
}

void PadKeys::clearFocusedField() {
  const auto name = pad_.fields().focused();
  if (!name || !clearable.contains(*name)) return;
  if (const TicketField& field = pad_.fields().at(*name); field.clear && field.isEditable()) field.clear();
}
