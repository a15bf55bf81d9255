#include "quotes/vendor/VendorPage.h"

#include "core/ChineseText.h"
#include "core/XmlNode.h"

std::optional<VendorPage> readVendorPage(QByteArrayView big5, const VendorFormat& format) {
  const XmlNode document =
      XmlNode::parse(format.isSimplified ? GbkToWide(Big5ToSimplifiedGbk(big5)) : Big5ToWide(big5));
  const XmlNode root = document.is(format.root) ? document : document.firstChild(format.root);
  if (!root) return std::nullopt;
  VendorPage page{root.attr("UpTime"), {}};
  for (const XmlNode& element : root.children()) {
    if (!element.is(format.row)) continue;
    VendorRow& row = page.rows.emplace_back();
    for (const XmlNode& field : element.children()) row.insert(field.name(), field.text());
  }
  return page;
}
