// What an object does with which reply or push, as a table in place of a chain of comparisons. The operation's
// parameter says what it wants: a record (read on the packet thread, where the model knows the reply), the row's or
// answer's XmlNode, or the whole CApiReplyData.
//
//   const ReplyTable<CashView> replies = {
//       {{"CASHBALANCE_LISTSEARCH"}, eachRow(&CashView::addBalance)},    // void addBalance(const CCashBalance&)
//       {{"PUSH_CSH_BAL", "PUSH_CSH_ALL"}, answer(&CashView::refresh)},  // void refresh(const XmlNode&)
//       {{"CASHVOUCHER_CANCEL"}, whole(&CashView::onCancelled)}};        // void onCancelled(const CApiReplyData&)
//
//   void CashView::OnApiReply(const CApiReplyData& reply) { replies.handle(*this, reply); }
#pragma once

#include <QHash>

#include <functional>
#include <initializer_list>

#include "model/RecordRows.h"

template <class Owner>
struct ReplyHandler {
  std::function<void(Owner&, const CApiReplyData&)> handle;
  RowReader read = nullptr;  // null when the operation reads the element itself
};

template <class Owner, class Wanted>
ReplyHandler<Owner> handlerFor(const char* form, void (Owner::*operation)(const Wanted&)) {
  const auto fits = [form](const CApiReplyData& reply) { return !form || reply.element.is(form); };
  if constexpr (std::is_same_v<Wanted, CApiReplyData>) {
    return {[=](Owner& owner, const CApiReplyData& reply) {
      if (fits(reply)) (owner.*operation)(reply);
    }};
  } else if constexpr (std::is_same_v<Wanted, XmlNode>) {
    return {[=](Owner& owner, const CApiReplyData& reply) {
      if (fits(reply)) visitRows(reply.element, [&](const XmlNode& row) { (owner.*operation)(row); });
    }};
  } else {
    return {[=](Owner& owner, const CApiReplyData& reply) {
              if (!fits(reply)) return;
              const auto read = rowsOf<Wanted>(reply);
              for (const Wanted& record : read->rows) (owner.*operation)(record);
            },
            &readRows<Wanted>};
  }
}

// Each ROW of an ANSWERS element, in order; an element of another form (ERRORS, say) is left alone.
template <class Owner, class Wanted>
ReplyHandler<Owner> eachRow(void (Owner::*operation)(const Wanted&)) {
  static_assert(!std::is_same_v<Wanted, CApiReplyData>, "take the whole reply with whole()");
  return handlerFor("ANSWERS", operation);
}

// An ANSWER element, and no other.
template <class Owner, class Wanted>
ReplyHandler<Owner> answer(void (Owner::*operation)(const Wanted&)) {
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

  // How the packet thread reads a reply of this name; null when it does not.
  RowReader reader(const QString& api) const { return handlers_.value(api).read; }

 private:
  QHash<QString, ReplyHandler<Owner>> handlers_;
};
