#include "net/feed/FeedCipher.h"

#include <QtEndian>

#include <openssl/evp.h>

#include <utility>

struct FeedCipher::Context {
  EVP_CIPHER_CTX* evp = EVP_CIPHER_CTX_new();
  int keyedFor = -1;  // 1 encryption, 0 decryption
  ~Context() { EVP_CIPHER_CTX_free(evp); }
};

FeedCipher::FeedCipher() = default;
FeedCipher::~FeedCipher() = default;
FeedCipher::FeedCipher(FeedCipher&&) noexcept = default;
FeedCipher& FeedCipher::operator=(FeedCipher&&) noexcept = default;

FeedCipher::FeedCipher(QByteArrayView key, QByteArrayView iv) {
  setKey(key);
  setIv(iv);
}

FeedCipher FeedCipher::fromUuid(const QString& uuid, const FeedKeyOrder& order) {
  const QByteArray digits = uuid.toLatin1().replace("-", "").toUpper();
  if (digits.size() != 2 * KeyLength) return {};
  QByteArray picked;
  for (const int at : order) picked += digits.at(at);
  return {picked.first(KeyLength), picked.last(KeyLength)};
}

void FeedCipher::setKey(QByteArrayView key) {
  key_ = key.toByteArray();
  context_.reset();
}

QByteArray FeedCipher::encrypt(QByteArrayView record) const {
  const QByteArray cipher = run(record, true);
  if (cipher.isEmpty()) return {};
  QByteArray packed(4, Qt::Uninitialized);
  qToLittleEndian(quint32(cipher.size()), packed.data());
  return packed + cipher;
}

QByteArray FeedCipher::decrypt(QByteArrayView packed) const {
  return packed.size() > 4 ? run(packed.sliced(4), false) : QByteArray();
}

QByteArray FeedCipher::run(QByteArrayView input, bool encrypt) const {
  if (!isActive() || key_.size() != KeyLength || iv_.size() != KeyLength) return {};
  const auto bytes = [](QByteArrayView view) { return reinterpret_cast<const unsigned char*>(view.data()); };
  // Setting a key up takes longer than a record does, so it is done once; each record only begins a new chain.
  if (!context_) context_ = std::make_unique<Context>();
  const bool keyed = context_->keyedFor == int(encrypt);
  if (EVP_CipherInit_ex(context_->evp, keyed ? nullptr : EVP_aes_128_cbc(), nullptr, keyed ? nullptr : bytes(key_),
                        bytes(iv_), encrypt) != 1) {
    return {};
  }
  context_->keyedFor = encrypt;
  QByteArray output(input.size() + KeyLength, Qt::Uninitialized);
  auto* out = reinterpret_cast<unsigned char*>(output.data());
  int length = 0;
  int rest = 0;
  if (EVP_CipherUpdate(context_->evp, out, &length, bytes(input), int(input.size())) != 1) return {};
  if (EVP_CipherFinal_ex(context_->evp, out + length, &rest) != 1) return {};
  output.truncate(length + rest);
  return output;
}
