#include "shell/views/CBaseLayout.h"

#include "controls/grid/ColumnLayout.h"
#include "controls/grid/GridView.h"
#include "core/CRegistry.h"
#include "platform/windows/MdiFrame.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

struct ZoomLevel {
  int cellFontHeight;
  double fontFactor, widthFactor;
};
constexpr ZoomLevel kZoomLevels[] = {{-1, 1.0, 1.0}, {20, 1.6, 1.4}, {25, 1.85, 1.6}};

struct SavedLayout {
  LayoutEntry entry;
  bool isOwn = false;  // not that of another window of its kind
};

std::optional<LayoutEntry> findEntry(const QString& key) {
  const CAccountSettings* setting = key.isEmpty() ? nullptr : theApp().m_mainStorage.accounts.GetSetting(key);
  if (!setting) return std::nullopt;
  return LayoutEntry::parse(setting->SettingValue);
}

}  // namespace

void CBaseLayout::SetZoomType(int type) { zoomType_ = type == 1 || type == 2 ? type : 0; }
int CBaseLayout::cellFontHeight() const { return kZoomLevels[zoomType_].cellFontHeight; }
double CBaseLayout::fontFactor() const { return kZoomLevels[zoomType_].fontFactor; }
double CBaseLayout::widthFactor() const { return kZoomLevels[zoomType_].widthFactor; }

QString CBaseLayout::instanceKey() const {
  return instance < 0 || positionKey.isEmpty() ? positionKey : QStringLiteral("%1_%2").arg(positionKey).arg(instance);
}

void CBaseLayout::RestoreLayout(platform::MdiFrame& frame) {
  const auto own = findEntry(instanceKey());
  const auto entry = own ? own : findEntry(positionKey);
  if (!entry) return;
  if (!entry->place.isEmpty())
    frame.setPlace(own ? entry->place : QRect(frame.place().topLeft(), entry->place.size()));
  SetZoomType(entry->zoom);
  RestoreLayoutFields(entry->fields);
}

QRect CBaseLayout::RestoreLayoutRect(platform::MdiFrame& frame) {
  const auto own = findEntry(instanceKey());
  const auto entry = own ? own : findEntry(positionKey);
  if (!entry) return {};
  if (own && !entry->place.isEmpty()) frame.setPlace({entry->place.topLeft(), frame.place().size()});
  SetZoomType(entry->zoom);
  RestoreLayoutFields(entry->fields);
  return entry->place;
}

void CBaseLayout::RestoreColumns() {
  if (!grid || columnKey.isEmpty()) return;
  CAccountStorage& accounts = theApp().m_mainStorage.accounts;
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

std::vector<std::pair<QString, QString>> CBaseLayout::GetLayoutEntries(const platform::MdiFrame& frame) const {
  std::vector<std::pair<QString, QString>> entries;
  const auto add = [&](const QString& name, const QString& value) {
    if (!name.isEmpty() && !value.isEmpty()) entries.emplace_back(name, value);
  };
  add(instanceKey(), LayoutEntry{frame.place(), zoomType_, GetLayoutFields()}.text());
  if (grid) add(columnKey, grid->columnLayout().trimmed());
  return entries;
}

void CBaseLayout::SaveLayout(const platform::MdiFrame& frame) {
  if (theApp().m_bClosing || theApp().m_bReloadingLayout) return;
  for (const auto& [name, value] : GetLayoutEntries(frame)) theApp().m_mainStorage.settings.setPending(name, value);
}
