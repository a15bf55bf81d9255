// Keeps what is needed to watch AI orders on this computer: the running ones by the symbol that triggers them, and the
// quotes of those symbols. The program creates no object of this class, since the server watches AI orders.
#pragma once

#include <QByteArray>
#include <QString>

#include <deque>
#include <functional>
#include <map>
#include <mutex>
#include <set>

class CAIOrderProcessor {
 public:
  // Registers a symbol with the quote distributor, or withdraws it.
  using Subscribe = std::function<void(const QString& symbol, bool isWanted)>;
  explicit CAIOrderProcessor(Subscribe subscribe) : subscribe_(std::move(subscribe)) {}

  void AddOrder(const QString& symbol, int aiRefNo, bool registers);
  void RemoveOrder(const QString& symbol, int aiRefNo);
  void SubscribeAllSymbols() const;  // after a new logon at the distributor

  void OnQuoteRecord(const QByteArray& record);
  std::deque<QByteArray> takeQuotes();

 private:
  const Subscribe subscribe_;
  mutable std::mutex lock_;  // quotes arrive on the distributor's thread
  std::map<QString, std::set<int>> orders_;
  std::deque<QByteArray> quotes_;
};
