// What is heard when an order is filled, is queued or needs attention, and when a price alert triggers: nothing, a
// sound of the program, or a file of the user's.
#pragma once

#include "prefs/options/OptionGroup.h"

class QComboBox;
class QLineEdit;
class QPushButton;

class SoundOptions : public OptionGroup {
 public:
  explicit SoundOptions(FormTexts& texts);

  void load(const OptionValues& values, const UserRights& rights) override;
  bool check() override;
  void store(OptionValues& values) const override;

 private:
  struct Event;
  struct Line {
    const Event& event;
    QButtonGroup* kind;  // ids are those of SoundChoice::Kind
    QPushButton* playBuiltIn;
    QLineEdit* file;
    QPushButton *find, *playFile;
  };

  void addLine(const Event& event, int row);
  QWidget* makeBuiltInField(const Event& event);
  QString builtInOf(const Event& event) const;
  void EnableSoundControls();
  void markSilentFiles();
  void findFile(QLineEdit& file);

  std::vector<Line> lines_;
  QComboBox* fillSounds_ = nullptr;  // only a fill has several to choose from
};
