// The codes of a list of quotes, in the user's order. A code has a row from the moment that the feed tells of it.
#pragma once

#include <QHash>
#include <QStringList>

#include <memory>
#include <vector>

#include "quotes/lists/CMultiQuoteItem.h"

class QuoteList {
 public:
  // `isTrusted`: the code is saved even without a row, since the feed had no chance to answer. Other codes without a
  // row were ignored by the feed, and so mistyped.
  void add(const QString& code, bool isTrusted);
  // Returns the item, since the caller may still show it.
  std::unique_ptr<CMultiQuoteItem> remove(const QString& code);
  // Removes the row until the feed's next record of the code, which keeps its place and is saved. Returns the item.
  std::unique_ptr<CMultiQuoteItem> lend(const QString& code);
  // Null unless the code has been added.
  CMultiQuoteItem* giveRow(const QString& code);
  // Null while the code has no row.
  CMultiQuoteItem* find(const QString& code) const { return rowsByCode_.value(code); }
  void exchangePlaces(const CMultiQuoteItem& one, const CMultiQuoteItem& other);

  std::vector<CMultiQuoteItem*> rows() const;
  int rowCount() const { return int(rowsByCode_.size()); }

  // Up to four texts, each of up to 500 codes. None for an empty list; one empty text if the user has emptied it.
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
