// A record as clients write and read it: attribute names and their texts.
#pragma once

#include <QJsonObject>

#include "core/XmlElement.h"
#include "core/XmlNode.h"

using Fields = QJsonObject;

inline Fields fieldsOf(const XmlNode& element) {
  Fields fields;
  for (pugi::xml_attribute one : element.raw().attributes()) {
    fields.insert(QString::fromUtf8(one.name()), QString::fromUtf8(one.value()));
  }
  return fields;
}

inline XmlElement& describe(XmlElement& element, const Fields& fields) {
  for (auto at = fields.begin(); at != fields.end(); ++at) {
    element.attr(at.key().toLatin1().constData(), at->toString());
  }
  return element;
}
