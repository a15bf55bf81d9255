// What the users of a demonstration agree to before they log on.
#pragma once

#include "session/form/SessionDialog.h"

class CDemoDisclamer : public SessionDialog {
 public:
  CDemoDisclamer();
};
