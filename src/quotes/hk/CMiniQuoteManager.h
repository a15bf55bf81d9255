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

  // The first view becomes the linked one.
  void add(CMiniQuoteView& view);
  // The oldest other view takes over the link. When the last view closes, the line does too.
  void CloseSlot(const CMiniQuoteView& view);
  void SetLinkedView(const CMiniQuoteView& view);

  // Starts the line unless it is running. Null when no address is set.
  CDistributorThread* StartDistributor();
  CDistributorThread* distributor() const { return distributor_.get(); }
  // Called after a change of the options: connects all views again if the address has changed.
  void followAddress();

  void onStopThreads() override;

 private:
  std::vector<CMiniQuoteView*> views_;  // in the order of their opening
  std::unique_ptr<CDistributorThread> distributor_;
  std::pair<QString, int> address_;  // host and port that it was started for
};
