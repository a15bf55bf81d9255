// After how many minutes away from the program the user is logged out.
#pragma once

#include "prefs/options/OptionGroup.h"

class CFloatEdit;

class IdleOptions : public OptionGroup {
 public:
  explicit IdleOptions(FormTexts& texts);

  void load(const OptionValues& values, const UserRights& rights) override;
  bool check() override;
  void store(OptionValues& values) const override;

 private:
  bool isLimited() const;
  void enableMinutes();

  QButtonGroup* choice_;
  CFloatEdit* minutes_;
};
