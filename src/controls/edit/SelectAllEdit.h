// The edit for codes and numbers. Its whole text is selected by a click and when the focus arrives, so that what is
// typed next replaces it. The caret moves by the keyboard only.
#pragma once

#include <QLineEdit>

// Selects the whole text. Does nothing when it is selected already: screen readers would read it once more.
void selectWhole(QLineEdit& edit);

class SelectAllEdit : public QLineEdit {
 public:
  explicit SelectAllEdit(QWidget* parent = nullptr);

  void selectAll() { selectWhole(*this); }

 protected:
  void focusInEvent(QFocusEvent* event) override;
  void mousePressEvent(QMouseEvent* event) override;
  void mouseMoveEvent(QMouseEvent*) override {}
  void mouseReleaseEvent(QMouseEvent*) override {}
  void mouseDoubleClickEvent(QMouseEvent* event) override { mousePressEvent(event); }
};

// True when the focus comes from another control, or goes there. False for a menu, a dialog or another program, which
// only borrow it: the selected text stays selected.
bool hasMoved(Qt::FocusReason why);

// True when the next character that the user types in this window goes to the field. hasFocus() is false while another
// program is in front, or a dialog that is about to close.
bool hasKeyboard(const QWidget& field);

// Selects the whole text when the edit gets the focus. A read-only edit selects nothing.
void selectOnFocus(QLineEdit& edit, const QFocusEvent& focus);
