#include <gmock/gmock.h>

#include "net/feed/FeedCipher.h"
#include "net/feed/FeedFraming.h"
#include "net/records/FeedRecord.h"

using testing::ElementsAre;

namespace {

QByteArray record(const char* type, const QByteArray& body) {
  return QByteArray::number(10 + body.size()).rightJustified(5, '0') + type + 'A' + body;
}

std::vector<QByteArray> received(FeedFraming::Kind kind, const QByteArray& stream, qsizetype piece,
                                 const char** broken = nullptr) {
  RecordStream<FeedFraming> records({kind});
  std::vector<QByteArray> out;
  for (qsizetype i = 0; i < stream.size(); i += piece) {
    records.add(QByteArrayView(stream).sliced(i, std::min(piece, stream.size() - i)),
                [&](QByteArrayView bytes) { out.push_back(bytes.toByteArray()); });
  }
  if (broken) *broken = records.broken();
  return out;
}

}  // namespace

TEST(FeedFraming, CutsRecordsHoweverTheyArrive) {
  const QByteArray a = record("2101", ":2035B:5\r-"), b = record("2114", "-"), unmarked = record("2112", "x");
  for (const qsizetype piece : {1, 4, 13, 1000}) {
    EXPECT_THAT(received(FeedFraming::Plain, a + unmarked + b, piece), ElementsAre(a, unmarked, b));
    EXPECT_THAT(received(FeedFraming::EndMarked, a + unmarked + b, piece), ElementsAre(a, b));
  }
}

TEST(FeedFraming, AnImpossibleLengthEndsTheStream) {
  const QByteArray good = record("2101", "-");
  for (const char* damaged : {"00000", "00009", "0001x", "-0010", "     "}) {
    const char* broken = nullptr;
    EXPECT_THAT(received(FeedFraming::Plain, good + damaged + good, 3, &broken), ElementsAre(good));
    EXPECT_NE(broken, nullptr) << damaged;
  }
  const char* broken = nullptr;
  received(FeedFraming::Encrypted, QByteArray("\xff\xff\xff\xff", 4) + good, 3, &broken);
  EXPECT_NE(broken, nullptr);
}

TEST(FeedCipher, MatchesTheStandardAndRefusesDamage) {
  // The first block of the standard's own CBC example.
  const QByteArray key = QByteArray::fromHex("2b7e151628aed2a6abf7158809cf4f3c"),
                   iv = QByteArray::fromHex("000102030405060708090a0b0c0d0e0f");
  const QByteArray plain = QByteArray::fromHex("6bc1bee22e409f96e93d7e117393172a");
  const FeedCipher cipher(key, iv);
  const QByteArray packed = cipher.encrypt(plain);
  EXPECT_EQ(packed.mid(4, 16).toHex(), "7649abac8119b246cee98e9b12e9197d");
  for (const int length : {0, 16, 17}) {
    EXPECT_TRUE(cipher.decrypt(packed.left(4 + length)).isNull()) << length;
  }
  EXPECT_EQ(cipher.decrypt(packed), plain);
  EXPECT_TRUE(FeedCipher(key.left(15), iv).decrypt(packed).isNull());
  EXPECT_TRUE(FeedCipher(key, "").decrypt(packed).isNull());
}

TEST(FeedCipher, BothSidesDrawTheSameKeyFromTheUuid) {
  const QString uuid = "0f8fad5b-d9cb-469f-a165-70867728950e";
  const FeedCipher server = FeedCipher::fromUuid(uuid), client = FeedCipher::fromUuid(uuid);
  const QByteArray a = record("2112", "first"), b = record("2112", "second");
  const QByteArray packedA = server.encrypt(a), packedB = server.encrypt(b);
  EXPECT_THAT(received(FeedFraming::Encrypted, packedA + packedB, 7), ElementsAre(packedA, packedB));
  // Each record begins a new chain, so one that was lost takes none with it.
  EXPECT_EQ(client.decrypt(packedB), b);
  EXPECT_EQ(client.decrypt(packedA), a);
  EXPECT_TRUE(FeedCipher::fromUuid("b" + uuid.mid(1)).decrypt(packedA) != a);
  EXPECT_TRUE(client.decrypt(packedA.chopped(1)).isNull());
  EXPECT_FALSE(FeedCipher(QByteArray(16, '\0'), QByteArray(16, 'i')).isActive());
}

TEST(FeedRecord, NeverReadsPastTheEnd) {
  const QByteArray bytes = record("2112", QByteArray::fromHex("0102030405060708") + ":2035B:00700\r:99132:MAIN");
  const FeedRecord record(bytes);
  EXPECT_EQ(record.type(), "2112");
  EXPECT_EQ(record.source(), 'A');
  EXPECT_EQ(record.number<quint32>(10), 0x04030201u);
  EXPECT_EQ(record.number<qint64>(10), 0x0807060504030201);
  EXPECT_EQ(record.GetTaggedField(":2035B:"), "00700");
  EXPECT_EQ(record.GetTaggedField(":99132:"), "MAIN");
  EXPECT_EQ(record.GetTaggedField(":99999:"), "");
  EXPECT_EQ(record.text(bytes.size() - 2, 11), "IN");
  for (const qsizetype offset : {qsizetype(-1), bytes.size() - 3, bytes.size(), qsizetype(1) << 40}) {
    EXPECT_EQ(record.number<quint32>(offset), 0u) << offset;
  }
  EXPECT_EQ(FeedRecord(QByteArrayView("HSI\0\0\0", 6)).text(0, 6), "HSI");
  EXPECT_EQ(FeedRecord(QByteArrayView("00")).type(), "");
}
