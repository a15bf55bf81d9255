// Registers everything that the program consists of beside its shell.
#pragma once

class CHalvexClientApp;

void registerFeatures(CHalvexClientApp& app);
