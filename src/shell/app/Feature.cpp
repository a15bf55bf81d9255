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
  // Removed from the list before it is destroyed: a feature that ends may still look for another one.
  while (!kept_.empty()) {
    const std::unique_ptr<Feature> last = std::move(kept_.back());
    kept_.pop_back();
  }
}
