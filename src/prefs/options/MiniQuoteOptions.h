// The server from which an expert's mini quote takes its prices.
#pragma once

#include "prefs/options/OptionGroup.h"

class QLineEdit;

class MiniQuoteOptions : public OptionGroup {
 public:
  explicit MiniQuoteOptions(FormTexts& texts);

  void load(const OptionValues& values, const UserRights& rights) override;
  void store(OptionValues& values) const override;

 private:
  QLineEdit* addField(int captionId, const char* name, int row);

  QLineEdit *host_, *port_;
};
