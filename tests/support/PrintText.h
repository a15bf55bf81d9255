// Shows a QString as text where a comparison fails. It is part of the tests' precompiled headers.
#pragma once

#include <QString>

#include <ostream>

inline void PrintTo(const QString& text, std::ostream* out) { *out << '"' << text.toStdString() << '"'; }
