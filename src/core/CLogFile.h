// The diagnostic log: a line for each message, with the local time to the millisecond. Writing never waits for the
// disk; the destructor waits until every line is in the file.
#pragma once

#include <QDateTime>
#include <QFile>

#include "core/CTQueue.h"

class CLogFile {
 public:
  // A full path is taken as it is; any other one lies beside the program. Readable by the user alone.
  explicit CLogFile(const QString& path);
  ~CLogFile();

  // False when the file could not be opened: every line is then dropped.
  bool isOpen() const { return file_.isOpen(); }
  QString path() const { return file_.fileName(); }

  // From any thread.
  void Write(const QString& line);

  // From now on also writes the messages of qInfo, qWarning and the like, which still reach stderr.
  void takeMessages();
  // Keeps the messages from now on until a log takes them: damaged settings are reported before the command line is
  // read, which says whether there is a log.
  static void holdMessages();

 private:
  struct LogMsg {
    QDateTime time;
    QString text;
  };
  void WriteQueuedLine(const LogMsg& message);

  QFile file_;
  CTQueue<LogMsg> lines_;
};
