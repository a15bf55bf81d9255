// How long the texts take at start-up.
#include "bench/Report.h"
#include "resources/CTranslateTable.h"
#include "resources/Text.h"

int main() {
  const WorkWatch watch;
  const CTranslateTable table("2100 0000");  // the first one of the process, as the program builds it
  const bool isFast = reportTime("texts-load-ms", watch.milliseconds(), 10);
  return isFast && table.GetText(Text::Buy, 0) == QLatin1String("Buy") ? 0 : 1;
}
