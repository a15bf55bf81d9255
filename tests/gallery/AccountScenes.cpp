#include "gallery/Scenes.h"

std::vector<Scene> accountScenes(const Stage&) { return {}; }
