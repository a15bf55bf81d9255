#include "core/XmlNode.h"

#include <cstring>
#include <sstream>

namespace {

pugi::xml_node toElement(pugi::xml_node node) {
  while (node && node.type() != pugi::node_element) node = node.next_sibling();
  return node;
}

}  // namespace

XmlNode::XmlNode(std::shared_ptr<const pugi::xml_document> document, pugi::xml_node node)
    : document_(node ? std::move(document) : nullptr), node_(node) {}

XmlNode XmlNode::parse(const QByteArray& utf8, QString* error) {
  auto document = std::make_shared<pugi::xml_document>();
  const auto result =
      document->load_buffer(utf8.constData(), size_t(utf8.size()), pugi::parse_default, pugi::encoding_utf8);
  if (!result) {
    if (error)
      *error = QStringLiteral("%1 at byte %2").arg(QString::fromUtf8(result.description())).arg(qint64(result.offset));
    return {};
  }
  const auto root = toElement(document->first_child());
  return {std::move(document), root};
}

bool XmlNode::is(const char* name) const { return std::strcmp(node_.name(), name) == 0; }
QString XmlNode::name() const { return QString::fromUtf8(node_.name()); }
QString XmlNode::attr(const char* name) const { return QString::fromUtf8(node_.attribute(name).value()); }
bool XmlNode::has(const char* name) const { return bool(node_.attribute(name)); }
QString XmlNode::text() const { return QString::fromUtf8(node_.text().get()); }

QString XmlNode::xml() const {
  if (!node_) return {};
  std::ostringstream out;
  node_.print(out, "", pugi::format_raw, pugi::encoding_utf8);
  return QString::fromStdString(out.str());
}

XmlNode XmlNode::firstChild() const { return {document_, toElement(node_.first_child())}; }
XmlNode XmlNode::firstChild(const char* name) const { return {document_, node_.child(name)}; }
XmlNode XmlNode::next() const { return {document_, toElement(node_.next_sibling())}; }
