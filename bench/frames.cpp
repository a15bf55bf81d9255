// Messages from 1 KB to 1 MB into frames and out again, against what the compressor alone takes for them.
#include <lzo/lzo1x.h>

#include "bench/Report.h"
#include "bench/SampleOrders.h"
#include "net/frames/TransportFrame.h"

namespace {

constexpr double kLimit = 1.3;
constexpr double kBytesEach = 20e6;  // measured at a time, whatever the size of the message

// The two take turns, and each one's best time counts: whatever else runs here can only add to it.
struct Pair {
  double ours = 1e9, reference = 1e9;

  template <class Ours, class Reference>
  void measure(qsizetype size, Ours ours_, Reference reference_) {
    const int times = std::max(1, int(kBytesEach / double(size)));
    const auto microseconds = [times](auto& run) {
      const WorkWatch watch;
      for (int i = 0; i < times; ++i) run();
      return watch.milliseconds() * 1000 / times;
    };
    for (int round = 0; round < 15; ++round) {
      reference = std::min(reference, microseconds(reference_));
      ours = std::min(ours, microseconds(ours_));
    }
  }
};

lzo_bytep bytes(const QByteArray& text) { return reinterpret_cast<lzo_bytep>(const_cast<char*>(text.data())); }

bool measure(qsizetype size) {
  const QByteArray message = sampleOrders(int(size / 1000) + 1).left(size);
  const QByteArray frame = EncodeTransportFrame(message);
  QByteArray work(LZO1X_1_MEM_COMPRESS, '\0'), packed(2 * size + 100, '\0'), plain(size, '\0');
  lzo_uint packedSize = 0, plainSize = 0;

  Pair encoding;
  encoding.measure(
      size, [&] { EncodeTransportFrame(message); },
      [&] { lzo1x_1_compress(bytes(message), lzo_uint(size), bytes(packed), &packedSize, work.data()); });

  Pair decoding;
  bool right = true;
  decoding.measure(
      size,
      [&] {
        RecordStream<TransportFraming> stream;
        stream.add(frame, [&](QByteArrayView whole) { right = right && TransportFramePayload(whole).size() == size; });
      },
      [&] {
        plainSize = lzo_uint(size);
        lzo1x_decompress_safe(bytes(packed), packedSize, bytes(plain), &plainSize, nullptr);
      });

  const QByteArray kb = QByteArray::number(size / 1000);
  const bool encodesFast = report("encode-" + kb + "kb-us", encoding.ours, encoding.reference, kLimit);
  const bool decodesFast = report("decode-" + kb + "kb-us", decoding.ours, decoding.reference, kLimit);
  return encodesFast && decodesFast && right && plain == message;
}

}  // namespace

int main() {
  if (lzo_init() != LZO_E_OK) return 1;
  bool good = true;
  for (const qsizetype size : {1'000, 10'000, 100'000, 1'000'000}) good &= measure(size);
  return good ? 0 : 1;
}
