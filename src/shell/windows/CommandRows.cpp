#include <algorithm>
#include <iterator>
#include <vector>

#include "resources/Text.h"
#include "shell/windows/Command.h"
#include "shell/windows/CommandTable.h"
#include "shell/windows/WindowCatalogue.h"

namespace {

using C = Command;
constexpr std::optional<Zone> InA = Zone::HongKong, InB = Zone::Global, Both;
constexpr CommandRow::UnderLock Always{true, true}, Unlocked{false, false}, Greyed{true, false};

// All that opens no window of the catalogue, in the order of Command.
constexpr CommandRow kCommandRows[] = {
    {C::HkHotkeys, Text::HkExchangeMenu, InA, Greyed},
    {C::GlobalHotkeys, Text::GlobalExchangeMenu, InB, Greyed},
    {C::English, Text::English, Both, Always},
    {C::TraditionalChinese, Text::TraditionalChinese, Both, Always},
    {C::SimplifiedChinese, Text::SimplifiedChinese, Both, Always},
    {C::LoadDefaultLayout, Text::LoadDefaultLayoutTitle, Both, Unlocked},
    {C::LoadLayout, Text::LoadLayoutTitle, Both, Unlocked},
    {C::SaveLayout, Text::SaveLayoutTitle, Both, Unlocked},
    {C::ToggleLayoutLock, Text::ToggleLayoutLock, Both, Always, "LOCKLAYOUT"},

    {C::ResearchReport, Text::ResearchReportTitle, Both, Always},
    {C::CustomerSuggestions, Text::CustomerSuggestionsTitle, Both, Always},
    {C::UserGuide, Text::UserGuide, Both, Greyed},
    {C::AlgoModifyGuide, Text::AlgoModifyGuideTitle, Both, Greyed},
    {C::InvestmentEduZone, Text::InvestmentEduZoneTitle, Both, Greyed},
    {C::BasicPriceNotice, Text::BasicMarketPrice, Both, Always},
    {C::NorthboundNotice, Text::Disclaimer, Both, Always},

    {C::SwitchZone, 0, Both, Always},
    {C::LockApplication, Text::LockApplicationTitle, Both, Always},
    {C::Exit, Text::ExitMenu, Both, Always},
    {C::Cascade, Text::CascadeMenu, Both, Always},
    {C::Tile, Text::TileMenu, Both, Always},
    {C::ArrangeIcons, Text::ArrangeIconsMenu, Both, Always},
    {C::About, Text::AboutTitle, Both, Unlocked},
};

constexpr bool areCommandsInOrder() {
  int next = int(WindowKind::Count);
  for (const CommandRow& row : kCommandRows)
    if (int(row.command) != next++) return false;
  return next == int(Command::Count);
}
static_assert(areCommandsInOrder());

CommandRow openingOf(const WindowRow& window) {
  return {.command = opening(window.kind),
          .textId = window.title,
          .zone = window.opensFromBothZones ? std::nullopt : window.zone,
          .underLock = {.runs = false, .isOffered = window.isOfferedLocked},
          .hotkey = window.hotkey};
}

const std::vector<CommandRow>& allCommands() {
  static const std::vector<CommandRow> rows = [] {
    std::vector<CommandRow> all;
    std::ranges::transform(WindowCatalogue::rows(), std::back_inserter(all), openingOf);
    all.insert(all.end(), std::begin(kCommandRows), std::end(kCommandRows));
    return all;
  }();
  return rows;
}

}  // namespace

const CommandRow& CommandTable::row(Command command) { return allCommands()[size_t(command)]; }

const CommandRow* CommandTable::findAction(const QString& action, Zone zone) {
  if (action.isEmpty()) return nullptr;
  const auto row = std::ranges::find_if(
      allCommands(), [&](const CommandRow& r) { return action == QLatin1String(r.hotkey) && r.worksIn(zone); });
  return row == allCommands().end() ? nullptr : &*row;
}
