// Takes the program's leave when the system ends it: the user logs off from the desktop, or the computer shuts down.
// Nobody is there to answer questions. What the server has not taken over is kept for the next logon.
#pragma once

#include <QSocketNotifier>

#include <memory>

class CHalvexClientApp;

class SystemEnd {
 public:
  // The same signal once more ends the program at once.
  explicit SystemEnd(CHalvexClientApp& app);
  ~SystemEnd();

 private:
  std::unique_ptr<QSocketNotifier> wish_;
};
