// What came in and went out on the trading link: for tests that ask what the client sent, and for playing a day again.
#pragma once

#include <QDateTime>
#include <QString>

#include <deque>
#include <functional>

class TrafficLog {
 public:
  struct Entry {
    qint64 number = 0;
    QDateTime time;
    enum Kind { Received, Answered, Pushed } kind = Received;
    QString session;
    QString name;  // of the element; for a logon and a logoff, the message's type
    QString text;  // the element
  };

  void add(Entry::Kind kind, const QString& session, const QString& name, const QString& text);
  const std::deque<Entry>& entries() const { return entries_; }
  // Called for each entry at once, to measure times.
  std::function<void(const Entry&)> onAdded;
  void clear() { entries_.clear(); }

 private:
  qint64 next_ = 1;
  std::deque<Entry> entries_;
};
