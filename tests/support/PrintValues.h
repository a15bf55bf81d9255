// Shows Qt's values as qDebug does where a comparison fails: the test framework alone would show their bytes. Part of the
// tests' precompiled headers.
#pragma once

#include <QDebug>

#include <ostream>

template <class Value>
  requires(!std::is_pointer_v<Value> && requires(QDebug debug, const Value& value) { debug << value; })
void PrintTo(const Value& value, std::ostream* out) {
  *out << QDebug::toString(value).toStdString();
}
