// Finds what the user types in a list to choose from. An open list marks the entry that begins with all that was typed
// since it opened, however slowly; else the blank entry, or none. A closed one chooses that entry, or what was chosen
// before; there, the text begins when the list gets the keyboard, and anew after any other choice.
//
// Qt forgets what was typed after 0.4 s, and stays at the last entry when nothing fits: "2", a pause and "15" chose the
// strike 200.
// A key that closes the open list does nothing else; only Enter then leads on from the list.
#pragma once

#include <QComboBox>
#include <QKeyEvent>
#include <QLineEdit>
#include <QPointer>

class ListSearch : public QObject {
  Q_OBJECT

 public:
  // The search of that list, which gets one if it has none. Event filters that are installed on the list or its view
  // later see each key before the search.
  static ListSearch& of(QComboBox& list);
  // Gives a search to every list of the program that gets the keyboard. Ends with `owner`.
  static void serveAll(QObject& owner);
  // True for the characters that entries are written with, and for Backspace, which takes the last one back.
  static bool takes(const QKeyEvent& key);

  // For a list without numbers that opens fields for some, as an order type opens the stop price: a digit or point that
  // is typed in the closed list goes to the first of these fields that can be edited.
  void leadNumbersTo(const QList<QLineEdit*>& fields);
  QLineEdit* openedNumber() const;  // that field; null when there is none

  // True when no entry begins with what the user has typed last.
  bool hasFoundNone() const { return hasFoundNone_; }
  // Opens the list, and goes on with the text that the user has typed while it was closed.
  void open();
  // What the user has typed since the list got the keyboard, and the row that begins with such a text, or -1.
  const QString& typed() const { return typed_; }
  int find(const QString& typed) const;

 private:
  explicit ListSearch(QComboBox& list);
  bool eventFilter(QObject* watched, QEvent* event) override;
  void type(const QString& character);
  void showTyped();
  void mark(int row);
  bool closeBy(const QKeyEvent& key);  // true when the list has closed
  void choose(int row);

  QComboBox& list_;
  QList<QPointer<QLineEdit>> numbers_;
  QString typed_;
  bool hasFoundNone_ = false;
  int chosenBefore_ = -1;  // when the first character was typed
};
