// The terms of real-time US quotes. They are accepted with two ticks: the client's declaration, and their consent.
#pragma once

#include "shell/views/ProgramDialog.h"

class CApiProcessor;

class CUSQuoteTnC : public ProgramDialog {
 public:
  CUSQuoteTnC();
};

// Shows the terms. True only when the user has confirmed them.
bool acceptsUsQuoteTerms();
// Shows the terms and, once they are confirmed, asks the server to renew the service.
void renewUsQuotes(const CApiProcessor& requester);
