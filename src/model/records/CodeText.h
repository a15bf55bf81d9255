// Codes of the server and the texts of the program that stand for them.
#pragma once

#include <span>

#include "model/ModelHost.h"

struct CodeText {
  const char* code;
  int textId;
};

// In the user's language. `otherwise` for a code that the table lacks.
inline QString textOfCode(std::span<const CodeText> table, const QString& code, const QString& otherwise) {
  for (const CodeText& row : table)
    if (code == QLatin1String(row.code)) return textOf(row.textId);
  return otherwise;
}
