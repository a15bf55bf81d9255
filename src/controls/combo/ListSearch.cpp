#include "controls/combo/ListSearch.h"

#include <QAbstractItemView>
#include <QAccessible>
#include <QApplication>

#include "platform/windows/PressStages.h"
#include "platform/windows/TypingKey.h"

namespace {

// Sees each list when it gets the keyboard.
class FocusedLists : public QObject {
 public:
  explicit FocusedLists(QObject& owner) : QObject(&owner) { qApp->installEventFilter(this); }

 private:
  bool eventFilter(QObject* focused, QEvent* event) override {
    if (event->type() != QEvent::FocusIn) return false;
    if (auto* list = qobject_cast<QComboBox*>(focused); list && !list->isEditable()) ListSearch::of(*list);
    return false;
  }
};

// True when a closed list gets the keyboard from elsewhere, and not back from its own view.
bool isEntered(const QEvent& event) {
  return event.type() == QEvent::FocusIn && static_cast<const QFocusEvent&>(event).reason() != Qt::PopupFocusReason;
}

// Tells screen readers what a closed list has chosen: Qt tells them of choices in the open list only.
void speakChoice(QComboBox& list, int row) {
  if (!list.hasFocus() || list.view()->isVisible() || row < 0) return;
  QAccessibleEvent event(list.view(), QAccessible::Focus);
  event.setChild(row);
  QAccessible::updateAccessibility(&event);
}

}  // namespace

ListSearch::ListSearch(QComboBox& list) : QObject(list.view()), list_(list) {
  list.installEventFilter(this);
  list.view()->installEventFilter(this);
  connect(&list, &QComboBox::activated, this, [this] { typed_.clear(); });
  connect(&list, &QComboBox::currentIndexChanged, this, [&list](int row) { speakChoice(list, row); });
}

ListSearch& ListSearch::of(QComboBox& list) {
  auto* search = list.view()->findChild<ListSearch*>({}, Qt::FindDirectChildrenOnly);
  return search ? *search : *new ListSearch(list);
}

void ListSearch::serveAll(QObject& owner) { new FocusedLists(owner); }

void ListSearch::open() {
  const QString typed = typed_;
  list_.showPopup();
  typed_ = typed;
  if (!typed_.isEmpty()) showTyped();
}

bool ListSearch::takes(const QKeyEvent& key) {
  if (key.modifiers() & (Qt::ControlModifier | Qt::AltModifier | Qt::MetaModifier)) return false;
  const QChar typed = key.text().isEmpty() ? QChar() : key.text().front();
  return typed.isLetterOrNumber() || QStringView(u".,-<>=").contains(typed) || key.key() == Qt::Key_Backspace;
}

void ListSearch::leadNumbersTo(const QList<QLineEdit*>& fields) {
  numbers_ = {fields.begin(), fields.end()};
  list_.setInputMethodHints(Qt::ImhPreferNumbers);  // a digit key with Shift writes its digit, as in these fields
}

QLineEdit* ListSearch::openedNumber() const {
  const auto isOpen = [](const QLineEdit* field) {
    return field && field->isVisible() && field->isEnabled() && !field->isReadOnly();
  };
  const auto found = std::ranges::find_if(numbers_, isOpen);
  return found != numbers_.end() ? found->data() : nullptr;
}

// Lets Qt close the open list by this key, and choose by Enter. Qt does both at the ShortcutOverride that comes before
// the key. The key would then reach the window behind, and run what it is bound to there.
bool ListSearch::closeBy(const QKeyEvent& key) {
  QKeyEvent early(QEvent::ShortcutOverride, key.key(), key.modifiers(), key.text());
  list_.view()->parent()->eventFilter(list_.view(), &early);
  return !list_.view()->isVisible();
}

