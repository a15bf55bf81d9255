// What a feature keeps beside its windows, for as long as the program runs: a line to a server, a limit that several
// windows share, a service for other features.
//
//   app.m_features.keep<CMiniQuoteManager>();                          // in the feature's register function
//   theApp().m_features.get<CMiniQuoteManager>().StartDistributor();   // in its windows
//
// Features that may not include each other meet here, too: one keeps an object that implements an interface of the
// shell, and the other looks for that interface with `find`.
#pragma once

#include <QtGlobal>

#include <memory>
#include <vector>

class Feature {
 public:
  virtual ~Feature() = default;

  // Called when the user's settings and data are there, before the windows open. Not when they are loaded again after a
  // lost link.
  virtual void onSessionStart() {}
  // Called when other accounts take over, and all windows are closed; or when the program ends, and they may still be
  // open.
  virtual void onSessionEnd() {}
  // Called when the program ends: threads of the feature must stop now.
  virtual void onStopThreads() {}
};

// Keeps the features until all windows are gone. The end of a session or of the program is reported in reverse order.
class FeatureSet {
 public:
  ~FeatureSet() { clear(); }

  template <class Kept, class... Arguments>
  Kept& keep(Arguments&&... arguments) {
    return static_cast<Kept&>(*kept_.emplace_back(std::make_unique<Kept>(std::forward<Arguments>(arguments)...)));
  }
  // Finds a feature by its class, or by an interface that it implements. Null when there is none.
  template <class Wanted>
  Wanted* find() const {
    for (const auto& feature : kept_)
      if (auto* wanted = dynamic_cast<Wanted*>(feature.get())) return wanted;
    return nullptr;
  }
  // Like `find`, for a feature that is surely kept: the feature's own windows use this.
  template <class Wanted>
  Wanted& get() const {
    Wanted* wanted = find<Wanted>();
    Q_ASSERT(wanted);
    return *wanted;
  }

  // For the application
  void startSession();
  void endSession();
  void stopThreads();
  void clear();

 private:
  std::vector<std::unique_ptr<Feature>> kept_;
  bool isInSession_ = false;
};
