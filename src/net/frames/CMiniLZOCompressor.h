// LZO1X, as the frames of the trading link and the distributor link carry it.
#pragma once

#include <QByteArray>
#include <QByteArrayView>

class CMiniLZOCompressor {
 public:
  // How long `size` bytes can become at worst.
  static constexpr qsizetype bound(qsizetype size) { return size + size / 16 + 67; }

  // Writes to `out`, which has room for `bound(plain.size())` bytes, and returns the length; 0 when it failed.
  static qsizetype Compress(QByteArrayView plain, char* out);

  // Null when the data is damaged or holds more than `plainLength` bytes.
  static QByteArray Decompress(QByteArrayView compressed, qsizetype plainLength);
};
