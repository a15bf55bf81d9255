// What the mini quotes share: the one line to the quote distributor, and which of them follows the order pads.
#pragma once

#include <QString>
#include <memory>
#include <utility>
#include <vector>

#include "shell/app/Feature.h"

class CDistributorThread;
class CMiniQuoteView;

class CMiniQuoteManager : public Feature {
 public:
  CMiniQuoteManager();
  ~CMiniQuoteManager() override;

  // The first one is linked.
  void add(CMiniQuoteView& view);
  // Its link passes to the oldest of the others. The last one takes the line with it.
  void CloseSlot(const CMiniQuoteView& view);
  void SetLinkedView(const CMiniQuoteView& view);

  // The one that runs, or a new one. Null while nobody has named a distributor.
  CDistributorThread* StartDistributor();
  CDistributorThread* distributor() const { return distributor_.get(); }
  // After a change of the options: all go over to another distributor when they name one.
  void followAddress();

  void onStopThreads() override;

 private:
  std::vector<CMiniQuoteView*> views_;  // in the order of their opening
  std::unique_ptr<CDistributorThread> distributor_;
  std::pair<QString, int> address_;  // host and port that it was started for
};
