#include "controls/combo/ListSearch.h"

#include <QAbstractItemView>
#include <QApplication>

namespace {

// Sees each list when it opens.
class OpeningLists : public QObject {
 public:
  explicit OpeningLists(QObject& owner) : QObject(&owner) { qApp->installEventFilter(this); }

 private:
  bool eventFilter(QObject* shown, QEvent* event) override {
    if (event->type() != QEvent::Show || !shown->inherits("QComboBoxPrivateContainer")) return false;
    auto* list = qobject_cast<QComboBox*>(shown->parent());
    if (list && !list->isEditable() && !list->view()->findChild<ListSearch*>({}, Qt::FindDirectChildrenOnly))
      new ListSearch(*list);
    return false;
  }
};

}  // namespace

ListSearch::ListSearch(QComboBox& list) : QObject(list.view()), list_(list) { list.view()->installEventFilter(this); }

void ListSearch::serveAll(QObject& owner) { new OpeningLists(owner); }

bool ListSearch::takes(const QKeyEvent& key) {
  if (key.modifiers() & (Qt::ControlModifier | Qt::AltModifier | Qt::MetaModifier)) return false;
  const QChar typed = key.text().isEmpty() ? QChar() : key.text().front();
  return typed.isLetterOrNumber() || QStringView(u".,-").contains(typed) || key.key() == Qt::Key_Backspace;
}

bool ListSearch::eventFilter(QObject*, QEvent* event) {
  if (event->type() == QEvent::Show) typed_.clear();
  if (event->type() != QEvent::KeyPress) return false;
  const auto& key = static_cast<const QKeyEvent&>(*event);
  if (!takes(key)) return false;
  if (key.key() == Qt::Key_Backspace)
    typed_.chop(1);
  else if (!key.isAutoRepeat())
    type(key.text());
  markTyped();
  return true;
}

// An entry that has been typed whole was a choice: "S" and then "B" choose the other side.
void ListSearch::type(const QString& character) {
  const bool isWhole = list_.findText(typed_, Qt::MatchFixedString) >= 0;
  const QString longer = typed_ + character;
  typed_ = isWhole && find(longer) < 0 ? character : longer;
}

int ListSearch::find(const QString& typed) const {
  const auto plain = [](QString text) { return text.remove(u','); };  // "1,250.00"
  for (int row = 0; row < list_.count(); ++row)
    if (plain(list_.itemText(row)).startsWith(plain(typed), Qt::CaseInsensitive)) return row;
  return -1;
}

void ListSearch::markTyped() {
  int row = typed_.isEmpty() ? list_.currentIndex() : find(typed_);
  if (row < 0) row = list_.findText(QString(), Qt::MatchExactly);
  QAbstractItemView& view = *list_.view();
  if (row < 0) return view.selectionModel()->clear();
  view.setCurrentIndex(list_.model()->index(row, list_.modelColumn(), list_.rootModelIndex()));
}
