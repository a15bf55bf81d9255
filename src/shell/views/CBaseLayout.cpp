#include "shell/views/CBaseLayout.h"

#include "controls/grid/ColumnLayout.h"
#include "controls/grid/GridView.h"
#include "core/CRegistry.h"
#include "platform/windows/MdiFrame.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/LayoutKeeper.h"

namespace {

// The smallest size that a saved one can give: the window can be seen, and dragged by its caption.
constexpr QSize kSmallest{120, 2 * look::kCaption};

std::optional<LayoutEntry> findEntry(const QString& key) {
  const CAccountSettings* setting = key.isEmpty() ? nullptr : theModel().accounts.GetSetting(key);
  if (!setting) return std::nullopt;
  return LayoutEntry::parse(setting->SettingValue);
}

}  // namespace

void CBaseLayout::SetZoomType(int type) { chosenZoom_ = zoomType_ = type == 1 || type == 2 ? type : 0; }

QString CBaseLayout::instanceKey() const {
  return instance < 0 || positionKey.isEmpty() ? positionKey : QStringLiteral("%1_%2").arg(positionKey).arg(instance);
}

QRect CBaseLayout::restore(platform::MdiFrame& frame, bool withSize) {
  const auto own = findEntry(instanceKey());
  const auto entry = own ? own : findEntry(positionKey);
  if (!entry) return {};
  if (!entry->place.isEmpty())
    frame.setPlace({(own ? entry->place : frame.place()).topLeft(),
                    withSize ? entry->place.size().expandedTo(kSmallest) : frame.place().size()});
  if (entry->zoom) SetZoomType(*entry->zoom);
  RestoreLayoutFields(entry->fields);
  return entry->place;
}

void CBaseLayout::RestoreColumns() {
  if (!grid || columnKey.isEmpty()) return;
  CAccountStorage& accounts = theModel().accounts;
  if (!accounts.GetSetting(columnKey) && !oldColumnSection.isEmpty()) {
    CRegistry section = CRegistry::profile(oldColumnSection);
    if (const auto old = oldColumnLayout(platform::SettingsStore::user(), section.key())) {
      accounts.SetSetting(columnKey, *old);
      section.DeleteKey();
    }
  }
  if (const CAccountSettings* setting = accounts.GetSetting(columnKey))
    grid->restoreColumnLayout(setting->SettingValue);
}

// Saves the place that the user has given the window, not the one to which it has moved for other windows. For a form,
// it saves the size as it is now: that tells which parts of the form are shown.
CBaseLayout::Setting CBaseLayout::GetLayoutEntry(const platform::MdiFrame& frame) const {
  const QRect home = frame.home(), place = frame.isSizable() ? home : QRect(home.topLeft(), frame.place().size());
  return {instanceKey(), LayoutEntry{place, chosenZoom_, GetLayoutFields()}.text()};
}

CBaseLayout::Setting CBaseLayout::GetColumnEntry() const {
  return grid && !columnKey.isEmpty() ? Setting(columnKey, grid->columnLayout()) : Setting();
}

std::vector<CBaseLayout::Setting> CBaseLayout::GetLayoutEntries(const platform::MdiFrame& frame) const {
  std::vector entries{GetLayoutEntry(frame), GetColumnEntry()};
  std::erase_if(entries, [](const Setting& entry) { return entry.first.isEmpty() || entry.second.isEmpty(); });
  return entries;
}

void CBaseLayout::SaveLayout(const platform::MdiFrame& frame) {
  for (const auto& [name, value] : GetLayoutEntries(frame)) theApp().layout().note(name, value);
}
