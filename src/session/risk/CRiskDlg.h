// The brokerage's risk disclosure, which the client accepts each time before the first logon of the program's run. It
// stays while what follows is loaded, and is ended by the program.
#pragma once

#include <functional>

#include "session/form/SessionDialog.h"

class CRiskDlg : public SessionDialog {
 public:
  explicit CRiskDlg(const std::function<void()>& whenAgreed);
};
