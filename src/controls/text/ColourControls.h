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
  void MakeReadOnly() { setReadOnly(true); }  // keeps its colours

 protected:
  void focusInEvent(QFocusEvent* event) override;
};

// For the main line of a dialog.
void ApplyLargeBoldFont(QWidget& control);
