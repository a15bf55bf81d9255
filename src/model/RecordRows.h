// The rows of one reply as records, read on the packet thread and filed on the GUI thread.
#pragma once

#include <vector>

#include "net/CApiReplyData.h"

template <class Record>
struct RecordRows : ReplyRows {
  std::vector<Record> rows;
};

// The ROWs of an ANSWERS element, an ANSWER itself, and nothing of any other element.
template <class Visit>
void visitRows(const XmlNode& element, Visit&& visit) {
  if (element.is("ANSWER")) visit(element);
  if (!element.is("ANSWERS")) return;
  for (const XmlNode& row : element.children())
    if (row.is("ROW")) visit(row);
}

using RowReader = std::shared_ptr<const ReplyRows> (*)(const XmlNode& element);

template <class Record>
std::shared_ptr<const ReplyRows> readRows(const XmlNode& element) {
  auto read = std::make_shared<RecordRows<Record>>();
  visitRows(element, [&](const XmlNode& row) { read->rows.push_back(Record::CreateFromXml(row)); });
  return read;
}

// What the packet thread has read, or read now when it did not know the reply.
template <class Record>
std::shared_ptr<const RecordRows<Record>> rowsOf(const CApiReplyData& reply) {
  auto rows = std::dynamic_pointer_cast<const RecordRows<Record>>(reply.rows);
  return rows ? rows : std::static_pointer_cast<const RecordRows<Record>>(readRows<Record>(reply.element));
}
