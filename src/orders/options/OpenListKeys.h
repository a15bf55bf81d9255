// For a list that drops down by itself. Qt gives an open list the whole keyboard; with this the user goes on as if it
// were closed: they type on in its edit, Enter and Tab take what is marked and move on, hotkeys work, and a click
// elsewhere counts there.
#pragma once

#include <QComboBox>

#include <chrono>

class OpenListKeys : public QObject {
  Q_OBJECT

 public:
  // What a letter does in a list without an edit.
  enum Letters { MarkAnItem, AreHotkeys };
  explicit OpenListKeys(QComboBox& list, Letters letters = MarkAnItem);  // belongs to the list

  static bool isOpen(const QComboBox& list);
  static bool hasItems(const QComboBox& list);  // to choose from; not while they are still to come
  static void drop(QComboBox& list);

 signals:
  // An arrow key came before the list could be seen: another item may be chosen now than the user meant.
  void keyMissed();

 private:
  bool eventFilter(QObject* watched, QEvent* event) override;
  void takeMarkedItem();
  bool passOn(const QMouseEvent& press);
  bool passOn(const QKeyEvent& key);  // to the widget that has the keyboard now
  bool isTooEarly(const QKeyEvent& key);
  bool openFor(QKeyEvent& typed);

  QComboBox& list_;
  const Letters letters_;
  std::chrono::milliseconds lastEarlyKeyAt_{-1000};
};
