// A group of the preferences window: a heading, and the controls for some of the options.
#pragma once

#include <QWidget>

#include "model/options/OptionValues.h"
#include "prefs/UserRights.h"
#include "shell/views/FormTexts.h"

class QButtonGroup;
class QGridLayout;

class OptionGroup : public QWidget {
  Q_OBJECT

 public:
  // Shows the values of the options that this user is offered.
  virtual void load(const OptionValues& values, const UserRights& rights) = 0;
  // Shows only the options that are kept with the account on screen.
  virtual void loadAccountValues(const OptionValues&) {}
  // Called after another window has set an option. What the user has changed here stays.
  virtual void follow(const OptionValues&) {}
  // Updates only the texts that no user can change.
  virtual void showFacts() {}
  // False when an entry can't be stored. The user has been told.
  virtual bool check() { return true; }
  virtual void store(OptionValues& values) const = 0;

 signals:
  // Emitted when the user has changed an option, and confirmed it where that is needed.
  void changed();

 protected:
  OptionGroup(FormTexts& texts, int headingId);

  // Radio buttons whose ids count from 0. The caller lays them out.
  QButtonGroup* makeRadios(std::initializer_list<int> captionIds);
  // An unknown id leaves all unchecked.
  static void choose(QButtonGroup& radios, int id);

  // Lower than in other dialogs: the whole window has to fit a small screen.
  static constexpr int kFieldHeight = 22, kBoxHeight = 18;

  FormTexts& texts;
  QGridLayout* const grid;  // below the heading
};
