// Holds back keys and clicks that the program has read together with the one that closes a dialog. Qt would deliver
// them before exec() returns to its caller, while the keyboard is not yet where the caller leads it. They wait until
// exec() has returned, or until another dialog comes up before that.
#pragma once

#include <QObject>
#include <QPointer>

#include <memory>
#include <utility>
#include <vector>

class QEvent;

namespace platform {

class TypedAhead {
 public:
  // Stands from the moment when a dialog closes until its exec() returns: keys and clicks wait meanwhile.
  class Pause {
   public:
    Pause();
    ~Pause();
    Pause(const Pause&) = delete;
    Pause& operator=(const Pause&) = delete;
  };

  // Called for each event. True when the event is a key or click that has to wait.
  bool holds(QObject& receiver, const QEvent& event);
  // Ends the pause, and delivers what has waited.
  void goOn();

 private:
  const Pause* pause_ = nullptr;
  std::vector<std::pair<QPointer<QObject>, std::unique_ptr<QEvent>>> waiting_;
};

}  // namespace platform
