// The readers of numbers, dates, codes and cipher texts: none of them minds rubbish, and what is written reads back.
#include <cmath>
#include <cstring>

#include "core/ChineseText.h"
#include "core/Crypto.h"
#include "core/Format.h"
#include "core/Numbers.h"
#include "core/OptionSymbol.h"
#include "core/Version.h"
#include "core/XmlElement.h"
#include "core/XmlNode.h"
#include "tests/fuzz/Input.h"

namespace {

void readNumbers(QByteArrayView bytes, int decimals) {
  const QString text = QString::fromUtf8(bytes);
  require(leadingInt64(bytes) == leadingInt64(QString::fromLatin1(bytes)), "bytes and texts read alike");
  double values[] = {leadingDouble(text), 0};
  require(std::isfinite(values[0]), "a number that was read is finite");
  if (bytes.size() >= 8) std::memcpy(&values[1], bytes.data(), 8);
  for (const double value : values) {
    FormatNumber(value, decimals, true);
    FormatNumberTrimmed(value);
    RoundToDecimals(value, decimals);
    TruncateToDecimals(value, decimals);
    PriceToScaledInt(value);
    if (std::abs(value) < 1e9)
      require(std::abs(leadingDouble(fixedText(value, 4)) - value) < 0.000051, "a price goes out as it is");
  }
  InsertThousandsSeparators(text);
  IsNewerThanAppVersion(text);
  BuildOptionSymbolCode(text, text, text, text);
  RectEdges edges;
  ParseRectText(text, edges);
  FormatDateTime(ParseDateTime(text));
  FormatDate(ParseDate(bytes));
  FormatTime(leadingInt64(bytes));
}

void readCodes(QByteArrayView bytes) {
  const QString text = QString::fromUtf8(bytes);
  Base64Decode(text);
  HexToBytes(text);
  Big5ToWide(bytes);
  GbkToWide(bytes);
  DecryptWithPassPhrase(bytes, "phrase");
  RsaEncryptBase64(bytes, "text");
  RsaDecryptBase64("-----BEGIN RSA PRIVATE KEY-----" + Base64Encode(bytes) + "-----END ", bytes);
  require(DecryptWithPassPhrase(EncryptWithPassPhrase(bytes, "phrase"), "phrase") == bytes, "a hidden text comes back");
  const XmlNode request = XmlNode::parse(XmlElement("A").attr("First", text).attr("Last", "1").text());
  require(request.attr("Last") == u"1" && !request.firstChild(), "no value changes a request");
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, size_t size) {
  Input input(data, size);
  const int decimals = static_cast<signed char>(input.number());
  readNumbers(input.rest(), decimals);
  readCodes(input.rest());
  return 0;
}
