// A practice market inside a test: fresh, on free ports, on a thread of its own. Its prices are frozen.
//
//   MarketThread market;
//   Deployment::use(Deployment::load(market.deploymentFile()));
//   market.run([](PracticeMarket& m) { m.faults.refuseLogon = true; });
#pragma once

#include <QTemporaryDir>
#include <QThread>

#include <memory>
#include <optional>
#include <type_traits>

#include "practice/PracticeMarket.h"

class MarketThread {
 public:
  MarketThread();
  ~MarketThread();
  MarketThread(const MarketThread&) = delete;

  QString folder() const { return folder_.path(); }
  QString deploymentFile() const { return MarketFolder(folder()).deploymentFile(); }
  Ports ports();

  // Runs this on the market's thread, and returns what it returns.
  template <class Work>
  auto run(Work work) {
    using Result = std::invoke_result_t<Work, PracticeMarket&>;
    if constexpr (std::is_void_v<Result>) {
      onThread([&] { work(*market_); });
    } else {
      std::optional<Result> result;
      onThread([&] { result.emplace(work(*market_)); });
      return std::move(*result);
    }
  }

  // Ends the market and starts it again from its folder, as another day's run would.
  void restart();

 private:
  void onThread(const std::function<void()>& work);

  QTemporaryDir folder_;
  QThread thread_;
  QObject onThread_;  // lives on the market's thread
  std::unique_ptr<PracticeMarket> market_;
};
