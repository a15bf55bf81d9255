// Digests, Base64 and ciphers. Bytes go in and out; whatever fails gives an empty result and never throws, also on
// damaged input. All of it may run on any thread.
#pragma once

#include <QByteArray>
#include <QString>

QByteArray ComputeSha256(QByteArrayView data);

class CMD5Encoder {
 public:
  explicit CMD5Encoder(QByteArray text) : text_(std::move(text)) {}
  // An empty text has an empty digest.
  QByteArray ComputeDigest() const;
  QString GetHexDigest() const;

 private:
  QByteArray text_;
};

QByteArray Base64Encode(QByteArrayView data);
// Reads up to the first character that is no Base64, such as "=" or a line end; padding is not needed.
QByteArray Base64Decode(QByteArrayView text);
QByteArray Base64Decode(QStringView text);

// RSA with 2048-bit keys, PKCS #1 v1.5. Keys are PEM texts: SubjectPublicKeyInfo, and the "RSA PRIVATE KEY" form.

struct RsaKeyPair {
  // Each a whole PEM text in Base64 once more, as it is sent and stored.
  QByteArray privateKey;
  QByteArray publicKey;
  explicit operator bool() const { return !privateKey.isEmpty() && !publicKey.isEmpty(); }
};
// Takes from a quarter of a second to a whole one: not for the GUI thread.
RsaKeyPair GenerateRsaKeyPair();
QByteArray RsaEncryptBase64(QByteArrayView publicPem, QByteArrayView text);
QByteArray RsaDecryptBase64(QByteArrayView privatePem, QByteArrayView base64);
// Whether the signature (RSA, SHA-256) over the data was made with this key's private half.
bool IsSignedBy(QByteArrayView publicPem, QByteArrayView data, QByteArrayView signature);

// For texts in the settings. The same text always gives the same cipher text, so that it can name a settings key. The
// cipher only hides it from a glance; other users are kept out by the file's mode.
QByteArray EncryptWithPassPhrase(QByteArrayView text, QByteArrayView passPhrase);
QByteArray DecryptWithPassPhrase(QByteArrayView base64, QByteArrayView passPhrase);
// With the deployment's pass phrase; texts are taken as UTF-8. Without a pass phrase nothing is hidden or found.
QString EncryptLocalText(const QString& text);
QString DecryptLocalText(const QString& base64);
