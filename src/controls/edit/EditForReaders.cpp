#include "controls/edit/EditForReaders.h"

#include <QAccessibleWidget>
#include <QLineEdit>

namespace {

// Readers can't write into the edit: CFloatEdit would show their text, and keep the number before.
class EditForReaders : public QAccessibleWidget, public QAccessibleTextInterface {
 public:
  explicit EditForReaders(QLineEdit& edit) : QAccessibleWidget(&edit, QAccessible::EditableText), edit_(edit) {}

  void* interface_cast(QAccessible::InterfaceType type) override {
    if (type == QAccessible::TextInterface) return static_cast<QAccessibleTextInterface*>(this);
    return QAccessibleWidget::interface_cast(type);
  }

  QAccessible::State state() const override {
    QAccessible::State state = QAccessibleWidget::state();
    state.readOnly = edit_.isReadOnly();
    state.editable = !edit_.isReadOnly();
    state.selectableText = true;
    return state;
  }

  QString text(QAccessible::Text kind) const override {
    if (kind == QAccessible::Value) return edit_.displayText();
    const QString given = QAccessibleWidget::text(kind);
    return given.isEmpty() && kind == QAccessible::Description ? edit_.placeholderText() : given;
  }

  QString text(int start, int end) const override { return edit_.displayText().mid(start, end - start); }
  int characterCount() const override { return int(edit_.displayText().size()); }
  QString attributes(int, int* start, int* end) const override {
    *start = 0;
    *end = characterCount();
    return {};
  }

  int cursorPosition() const override { return edit_.cursorPosition(); }
  void setCursorPosition(int position) override { edit_.setCursorPosition(position); }
  void scrollToSubstring(int start, int) override { edit_.setCursorPosition(start); }

  int selectionCount() const override { return edit_.hasSelectedText(); }
  void selection(int, int* start, int* end) const override {
    *start = std::max(0, edit_.selectionStart());
    *end = std::max(0, edit_.selectionEnd());
  }
  void addSelection(int start, int end) override { setSelection(0, start, end); }
  void setSelection(int, int start, int end) override { edit_.setSelection(start, end - start); }
  void removeSelection(int) override { edit_.deselect(); }

  int offsetAtPoint(const QPoint& point) const override { return edit_.cursorPositionAt(edit_.mapFromGlobal(point)); }
  QRect characterRect(int offset) const override {
    const QFontMetrics type = edit_.fontMetrics();
    const auto widthBefore = [&](int position) { return type.horizontalAdvance(text(0, position)); };
    const QRect caret = edit_.inputMethodQuery(Qt::ImCursorRectangle).toRect();
    const int left = caret.center().x() + widthBefore(offset) - widthBefore(cursorPosition());
    const QSize size(widthBefore(offset + 1) - widthBefore(offset), caret.height());
    return {edit_.mapToGlobal(QPoint(left, caret.top())), size};
  }

 private:
  QLineEdit& edit_;
};

QAccessibleInterface* editForReaders(const QString& className, QObject* object) {
  if (className != QLatin1String(QLineEdit::staticMetaObject.className())) return nullptr;
  auto& edit = static_cast<QLineEdit&>(*object);
  return edit.echoMode() == QLineEdit::Normal ? new EditForReaders(edit) : nullptr;
}

}  // namespace

void describeEditsForReaders() { QAccessible::installFactory(editForReaders); }  // Qt ignores a second call
