// The groups of products that a client may buy only after reading their risks and answering some questions, in the
// order in which they are shown.
#pragma once

#include <QString>

#include <span>

#include "model/records/AccountRecords.h"

struct RiskProduct {
  const char* instrumentType;
  int nameId;
  bool (CAccountType::*isTradable)() const;
  int refusalId;   // title of the message while it is not tradable
  int titleId;     // of its risk disclosure
  int textIds[2];  // the disclosure, in one piece or two
  int quizId;      // title of its questions
  bool isFixedIncome = false;
};

std::span<const RiskProduct> riskProducts();
// Null for types without a risk disclosure.
const RiskProduct* findRiskProduct(const QString& instrumentType);
