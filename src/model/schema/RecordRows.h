// The rows of a reply as records, read on the packet thread; the storages only file them.
#pragma once

#include "model/schema/EntitySchema.h"
#include "net/CApiReplyData.h"

template <class T>
struct RecordRows : ReplyRows {
  std::vector<std::shared_ptr<T>> records;

  // Each ROW of an ANSWERS element, or an ANSWER as the one row. Touches nothing but its argument.
  static std::shared_ptr<const RecordRows> read(const XmlNode& element) {
    auto rows = std::make_shared<RecordRows>();
    if (element.is("ANSWER")) {
      AttributeReader reader;
      rows->add(element.raw(), reader);
    } else if (element.is("ANSWERS")) {
      AttributeReader reader(AttributeReader::Many);
      for (auto row = element.raw().child("ROW"); row; row = row.next_sibling("ROW")) rows->add(row, reader);
    }
    return rows;
  }

 private:
  void add(pugi::xml_node row, AttributeReader& reader) {
    // Read in place, where a storage may keep it: long lists are never copied.
    const auto& record = records.emplace_back(std::make_shared<T>(T::schema().blank()));
    T::schema().read(*record, row, reader);
    record->Derive();
  }
};
