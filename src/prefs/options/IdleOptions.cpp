#include "prefs/options/IdleOptions.h"

#include <QAbstractButton>
#include <QButtonGroup>
#include <QGridLayout>
#include <QLabel>

#include "controls/edit/CFloatEdit.h"
#include "resources/Text.h"
#include "shell/dialogs/CAlertDlg.h"

namespace {

enum IdleChoice { AfterMinutes, NeverIdle };
constexpr int kFewestMinutes = 5, kMostMinutes = 1200;

}  // namespace

IdleOptions::IdleOptions(FormTexts& texts)
    : OptionGroup(texts, Text::IdleTimeSettings),
      choice_(makeRadios({Text::IdleTime, Text::Never})),
      minutes_(new CFloatEdit) {
  minutes_->setObjectName("idleMinutes");
  minutes_->setDecimals(0);
  minutes_->setFixedSize(60, kFieldHeight);
  texts.tip(minutes_, Text::IdleTime);
  grid->addWidget(choice_->button(AfterMinutes), 0, 0);
  grid->addWidget(minutes_, 0, 1);
  grid->addWidget(texts.caption(new QLabel, Text::Minutes), 0, 2);
  grid->addWidget(choice_->button(NeverIdle), 0, 4);
  grid->setColumnMinimumWidth(3, 12);
  grid->setColumnStretch(4, 1);

  connect(choice_, &QButtonGroup::idClicked, this, &IdleOptions::enableMinutes);
  connect(minutes_, &QLineEdit::textChanged, this, [this] {
    look::setInvalid(*minutes_, false);
    emit changed();
  });
}

bool IdleOptions::isLimited() const { return choice_->checkedId() == AfterMinutes; }

void IdleOptions::enableMinutes() {
  minutes_->setEnabled(isLimited());
  look::setInvalid(*minutes_, false);
}

void IdleOptions::load(const OptionValues& values, const UserRights&) {
  minutes_->SetValue(std::max(values.inactiveTimeout, 0));
  choose(*choice_, values.inactiveTimeout > 0 ? AfterMinutes : NeverIdle);
  enableMinutes();
}

bool IdleOptions::check() {
  if (!isLimited() || (minutes_->value() >= kFewestMinutes && minutes_->value() <= kMostMinutes)) return true;
  look::setInvalid(*minutes_, true);
  minutes_->setFocus();
  minutes_->selectAll();
  CAlertDlg::Show(Text::IdleTimeOutOfRange);
  return false;
}

void IdleOptions::store(OptionValues& values) const {
  values.inactiveTimeout = isLimited() ? int(minutes_->value()) : 0;
}
