// The door for tests in other programs, and for people who want to see what the client does: see Commands.h. Takes a
// line, answers, and waits for the next; an empty line ends each answer.
#pragma once

#include <QTcpServer>

class PracticeMarket;

class ControlServer : public QTcpServer {
 public:
  explicit ControlServer(PracticeMarket& market);

  // Of the client's side: gives the line to a market that runs, and returns its answer.
  static QString tell(quint16 port, const QString& line);
};
