// One table for each kind of record says which attributes of a reply fill which members. Reading a row, refilling a
// record and applying a push all follow from it.
//
//   class CZone : public Entity<CZone> {                       // CZone.h
//    public:
//     QString Zone;
//     QString DepositCutOffTime, WithdrawCutOffTime;
//     static const EntitySchema<CZone>& schema();
//   };
//   ENTITY_SCHEMA(CZone, KEYS(Zone), FIELDS(DepositCutOffTime, WithdrawCutOffTime))   // CZone.cpp
//
// A member has the name of its attribute, and its type says how the text is read. An attribute that a row lacks gives
// an empty text, 0 or false, whatever the member held before.
//
// A record that computes something shadows one of these:
//   void Derive();               from its own members, after each read. Runs on the packet thread too.
//   void Refill(const T& row);   takes over what a later row with the same key says
//   void Resolve();              from texts and other storages, once a storage holds it. GUI thread only.
#pragma once

#include <variant>
#include <vector>

#include "core/Numbers.h"
#include "core/XmlNode.h"
#include "model/schema/AttributeReader.h"
#include "model/schema/Record.h"

enum class AttributeForm { Plain, DateTime, Date, Encoded };

template <class T>
struct Attribute {
  using Member = std::variant<QString T::*, int T::*, qint64 T::*, double T::*, bool T::*>;

  const char* name;
  Member member;
  AttributeForm form = AttributeForm::Plain;
  bool isKey = false;

  void read(T& record, const char* utf8, AttributeReader& reader) const {
    std::visit([&](auto at) { record.*at = value(record.*at, utf8, reader); }, member);
  }
  void copy(T& to, const T& from) const {
    std::visit([&](auto at) { to.*at = from.*at; }, member);
  }

 private:
  // The first argument only picks the overload, by the type of the member.
  QString value(const QString&, const char* utf8, AttributeReader& reader) const {
    return form == AttributeForm::Encoded ? AttributeReader::encodedText(utf8) : reader.text(utf8);
  }
  qint64 value(qint64, const char* utf8, AttributeReader& reader) const {
    if (form == AttributeForm::DateTime) return reader.dateTime(name, utf8);
    if (form == AttributeForm::Date) return reader.date(name, utf8);
    return AttributeReader::longInteger(name, utf8);
  }
  int value(int, const char* utf8, AttributeReader&) const { return AttributeReader::integer(name, utf8); }
  double value(double, const char* utf8, AttributeReader&) const { return AttributeReader::real(name, utf8); }
  bool value(bool, const char* utf8, AttributeReader&) const { return utf8[0] == 'Y' && !utf8[1]; }
};

template <class T>
using Attributes = std::vector<Attribute<T>>;

// Some attributes of an element, each found by its name.
template <class T>
void readAttributes(T& record, const XmlNode& element, const Attributes<T>& attributes) {
  AttributeReader reader;
  for (const auto& attribute : attributes)
    attribute.read(record, element.raw().attribute(attribute.name).value(), reader);
}

template <class T>
class EntitySchema {
 public:
  EntitySchema(std::initializer_list<Attribute<T>> attributes) : attributes_(attributes) {
    AttributeReader reader;
    for (const auto& attribute : attributes_) {
      attribute.read(blank_, "", reader);
      keys_ += attribute.isKey;
    }
  }

  // A record as a row without any attribute gives it. A newly constructed one may differ.
  const T& blank() const { return blank_; }

  // `record` starts as a copy of `blank`.
  void read(T& record, pugi::xml_node row, AttributeReader& reader) const {
    size_t place = 0, next = 0, keys = 0;
    for (auto attribute = row.first_attribute(); attribute; attribute = attribute.next_attribute(), ++place) {
      if (place == reader.order.size()) reader.order.push_back(quint16(next));
      const size_t index = find(attribute.name(), reader.order[place]);
      if (index == attributes_.size()) continue;
      attributes_[index].read(record, attribute.value(), reader);
      reader.order[place] = quint16(index);
      next = index + 1;
      keys += attributes_[index].isKey;
    }
    if (keys == keys_) return;
    for (const auto& attribute : attributes_)
      if (attribute.isKey && !row.attribute(attribute.name)) AttributeReader::logMissingKey(attribute.name);
  }

  void copyAllButKeys(T& to, const T& from) const {
    for (const auto& attribute : attributes_)
      if (!attribute.isKey) attribute.copy(to, from);
  }

 private:
  // Begins at `start`, where the previous row had this attribute: rows of a reply mostly have the same order.
  size_t find(const char* name, size_t start) const {
    const size_t count = attributes_.size();
    for (size_t step = 0; step < count; ++step) {
      const size_t index = (start + step) % count;
      if (std::strcmp(attributes_[index].name, name) == 0) return index;
    }
    return count;
  }

  Attributes<T> attributes_;
  size_t keys_ = 0;
  T blank_;
};

// The members that each push changes. One whose attribute is missing is cleared, unless it stands in `unlessEmpty`.
template <class T>
class PushRules {
 public:
  struct Rule {
    std::vector<const char*> pushes;  // none: every other push
    Attributes<T> attributes;
    Attributes<T> unlessEmpty;
  };
  PushRules(std::initializer_list<Rule> rules) : rules_(rules) {}

