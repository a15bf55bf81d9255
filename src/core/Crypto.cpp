#include "core/Crypto.h"

#include <QCryptographicHash>

#include "core/CCryptoProvider.h"
#include "core/Deployment.h"

QByteArray ComputeSha256(QByteArrayView data) {
  return QCryptographicHash::hash(QByteArray::fromRawData(data.data(), data.size()), QCryptographicHash::Sha256);
}

QByteArray CMD5Encoder::ComputeDigest() const {
  return text_.isEmpty() ? QByteArray() : QCryptographicHash::hash(text_, QCryptographicHash::Md5);
}
QString CMD5Encoder::GetHexDigest() const { return QString::fromLatin1(ComputeDigest().toHex()); }

QByteArray Base64Encode(QByteArrayView data) { return QByteArray::fromRawData(data.data(), data.size()).toBase64(); }

QByteArray Base64Decode(QByteArrayView text) {
  const auto isBase64 = [](char c) {
    return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9') || c == '+' || c == '/';
  };
  const auto length = std::find_if_not(text.begin(), text.end(), isBase64) - text.begin();
  return QByteArray::fromBase64(QByteArray::fromRawData(text.data(), length));
}
QByteArray Base64Decode(QStringView text) { return Base64Decode(QByteArrayView(text.toLatin1())); }

RsaKeyPair GenerateRsaKeyPair() {
  CCryptoProvider provider;
  if (!provider.GenerateRsaKey()) return {};
  return {Base64Encode(provider.ExportPrivateKeyPem()), Base64Encode(provider.ExportPublicKeyPem())};
}

QByteArray RsaEncryptBase64(QByteArrayView publicPem, QByteArrayView text) {
  return Base64Encode(CCryptoProvider::RsaEncrypt(publicPem, text));
}

QByteArray RsaDecryptBase64(QByteArrayView privatePem, QByteArrayView base64) {
  return CCryptoProvider::RsaDecrypt(privatePem, Base64Decode(base64));
}

bool IsSignedBy(QByteArrayView publicPem, QByteArrayView data, QByteArrayView signature) {
  return CCryptoProvider::RsaVerify(publicPem, data, signature);
}

QByteArray EncryptWithPassPhrase(QByteArrayView text, QByteArrayView passPhrase) {
  CCryptoProvider provider;
  provider.DeriveRc4Key(passPhrase);
  return Base64Encode(provider.Rc4Encrypt(text));
}

QByteArray DecryptWithPassPhrase(QByteArrayView base64, QByteArrayView passPhrase) {
  CCryptoProvider provider;
  provider.DeriveRc4Key(passPhrase);
  return provider.Rc4Decrypt(Base64Decode(base64));
}

QString EncryptLocalText(const QString& text) {
  return QString::fromLatin1(EncryptWithPassPhrase(text.toUtf8(), Deployment::current().localPassPhrase.toUtf8()));
}

QString DecryptLocalText(const QString& base64) {
  return QString::fromUtf8(DecryptWithPassPhrase(base64.toLatin1(), Deployment::current().localPassPhrase.toUtf8()));
}
