#include "core/XmlElement.h"

#include "core/Format.h"

XmlElement::XmlElement(QLatin1String name) : open_(QLatin1Char('<') + name) {}

XmlElement& XmlElement::attr(const char* name, const QString& value) { return escaped(name, escape(value)); }

XmlElement& XmlElement::price(const char* name, double value) { return escaped(name, fixedText(value, 4)); }

XmlElement& XmlElement::quantity(const char* name, double value) { return escaped(name, fixedText(value, 0)); }

XmlElement& XmlElement::escaped(const char* name, const QString& value) {
  ((((open_ += u' ') += QLatin1String(name)) += u"=\"") += value) += u'"';
  return *this;
}

QString XmlElement::text() const { return open_ + QLatin1String(" />"); }

QString XmlElement::escape(const QString& value) {
  QString out;
  out.reserve(value.size());
  for (const QChar c : value) {
    switch (c.unicode()) {
      case '&':
        out += u"&amp;";
        break;
      case '<':
        out += u"&lt;";
        break;
      case '>':
        out += u"&gt;";
        break;
      case '"':
        out += u"&quot;";
        break;
      case '\n':
        out += u"&#10;";
        break;
      case '\r':
        out += u"&#13;";
        break;
      case '\t':
        out += u"&#9;";
        break;
      default:
        // XML allows no other control characters, nor U+FFFE and U+FFFF, not even escaped.
        if (c.unicode() >= 0x20 && c.unicode() < 0xFFFE) out += c;
    }
  }
  return out;
}
