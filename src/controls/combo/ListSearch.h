// Finds what the user types in an open list to choose from. It marks the entry that begins with all that was typed
// since the list opened, however slowly; else the blank entry, or none. Qt forgets what was typed after 0.4 s, and
// leaves another entry marked when nothing fits: "2", a pause and "15" chose the strike 200.
#pragma once

#include <QComboBox>
#include <QKeyEvent>

class ListSearch : public QObject {
  Q_OBJECT

 public:
  // Event filters that are installed on `list.view()` later see each key before the search.
  explicit ListSearch(QComboBox& list);

  // Gives a search to every list of the program that opens and has none. Ends with `owner`.
  static void serveAll(QObject& owner);
  // True for the characters that entries are written with, and for Backspace, which takes the last one back.
  static bool takes(const QKeyEvent& key);

 private:
  bool eventFilter(QObject* view, QEvent* event) override;
  void type(const QString& character);
  int find(const QString& typed) const;  // -1: no entry begins with it
  void markTyped();

  QComboBox& list_;
  QString typed_;  // since the list opened
};
