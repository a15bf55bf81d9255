// The brokerage's risk disclosure, which the client accepts each time before the first logon of the program's run.
#pragma once

#include "session/form/SessionDialog.h"

class CRiskDlg : public SessionDialog {
 public:
  CRiskDlg();
};
