// The rows of texts/texts.tsv and texts/errors.tsv, which the build turns into constant data.
#pragma once

#include <span>
#include <string_view>

struct TextRow {
  unsigned id;
  std::u16string_view text[3];
};
struct ErrorTextRow {
  std::u16string_view code;
  std::u16string_view text[3];
};

extern const std::span<const TextRow> kTextRows;
extern const std::span<const ErrorTextRow> kErrorTextRows;
