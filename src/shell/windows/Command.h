// What menus, hotkeys, links and the status bar can run. The first commands open the windows of the catalogue, one for
// each kind; those with a name here do something else.
#pragma once

#include "shell/windows/WindowKind.h"

enum class Command {
  // Settings
  HkHotkeys = int(WindowKind::Count), GlobalHotkeys, English, TraditionalChinese, SimplifiedChinese,
  LoadDefaultLayout, LoadLayout, SaveLayout, ToggleLayoutLock,
  // Pages of the web, and terms of the quotes
  ResearchReport, CustomerSuggestions, UserGuide, AlgoModifyGuide, InvestmentEduZone, BasicPriceNotice,
  NorthboundNotice,
  // The program and its windows
  SwitchZone, LockApplication, Exit, Cascade, Tile, ArrangeIcons, About,
  Count
};

constexpr Command opening(WindowKind kind) { return Command(int(kind)); }
constexpr bool opensWindow(Command command) { return int(command) < int(WindowKind::Count); }
