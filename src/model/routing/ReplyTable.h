// What an object does with which reply or push, as a table in place of a chain of comparisons. The operation's
// parameter says what it wants: a record, the row's or answer's XmlNode, or the whole CApiReplyData.
//
//   const ReplyTable<CashView> replies = {
//       {{"CASHBALANCE_LISTSEARCH"}, eachRow(&CashView::addBalance)},    // (const RowOf<CCashBalance>&)
//       {{"PUSH_CSH_BAL", "PUSH_CSH_ALL"}, answer(&CashView::refresh)},  // (const XmlNode&)
//       {{"CASHVOUCHER_CANCEL"}, whole(&CashView::onCancelled)}};        // (const CApiReplyData&)
//
//   void CashView::OnApiReply(const CApiReplyData& reply) { replies.handle(*this, reply); }
//
// A record may come with the reply that it stands in: (const RowOf<CCashBalance>&, const CApiReplyData&).
#pragma once

#include <QHash>

#include <functional>
#include <initializer_list>

#include "model/schema/RecordRows.h"

// A row as the packet thread has read it. A storage may keep the object itself.
template <class T>
using RowOf = std::shared_ptr<T>;

using RowReader = std::shared_ptr<const ReplyRows> (*)(const XmlNode& element);

template <class T>
std::shared_ptr<const ReplyRows> readRows(const XmlNode& element) {
  return RecordRows<T>::read(element);
}

// The rows of a reply. They are read here when the packet thread did not know it; none when it is an error.
template <class T>
std::vector<RowOf<T>> rowsOf(const CApiReplyData& reply) {
  const auto rows = std::dynamic_pointer_cast<const RecordRows<T>>(reply.rows);
  return (rows ? rows : RecordRows<T>::read(reply.element))->records;
}

inline bool isRefusal(const CApiReplyData& reply) { return reply.element.is("ERROR") || reply.element.is("ERRORS"); }

template <class Owner>
struct ReplyHandler {
  std::function<void(Owner&, const CApiReplyData&)> handle;
  RowReader read = nullptr;  // for the packet thread; null when the operation reads the element itself
};

template <class Owner>
ReplyHandler<Owner> handlerFor(const char* form, void (Owner::*operation)(const CApiReplyData&)) {
  return {[=](Owner& owner, const CApiReplyData& reply) {
    if (!form || reply.element.is(form)) (owner.*operation)(reply);
  }};
}

template <class Owner>
ReplyHandler<Owner> handlerFor(const char* form, void (Owner::*operation)(const XmlNode&)) {
  return {[=](Owner& owner, const CApiReplyData& reply) {
    if (!reply.element.is(form)) return;
    if (reply.element.is("ANSWER")) return (owner.*operation)(reply.element);
    for (const XmlNode& row : reply.element.children())
      if (row.is("ROW")) (owner.*operation)(row);
  }};
}

template <class Owner, class T>
ReplyHandler<Owner> handlerFor(const char* form, void (Owner::*operation)(const RowOf<T>&)) {
  return {[=](Owner& owner, const CApiReplyData& reply) {
            if (!reply.element.is(form)) return;
            for (const RowOf<T>& row : rowsOf<T>(reply)) (owner.*operation)(row);
          },
          &readRows<T>};
}

template <class Owner, class T>
ReplyHandler<Owner> handlerFor(const char* form, void (Owner::*operation)(const RowOf<T>&, const CApiReplyData&)) {
  return {[=](Owner& owner, const CApiReplyData& reply) {
            if (!reply.element.is(form)) return;
            for (const RowOf<T>& row : rowsOf<T>(reply)) (owner.*operation)(row, reply);
          },
          &readRows<T>};
}

// Each ROW of an ANSWERS element, in order; an element of another form (ERRORS, say) is left alone.
template <class Owner, class... Wanted>
ReplyHandler<Owner> eachRow(void (Owner::*operation)(const Wanted&...)) {
  static_assert(!std::is_same_v<void(Wanted...), void(CApiReplyData)>, "a reply has rows, a row has none");
  return handlerFor("ANSWERS", operation);
}

// An ANSWER element, and no other.
template <class Owner, class... Wanted>
ReplyHandler<Owner> answer(void (Owner::*operation)(const Wanted&...)) {
  return handlerFor("ANSWER", operation);
}

// The reply, whatever its element is.
template <class Owner>
ReplyHandler<Owner> whole(void (Owner::*operation)(const CApiReplyData&)) {
  return handlerFor(nullptr, operation);
}

template <class Owner>
class ReplyTable {
 public:
  struct Row {
    std::initializer_list<const char*> names;
    ReplyHandler<Owner> handler;
  };

  ReplyTable(std::initializer_list<Row> rows) {
    for (const Row& row : rows)
      for (const char* name : row.names) handlers_.insert(QString::fromLatin1(name), row.handler);
  }

  // False when no row names the reply.
  bool handle(Owner& owner, const CApiReplyData& reply) const {
    const auto found = handlers_.constFind(reply.API);
    if (found == handlers_.constEnd()) return false;
    found->handle(owner, reply);
    return true;
  }

  // How the packet thread reads the rows of a reply of this name. Null when the operation reads the element itself.
  RowReader reader(const QString& api) const { return handlers_.value(api).read; }

 private:
  QHash<QString, ReplyHandler<Owner>> handlers_;
};
