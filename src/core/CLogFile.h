// The diagnostic log: a line for each message, with the local time to the millisecond. Writing never waits for the
// disk. What was written before the object goes is in the file.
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

  // From now on takes what qInfo, qWarning and the like say, too, until it goes. They still reach stderr.
  void takeMessages();
  // Damaged settings are found before the command line has said whether there is to be a log. From this call on, the
  // first messages wait for the log that takes them.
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
