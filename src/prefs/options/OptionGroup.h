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
  // Shows these values, as far as this user is offered them.
  virtual void load(const OptionValues& values, const UserRights& rights) = 0;
  // Only those that are kept with the account on screen.
  virtual void loadAccountValues(const OptionValues&) {}
  // After another window has set an option. What the user has changed here stays.
  virtual void follow(const OptionValues&) {}
  // Only what no user can change.
  virtual void showFacts() {}
  // False when something can't be stored as it stands. The user has been told.
  virtual bool check() { return true; }
  virtual void store(OptionValues& values) const = 0;

 signals:
  // By the user, and confirmed where that is asked for.
  void changed();

 protected:
  OptionGroup(FormTexts& texts, int headingId);

  // Radio buttons whose ids count from 0. The caller lays them out.
  QButtonGroup* makeRadios(std::initializer_list<int> captionIds);
  // An id that none of them has leaves all unchecked.
  static void choose(QButtonGroup& radios, int id);

  // Lower than in other dialogs: the whole window has to fit a small screen.
  static constexpr int kFieldHeight = 22, kBoxHeight = 18;

  FormTexts& texts;
  QGridLayout* const grid;  // below the heading
};
