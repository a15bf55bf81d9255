// One mini quote's use of the quote distributor: the stock that it has registered there. It is registered again
// whenever the market begins, and unregistered when the window closes.
#pragma once

#include <QObject>

#include "platform/Messages.h"
#include "quotes/feed/LineState.h"
#include "quotes/feed/SealedQuote.h"

class CDistributorThread;
class CMiniQuoteManager;

class DistributorUser : public QObject, public platform::MessageTarget {
  Q_OBJECT
 public:
  DistributorUser(QObject& window, CMiniQuoteManager& manager);

  // False when there is no distributor to ask.
  bool join();
  void leave();
  void wantOnly(const QString& code);

  LineState state() const { return state_; }
  // Null unless it has joined.
  CDistributorThread* distributor() const;

 signals:
  void stateChanged();
  void stockArrived(const StockRecord& stock);
  void quoteArrived(const SealedQuote& quote);
  void marketChanged();  // index, contracts or turnover

 private:
  qintptr onMessage(platform::Message& message) override;
  void onNews(int news, const QString& subject);
  void handOnQuote();
  void setState(LineState state);

  CMiniQuoteManager& manager_;
  bool hasJoined_ = false;
  LineState state_ = LineState::Connecting;
  QString code_;
  quint64 sequence_ = 0;  // of the last quote that was handed on
};
