#include <gtest/gtest.h>

#include "core/XmlElement.h"
#include "core/XmlNode.h"

TEST(XmlElement, KeepsOrderAndEscapesOnce) {
  const QString text = XmlElement("ORDERS_CREATE")
                           .attr("AccountID", "0012")
                           .price("Price", 4.35)
                           .quantity("OrderQty", 1000)
                           .attr("Note", QString("a\"b<c>&d\n\u6e2f"))
                           .text();
  EXPECT_EQ(text.toStdString(),
            "<ORDERS_CREATE AccountID=\"0012\" Price=\"4.3500\" OrderQty=\"1000\" "
            "Note=\"a&quot;b&lt;c&gt;&amp;d&#10;\u6e2f\" />");
  EXPECT_EQ(XmlNode::parse(text).attr("Note"), QString("a\"b<c>&d\n\u6e2f"));
  EXPECT_EQ(XmlElement::escape(QString::fromUtf16(u"a\x01\xFFFF\U00020BB7")), QString::fromUtf16(u"a\U00020BB7"));
}

TEST(XmlNode, WalksElementsOnlyAndOutlivesItsRoot) {
  XmlNode row;
  {
    const XmlNode root =
        XmlNode::parse(QByteArray("<ANSWERS API='X'><!-- no --><ROW A='1'/> text <ROW A='2'>t</ROW></ANSWERS>"));
    QStringList seen;
    for (const XmlNode& child : root.children()) seen << child.attr("A");
    EXPECT_EQ(seen, QStringList({"1", "2"}));
    row = root.firstChild("ROW").next();
  }
  EXPECT_EQ(row.attr("A"), "2");
  EXPECT_EQ(row.attr("a"), "");
  EXPECT_EQ(row.xml(), "<ROW A=\"2\">t</ROW>");
  EXPECT_FALSE(row.next());
}

TEST(XmlNode, SaysWhatIsWrongWithText) {
  QString error;
  EXPECT_FALSE(XmlNode::parse(QByteArray("<A b=>"), &error));
  EXPECT_FALSE(error.isEmpty());
  EXPECT_FALSE(XmlNode::parse(QByteArray()));
}
