// The key of a record: some of its texts and numbers.
#pragma once

#include <QString>

#include <array>
#include <span>
#include <type_traits>

// Orders keys as if their texts were joined, by code unit, but keeps "A" + "BC" and "AB" + "C" apart.
int compareJoined(std::span<const QStringView> a, std::span<const QStringView> b);

template <size_t texts, size_t numbers>
struct RecordKey {
  std::array<QStringView, texts> text;
  std::array<qint64, numbers> number;

  friend bool operator<(const RecordKey& a, const RecordKey& b) {
    int order = 0;
    if constexpr (texts == 1) order = a.text[0].compare(b.text[0]);
    if constexpr (texts > 1) order = compareJoined(a.text, b.text);
    return order ? order < 0 : a.number < b.number;
  }
  friend bool operator==(const RecordKey&, const RecordKey&) = default;
};

template <class... Part>
auto makeRecordKey(const Part&... parts) {
  constexpr size_t numbers = (0 + ... + size_t(std::is_integral_v<Part>));
  RecordKey<sizeof...(Part) - numbers, numbers> key;
  size_t text = 0, number = 0;
  const auto add = [&](const auto& part) {
    if constexpr (std::is_integral_v<std::decay_t<decltype(part)>>)
      key.number[number++] = part;
    else
      key.text[text++] = part;
  };
  (add(parts), ...);
  return key;
}
