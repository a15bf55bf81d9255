#include "net/frames/TransportFrame.h"

#include <QtEndian>

#include <cstring>

#include "net/frames/CMiniLZOCompressor.h"

namespace {

constexpr char Start = 0x01;
constexpr char End = 0x02;
constexpr qsizetype HeaderLength = 10;

void writeHeader(char* frame, quint32 length, char flag, quint32 plainLength) {
  frame[0] = Start;
  qToLittleEndian(length, frame + 1);
  frame[5] = flag;
  qToLittleEndian(plainLength, frame + 6);
}

}  // namespace

QByteArray BuildTransportFrame(QByteArrayView payload, quint32 plainLength, char flag) {
  if (payload.isEmpty() || payload.size() > LongestPayload) return {};
  QByteArray frame(payload.size() + FrameOverhead, Qt::Uninitialized);
  writeHeader(frame.data(), quint32(payload.size()), flag, plainLength);
  std::memcpy(frame.data() + HeaderLength, payload.data(), size_t(payload.size()));
  frame.back() = End;
  return frame;
}

QByteArray EncodeTransportFrame(QByteArrayView payload) {
  const qsizetype plain = payload.size();
  if (plain == 0 || plain > LongestPayload) return {};
  // Compressed straight into the frame; the plain text takes its place when that was of no use.
  QByteArray frame(CMiniLZOCompressor::bound(plain) + FrameOverhead, Qt::Uninitialized);
  const qsizetype compressed = CMiniLZOCompressor::Compress(payload, frame.data() + HeaderLength);
  if (compressed == 0 || compressed > plain) return BuildTransportFrame(payload, quint32(plain), PlainFrame);
  writeHeader(frame.data(), quint32(compressed), CompressedFrame, quint32(plain));
  frame.truncate(compressed + FrameOverhead);
  frame.back() = End;
  return frame;
}

QByteArray TransportFramePayload(QByteArrayView frame) {
  if (frame.size() <= FrameOverhead) return {};
  const QByteArrayView payload = frame.sliced(HeaderLength, frame.size() - FrameOverhead);
  switch (frame[5]) {
    case PlainFrame:
    case '\0':
      return payload.toByteArray();
    case CompressedFrame:
    case '\1':
      return CMiniLZOCompressor::Decompress(payload, qFromLittleEndian<quint32>(frame.data() + 6));
    default:
      return {};
  }
}

Cut TransportFraming::next(QByteArrayView bytes) const {
  if (bytes[0] != Start) {
    const void* start = std::memchr(bytes.data(), Start, size_t(bytes.size()));
    const qsizetype noise = start ? static_cast<const char*>(start) - bytes.data() : bytes.size();
    return {Cut::Skip, noise, "bytes outside a frame"};
  }
  if (bytes.size() < FrameOverhead) return {Cut::Wait};
  const qsizetype length = qFromLittleEndian<qint32>(bytes.data() + 1);
  if (length <= 0 || length > LongestPayload) return {Cut::Broken, 0, "a frame with an impossible length"};
  const char flag = bytes[5];
  if ((flag == CompressedFrame || flag == '\1') && qFromLittleEndian<quint32>(bytes.data() + 6) > LongestPayload) {
    return {Cut::Broken, 0, "a frame that would unpack to an impossible length"};
  }
  const qsizetype whole = length + FrameOverhead;
  if (bytes.size() < whole) return {Cut::Wait};
  if (bytes[whole - 1] != End) return {Cut::Skip, whole, "a frame without its end mark"};
  return {Cut::Record, whole};
}
