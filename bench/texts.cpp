// How long the texts take at start-up, against the 5 ms that they may take.
#include <chrono>
#include <cstdio>

#include "resources/CTranslateTable.h"
#include "resources/Text.h"

int main() {
  constexpr double limit = 5;
  const auto begin = std::chrono::steady_clock::now();
  const CTranslateTable table("2100 0000");  // the first one of the process, as the program builds it
  const double ms = std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - begin).count();
  std::printf("texts_load_ms %.3f %.3f %.3f\n", ms, limit, ms / limit);
  return ms <= limit && table.GetText(Text::Buy, 0) == QLatin1String("Buy") ? 0 : 1;
}
