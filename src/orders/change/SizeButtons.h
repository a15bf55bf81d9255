// The buttons S, M and L for the size of a dialog, which the program remembers for each account.
#pragma once

#include <QWidget>

#include <array>
#include <optional>

#include "core/CRegistry.h"
#include "model/Zone.h"

class CButtonToolTip;

class SizeButtons : public QWidget {
  Q_OBJECT
 public:
  // The setting that keeps the size; "%1" stands for the enciphered number of the zone's account.
  SizeButtons(Zone zone, const QString& section, const QString& entry);

  int level() const { return level_; }  // 0 to 2

 signals:
  void chosen(int level);

 private:
  void LoadSizeProfile();
  void SaveSizeProfile();
  void show(int level);

  std::optional<CRegEntry> remembered_;
  std::array<CButtonToolTip*, 3> buttons_;
  int level_ = 0;
};
