// What goes wrong on purpose on the trading link. Tests set it through the control channel; it is all off at first.
#pragma once

#include <QString>

#include <optional>
#include <vector>

// Counts these bytes against what is `left` before a cut. True when the cut lies within them or at their end: `bytes`
// then ends there, and `left` is unset.
bool isCutWithin(QByteArray& bytes, std::optional<qint64>& left);

struct Faults {
  // The link breaks after this many more bytes of messages to clients, or from them. In the middle of a message too.
  std::optional<qint64> cutAfterSent;
  std::optional<qint64> cutAfterReceived;

  // Requests are neither carried out nor answered, though the link stands.
  bool isDeaf = false;

  // The next logon is refused; every one until it is cleared.
  bool refuseLogon = false;
  // The answer to the next PIN checks, for any PIN.
  QString pinResult;

  struct Answer {
    QString request;  // its name
    int times = 1;    // how many answers to it
    bool isDropped = false;
    int delayMs = 0;
    QString instead;  // another element in its place; %1 is the request's name
  };
  std::vector<Answer> answers;

  // Takes the fault that applies to the next answer to this request, if there is one.
  std::optional<Answer> takeAnswer(const QString& request);
};
