// The encryption of feed records: AES-128 in CBC mode, a new chain for every record.
//
// Both sides draw the first key from the UUID of the logon; the feed replaces it with "0500" records.
#pragma once

#include <QByteArray>
#include <QByteArrayView>
#include <QString>

#include <memory>

#include "core/FeedKeyOrder.h"

class FeedCipher {
 public:
  static constexpr qsizetype KeyLength = 16;

  // Without a key: records are not encrypted.
  FeedCipher();
  FeedCipher(QByteArrayView key, QByteArrayView iv);
  static FeedCipher fromUuid(const QString& uuid, const FeedKeyOrder& order = kUsualFeedKeyOrder);
  ~FeedCipher();
  FeedCipher(FeedCipher&&) noexcept;
  FeedCipher& operator=(FeedCipher&&) noexcept;

  // A key that begins with a zero byte counts as none.
  bool isActive() const { return !key_.isEmpty() && key_[0] != '\0'; }
  void setKey(QByteArrayView key);
  void setIv(QByteArrayView iv) { iv_ = iv.toByteArray(); }

  // The encrypted record, with its length in four bytes before it.
  QByteArray encrypt(QByteArrayView record) const;
  // Decrypts what `encrypt` returns. Null when it can't be decrypted.
  QByteArray decrypt(QByteArrayView packed) const;

 private:
  struct Context;
  QByteArray run(QByteArrayView input, bool encrypt) const;

  QByteArray key_;
  QByteArray iv_ = QByteArray(KeyLength, '\0');
  mutable std::unique_ptr<Context> context_;
};
