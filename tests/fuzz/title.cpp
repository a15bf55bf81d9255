// Whatever a page makes its title: a pad gets a plain symbol and a price, or nothing.
#include <QRegularExpression>

#include "quotes/browser/TitleToken.h"
#include "tests/fuzz/Input.h"

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, size_t size) {
  static const QRegularExpression plain(QStringLiteral("\\A[A-Za-z0-9.]{1,12}\\z"));
  Input input(data, size);
  const auto provider = QuoteProvider::Kind(input.number() % 4 + 1);
  const std::optional<TitleToken> token = readTitleToken(provider, QString::fromUtf8(input.rest()));
  if (!token) return 0;
  require(provider != QuoteProvider::Delayed, "the delayed page fills no pad");
  require(plain.match(token->symbol).hasMatch(), "a symbol is plain");
  require(token->price > 0 && token->price < 1e9, "a price is one");
  return 0;
}
