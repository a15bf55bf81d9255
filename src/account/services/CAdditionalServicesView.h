// The services that the brokerage offers to the account of the zone on screen. The user applies for them and gives them
// up here; what a row says changes only when the server pushes it.
#pragma once

#include <chrono>

#include "account/services/ServiceRules.h"
#include "shell/views/CProcessorView.h"
#include "shell/windows/ServicesWindow.h"

class CMultilineList;

class CAdditionalServicesView : public CProcessorView, public ServicesWindow {
 public:
  enum Column { Item, Description, Status, Remark, AppliedTime, ActionButton, ReadButton, ColumnCount };

  CAdditionalServicesView();

  void OnInitialUpdate() override;
  void ApplyZoom() override;
  QSize sizeHint() const override;
  void choose(const QString& serviceId) override;

 protected:
  void OnModelChanged(const ModelChanges& changes) override;
  void OnLanguageChanged() override;
  void OnZoneSwitch() override { FillServices(); }
  void resizeEvent(QResizeEvent* event) override;

 private:
  // The buttons stay in sight: where there is no room for a column, its texts stand below those of another.
  enum class Shape { AllColumns, ItemAndStatus, ItemAlone };
  Shape shapeThatFits() const;
  void arrangeColumns();
  void FillServices();
  void showRow(int row);
  void OnButtonClicked(int row, int column);

  CMultilineList* list_;
  Shape shape_ = Shape::AllColumns;
  const CAccountType* account_ = nullptr;
  std::vector<OfferedService> rows_;
  QString changed_;  // the service that the last button was about
  std::chrono::milliseconds changedAt_{};
};
