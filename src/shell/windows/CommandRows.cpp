#include <algorithm>
#include <iterator>
#include <vector>

#include "resources/Text.h"
#include "shell/windows/CommandTable.h"
#include "shell/windows/WindowCatalogue.h"

namespace {

using K = WindowKind;
constexpr std::optional<Zone> InA = Zone::HongKong, InB = Zone::Global, Both;
constexpr CommandRow::UnderLock Always{true, true}, Unlocked{false, false}, Greyed{true, false}, Idle{false, true};
constexpr K None = K::Count;

// All that is no window of its own
constexpr CommandRow kCommandRows[] = {
    // Other ways to two windows
    {32881, Text::GreyMarketTradingMartMenu, InA, Unlocked, "CORVANMARTQUOTE", K::CorvanMartQuoteView},
    {32899, Text::LastLoginAt, Both, Idle, "", K::LogonHistoryView},
    // Settings
    {32855, Text::HkExchangeMenu, InA, Greyed, "", None},
    {32856, Text::GlobalExchangeMenu, InB, Greyed, "", None},
    // Pages and terms
    {32806, Text::ResearchReportTitle, Both, Always, "", None},
    {32837, Text::CustomerSuggestionsTitle, Both, Always, "", None},
    {32866, Text::UserGuide, Both, Greyed, "", None},
    {32929, Text::AlgoModifyGuideTitle, Both, Greyed, "", None},
    {32930, Text::InvestmentEduZoneTitle, Both, Greyed, "", None},
    {kBasicPriceNotice, Text::BasicMarketPrice, Both, Always, "", None},
    {kNorthboundNotice, Text::Disclaimer, Both, Always, "", None},
    // The program and its windows
    {32794, Text::English, Both, Always, "", None},
    {32797, Text::TraditionalChinese, Both, Always, "", None},
    {32798, Text::SimplifiedChinese, Both, Always, "", None},
    {32857, Text::LoadDefaultLayoutTitle, Both, Unlocked, "", None},
    {32781, Text::LoadLayoutTitle, Both, Unlocked, "", None},
    {32780, Text::SaveLayoutTitle, Both, Unlocked, "", None},
    {32813, Text::ToggleLayoutLock, Both, Always, "LOCKLAYOUT", None},
    {32839, 0, Both, Always, "", None},
    {32784, Text::LockApplicationTitle, Both, Always, "", None},
    {32800, Text::ExitMenu, Both, Always, "", None},
    {57650, Text::CascadeMenu, Both, Always, "", None},
    {57651, Text::TileMenu, Both, Always, "", None},
    {57649, Text::ArrangeIconsMenu, Both, Always, "", None},
    {57664, Text::AboutTitle, Both, Unlocked, "", None},
};

CommandRow openingOf(const WindowRow& window) {
  return {.command = window.command,
          .textId = window.title,
          .zone = window.opensFromBothZones ? std::nullopt : window.zone,
          .underLock = {.runs = false, .isOffered = window.isOfferedLocked},
          .hotkey = window.hotkey,
          .window = window.kind};
}

const std::vector<CommandRow>& allCommands() {
  static const std::vector<CommandRow> rows = [] {
    std::vector<CommandRow> all;
    for (const WindowRow& window : WindowCatalogue::rows())
      if (window.command) all.push_back(openingOf(window));
    all.insert(all.end(), std::begin(kCommandRows), std::end(kCommandRows));
    return all;
  }();
  return rows;
}

}  // namespace

const CommandRow* CommandTable::row(int command) {
  const auto row = std::ranges::find(allCommands(), command, &CommandRow::command);
  return row == allCommands().end() ? nullptr : &*row;
}

const CommandRow* CommandTable::findAction(const QString& action, Zone zone) {
  if (action.isEmpty()) return nullptr;
  const auto row = std::ranges::find_if(
      allCommands(), [&](const CommandRow& r) { return action == QLatin1String(r.hotkey) && r.worksIn(zone); });
  return row == allCommands().end() ? nullptr : &*row;
}
