#include "practice/control/TrafficLog.h"

namespace {
constexpr size_t MostEntries = 200'000;
}

void TrafficLog::add(Entry::Kind kind, const QString& session, const QString& name, const QString& text) {
  entries_.push_back({next_++, QDateTime::currentDateTime(), kind, session, name, text});
  if (onAdded) onAdded(entries_.back());
  if (entries_.size() > MostEntries) entries_.pop_front();
}
