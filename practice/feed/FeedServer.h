// The market-data feed and the quote distributor: two doors to the same prices, which speak the same language.
//
// A client logs on with the sources it wants, hears that each market is ready, and gets the present state of every code
// that it subscribes, and each change from then on.
#pragma once

#include <QTcpServer>
#include <QTimer>

#include <memory>
#include <vector>

#include "practice/feed/FeedClient.h"
#include "practice/feed/OddLots.h"
#include "practice/reference/Instruments.h"

class PracticeMarket;

class FeedServer : public QTcpServer {
 public:
  explicit FeedServer(PracticeMarket& market);
  ~FeedServer() override;

  void onTrade(const Instrument& instrument);
  // Called as a day begins: the figures of the day start at 0.
  void beginDay();

  OddLots& oddLots() { return oddLots_; }

  // For tests.
  int clients() const { return int(clients_.size()); }
  void sendToAll(const QByteArray& record);
  void changeKeys();
  void cutAll();
  // A line breaks after this many more bytes, in the middle of a record too.
  std::optional<qint64> cutAfterSent;

 protected:
  void incomingConnection(qintptr handle) override;

 private:
  void greet(FeedClient& client, const QStringList& sources);
  void sendState(FeedClient& client, const FeedTopic& topic);
  // Makes the record only if a client has subscribed it.
  template <class Make>
  void tell(const FeedTopic& topic, Make make);
  void tellFigures();
  void tellLateQuotes();
  QByteArray figure(const FeedTopic& topic) const;
  qint64 turnoverOf(const QString& market) const;

  PracticeMarket& market_;
  FeedClient::Events events_;
  std::vector<std::unique_ptr<FeedClient, QScopedPointerDeleteLater>> clients_;
  OddLots oddLots_;
  QTimer figures_;
  QTimer late_;
  std::map<const Instrument*, Quote> lateQuotes_;
  quint64 sequence_;
};
