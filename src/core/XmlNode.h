// A place in a parsed message. Copies are cheap, share the document and keep it alive; nobody can change it, so
// threads may read one document at the same time and every reader has a position of its own.
#pragma once

#include <QByteArray>
#include <QString>

#include <memory>
#include <pugixml.hpp>

class XmlNode {
 public:
  XmlNode() = default;

  // The first element of the text; none when it is no XML, with the cause in `error`. Entities from outside are
  // never fetched, document types never read.
  static XmlNode parse(const QByteArray& utf8, QString* error = nullptr);
  static XmlNode parse(const QString& text, QString* error = nullptr) { return parse(text.toUtf8(), error); }

  explicit operator bool() const { return bool(node_); }
  bool is(const char* name) const;
  QString name() const;
  // Empty when the attribute is absent. Names are compared as they stand.
  QString attr(const char* name) const;
  bool has(const char* name) const;
  QString text() const;
  // The element with its content, as text.
  QString xml() const;

  XmlNode firstChild() const;
  XmlNode firstChild(const char* name) const;
  XmlNode next() const;

  // Elements only:  for (XmlNode row : answers.children()) …
  class Range;
  Range children() const;

  // For code that reads many attributes in order.
  pugi::xml_node raw() const { return node_; }

 private:
  XmlNode(std::shared_ptr<const pugi::xml_document> document, pugi::xml_node node);
  std::shared_ptr<const pugi::xml_document> document_;
  pugi::xml_node node_;
};

class XmlNode::Range {
 public:
  struct Iterator {
    XmlNode at;
    const XmlNode& operator*() const { return at; }
    Iterator& operator++() {
      at = at.next();
      return *this;
    }
    bool operator!=(const Iterator& other) const { return at.node_ != other.at.node_; }
  };
  explicit Range(XmlNode first) : first_(std::move(first)) {}
  Iterator begin() const { return {first_}; }
  Iterator end() const { return {}; }

 private:
  XmlNode first_;
};

inline XmlNode::Range XmlNode::children() const { return Range(firstChild()); }
