#include "gallery/Scenes.h"

std::vector<Scene> quotesScenes(const Stage&) { return {}; }
