#include "quotes/lists/QuoteList.h"

#include <algorithm>

std::vector<QuoteList::Entry>::iterator QuoteList::entryOf(const QString& code) {
  return std::ranges::find_if(entries_, [&](const Entry& entry) { return entry.item->code == code; });
}

void QuoteList::add(const QString& code, bool isTrusted) {
  if (entryOf(code) == entries_.end())
    entries_.push_back({std::make_unique<CMultiQuoteItem>(CMultiQuoteItem{.code = code}), isTrusted});
}

std::unique_ptr<CMultiQuoteItem> QuoteList::remove(const QString& code) {
  const auto entry = entryOf(code);
  if (entry == entries_.end()) return nullptr;
  std::unique_ptr<CMultiQuoteItem> item = std::move(entry->item);
  entries_.erase(entry);
  hasLostCodes_ = true;
  rowsByCode_.remove(item->code);
  return item;
}

std::unique_ptr<CMultiQuoteItem> QuoteList::lend(const QString& code) {
  rowsByCode_.remove(code);
  return std::exchange(entryOf(code)->item, std::make_unique<CMultiQuoteItem>(CMultiQuoteItem{.code = code}));
}

CMultiQuoteItem* QuoteList::giveRow(const QString& code) {
  if (CMultiQuoteItem* item = find(code)) return item;
  const auto entry = entryOf(code);
  if (entry == entries_.end()) return nullptr;
  entry->isTrusted = true;
  return rowsByCode_[code] = entry->item.get();
}

void QuoteList::exchangePlaces(const CMultiQuoteItem& one, const CMultiQuoteItem& other) {
  std::iter_swap(entryOf(one.code), entryOf(other.code));
}

std::vector<CMultiQuoteItem*> QuoteList::rows() const {
  std::vector<CMultiQuoteItem*> rows;
  for (const Entry& entry : entries_)
    if (rowsByCode_.contains(entry.item->code)) rows.push_back(entry.item.get());
  return rows;
}

QStringList QuoteList::savedCodes() const {
  constexpr int codesInPart = 500;
  QStringList codes, parts;
  for (const Entry& entry : entries_)
    if (entry.isTrusted) codes << entry.item->code;
  if (codes.isEmpty() && hasLostCodes_) return {QString()};
  for (int part = 0; part < kSavedParts && !codes.isEmpty(); ++part)
    parts << codes.mid(part * codesInPart, codesInPart).join(u',');
  return parts;
}
