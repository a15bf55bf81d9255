// One window's use of the market-data feed: its share in the connection, and the codes that it wants. They are
// subscribed whenever the feed is connected, and unsubscribed when the window ends.
//
//   FeedUser feed_{*this, "OMDCC"};
//   feed_.on<StockRecord>([this](const StockRecord& stock) { … });   // only those of its own codes
//   feed_.join();
//   feed_.wantOnly("600519");
#pragma once

#include <QObject>
#include <QSet>

#include <functional>

#include "net/feed/FeedRecords.h"
#include "platform/Messages.h"
#include "quotes/feed/LineState.h"
#include "quotes/feed/SealedQuote.h"

// "host:port" of the feed's connection; empty without one.
QString GetQuoteFeedServer();
void SetQuoteFeedServer(const QString& server);

class FeedUser : public QObject, public platform::MessageTarget {
  Q_OBJECT
 public:
  // `kinds`: what is subscribed of each code. 'E' quotes, 'O' odd lots, 'B' prices of whole lots.
  FeedUser(QObject& window, QString source, QByteArray kinds = "E");
  ~FeedUser() override;

  // Handlers must not open a dialog: while it is open, newer records would be handled before the rest of this batch.
  template <class Record>
  void on(std::function<void(const Record&)> handle) {
    readers_.push_back([this, handle = std::move(handle)](FeedRecord bytes) {
      if (const std::optional<Record> record = readIfWanted<Record>(bytes)) handle(*record);
    });
  }
  // In place of on<QuoteRecord>: quotes are long, and most are for other windows, so they are read only when needed.
  void onQuote(std::function<void(SealedQuote)> handle);
  // Connects, unless another window has.
  void join();

  void want(const QString& code);
  void drop(const QString& code);
  void wantOnly(const QString& code);  // empty: none
  // Changes the source, and drops all codes.
  void setSource(const QString& source);
  // Makes the feed send the present state of all codes again.
  void askAgain();

  const QString& source() const { return source_; }
  LineState state() const { return state_; }

 signals:
  void stateChanged();  // before the records of a new connection
  void batchRead();     // after each batch of records

 private:
  qintptr onMessage(platform::Message& message) override;
  void read(const FeedRecords& records);
  void onLine(int event);
  void subscribe(const QString& code);
  void unsubscribe(const QString& code);
  void listen();
  void stopListening();

  bool wants(int code) const { return numbers_.contains(code); }
  bool wants(const QString& code) const;

  template <class Record>
  std::optional<Record> readIfWanted(FeedRecord bytes) const {
    std::optional<Record> record = readRecord<Record>(bytes);
    if constexpr (requires { record->code; }) {
      if (record && !wants(record->code)) record.reset();
    } else if constexpr (requires { record->symbol; }) {
      if (record && !wants(record->symbol)) record.reset();
    }
    return record;
  }

  QString source_;
  const QByteArray kinds_;
  QStringList codes_;    // as the feed writes them, in the order in which they were wanted
  QSet<QString> known_;  // the same, to look them up
  QSet<int> numbers_;    // and as binary records have them
  std::vector<std::function<void(FeedRecord)>> readers_;
  LineState state_ = LineState::Connecting;
  bool isLineOpen_ = false;  // the feed takes subscriptions, but may have said nothing yet
  bool hasJoined_ = false;
};
