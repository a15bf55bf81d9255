// The inside of a dialog, or of a window like one: labelled fields, a line that says what went wrong, and buttons at
// the lower right. While an answer is awaited, fields and buttons are disabled.
//
//   form.addRow(Text::OldPassword, oldPin_);
//   connect(form.addAction(Text::ChangeButton), &QPushButton::clicked, this, [this] { OnChange(); });
//   form.addCancel(Text::CancelButton);
#pragma once

#include <QBoxLayout>
#include <QFormLayout>
#include <QLabel>
#include <QPointer>
#include <QPushButton>

#include <vector>

#include "shell/views/ErrorLine.h"
#include "shell/views/FormTexts.h"

// Sets the text colour of the enabled widget. A disabled one stays as pale as all others.
void setTextColour(QWidget& widget, const QColor& colour);

class DialogForm {
 public:
  // Builds the form into the window, and its captions into `texts`. `titleId`: text of the window's title, or 0.
  DialogForm(QWidget& window, FormTexts& texts, int titleId);

  // Without a label when `textId` is 0.
  QLabel* addRow(int textId, QWidget* field);
  // Several fields in one row. Those without a fixed width share what the others leave.
  QLabel* addRow(int textId, const QList<QWidget*>& fields);
  void addWide(QWidget* widget) { rows_->addRow(widget); }
  // A text of the program, wrapped to this width; without one, to the width of the form.
  QLabel* addText(int textId, int width = 0);
  void addHeading(int textId);
  void setRowShown(QWidget* field, bool shown);

  // A button that sends something, and is disabled with the fields. The first one is the default button.
  QPushButton* addAction(int textId);
  // The button that closes the form. It is always enabled.
  QPushButton* addCancel(int textId);
  // Turns the buttons into the wide blue ones of the logon dialogs. Call this after the last button.
  void makeButtonsBig();

  // Keeps a line free for the notice, so that the form only grows for a long one.
  void keepRoomForNotice();
  // Shows a notice. An empty text removes it.
  void say(const QString& sentence, const QColor& colour);
  void sayError(const QString& sentence);

  // Shows that the application is connecting and logging on for the form.
  void setConnecting(bool connecting);
  // Disables everything but the button that closes the form.
  void setWaiting(bool waits);
  bool isResting() const { return isWaiting_; }

 private:
  QWidget& window_;
  FormTexts& texts_;
  QWidget* const fields_;
  QFormLayout* const rows_;
  ErrorLine* const notice_;
  QHBoxLayout* const buttons_;
  std::vector<QPushButton*> actions_;
  std::vector<QPointer<QPushButton>> paused_;  // the buttons to enable again
  QPointer<QWidget> focused_;
  bool isWaiting_ = false;
};
