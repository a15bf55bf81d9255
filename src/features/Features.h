// Everything that the program is made of beside its shell.
#pragma once

class CHalvexClientApp;

void registerFeatures(CHalvexClientApp& app);
