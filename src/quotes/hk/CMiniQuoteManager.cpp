#include "quotes/hk/CMiniQuoteManager.h"

#include "core/Deployment.h"
#include "core/Numbers.h"
#include "model/storages/CMainStorage.h"
#include "net/feed/CDistributorThread.h"
#include "quotes/hk/CMiniQuoteView.h"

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
  const OptionValues& options = CMainStorage::instance()->options.current();
  const QString& deployed = Deployment::current().distributorServer;
  const bool hasOwn = !options.miniQuoteHost.isEmpty();
  const QString host = hasOwn ? options.miniQuoteHost : deployed.section(u':', 0, 0);
  const int port = leadingInt(hasOwn ? options.miniQuotePort : deployed.section(u':', 1, 1));
  if (host.isEmpty() || port <= 0 || port > std::numeric_limits<quint16>::max()) return nullptr;
  distributor_ = std::make_unique<CDistributorThread>(host, quint16(port));
  if (!distributor_->StartThread()) distributor_.reset();
  return distributor_.get();
}

void CMiniQuoteManager::onStopThreads() { distributor_.reset(); }
