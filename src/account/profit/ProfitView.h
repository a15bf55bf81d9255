// What the two windows on profit and loss share: an exchange, the days, the help page, and how they tell a refusal.
#pragma once

#include "account/view/QueryFields.h"
#include "account/view/QueryView.h"

class ProfitView : public QueryView {
 public:
  void ShowHelp() override;

 protected:
  ProfitView(Zone zone, QSize size, int titleId);

  void addDayFields();
  // Whether the days are in order.
  bool checkFields() override;
  void showRefusal(const XmlNode& error) override;

  const int titleId_;
  ZoneExchangeBox* const exchange_;
  const SpanFields days_;
};

// The server's words in an alert, under the title of the window that asked.
void alertRefusal(int titleId, const XmlNode& error);
