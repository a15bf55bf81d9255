// The control channel, for tests in other programs and for people who want to see what the client does: see Commands.h.
// Takes a line, answers, and waits for the next; an empty line ends each answer. A line begins with the address of the
// market's folder, since another market may have taken the port.
#pragma once

#include <QTcpServer>

class MarketFolder;
class PracticeMarket;

class ControlServer : public QTcpServer {
 public:
  explicit ControlServer(PracticeMarket& market);

  // Sends the command to the market of this folder, if it runs, and returns its answer.
  static QString tell(const MarketFolder& folder, const QString& command);
};
