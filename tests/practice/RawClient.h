// A client of the trading link as small as it can be: frames, envelopes and a logon, and it waits for each answer.
#pragma once

#include <QSslSocket>

#include <deque>

#include "core/SsoStore.h"
#include "core/XmlElement.h"
#include "core/XmlNode.h"
#include "net/frames/TransportFrame.h"
#include "practice/MarketThread.h"

class RawClient {
 public:
  explicit RawClient(MarketThread& market);

  // One request; its answer's element.
  XmlNode ask(const XmlElement& request) { return ask(request.text()); }
  XmlNode ask(const QString& body);
  // The first push of this name that has come or comes within the time.
  XmlNode waitForPush(const char* name, int atMostMs = 15000);
  std::deque<XmlNode> pushes;

  // The message of this type that answers, whole.
  XmlNode exchange(const char* type, const QString& body);

  // Logs on by the logon id; the result of the PIN check.
  QString logon(const QString& logonId, const QString& pin);
  // Logs on as a computer that was registered.
  QString logon(const SsoUser& user, const QString& pin);
  // And takes the first account of each zone.
  void enter(const QString& logonId, const QString& pin);

  QString clientCode;
  QString account;  // of Hong Kong
  QString accountType;
  QString session;
  QSslSocket socket;

 private:
  void read(int atMostMs);

  RecordStream<TransportFraming> incoming_;
  std::deque<XmlNode> replies_;
  int reference_ = 0;
};

QString sealed(const QString& pin, const QString& oneTimeKey);
