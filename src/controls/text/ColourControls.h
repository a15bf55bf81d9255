// Labels and fields in colours that their owner chooses.
//
//   holdings.SetTextColor(look::kDown);   // red is bold; it needs a white ground
//   holdings.MakeReadOnly();
#pragma once

#include <QLabel>
#include <QLineEdit>

class CColorStatic : public QLabel {
 public:
  explicit CColorStatic(QWidget* parent = nullptr);
  void SetTextColor(const QColor& colour);
  void SetBkColor(const QColor& colour);
};

class CColorEdit : public QLineEdit {
 public:
  explicit CColorEdit(QWidget* parent = nullptr);
  void SetTextColor(const QColor& colour);
  void SetBkColor(const QColor& colour);
  void MakeReadOnly() { setReadOnly(true); }  // the colours stay

 protected:
  void focusInEvent(QFocusEvent* event) override;
};

// For what a dialog is about.
void ApplyLargeBoldFont(QWidget& control);
