// Records of the market-data feed, plain and encrypted: none is read past its end, and what was read can be written and
// read again.
#include "net/feed/FeedCipher.h"
#include "net/feed/FeedFraming.h"
#include "net/records/MarketRecords.h"
#include "net/records/OddLotRecords.h"
#include "net/records/StockRecords.h"
#include "net/records/UsQuoteRecords.h"
#include "tests/fuzz/Records.h"

namespace {

template <class Record>
void check(FeedRecord view) {
  const auto record = readRecord<Record>(view);
  if (!record) return;
  const QByteArray written = writeRecord(*record, view.source());
  const auto again = readRecord<Record>(FeedRecord(written));
  require(again.has_value(), "what was written can be read");
  // Damaged texts change on their way, numbers never.
  if constexpr (std::is_same_v<Record, QuoteRecord>) {
    require(writeRecord(*again, view.source()) == written, "and says the same");
  }
}

void checkAll(QByteArrayView bytes) {
  const FeedRecord view(bytes);
  check<StockRecord>(view);
  check<QuoteRecord>(view);
  check<QuoteKey>(view);
  check<OddLotOrderRecord>(view);
  check<OddLotGoneRecord>(view);
  check<BoardPricesRecord>(view);
  check<UsSymbolRecord>(view);
  check<UsQuoteRecord>(view);
  check<MarketStatusRecord>(view);
  check<KeyRecord>(view);
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, size_t size) {
  static const FeedCipher cipher = FeedCipher::fromUuid("0f8fad5b-d9cb-469f-a165-70867728950e");
  static constexpr const char* Types[] = {"2101", "2112", "2114", "2115", "2118", "U101", "U112", "2204", "0500"};
  Input input(data, size);
  const unsigned char mode = input.number();
  if (mode & 1) {
    RecordStream<FeedFraming> encrypted({FeedFraming::Encrypted});
    const QByteArray packed = mode & 2 ? cipher.encrypt(input.rest()) : input.rest().toByteArray();
    encrypted.add(packed, [](QByteArrayView record) { checkAll(cipher.decrypt(record)); });
  } else {
    RecordStream<FeedFraming> plain({FeedFraming::Plain});
    plain.add(recordStream(input, Types), checkAll);
  }
  return 0;
}