bool ListSearch::eventFilter(QObject* watched, QEvent* event) {
  if (watched == list_.view() && event->type() == QEvent::ShortcutOverride) return true;
  if (watched == list_.view() && event->type() == QEvent::KeyPress) {
    auto& key = static_cast<QKeyEvent&>(*event);
    const bool isClosed = closeBy(key);
    // Enter leads on from the list, as from a closed one, unless the choice has moved the keyboard already.
    if (isClosed && platform::isEnter(key) && list_.hasFocus())
      QCoreApplication::sendEvent(list_.window()->windowHandle(), &key);
    if (isClosed) return true;
  }
  const bool beginsAnew = watched == &list_ ? isEntered(*event) : event->type() == QEvent::Show;
  if (beginsAnew) hasFoundNone_ = false, typed_.clear();
  if (event->type() != QEvent::KeyPress || list_.isEditable()) return false;
  auto& key = static_cast<QKeyEvent&>(*event);
  const bool isInName = key.key() == Qt::Key_Space && find(typed_ + u' ') >= 0;  // "Send if"; else it opens the list
  if (!takes(key) && !isInName) return false;
  const QChar typed = key.text().isEmpty() ? QChar() : key.text().front();
  const bool isNumber = (typed.isDigit() || typed == u'.') && !list_.view()->isVisible();
  if (QLineEdit* number = isNumber ? openedNumber() : nullptr) {
    qCDebug(pressLog, "a number that is typed in a list goes to the field that the list has opened");
    number->setFocus(Qt::TabFocusReason);
    return QCoreApplication::sendEvent(number, &key), true;
  }
  if (typed_.isEmpty()) chosenBefore_ = list_.currentIndex();
  if (key.key() == Qt::Key_Backspace)
    typed_.chop(1);
  else
    type(key.text());
  showTyped();
  return true;
}

// Adds a character to the typed text. When no entry begins with the longer text, the character begins a new one: after
// a whole entry, or in a closed list if an entry begins with it. "S" and then "B" choose the other side.
void ListSearch::type(const QString& character) {
  const int typed = find(typed_);
  const bool isWhole = typed >= 0 && list_.itemText(typed).endsWith(typed_, Qt::CaseInsensitive);
  const bool isChosen = isWhole || (!list_.view()->isVisible() && find(character) >= 0);
  const QString longer = typed_ + character;
  typed_ = isChosen && find(longer) < 0 ? character : longer;
}

int ListSearch::find(const QString& typed) const {
  const auto plain = [](QString text) { return text.remove(u',').remove(u'-'); };  // "1,250.00", "2027-02-19"
  const QString wanted = plain(typed);
  for (int row = 0; row < list_.count() && !wanted.isEmpty(); ++row)
    if (plain(list_.itemText(row)).startsWith(wanted, Qt::CaseInsensitive)) return row;
  // Asks the list's model as well, which may compare more than the text: codes also without their leading zeros.
  const QModelIndex first = list_.model()->index(0, list_.modelColumn(), list_.rootModelIndex());
  const QModelIndexList others = list_.model()->match(first, Qt::DisplayRole, typed, 1, Qt::MatchStartsWith);
  return others.isEmpty() ? -1 : others.front().row();
}

void ListSearch::showTyped() {
  const int found = typed_.isEmpty() ? chosenBefore_ : find(typed_);
  hasFoundNone_ = !typed_.isEmpty() && found < 0;
  list_.view()->isVisible() ? mark(found) : choose(found < 0 ? chosenBefore_ : found);
}

void ListSearch::mark(int row) {
  if (row < 0) row = list_.findText(QString(), Qt::MatchExactly);
  QAbstractItemView& view = *list_.view();
  if (row < 0) return view.selectionModel()->clear();
  view.setCurrentIndex(list_.model()->index(row, list_.modelColumn(), list_.rootModelIndex()));
}

void ListSearch::choose(int row) {
  if (row == list_.currentIndex()) return;
  const QString typed = typed_;
  list_.setCurrentIndex(row);
  emit list_.activated(row);
  typed_ = typed;
}
