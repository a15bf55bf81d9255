// The program's push button: a word, its hotkey in small type, an icon, or any of them.
//
//   auto* clear = new CButtonToolTip(this);
//   clear->setText(textOf(Text::ClearButton) + "\r\n(F8)");  // the key stands below the word, or beside it
//   auto* fees = new CButtonToolTip(look::Icon::Fees, this);
//   fees->SetToolTipText(textOf(Text::CalculateOrderFeeTip));  // also what a screen reader calls it
//
// A disabled button keeps the focus. So the keyboard can send one order after the other, though the button is disabled
// in between.
#pragma once

#include <QPushButton>

#include "look/Look.h"

class CButtonToolTip : public QPushButton {
  Q_OBJECT
 public:
  explicit CButtonToolTip(QWidget* parent = nullptr);
  explicit CButtonToolTip(look::Icon icon, QWidget* parent = nullptr);

  void SetToolTipText(const QString& text);
  // Shows the icon alone, for a place without room for the word. The tip then has the word and the key.
  void showIconOnly(bool isAlone);

  QSize sizeHint() const override;
  QSize sizeWithWord() const;
  QSize minimumSizeHint() const override;

 signals:
  // The user asks for a menu, by the right mouse button or the menu key. `at` is a place on the screen.
  void menuRequested(const QPoint& at);

 protected:
  void paintEvent(QPaintEvent* event) override;
  void contextMenuEvent(QContextMenuEvent* event) override;
  bool focusNextPrevChild(bool next) override;

 private:
  struct Caption;
  Caption caption() const;
  Caption shownCaption() const;
  QSize sizeOf(const Caption& caption) const;

  bool isIconAlone_ = false;
};
