// The keys behind core/Crypto.h, which is what the rest of the program calls. Whatever fails gives an empty result.
#pragma once

#include <QByteArray>

#include "core/OpenSslPointers.h"

// Removes the errors that OpenSSL has listed for this thread while the object lived: TLS would report them as its own.
struct OpenSslErrorScope {
  OpenSslErrorScope();
  ~OpenSslErrorScope();
};

inline const uchar* openSslBytes(QByteArrayView view) { return reinterpret_cast<const uchar*>(view.data()); }
inline uchar* openSslBytes(QByteArray& array) { return reinterpret_cast<uchar*>(array.data()); }

class CCryptoProvider {
 public:
  // A pair of 2048 bits, and its halves as PEM texts.
  bool GenerateRsaKey();
  QByteArray ExportPublicKeyPem() const;
  QByteArray ExportPrivateKeyPem() const;

  // PKCS #1 v1.5; cipher texts have their most significant byte first.
  static QByteArray RsaEncrypt(QByteArrayView publicPem, QByteArrayView data);
  static QByteArray RsaDecrypt(QByteArrayView privatePem, QByteArrayView cipherText);
  static bool RsaVerify(QByteArrayView publicPem, QByteArrayView data, QByteArrayView signature);

  // An empty phrase gives no key.
  void DeriveRc4Key(QByteArrayView passPhrase);
  QByteArray Rc4Encrypt(QByteArrayView data) const;
  QByteArray Rc4Decrypt(QByteArrayView data) const { return Rc4Encrypt(data); }  // the same both ways

 private:
  OpenSslKey rsaKey_;
  QByteArray rc4Key_;
};
