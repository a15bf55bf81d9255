// The frame scanner: whatever arrives, it finds the same messages however the bytes are cut, and every message that is
// sent comes out as it went in.
#include "net/frames/TransportFrame.h"
#include "tests/fuzz/Input.h"

namespace {

QByteArrayList messagesIn(QByteArrayView bytes, qsizetype piece) {
  RecordStream<TransportFraming> stream;
  QByteArrayList messages;
  for (qsizetype at = 0; at < bytes.size(); at += piece) {
    stream.add(bytes.sliced(at, std::min(piece, bytes.size() - at)),
               [&](QByteArrayView frame) { messages << TransportFramePayload(frame); });
  }
  return messages;
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, size_t size) {
  Input input(data, size);
  const qsizetype piece = 1 + input.number();
  const QByteArrayView bytes = input.rest();
  if (bytes.isEmpty()) return 0;
  require(messagesIn(bytes, piece) == messagesIn(bytes, bytes.size()), "pieces make no difference");
  require(messagesIn(EncodeTransportFrame(bytes), piece) == QByteArrayList{bytes.toByteArray()}, "a message survives");
  return 0;
}
