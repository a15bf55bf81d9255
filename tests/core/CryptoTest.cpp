#include "core/Crypto.h"

#include <gtest/gtest.h>

#include "core/Deployment.h"
#include "core/OpenSslPointers.h"

namespace {

TEST(Digests, AreTheStandardOnes) {
  EXPECT_EQ(ComputeSha256("abc").toHex(), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
  EXPECT_EQ(CMD5Encoder("abc").GetHexDigest(), "900150983cd24fb0d6963f7d28e17f72");
  EXPECT_EQ(CMD5Encoder("").GetHexDigest(), "");
}

TEST(Base64, StopsWhereTheTextIsNoBase64) {
  EXPECT_EQ(Base64Encode("a"), "YQ==");
  EXPECT_EQ(Base64Encode("ab"), "YWI=");
  EXPECT_EQ(Base64Encode(""), "");
  const struct {
    const char* text;
    const char* bytes;
  } cases[] = {{"YWJj", "abc"},      {"YWI=", "ab"}, {"YWI", "ab"},     {"YQ", "a"},
               {"YWJjY", "abc"},     {"Y", ""},      {"", ""},          {"YWJj\nYWJj", "abc"},
               {"YWJj YWJj", "abc"}, {"=YWJj", ""},  {"YWJj-_", "abc"}, {"YWJjYQ==YWJj", "abca"}};
  for (const auto& c : cases) {
    EXPECT_EQ(Base64Decode(QByteArrayView(c.text)), c.bytes) << c.text;
    EXPECT_EQ(Base64Decode(QString(c.text)), c.bytes) << c.text;
  }
  EXPECT_EQ(Base64Decode(u"YWJj\u4e2d"), "abc");
}

class Rsa : public testing::Test {
 protected:
  // Making keys takes its time: one pair for all.
  static void SetUpTestSuite() {
    const RsaKeyPair pair = GenerateRsaKeyPair();
    ASSERT_TRUE(pair);
    privatePem = Base64Decode(pair.privateKey);
    publicPem = Base64Decode(pair.publicKey);
  }
  static QByteArray privatePem, publicPem;
};
QByteArray Rsa::privatePem, Rsa::publicPem;

TEST_F(Rsa, KeysHaveTheFormsThatServersRead) {
  EXPECT_TRUE(privatePem.startsWith("-----BEGIN RSA PRIVATE KEY-----\n"));
  EXPECT_TRUE(privatePem.endsWith("\n-----END RSA PRIVATE KEY-----\n"));
  EXPECT_TRUE(publicPem.startsWith("-----BEGIN PUBLIC KEY-----\n"));
  EXPECT_EQ(publicPem.split('\n')[1].size(), 64);
  EXPECT_FALSE(publicPem.contains('\r'));
}

TEST_F(Rsa, DecryptsWhatWasEncrypted) {
  const QByteArray secret(64, 'f');
  const QByteArray cipher = RsaEncryptBase64(publicPem, secret);
  EXPECT_EQ(Base64Decode(cipher).size(), 256);
  EXPECT_NE(cipher, RsaEncryptBase64(publicPem, secret));
  EXPECT_EQ(RsaDecryptBase64(privatePem, cipher), secret);

  // Line ends and lengths are the peer's affair.
  QByteArray other = publicPem;
  EXPECT_FALSE(RsaEncryptBase64(other.replace("\n", "\r\n"), secret).isEmpty());
  QByteArray oneLine = publicPem;
  oneLine.replace("\n", "").replace("KEY-----", "KEY-----\n").replace("-----END", "\n-----END");
  EXPECT_FALSE(RsaEncryptBase64(oneLine, secret).isEmpty());
}

TEST_F(Rsa, BadKeysAndCipherTextsGiveNothing) {
  const QByteArray cipher = RsaEncryptBase64(publicPem, "secret");
  EXPECT_EQ(RsaEncryptBase64(publicPem, QByteArray(246, 'x')), "");
  for (const QByteArray& pem :
       {QByteArray(), QByteArray("-----BEGIN "), QByteArray("-----BEGIN PUBLIC KEY-----"), publicPem.left(200),
        publicPem.mid(40), QByteArray("-----BEGIN X-----\nAAAA\n-----END X-----"), privatePem}) {
    EXPECT_EQ(RsaEncryptBase64(pem, "secret"), "") << pem.constData();
  }
  EXPECT_EQ(RsaDecryptBase64(publicPem, cipher), "");
  for (const QByteArray& text : {QByteArray(), QByteArray("AAAA"), cipher.left(100),
                                 Base64Encode(QByteArray(512, '\x11')), Base64Encode(QByteArray(256, '\0')),
                                 Base64Encode(QByteArray(256, '\xff')), Base64Encode(QByteArray(256, '\x11'))}) {
    EXPECT_EQ(RsaDecryptBase64(privatePem, text), "") << text.constData();
  }
}

TEST_F(Rsa, TellsTheOwnersSignatureFromAllOthers) {
  const OpenSslMemory pem(BIO_new_mem_buf(privatePem.constData(), int(privatePem.size())));
  const OpenSslKey key(PEM_read_bio_PrivateKey(pem.get(), nullptr, nullptr, nullptr));
  const std::unique_ptr<EVP_MD_CTX, OpenSslRelease<EVP_MD_CTX_free>> context(EVP_MD_CTX_new());
  QByteArray signature(256, '\0');
  size_t length = 256;
  ASSERT_EQ(EVP_DigestSignInit(context.get(), nullptr, EVP_sha256(), nullptr, key.get()), 1);
  ASSERT_EQ(EVP_DigestSign(context.get(), reinterpret_cast<uchar*>(signature.data()), &length,
                           reinterpret_cast<const uchar*>("package"), 7),
            1);

  EXPECT_TRUE(IsSignedBy(publicPem, "package", signature));
  EXPECT_FALSE(IsSignedBy(publicPem, "packagf", signature));
  EXPECT_FALSE(IsSignedBy(publicPem, "package", signature.left(255)));
  EXPECT_FALSE(IsSignedBy(publicPem, "package", ""));
  EXPECT_FALSE(IsSignedBy("", "package", signature));
  EXPECT_FALSE(IsSignedBy(Base64Decode(GenerateRsaKeyPair().publicKey), "package", signature));
}

TEST(OpenSslDeathTest, DoesNotCleanUpWhileTheLastThreadsMayStillUseIt) {
  const auto end = [] {
    EVP_get_digestbyname("SHA256");  // any use would do
    OPENSSL_atexit([] { std::_Exit(1); });
    std::exit(0);
  };
  EXPECT_EXIT(end(), testing::ExitedWithCode(0), "");
}

TEST(LocalText, IsHiddenAsStoredTextsExpect) {
  Deployment::use(Deployment::load(HALVEX_SOURCE_DIR "/deploy/deployment.json"));
  EXPECT_EQ(EncryptLocalText("abc"), "BePO");
  EXPECT_EQ(EncryptLocalText("demo1234"), "AOTAJIDqj0g=");
  EXPECT_EQ(DecryptLocalText("AOTAJIDqj0g="), "demo1234");
  EXPECT_EQ(DecryptLocalText(EncryptLocalText(QString::fromUtf8("\u6e2f 1"))), QString::fromUtf8("\u6e2f 1"));
  EXPECT_EQ(DecryptLocalText(""), "");
  EXPECT_EQ(EncryptWithPassPhrase("abc", ""), "");
  Deployment::use({});
  EXPECT_EQ(EncryptLocalText("abc"), "");
}

}  // namespace
