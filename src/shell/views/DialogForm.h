// The inside of a dialog, or of a window like one: labelled fields, a line that says what went wrong, and buttons at
// the lower right. While an answer is awaited, it lets them rest.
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

#include "shell/views/FormTexts.h"

// While it can be used; at rest it is as pale as everything else.
void setTextColour(QWidget& widget, const QColor& colour);

class DialogForm {
 public:
  // Builds itself into the window, whose texts it uses; `titleId` is that of the title, or 0.
  DialogForm(QWidget& window, FormTexts& texts, int titleId);

  // Without a label when `textId` is 0.
  QLabel* addRow(int textId, QWidget* field);
  // Several in one row. Those without a fixed width share what the others leave.
  QLabel* addRow(int textId, const QList<QWidget*>& fields);
  // Over the whole width.
  void addWide(QWidget* widget) { rows_->addRow(widget); }
  // Sentences of the program, in as many lines as this width takes; without one, as wide as the form is.
  QLabel* addText(int textId, int width = 0);
  void addHeading(int textId);
  void setRowShown(QWidget* field, bool shown);

  // A button that acts, and so rests with the fields. The first is the default one.
  QPushButton* addAction(int textId);
  // The way out, which is always open.
  QPushButton* addCancel(int textId);
  // The wide blue buttons of the logon dialogs. Called behind the last button.
  void makeButtonsBig();

  // For forms that have something to say: they don't grow then, unless it is long.
  void keepRoomForNotice();
  // What the user is to know, in words; an empty text takes it back.
  void say(const QString& sentence, const QColor& colour);
  void sayError(const QString& sentence);

  // While the application connects and logs on for the form.
  void setConnecting(bool connecting);
  // While it rests, nothing but the way out can be used.
  void setResting(bool resting);
  bool isResting() const { return isResting_; }

 private:
  QWidget& window_;
  FormTexts& texts_;
  QWidget* const fields_;
  QFormLayout* const rows_;
  QLabel* const notice_;
  QHBoxLayout* const buttons_;
  std::vector<QPushButton*> actions_;
  std::vector<QPointer<QPushButton>> paused_;  // those to enable again
  QPointer<QWidget> focused_;
  bool isResting_ = false;
};
