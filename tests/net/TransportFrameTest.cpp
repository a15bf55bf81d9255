#include "net/frames/TransportFrame.h"

#include <gmock/gmock.h>

#include <QRandomGenerator>
#include <QtEndian>

using testing::ElementsAre;

namespace {

QByteArray noise(qsizetype length) {
  QRandomGenerator random(7);
  QByteArray bytes(length, '\0');
  for (char& c : bytes) c = char(random.bounded(256));
  return bytes;
}

// What arrives when the stream comes in pieces of `piece` bytes.
std::vector<QByteArray> received(const QByteArray& stream, qsizetype piece, const char** broken = nullptr) {
  RecordStream<TransportFraming> frames;
  std::vector<QByteArray> out;
  for (qsizetype i = 0; i < stream.size(); i += piece) {
    frames.add(QByteArrayView(stream).sliced(i, std::min(piece, stream.size() - i)), [&](QByteArrayView frame) {
      if (const QByteArray payload = TransportFramePayload(frame); !payload.isNull()) out.push_back(payload);
    });
  }
  if (broken) *broken = frames.broken();
  return out;
}

QByteArray withLength(QByteArray frame, qint32 length) {
  qToLittleEndian(length, frame.data() + 1);
  return frame;
}

}  // namespace

TEST(TransportFrame, LayoutOfAPlainFrame) {
  EXPECT_EQ(EncodeTransportFrame("abc"), QByteArray("\x01\x03\0\0\0"
                                                    "0"
                                                    "\x03\0\0\0"
                                                    "abc\x02",
                                                    14));
  EXPECT_TRUE(EncodeTransportFrame("").isNull());
}

TEST(TransportFrame, CompressesWhatBecomesNoLonger) {
  const QByteArray rows = QByteArray("<ROW OrderID=\"1\" Symbol=\"5\" />").repeated(170);
  const QByteArray packed = EncodeTransportFrame(rows);
  EXPECT_EQ(packed[5], '1');
  EXPECT_LT(packed.size(), rows.size() / 10);
  EXPECT_EQ(qFromLittleEndian<quint32>(packed.data() + 6), quint32(rows.size()));
  EXPECT_EQ(TransportFramePayload(packed), rows);

  const QByteArray alike(4'000'000, 'a');  // nothing shrinks more
  EXPECT_TRUE(TransportFramePayload(EncodeTransportFrame(alike)) == alike);

  const QByteArray random = noise(5000);
  EXPECT_EQ(EncodeTransportFrame(random)[5], '0');
  EXPECT_EQ(TransportFramePayload(EncodeTransportFrame(random)), random);
}

TEST(TransportFrame, ArrivesOnceAndInOrderHoweverItIsCut) {
  const QByteArray big = QByteArray("<ROW />").repeated(3000);
  const QByteArray stream =
      "\r\nnoise" + EncodeTransportFrame("first") + EncodeTransportFrame(big) + "x" + EncodeTransportFrame("last");
  for (const qsizetype piece : {qsizetype(1), qsizetype(10), qsizetype(11), qsizetype(97), stream.size()}) {
    EXPECT_THAT(received(stream, piece), ElementsAre("first", big, "last")) << "in pieces of " << piece;
  }
}

TEST(TransportFrame, GoesOnBehindADamagedFrame) {
  QByteArray badEnd = EncodeTransportFrame("lost");
  badEnd.back() = 'x';
  QByteArray badData = EncodeTransportFrame(QByteArray(400, 'a'));
  qToLittleEndian(10, badData.data() + 6);  // unpacks to more than it says
  QByteArray unpacksToNothing = EncodeTransportFrame(QByteArray(400, 'a'));
  qToLittleEndian(0, unpacksToNothing.data() + 6);
  QByteArray strangeFlag = EncodeTransportFrame("strange");
  strangeFlag[5] = '2';
  for (const QByteArray& damaged : {badEnd, badData, unpacksToNothing, strangeFlag}) {
    EXPECT_THAT(received(damaged + EncodeTransportFrame("next"), 5), ElementsAre("next"));
  }
}

TEST(TransportFrame, AnImpossibleLengthEndsTheStream) {
  const QByteArray frame = EncodeTransportFrame("text");
  QByteArray bomb = EncodeTransportFrame(QByteArray(400, 'a'));
  qToLittleEndian(0xffffffffu, bomb.data() + 6);
  for (const QByteArray& damaged : {withLength(frame, 0), withLength(frame, -5), withLength(frame, 0x7fffffff), bomb}) {
    const char* broken = nullptr;
    EXPECT_THAT(received(EncodeTransportFrame("good") + damaged + frame, 7, &broken), ElementsAre("good"));
    EXPECT_NE(broken, nullptr);
  }
}
