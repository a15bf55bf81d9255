// The services that the brokerage offers to the account of the zone on screen. The user applies for them and gives them
// up here; what a row says changes only when the server pushes it.
#pragma once

#include "account/services/ServiceRules.h"
#include "shell/views/CProcessorView.h"

class CMultilineList;

class CAdditionalServicesView : public CProcessorView {
 public:
  enum Column { Item, Description, Status, Remark, AppliedTime, ActionButton, ReadButton, ColumnCount };

  CAdditionalServicesView();

  void OnInitialUpdate() override;
  void ApplyZoom() override;
  void OnApiPush(const CApiReplyData& push) override;
  QSize sizeHint() const override;

 protected:
  void OnLanguageChanged() override;
  void OnZoneSwitch() override { FillServices(); }

 private:
  void FillServices();
  void showRow(int row);
  void OnButtonClicked(int row, int column);
  void send(const QString& request);

  CMultilineList* list_;
  const CAccountType* account_ = nullptr;
  std::vector<OfferedService> rows_;
};
