// The quote distributor, as the mini quotes have it: register a code, hear that something of it changed, and fetch the
// latest record.
//
// Listeners are told
//   WM_APP_DISTRIBUTOR_STATE  wParam FeedLink::Connected, Speaking, NotReached or Lost
//   WM_APP_DISTRIBUTOR_DATA   wParam News, payload a QString
//
// All of it belongs to the thread of the windows; only the line itself works on another.
#pragma once

#include <QHash>
#include <QSet>

#include <array>

#include "core/XmlElement.h"
#include "net/feed/FeedLink.h"

struct IndexContractRecord;
struct TurnoverRecord;

// One registered code, and the latest that is known of it.
struct DistributorCodeEntry {
  int users = 0;
  QByteArray quote;
  QByteArray detail;
};

class CDistributorThread : public platform::MessageTarget {
 public:
  // By the types of the records they come in.
  enum News {
    StockNews = 2101,     // the code; see GetCachedQuote
    QuoteNews = 2112,     // the code; see GetCachedDetail
    SessionNews = 2204,   // a market whose session has begun; after "MAIN", register the codes on screen again
    IndexNews = 2412,     // the index; see GetIndexValues
    TurnoverNews = 2414,  // an empty text; see GetMarketTurnover
    ContractNews = 4112,  // "HSIF1" or "HSIF2"; see GetIndexValues
  };

  struct IndexValues {
    double index = 0, indexChange = 0;
    double thisMonth = 0, thisMonthChange = 0;  // the index contracts "HSIF1"
    double nextMonth = 0, nextMonthChange = 0;  // and "HSIF2"
  };

  CDistributorThread(const QString& host, quint16 port);

  bool StartThread() { return link_.start(); }
  // Ends the connection and its thread, unless a window still has a code registered. Returns whether it did.
  bool QuitIfUnused(bool force = false);

  void AddListener(platform::TargetId window);
  void RemoveListener(platform::TargetId window);

  // Types: "E" stock, "O" odd lot, "I" index, "F" index contract, "T" market turnover. All but odd lots are counted by
  // code: only the last call of `PostUnregister` for a code is sent.
  void PostRegister(const QString& code, const QString& type, const QString& exchange);
  void PostUnregister(const QString& code, const QString& type, const QString& exchange);
  // One code in place of another; what is known of the new one is announced at once.
  void PostRegisterReplace(const QString& code, const QString& remove, const QString& type, const QString& exchange);

  // The latest StockRecord and QuoteRecord, still to be read: readRecord<StockRecord>(FeedRecord(bytes)). Empty when
  // there is none, or no quote with a later sequence.
  QByteArray GetCachedQuote(const QString& code) const;
  QByteArray GetCachedDetail(const QString& code, quint64 newerThan = 0) const;

  const IndexValues& GetIndexValues() const { return values_; }
  double GetMarketTurnover() const;
  // The main market has begun, and its figures are on their way.
  bool IsIndexRegistered() const { return indexRegistered_; }

 private:
  struct Notice {
    News type;
    QString text;
    friend bool operator==(const Notice&, const Notice&) = default;
  };

  qintptr onMessage(platform::Message& message) override;
  void OnSocketStatus(int state);
  void askForIndex();
  void OnRecord(FeedRecord record);
  void onSession(const QString& market);
  void onTurnover(const TurnoverRecord& record);
  void onContract(const IndexContractRecord& record);
  void onReset(char what);
  void StoreLastRecord(const QString& code, FeedRecord record, QByteArray DistributorCodeEntry::*which);

  DistributorCodeEntry& AddCodeRef(const QString& code);
  // Returns how many registrations the code has left.
  int ReleaseCodeRef(const QString& code);
  const DistributorCodeEntry* FindCodeEntry(const QString& code) const;
  void replaceStock(const QString& code, const QString& remove, const QString& exchange);
  void send(XmlElement request, const QString& type, const QString& exchange);

  // Listeners are told of each kind of news once a batch, however many records it had: they fetch the latest anyway.
  void notify(News type, const QString& text = {});
  void Broadcast();

  std::vector<platform::TargetId> listeners_;
  std::vector<Notice> notices_;
  QHash<QString, DistributorCodeEntry> codes_;
  QSet<QString> otherCodes_;  // of the types that are not counted
  bool indexRegistered_ = false;
  IndexValues values_;
  std::array<qint64, 4> turnover_{};  // MAIN, GEM, ETS, others
  FeedLink link_;
};
