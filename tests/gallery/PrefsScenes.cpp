#include "gallery/Scenes.h"

std::vector<Scene> prefsScenes(const Stage&) { return {}; }
