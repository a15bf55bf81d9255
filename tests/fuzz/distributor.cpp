// The quote distributor's records on their way to the mini quotes: whatever it sends, the codes, caches and figures
// hold.
#include "net/feed/CDistributorThread.h"
#include "tests/fuzz/Records.h"

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, size_t size) {
  static constexpr const char* Types[] = {"2101", "2112", "2204", "2412", "2414", "2500", "4112", "2114"};
  beQuiet();
  Input input(data, size);
  CDistributorThread distributor("127.0.0.1", 1);  // not started: the records come from here
  distributor.PostRegister("700", "E", "OMDC");

  auto batch = std::make_unique<FeedBatch>();
  RecordStream<FeedFraming> stream({FeedFraming::EndMarked});
  stream.add(recordStream(input, Types), [&](QByteArrayView record) { batch->add(record); });
  platform::send(distributor.targetId(), FeedLink::Records, 0, 0, std::move(batch));

  distributor.GetMarketTurnover();
  const QByteArray detail = distributor.GetCachedDetail("700");
  require(detail.isEmpty() || FeedRecord(detail).number<qint32>(66) == 700, "a code has its own quote");
  distributor.PostRegisterReplace("5", "700", "E", "OMDC");
  distributor.PostUnregister("5", "E", "OMDC");
  require(distributor.QuitIfUnused(), "who lets go is not counted any more");
  return 0;
}
