// A client who is logged on at a practice market of their own, with orders, holdings and quotes to look at.
#pragma once

#include "practice/MarketThread.h"

class Visitor;

class PracticeSession {
 public:
  // Before the application object: it reads the market's deployment.
  PracticeSession();

  // As DEMO, by the program's own way; the visitor sees the dialogs on it. Ends the program when it takes too long.
  void logOn(Visitor& visitor);

  MarketThread market;
};
