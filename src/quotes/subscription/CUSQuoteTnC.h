// The terms of real-time US quotes. They are accepted with two ticks: the client's declaration, and their consent.
#pragma once

#include "shell/views/ProgramDialog.h"

class CApiProcessor;

class CUSQuoteTnC : public ProgramDialog {
 public:
  CUSQuoteTnC();
};

// Shows them. True only when the user has confirmed.
bool acceptsUsQuoteTerms();
// Shows them, and then asks the server to go on with the service.
void renewUsQuotes(const CApiProcessor& requester);
