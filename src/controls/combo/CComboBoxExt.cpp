#include "controls/combo/CComboBoxExt.h"

#include <QAbstractItemView>
#include <QScreen>
#include <QStandardItemModel>

#include "controls/combo/ClippedTips.h"
#include "controls/edit/Capitals.h"
#include "controls/edit/SelectAllEdit.h"

namespace {

enum Role { Value = Qt::UserRole, Tip, Flag };

// Does not select its text when it gets the focus: the open list gives the focus back while the user types a code.
struct CodeEdit : SelectAllEdit {
  void focusInEvent(QFocusEvent* event) override { QLineEdit::focusInEvent(event); }
};

template <class Matches>
int findTip(const CComboBoxExt& box, int start, const Matches& matches) {
  for (int i = std::max(-1, start) + 1; i < box.count(); ++i)
    if (matches(box.GetItemTip(i))) return i;
  return -1;
}

}  // namespace

CComboBoxExt::CComboBoxExt(QWidget* parent) : QComboBox(parent) {
  setLineEdit(new CodeEdit);
  setInsertPolicy(NoInsert);
  setCompleter(nullptr);  // the owner fills the list with what fits the typed text
  setValidator(new Capitals(this));
  setItemDelegate(new ClippedTips(this));
}

int CComboBoxExt::InsertItem(int index, const QString& text, const QString& tip, int flag) {
  const int at = index < 0 || index > count() ? count() : index;
  const QString typed = currentText();
  const int chosen = currentIndex();
  insertItem(at, text, QVariant::fromValue(qintptr(-1)));
  SetItemTip(at, tip, flag);
  if (chosen < 0) chooseNone(typed);
  return at;
}

void CComboBoxExt::SetItemTip(int index, const QString& tip, int flag) {
  setItemData(index, tip, Tip);
  SetItemTipFlag(index, flag);
}
QString CComboBoxExt::GetItemTip(int index) const { return itemData(index, Tip).toString(); }
void CComboBoxExt::SetItemTipFlag(int index, int flag) { setItemData(index, flag, Flag); }
int CComboBoxExt::GetItemTipFlag(int index) const { return itemData(index, Flag).toInt(); }
void CComboBoxExt::SetItemValue(int index, qintptr value) { setItemData(index, QVariant::fromValue(value), Value); }
qintptr CComboBoxExt::GetItemValue(int index) const {
  const QVariant value = itemData(index, Value);
  return value.isValid() ? value.value<qintptr>() : -1;
}

int CComboBoxExt::FindTipContaining(int start, const QString& text) const {
  return findTip(*this, start, [&](const QString& tip) { return tip.contains(text, Qt::CaseInsensitive); });
}
int CComboBoxExt::FindTipExact(int start, const QString& text) const {
  return findTip(*this, start, [&](const QString& tip) { return tip.compare(text, Qt::CaseInsensitive) == 0; });
}
int CComboBoxExt::SelectTipContaining(int start, const QString& text) {
  const int found = FindTipContaining(start, text);
  if (found >= 0) setCurrentIndex(found);
  return found;
}

void CComboBoxExt::HideItem(int index) {
  if (index < 0 || index >= count()) return;
  auto* items = static_cast<QStandardItemModel*>(model());
  hidden_.emplace_back(items->takeRow(index).value(0));
}

void CComboBoxExt::ShowItem(std::unique_ptr<CItemData> item) {
  const bool noneChosen = currentIndex() < 0;
  const QString typed = currentText();
  static_cast<QStandardItemModel*>(model())->appendRow(item.release());
  if (noneChosen) chooseNone(typed);
}

void CComboBoxExt::clear() {
  hidden_.clear();
  QComboBox::clear();
}

// Undoes the choice that Qt makes by itself for the first item of a list, and brings back the text that the user has
// typed.
void CComboBoxExt::chooseNone(const QString& typed) {
  setCurrentIndex(-1);
  if (currentText() != typed) setEditText(typed);
}

// Makes the open list as high as its items, but not higher than half the screen.
void CComboBoxExt::FitDropDownHeight() {
  const int row = std::max(1, view()->sizeHintForRow(0));
  setMaxVisibleItems(std::max(1, screen()->size().height() / 2 / row));
}

void CComboBoxExt::showPopup() {
  FitDropDownHeight();
  QComboBox::showPopup();
}

void CComboBoxExt::hidePopup() {
  QComboBox::hidePopup();
  for (auto& item : std::exchange(hidden_, {})) ShowItem(std::move(item));
}
