// The program's own dialogs, each with something to say.
#pragma once

#include <functional>
#include <vector>

struct Scene {
  const char* name;
  std::function<void()> show;  // returns when the dialog has ended
};

std::vector<Scene> dialogScenes();
