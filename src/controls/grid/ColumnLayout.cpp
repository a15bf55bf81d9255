#include "controls/grid/ColumnLayout.h"

#include <QHash>

#include <algorithm>
#include <map>

#include "core/Numbers.h"
#include "look/Look.h"
#include "platform/SettingsStore.h"

namespace {

constexpr QLatin1StringView kLevel("Level,S;"), kFromZero("First,0;");

struct Entry {
  int savedAs;
  int width;  // below 0: the text has no sensible width
};

int widthOf(QStringView field) {
  return field.trimmed().isEmpty() || field.trimmed()[0].isLetter() ? -1 : leadingInt(field);
}

// The entries of the text by their place from left to right. Of two entries with the same place, the first counts.
std::map<int, Entry> entriesOf(const QString& text) {
  std::map<int, Entry> entries;
  for (const QStringView piece : QStringView(text).split(u';', Qt::SkipEmptyParts)) {
    const auto fields = piece.split(u',');
    if (fields.size() < 3 || !fields[0].startsWith(u"Col_")) continue;
    bool isNumber = false;
    const int place = fields[0].mid(4).toInt(&isNumber);
    if (isNumber && place >= 0) entries.try_emplace(place, Entry{leadingInt(fields[1]), widthOf(fields[2])});
  }
  return entries;
}

}  // namespace

double textGrowth(int level) { return double(look::kSizes[level].text) / look::kSizes[0].text; }

int sensibleWidth(double saved) {
  constexpr double narrowest = 16, widest = 400;
  return qRound(std::clamp(saved, narrowest, widest));
}

QString SaveColumnLayout(const ColumnLayout& layout) {
  QString text;
  int place = 0;
  for (const int index : layout.order) {
    const ColumnPlace& column = layout.columns[index];
    if (column.shown) text += QStringLiteral("Col_%1,%2,%3;").arg(place++).arg(column.savedAs).arg(column.width);
  }
  return text + kLevel + (layout.isFromZero ? kFromZero : QLatin1StringView());
}

void RestoreColumnLayout(ColumnLayout& layout, const QString& text, int level) {
  const double growth = textGrowth(text.contains(kLevel) ? 0 : level);
  const int tooMany = layout.isFromZero && text.contains(kLevel) && !text.contains(kFromZero) ? 1 : 0;
  auto columns = layout.columns;
  std::vector<int> saved;
  const auto isSaved = [&](int index) { return std::find(saved.begin(), saved.end(), index) != saved.end(); };
  for (const auto& [place, entry] : entriesOf(text)) {
    for (int i = 0; i < int(columns.size()); ++i) {
      if (columns[i].savedAs != entry.savedAs - tooMany || isSaved(i)) continue;
      columns[i].shown = true;
      if (entry.width >= 0) columns[i].width = sensibleWidth(entry.width / growth);
      saved.push_back(i);
      break;
    }
  }
  if (saved.empty()) return;

  std::vector<int> hidden, kept;
  for (int i = 0; i < int(columns.size()); ++i) {
    if (isSaved(i)) continue;
    columns[i].shown = columns[i].alwaysShown;
    (columns[i].shown ? kept : hidden).push_back(i);
  }
  layout.columns = std::move(columns);
  layout.order = std::move(hidden);
  layout.order.insert(layout.order.end(), kept.begin(), kept.end());
  layout.order.insert(layout.order.end(), saved.begin(), saved.end());
}

namespace {

QString storedText(const platform::SettingsStore& store, const QString& key, const QString& name) {
  const auto value = store.value(key, name);
  if (!value) return {};
  if (const auto* number = std::get_if<quint32>(&*value)) return QString::number(int(*number));
  const auto* text = std::get_if<QString>(&*value);
  return text ? *text : QString();
}

// The settings key with the columns of the section's active profile.
QString profileKey(const platform::SettingsStore& store, const QString& section) {
  QString profile = storedText(store, section, QStringLiteral("ActiveProfile"));
  if (profile.isEmpty())
    profile = storedText(store, section, QStringLiteral("CurrentProfiles")).section(QStringLiteral(", "), 0, 0);
  return profile.isEmpty() ? section : section + QStringLiteral("__") + profile;
}

}  // namespace

void resetOldColumnLayout(platform::SettingsStore& store, const QString& section) {
  // Columns without a count are never read.
  store.removeValue(profileKey(store, section), QStringLiteral("ColumnCount"));
}

std::optional<QString> oldColumnLayout(const platform::SettingsStore& store, const QString& section) {
  const QString key = profileKey(store, section);
  const QString count = storedText(store, key, QStringLiteral("ColumnCount"));
  if (count.isEmpty()) return std::nullopt;
  QString layout;
  for (int i = 0; i < std::min(leadingInt(count), 1000); ++i)
    layout += QStringLiteral("Col_%1,%2,%3;")
                  .arg(i)
                  .arg(leadingInt(storedText(store, key, QStringLiteral("ColumnData_%1").arg(i))))
                  .arg(leadingInt(storedText(store, key, QStringLiteral("ColumnWidth_%1").arg(i))));
  return layout;
}
