// The door for tests in other programs, and for people who want to see what the client does: see Commands.h. Takes a
// line, answers, and waits for the next; an empty line ends each answer. Before the command stands the folder of the
// market that is meant, as an address: where that one does not run, another may have taken its door.
#pragma once

#include <QTcpServer>

class MarketFolder;
class PracticeMarket;

class ControlServer : public QTcpServer {
 public:
  explicit ControlServer(PracticeMarket& market);

  // Of the client's side: gives the command to the market of this folder, if it runs, and returns its answer.
  static QString tell(const MarketFolder& folder, const QString& command);
};
