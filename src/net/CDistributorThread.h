// The quote distributor, as the mini quotes have it: register a code, hear that something of it changed, and fetch the
// latest record.
//
// Listeners are told
//   WM_APP_DISTRIBUTOR_STATE   wParam 1 connected, 2 not reached, 3 lost
//   WM_APP_DISTRIBUTOR_NOTICE  wParam the record type, payload QString:
//       2101, 2112  the code; its latest record can be fetched
//       2204        a market whose session has begun: register the codes on screen again
//       2412        an index;  4112  "HSIF1" or "HSIF2": see GetIndexValues
//       2414        no payload: see GetMarketTurnover
//
// All of it belongs to the thread of the windows; only the line itself works on another.
#pragma once

#include <QHash>

#include <array>

#include "net/FeedLink.h"

class CDistributorThread : private platform::MessageTarget {
 public:
  struct IndexValues {
    double index = 0, indexChange = 0;
    double thisMonth = 0, thisMonthChange = 0;  // the index contracts "HSIF1"
    double nextMonth = 0, nextMonthChange = 0;  // and "HSIF2"
  };

  CDistributorThread(const QString& host, quint16 port);

  bool StartThread() { return link_.start(); }
  // Nobody has a code registered any more: whoever owns this may let go of it.
  bool IsUnused() const;

  void AddListener(platform::TargetId window);
  void RemoveListener(platform::TargetId window);

  // Types: "E" stock, "O" odd lot, "I" index, "F" index contract, "T" market turnover. Counted by code; the distributor
  // hears of the last one who lets go.
  void PostRegister(const QString& code, const QString& type, const QString& exchange);
  void PostUnregister(const QString& code, const QString& type, const QString& exchange);
  // One code in place of another; what is known of the new one is announced at once.
  void PostRegisterReplace(const QString& code, const QString& remove, const QString& type, const QString& exchange);
  void PostRegisterStock(const QString& code) { PostRegister(code, "E", "OMDC"); }
  void PostUnregisterStock(const QString& code) { PostUnregister(code, "E", "OMDC"); }

  // For a RecordView. Empty when there is none, or, for details, none with a later stamp.
  QByteArray GetCachedQuote(const QString& code) const;
  QByteArray GetCachedDetail(const QString& code, quint64 newerThan = 0) const;

  const IndexValues& GetIndexValues() const { return values_; }
  double GetMarketTurnover() const;
  // The main market has begun, and its figures are on their way.
  bool IsIndexRegistered() const { return indexRegistered_; }

 private:
  struct Code {
    int users = 0;
    bool own = false;   // asked for by this object itself, for the figures above
    QByteArray quote;   // latest record 2101
    QByteArray detail;  // and 2112
  };
  struct Notice {
    int type;
    QString text;
    friend bool operator==(const Notice&, const Notice&) = default;
  };

  qintptr onMessage(platform::Message& message) override;
  void onState(int state);
  void onRecord(RecordView record);
  void onSessionBegun(const QString& market);
  void onReset(char what);
  void onContract(RecordView record);
  void onTurnover(RecordView record);

  Code& addUser(const QString& key);
  int releaseUser(const QString& key);
  void registerOwn(const QString& code, const char* type, const char* exchange);
  void announceCached(const QString& code, const Code& known);

  // Told once a batch, however many records there were: listeners fetch the latest anyway.
  void notify(int type, const QString& text = {});
  void postNotices();

  std::vector<platform::TargetId> listeners_;
  std::vector<Notice> notices_;
  QHash<QString, Code> codes_;  // by type and code: "E700"
  bool indexRegistered_ = false;
  IndexValues values_;
  std::array<qint64, 4> turnover_{};  // MAIN, GEM, ETS, others
  FeedLink link_;
};
