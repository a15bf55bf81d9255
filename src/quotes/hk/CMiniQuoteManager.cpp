#include "quotes/hk/CMiniQuoteManager.h"

#include "core/Deployment.h"
#include "core/Numbers.h"
#include "model/options/CurrentOptions.h"
#include "model/storages/CMainStorage.h"
#include "net/feed/CDistributorThread.h"
#include "quotes/hk/CMiniQuoteView.h"

namespace {

// The address from the user's options, else the deployment's.
std::pair<QString, int> distributorAddress() {
  const OptionValues& options = currentOptions();
  const QString& deployed = Deployment::current().distributorServer;
  if (!options.miniQuoteHost.isEmpty()) return {options.miniQuoteHost, leadingInt(options.miniQuotePort)};
  return {deployed.section(u':', 0, 0), leadingInt(deployed.section(u':', 1, 1))};
}

}  // namespace

CMiniQuoteManager::CMiniQuoteManager() = default;
CMiniQuoteManager::~CMiniQuoteManager() = default;

void CMiniQuoteManager::add(CMiniQuoteView& view) {
  views_.push_back(&view);
  if (views_.size() == 1) SetLinkedView(view);
}

void CMiniQuoteManager::CloseSlot(const CMiniQuoteView& view) {
  std::erase(views_, &view);
  if (views_.empty())
    distributor_.reset();
  else if (view.isLinked())
    SetLinkedView(*views_.front());
}

void CMiniQuoteManager::SetLinkedView(const CMiniQuoteView& view) {
  for (CMiniQuoteView* open : views_) open->setLinked(open == &view);
}

CDistributorThread* CMiniQuoteManager::StartDistributor() {
  if (distributor_) return distributor_.get();
  address_ = distributorAddress();
  const auto& [host, port] = address_;
  if (host.isEmpty() || port <= 0 || port > std::numeric_limits<quint16>::max()) return nullptr;
  distributor_ = std::make_unique<CDistributorThread>(host, quint16(port));
  if (!distributor_->StartThread()) distributor_.reset();
  return distributor_.get();
}

void CMiniQuoteManager::followAddress() {
  if (views_.empty() || address_ == distributorAddress()) return;
  for (CMiniQuoteView* view : views_) view->leaveLine();
  distributor_.reset();
  for (CMiniQuoteView* view : views_) view->joinLine();
}

void CMiniQuoteManager::onStopThreads() { distributor_.reset(); }