  void apply(T& record, const QString& push, const XmlNode& element) const {
    const Rule* rule = find(push);
    if (!rule) return;
    readAttributes(record, element, rule->attributes);
    for (const auto& attribute : rule->unlessEmpty)
      if (*element.raw().attribute(attribute.name).value()) readAttributes(record, element, {attribute});
  }

 private:
  const Rule* find(const QString& push) const {
    for (const Rule& rule : rules_)
      if (rule.pushes.empty() || std::any_of(rule.pushes.begin(), rule.pushes.end(),
                                             [&](const char* name) { return push == QLatin1String(name); }))
        return &rule;
    return nullptr;
  }

  std::vector<Rule> rules_;
};

template <class T>
class Entity : public Record {
 public:
  // From a ROW of a list, or the one ANSWER of a reply or push. Touches nothing but its argument: any thread.
  static T CreateFromXml(const XmlNode& row) {
    AttributeReader reader;
    T record(T::schema().blank());
    T::schema().read(record, row.raw(), reader);
    record.Derive();
    return record;
  }
  // All but the keys.
  void UpdateFromXml(const XmlNode& row) { self().Refill(CreateFromXml(row)); }
  // For records with `static const PushRules<T>& pushes()`.
  void UpdateFromPush(const QString& push, const XmlNode& element) {
    T::pushes().apply(self(), push, element);
    self().Derive();
  }

  void Refill(const T& row) {
    T::schema().copyAllButKeys(self(), row);
    self().Derive();
  }
  void Derive() {}
  void Resolve() {}

 private:
  T& self() { return static_cast<T&>(*this); }
};

#define ENTITY_SCHEMA(Class, ...)                         \
  const EntitySchema<Class>& Class::schema() {            \
    using Self = Class;                                   \
    static const EntitySchema<Class> schema{__VA_ARGS__}; \
    return schema;                                        \
  }

#define ENTITY_PUSHES(Class, ...)                      \
  const PushRules<Class>& Class::pushes() {            \
    using Self = Class;                                \
    static const PushRules<Class> pushes{__VA_ARGS__}; \
    return pushes;                                     \
  }

#define KEYS(...) ENTITY_EACH(ENTITY_KEY, __VA_ARGS__)
#define FIELDS(...) ENTITY_EACH(ENTITY_FIELD, __VA_ARGS__)
#define DATETIMES(...) ENTITY_EACH(ENTITY_DATETIME, __VA_ARGS__)
#define DATES(...) ENTITY_EACH(ENTITY_DATE, __VA_ARGS__)
#define ENCODED(...) ENTITY_EACH(ENTITY_ENCODED, __VA_ARGS__)

// An attribute whose name is not the member's.
#define FIELD_AS(attribute, member) \
  Attribute<Self> { #attribute, &Self::member }
#define DATE_AS(attribute, member) \
  Attribute<Self> { #attribute, &Self::member, AttributeForm::Date }
#define ENCODED_AS(attribute, member) \
  Attribute<Self> { #attribute, &Self::member, AttributeForm::Encoded }

#define ENTITY_KEY(name) \
  Attribute<Self> { #name, &Self::name, AttributeForm::Plain, true }
#define ENTITY_FIELD(name) \
  Attribute<Self> { #name, &Self::name }
#define ENTITY_DATETIME(name) \
  Attribute<Self> { #name, &Self::name, AttributeForm::DateTime }
#define ENTITY_DATE(name) \
  Attribute<Self> { #name, &Self::name, AttributeForm::Date }
#define ENTITY_ENCODED(name) \
  Attribute<Self> { #name, &Self::name, AttributeForm::Encoded }

// `one(a), one(b), …` for up to some 300 names: each round of ENTITY_EXPAND lets the step run again.
#define ENTITY_EACH(one, ...) __VA_OPT__(ENTITY_EXPAND(ENTITY_STEP(one, __VA_ARGS__)))
#define ENTITY_STEP(one, name, ...) one(name) __VA_OPT__(, ENTITY_AGAIN ENTITY_PARENS(one, __VA_ARGS__))
#define ENTITY_AGAIN() ENTITY_STEP
#define ENTITY_PARENS ()
#define ENTITY_EXPAND(...) ENTITY_EXPAND4(ENTITY_EXPAND4(ENTITY_EXPAND4(ENTITY_EXPAND4(__VA_ARGS__))))
#define ENTITY_EXPAND4(...) ENTITY_EXPAND3(ENTITY_EXPAND3(ENTITY_EXPAND3(ENTITY_EXPAND3(__VA_ARGS__))))
#define ENTITY_EXPAND3(...) ENTITY_EXPAND2(ENTITY_EXPAND2(ENTITY_EXPAND2(ENTITY_EXPAND2(__VA_ARGS__))))
#define ENTITY_EXPAND2(...) ENTITY_EXPAND1(ENTITY_EXPAND1(ENTITY_EXPAND1(ENTITY_EXPAND1(__VA_ARGS__))))
#define ENTITY_EXPAND1(...) __VA_ARGS__
