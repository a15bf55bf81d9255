// The market-data feed, as the quote windows have it: they register for a source, subscribe the codes that they show,
// and get the records in messages WM_APP_FEED_DATA:
//
//   wParam 1  connected: subscribe everything (again)
//   wParam 3  not connected
//   wParam 8  payload FeedRecords:  for (const FeedRecord record : *message.payload.get<FeedRecords>())
//                                     if (const auto quote = readRecord<QuoteRecord>(record)) …
//
// All of it belongs to the thread of the windows; only the line itself works on another.
#pragma once

#include <map>

#include "net/feed/CMDFSourceSubscribers.h"
#include "net/feed/FeedLink.h"

struct MarketDataSettings {
  QStringList servers;       // "host:port"
  bool publicLogon = false;  // the feed then encrypts its records
  FeedKeyOrder keyOrder = kUsualFeedKeyOrder;
  bool OMDCC = true;
  bool TAVRO = false;
  bool NORLA = true;
  bool NLS = true;
  bool DRAV = true;
};

// "OMDC" 'A', "OMDCC" 'B', "TAVRO" 'E', "CORVAN" 'F', "NORLA" 'P', "DRAV" 'Q', "NLS" 'N'; '0' for any other name.
char GetFeedSourceCode(const QString& source);

// "007" and 7 are one code; a code without a number stays as it is.
QString NormalizeFeedCode(const QString& code);

class CMDFConnector : private platform::MessageTarget {
 public:
  explicit CMDFConnector(MarketDataSettings settings);

  bool StartThread() { return link_.start(); }
  // For good: it does not connect again.
  void Stop() { link_.finish(); }

  // Tells the window the present state at once. `RemoveWindow` of the source ends the registration: see FindSource.
  void RegisterWindow(const QString& source, char category, platform::TargetId window);
  // By GetFeedSourceCode. Null as long as no window has registered for the source or subscribed a code of it.
  CMDFSourceSubscribers* FindSource(char code);

  // Each subscription registers the code at the feed, which then sends the present record to all windows. The last one
  // to end, whatever its category, unregisters the code.
  void Subscribe(const QString& code, const QString& source, char category);
  void Unsubscribe(const QString& source, const QString& code, char category);

  const QStringList& servers() const { return servers_; }
  // "host:port" of the last attempt, or of the one that the user has just asked for; empty before the first.
  const QString& GetCurrentServer() const { return currentServer_; }
  void ReconnectTo(const QString& server) { link_.ReconnectTo(currentServer_ = server); }

 private:
  qintptr onMessage(platform::Message& message) override;
  void OnQueuedRecord(const std::shared_ptr<const FeedBatch>& batch);
  void setState(FeedLink::Event state);
  void askForKnownCode();
  CMDFSourceSubscribers& subscribersOf(const QString& source);

  const QStringList servers_;
  QString currentServer_;
  FeedLink::Event state_ = FeedLink::Lost;  // Connected, Speaking or Lost
  std::map<char, CMDFSourceSubscribers> sources_;
  FeedLink link_;
};
