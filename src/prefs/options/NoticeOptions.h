// The e-mails that the brokerage sends to the user, and their language. They warn of a stolen account: one of the two
// kinds always stays on, and the other goes only when the user has accepted the risk.
#pragma once

#include "prefs/options/OptionGroup.h"

class QCheckBox;
class QLabel;

class NoticeOptions : public OptionGroup {
 public:
  explicit NoticeOptions(FormTexts& texts);

  void load(const OptionValues& values, const UserRights& rights) override;
  void loadAccountValues(const OptionValues& values) override;
  void showFacts() override;
  void store(OptionValues& values) const override;

 private:
  struct Disclosure;

  QCheckBox* addBox(int captionId, bool AccountNotices::*notice, int row, int column);
  void onKindClicked(QCheckBox& box, const QCheckBox& other, const Disclosure& disclosure);
  static bool mayOptOut(bool isOtherOn, const Disclosure& disclosure);
  void enableOrderNotices();

  std::vector<std::pair<QCheckBox*, bool AccountNotices::*>> boxes_;
  QCheckBox *orders_, *logons_;  // the two kinds
  QCheckBox* filled_;            // comes with `orders_`
  std::vector<QCheckBox*> furtherOrderNotices_;
  QLabel* lastUpdate_;
  QButtonGroup* language_;
};
