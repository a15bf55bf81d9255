#include "shell/app/Feature.h"

#include <ranges>
#include <utility>

void FeatureSet::startSession() {
  if (std::exchange(isInSession_, true)) return;
  for (const auto& feature : kept_) feature->onSessionStart();
}

void FeatureSet::endSession() {
  if (!std::exchange(isInSession_, false)) return;
  for (const auto& feature : kept_ | std::views::reverse) feature->onSessionEnd();
}

void FeatureSet::stopThreads() {
  endSession();
  for (const auto& feature : kept_ | std::views::reverse) feature->onStopThreads();
}

void FeatureSet::clear() {
  // Out of the list first: one that ends may still look for another.
  while (!kept_.empty()) {
    const std::unique_ptr<Feature> last = std::move(kept_.back());
    kept_.pop_back();
  }
}
