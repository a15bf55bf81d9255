#include "core/ChineseText.h"

#include <unicode/translit.h>
#include <unicode/unistr.h>

#include <memory>

namespace {

constexpr char kBig5[] = "windows-950", kGbk[] = "windows-936";

icu::UnicodeString read(QByteArrayView bytes, const char* codePage) {
  return {bytes.data(), int32_t(bytes.size()), codePage};
}

QString toQt(const icu::UnicodeString& text) {
  return QString(reinterpret_cast<const QChar*>(text.getBuffer()), text.length());
}

QByteArray write(const icu::UnicodeString& text, const char* codePage) {
  const int32_t length = text.extract(0, text.length(), nullptr, 0, codePage);
  QByteArray bytes(length, Qt::Uninitialized);
  text.extract(0, text.length(), bytes.data(), uint32_t(length), codePage);
  return bytes;
}

void simplify(icu::UnicodeString& text) {
  UErrorCode status = U_ZERO_ERROR;
  const std::unique_ptr<icu::Transliterator> characters(
      icu::Transliterator::createInstance("Traditional-Simplified", UTRANS_FORWARD, status));
  if (characters) characters->transliterate(text);
}

}  // namespace

QString Big5ToWide(QByteArrayView big5) { return toQt(read(big5, kBig5)); }
QString GbkToWide(QByteArrayView gbk) { return toQt(read(gbk, kGbk)); }
QByteArray WideToBig5(const QString& text) {
  return write(icu::UnicodeString(text.utf16(), int32_t(text.size())), kBig5);
}
QByteArray WideToGbk(const QString& text) {
  return write(icu::UnicodeString(text.utf16(), int32_t(text.size())), kGbk);
}

QByteArray Big5ToSimplifiedGbk(QByteArrayView big5) {
  icu::UnicodeString text = read(big5, kBig5);
  simplify(text);
  return write(text, kGbk);
}
