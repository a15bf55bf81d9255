// Which fees apply to what: lists of fees under several codes, such as an exchange, a currency and a trade type.
#pragma once

#include <QStringList>

#include <map>
#include <vector>

class CFeeID;

class FeeLists {
 public:
  void add(const QStringList& codes, const CFeeID& fee) { lists_[codes].push_back(&fee); }
  // Removes the first fee with that id.
  void remove(const QStringList& codes, const QString& feeId);
  // Clears all lists whose codes begin with these.
  void clear(const QStringList& first = {});

  // In the order in which fees are shown. A fee may stand in a list more than once.
  std::vector<const CFeeID*> find(const QStringList& codes) const;

 private:
  std::map<QStringList, std::vector<const CFeeID*>> lists_;
};
