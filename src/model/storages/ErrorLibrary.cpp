#include "model/storages/ErrorLibrary.h"

#include "model/records/RecordText.h"

namespace {

constexpr qsizetype mostGroups = 3;

// Puts a group in place of each "%s". The description is the server's text, so it is not used as a format.
QString withGroups(const QString& description, const QStringList& groups) {
  if (groups.isEmpty() || groups.size() > mostGroups) return description;
  const QStringList parts = description.split(QStringLiteral("%s"));
  QString text = parts.first();
  for (qsizetype part = 1; part < parts.size(); ++part) text += groups.value(part - 1) + parts[part];
  return text;
}

const QString& descriptionOf(const ErrorCodeRecord& entry, int language) {
  const QString& traditional = entry.DescCHT.isEmpty() ? entry.DescENG : entry.DescCHT;
  return localText(language, entry.DescENG, traditional, entry.DescCHS.isEmpty() ? traditional : entry.DescCHS);
}

}  // namespace

ErrorLibrary::ErrorLibrary() = default;
ErrorLibrary::~ErrorLibrary() = default;

void ErrorLibrary::update(const std::shared_ptr<ErrorCodeRecord>& entry) { entries_.fill(entry); }
void ErrorLibrary::clear() { entries_.clear(); }

void ErrorLibrary::remove(const QString& errorCode) {
  if (ErrorCodeRecord* entry = entries_.find(errorCode)) entries_.unlink(*entry);
}

QString ErrorLibrary::describe(const QString& message, int language) {
  for (const ErrorCodeRecord& entry : std::as_const(entries_)) {
    if (entry.Pattern.isEmpty()) continue;
    std::optional<QStringList> groups = QStringList();
    if (entry.Pattern != message)
      groups = patterns_.try_emplace(entry.Pattern, entry.Pattern).first->second.match(message);
    if (!groups) continue;
    const QString description = withGroups(descriptionOf(entry, language), *groups);
    return description.isEmpty() ? message : description;
  }
  return message;
}
