// A line that tells what has gone wrong, or why a list is empty or old. A screen reader reads it out when it appears,
// though it never has the keyboard.
#pragma once

#include <QLabel>

class ErrorLine : public QLabel {
  Q_OBJECT

 public:
  ErrorLine();

  // An empty sentence hides the line. The same sentence is not read out again.
  void say(const QString& sentence);
  // While the line is hidden, its place stays free.
  void keepRoom();
  // Takes no room in this window. For a sentence that the window shows elsewhere, where no screen reader looks.
  void standUnseenIn(QWidget& window);
};
