// The field in which a hotkey is set: it shows the key that is pressed in it, "Ctrl+F5".
//
// While `textChanged` is sent for a new key, GetKeystroke() still returns the key before.
#pragma once

#include "controls/edit/SelectAllEdit.h"
#include "platform/windows/KeyTaker.h"

class CKeystrokeEdit : public SelectAllEdit, public platform::KeyTaker {
 public:
  explicit CKeystrokeEdit(QWidget* parent = nullptr);

  void SetKeystroke(const QString& text);
  QString GetKeystroke() const { return keystroke_; }
  // Further keys that are taken only with Ctrl, Alt or Shift, by their codes.
  void setNeedModifier(const QList<int>& codes) { needModifier_ = codes; }

  // The field takes every key, Enter and Esc as well. Only Tab and Shift+Tab move on from it.
  bool wantsKey(const QKeyEvent&) const override { return true; }
  bool takeKey(const QKeyEvent& key) override;

 protected:
  bool event(QEvent* event) override;

 private:
  QString MakeKeyText(const QKeyEvent& key) const;  // empty: the key can't be a hotkey

  QString keystroke_;
  QList<int> needModifier_;
};
