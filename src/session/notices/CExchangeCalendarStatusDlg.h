// The coming days on which an exchange is closed, or trades for half a day.
#pragma once

#include "controls/grid/CGridListCtrlQuorvin.h"
#include "model/records/SystemRecords.h"
#include "session/form/SessionDialog.h"

class QCheckBox;

class CExchangeCalendarStatusDlg : public SessionDialog {
 public:
  explicit CExchangeCalendarStatusDlg(std::vector<CExchangeCalendarStatus> days);

 private:
  void OnOk();

  CGridListCtrlQuorvin<CExchangeCalendarStatus>* const list_;
  QCheckBox* const oncePerDay_;
};
