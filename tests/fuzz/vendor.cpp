// Whatever the vendor's server answers is read, or refused, and its figures can be shown.
#include "core/Format.h"
#include "core/Numbers.h"
#include "quotes/vendor/VendorPage.h"
#include "tests/fuzz/Input.h"

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, size_t size) {
  Input input(data, size);
  const bool isSimplified = input.number() == 0;  // seldom: it is slow
  const std::optional<VendorPage> page = readVendorPage(input.rest(), {"a", "r", isSimplified});
  if (!page) return 0;
  qsizetype length = page->updateTime.size();
  for (const VendorRow& row : page->rows)
    for (const QString& text : row) {
      length += text.size();
      FormatNumber(leadingDouble(text), 2, true);
    }
  require(length <= qsizetype(size), "no entity makes a page grow");
  return 0;
}
