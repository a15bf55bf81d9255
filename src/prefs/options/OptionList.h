// A group that is made from a table: its lists, and its boxes below them. It is hidden from users who are offered none.
#pragma once

#include <deque>

#include "prefs/options/OptionGroup.h"
#include "prefs/options/OptionRows.h"

class QCheckBox;
class QComboBox;
class QLabel;

class OptionList : public OptionGroup {
 public:
  OptionList(FormTexts& texts, const OptionRows& rows);

  void load(const OptionValues& values, const UserRights& rights) override;
  void loadAccountValues(const OptionValues& values) override;
  void follow(const OptionValues& values) override;
  void store(OptionValues& values) const override;

 private:
  struct Choice {
    const OptionChoice& row;
    QLabel* label;
    QComboBox* list;
  };
  struct Box {
    const OptionBox& row;
    QCheckBox* box;
    bool isTouched = false;  // by the user, since it was loaded
  };

  void addChoice(const OptionChoice& row, int line);
  void addBox(const OptionBox& row, int line);
  bool isDeniedToStaff(const OptionBox& row) const { return isStaff_ && row.trait == OptionBox::NeedsRestart; }
  void setBoxCaptions();
  void onClicked(Box& box);

  std::vector<Choice> choices_;
  std::deque<Box> boxes_;
  bool isStaff_ = false;
};
