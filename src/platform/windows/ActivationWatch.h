// Whether the user is at the main window, and how they came back to it. The idle time hangs on that.
#pragma once

#include <QPointer>
#include <QWidget>

#include <functional>

#include "platform/Clock.h"

namespace platform {

enum class Activation { Inactive, Active, ActiveByClick };

class ActivationWatch : public QObject {
 public:
  // A dialog of the program, too, makes the main window inactive.
  ActivationWatch(QWidget& mainWindow, std::function<void(Activation)> changed);

  Activation state() const { return state_; }
  // As if the system had said so: for tests.
  void set(Activation state);

 protected:
  bool eventFilter(QObject* watched, QEvent* event) override;

 private:
  const std::function<void(Activation)> changed_;
  Activation state_ = Activation::Inactive;
  Timer decision_;
};

}  // namespace platform
