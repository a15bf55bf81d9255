// A stream of records from a few bytes each: with a right length in front, so that what they hold gets read.
#pragma once

#include "net/records/RecordFields.h"
#include "tests/fuzz/Input.h"

// Most are of a known type, padded to the length that the type needs; now and then raw bytes come through as they are.
template <size_t N>
QByteArray recordStream(Input& input, const char* const (&types)[N]) {
  QByteArray stream;
  while (!input.rest().isEmpty()) {
    const unsigned char choice = input.number();
    if (choice >= 250) {
      stream += input.part(input.number());
      continue;
    }
    const QByteArray body = input.part(1 + 4 * input.number()).toByteArray();
    const qsizetype padding = choice & 1 ? 600 : 0;
    const QByteArray rest = types[choice / 2 % N] + QByteArray("A") + body + QByteArray(padding, '\1') + '-';
    stream += QByteArray::number(5 + rest.size()).rightJustified(5, '0') + rest;
  }
  return stream;
}
