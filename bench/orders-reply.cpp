// A reply with 10,000 orders: the time to read and file it, the longest that the GUI thread stands still for it, and
// the memory that the orders take.
#include <malloc.h>

#include "bench/Report.h"
#include "bench/SampleModel.h"
#include "bench/SampleOrders.h"

namespace {

constexpr int kOrders = 10000;
constexpr int kRounds = 7;

// Parsing the text and turning each attribute into a QString.
double plainReading(const QByteArray& text) {
  const WorkWatch watch;
  const XmlNode reply = XmlNode::parse(text);
  qsizetype length = 0;
  for (auto row = reply.raw().first_child(); row; row = row.next_sibling())
    for (auto attribute = row.first_attribute(); attribute; attribute = attribute.next_attribute())
      length += QString::fromUtf8(attribute.value()).size();
  return length ? watch.milliseconds() : 0;
}

}  // namespace

int main() {
  const QByteArray text = sampleOrders(kOrders);
  double reference = 1e9, ours = 1e9, memory = 0;
  std::vector<double> pauses;
  for (int round = 0; round < kRounds; ++round) {
    reference = std::min(reference, plainReading(text));

    SampleModel sample;
    const size_t before = mallinfo2().uordblks + mallinfo2().hblkhd;
    const WorkWatch whole;
    CApiReplyData reply = SampleModel::read("ORDERS_LISTBYACCOUNTID", text);
    const WorkWatch filing;
    sample.file(std::move(reply));
    pauses.push_back(filing.milliseconds());
    ours = std::min(ours, whole.milliseconds());
    memory = double(mallinfo2().uordblks + mallinfo2().hblkhd - before);
    if (sample.model.orders.GetZoneOrders("ZoneA").size() != kOrders / 4 * 3) return 1;
  }
  // Of a round in the middle: the best would flatter, and the worst tells of the machine.
  bool good = report("orders-reply-ms", ours, reference, 2);
  good &= report("orders-reply-longest-pause-ms", median(pauses), reference, 0.4);
  good &= report("orders-memory-kb", memory / 1024, text.size() / 1024.0, 3);
  return good ? 0 : 1;
}
