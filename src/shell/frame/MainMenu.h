// The bar at the top of the main window: the menus of MenuTree.cpp, the time of the last logon, and the switch between
// the zones.
#pragma once

#include <QWidget>

#include <optional>
#include <utility>

#include "shell/frame/MenuTree.h"

class BarButton;
class QMenu;
class QMenuBar;

class MainMenu : public QWidget {
  Q_OBJECT

 public:
  MainMenu();

  // Builds the menus in the user's language, for the zone on screen and for what this user may do.
  void build(const MenuFacts& facts);

 private:
  BarButton* addButton(const char* name, Command command);
  void buildMenus(const MenuFacts& facts);
  void clear();
  QMenu* addMenu(const MenuRow& row, QMenu* parent, bool usable);
  void showLastLogon();
  void showZoneSwitch(const MenuFacts& facts);

  QMenuBar* bar_;
  BarButton* lastLogon_;
  BarButton* zoneSwitch_;
  std::optional<std::pair<MenuFacts, int>> built_;  // the facts and the language of the present menus
};
