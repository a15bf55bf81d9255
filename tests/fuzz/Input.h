// What a fuzz target makes of its bytes.
#pragma once

#include <QByteArrayView>
#include <QLoggingCategory>

#include <cstdio>
#include <cstdlib>

// Ends the run with the input that broke the rule.
inline void require(bool holds, const char* rule) {
  if (holds) return;
  std::fprintf(stderr, "Broken: %s\n", rule);
  std::abort();
}

// Bad input is the rule here, and not worth a line each.
inline void beQuiet() { QLoggingCategory::setFilterRules(QStringLiteral("*=false")); }

class Input {
 public:
  Input(const unsigned char* data, size_t size) : rest_(reinterpret_cast<const char*>(data), qsizetype(size)) {}

  unsigned char number() {
    if (rest_.isEmpty()) return 0;
    const char first = rest_.front();
    rest_ = rest_.sliced(1);
    return static_cast<unsigned char>(first);
  }
  QByteArrayView part(qsizetype size) {
    const QByteArrayView part = rest_.first(std::min(size, rest_.size()));
    rest_ = rest_.sliced(part.size());
    return part;
  }
  QByteArrayView rest() const { return rest_; }

 private:
  QByteArrayView rest_;
};
