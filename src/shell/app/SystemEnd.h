// Closes the program without questions when the system ends it: the user logs off from the desktop, or the computer
// shuts down. Settings that the server has not taken are kept for the next logon.
#pragma once

#include <QSocketNotifier>

#include <memory>

class CHalvexClientApp;

class SystemEnd {
 public:
  // A second signal of the same kind ends the program at once.
  explicit SystemEnd(CHalvexClientApp& app);
  ~SystemEnd();

 private:
  std::unique_ptr<QSocketNotifier> wish_;
};
