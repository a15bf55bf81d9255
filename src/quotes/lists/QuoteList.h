// The codes of a list of quotes, in the user's order. A code has a row from the moment that the feed tells of it.
#pragma once

#include <QHash>
#include <QStringList>

#include <memory>
#include <vector>

#include "quotes/lists/CMultiQuoteItem.h"

class QuoteList {
 public:
  // `isTrusted`: it is saved even before it has a row. That is for codes which the feed has had no chance to answer;
  // one that it has passed over in silence was mistyped.
  void add(const QString& code, bool isTrusted);
  // The item goes to the caller, who may still have it on the screen.
  std::unique_ptr<CMultiQuoteItem> remove(const QString& code);
  // It keeps its place and is saved, but has no row until the feed tells of it again. The item goes to the caller.
  std::unique_ptr<CMultiQuoteItem> lend(const QString& code);
  // Null unless the code has been added.
  CMultiQuoteItem* giveRow(const QString& code);
  // Null while the code has no row.
  CMultiQuoteItem* find(const QString& code) const { return rowsByCode_.value(code); }
  void exchangePlaces(const CMultiQuoteItem& one, const CMultiQuoteItem& other);

  std::vector<CMultiQuoteItem*> rows() const;
  int rowCount() const { return int(rowsByCode_.size()); }

  // Four texts of up to 500 codes each; none for an empty list, unless the user has emptied it.
  QStringList savedCodes() const;
  static constexpr int kSavedParts = 4;

 private:
  struct Entry {
    std::unique_ptr<CMultiQuoteItem> item;
    bool isTrusted = false;
  };
  std::vector<Entry>::iterator entryOf(const QString& code);

  std::vector<Entry> entries_;
  bool hasLostCodes_ = false;
  QHash<QString, CMultiQuoteItem*> rowsByCode_;
};
