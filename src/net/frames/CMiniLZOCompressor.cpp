#include "net/frames/CMiniLZOCompressor.h"

#include <lzo/lzo1x.h>

#include <algorithm>
#include <memory>

namespace {

bool ready() {
  static const bool ok = lzo_init() == LZO_E_OK;
  return ok;
}

}  // namespace

qsizetype CMiniLZOCompressor::Compress(QByteArrayView plain, char* out) {
  if (plain.isEmpty() || !ready()) return 0;
  thread_local const auto work = std::make_unique<lzo_align_t[]>(LZO1X_1_MEM_COMPRESS / sizeof(lzo_align_t) + 1);
  lzo_uint length = 0;
  const int status = lzo1x_1_compress(reinterpret_cast<lzo_bytep>(const_cast<char*>(plain.data())),
                                      lzo_uint(plain.size()), reinterpret_cast<lzo_bytep>(out), &length, work.get());
  return status == LZO_E_OK ? qsizetype(length) : 0;
}

QByteArray CMiniLZOCompressor::Decompress(QByteArrayView compressed, qsizetype plainLength) {
  if (compressed.isEmpty() || plainLength <= 0 || !ready()) return {};
  // No byte stands for more than 255 others: a few damaged ones can't make us reserve megabytes.
  plainLength = std::min(plainLength, compressed.size() * 256);
  QByteArray plain(plainLength, Qt::Uninitialized);
  lzo_uint length = lzo_uint(plainLength);
  const int status =
      lzo1x_decompress_safe(reinterpret_cast<lzo_bytep>(const_cast<char*>(compressed.data())),
                            lzo_uint(compressed.size()), reinterpret_cast<lzo_bytep>(plain.data()), &length, nullptr);
  if (status != LZO_E_OK || length == 0) return {};
  plain.truncate(qsizetype(length));
  return plain;
}
