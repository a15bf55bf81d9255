// What the gallery shows, one dialog after the other.
#pragma once

#include <functional>
#include <vector>

class MarketThread;
class Pictures;
class Visitor;

// What a scene works with. A dialog that it opens is pictured and closed by the visitor; a window it pictures itself.
struct Stage {
  Pictures& pictures;
  Visitor& visitor;
  MarketThread& market;
};

struct Scene {
  const char* name;
  std::function<void()> show;  // returns when the dialog has ended
};

std::vector<Scene> dialogScenes();   // what the program says
std::vector<Scene> frameScenes();    // what the main window asks and shows
std::vector<Scene> sessionScenes();  // the way into a session, and out

std::vector<Scene> orderDetailScenes(const Stage& stage);
std::vector<Scene> accountScenes(const Stage& stage);
std::vector<Scene> cashScenes(const Stage& stage);
std::vector<Scene> quotesScenes(const Stage& stage);
std::vector<Scene> informationScenes(const Stage& stage);  // quote pages, news, alerts, disclaimers
std::vector<Scene> prefsScenes(const Stage& stage);
