// What happens when all data of a session are there: the desktop is made for the user's level, and opened.
#pragma once

class CHalvexClientApp;

// With each load, and when it comes later. Menus, order books and pads go by it.
void readUserLevel(CHalvexClientApp& app);

// After each load. The families of windows get their sizes with the first load of a run, and keep them.
void SetUpWindowPools(CHalvexClientApp& app, bool isFirst);
