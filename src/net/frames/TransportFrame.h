// The frame around every message of the trading link, in both directions, and around every request to the feed and
// the distributor:
//
//   0x01 | payload length, 4 bytes | '0' plain or '1' LZO | plain length, 4 bytes | payload | 0x02
//
// Numbers are little-endian. To send:     socket.write(EncodeTransportFrame(utf8));
// To receive:  RecordStream<TransportFraming> stream;
//              stream.add(bytes, [](QByteArrayView frame) { use(TransportFramePayload(frame)); });
#pragma once

#include "net/frames/RecordStream.h"

inline constexpr char PlainFrame = '0';
inline constexpr char CompressedFrame = '1';
inline constexpr qsizetype FrameOverhead = 11;
// No message is nearly as long: a frame that says more has a damaged length.
inline constexpr qsizetype LongestPayload = 64 * 1024 * 1024;

// A frame around a payload as it stands. Null when there is nothing to send.
QByteArray BuildTransportFrame(QByteArrayView payload, quint32 plainLength, char flag);

// Compressed when that makes the payload no longer, else plain. Null when there is nothing to send.
QByteArray EncodeTransportFrame(QByteArrayView payload);

// What a complete frame carries. Null when it can't be decompressed, or its flag means nothing to us.
QByteArray TransportFramePayload(QByteArrayView frame);

struct TransportFraming {
  Cut next(QByteArrayView bytes) const;
};
