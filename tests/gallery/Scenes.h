// What the gallery shows, one dialog after the other.
#pragma once

#include <functional>
#include <vector>

struct Scene {
  const char* name;
  std::function<void()> show;  // returns when the dialog has ended
};

std::vector<Scene> dialogScenes();   // what the program says
std::vector<Scene> frameScenes();    // what the main window asks and shows
std::vector<Scene> sessionScenes();  // the way into a session, and out
