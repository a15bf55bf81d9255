// A quote record that has not been read yet. Reading one is work, and most are overtaken before the next frame.
#pragma once

#include "net/records/StockRecords.h"

class SealedQuote {
 public:
  explicit SealedQuote(QByteArray bytes) : bytes_(std::move(bytes)) {}
  // Empty when the record is shorter than its counts demand.
  std::optional<QuoteRecord> open() const { return readRecord<QuoteRecord>(FeedRecord(bytes_)); }

 private:
  QByteArray bytes_;
};
