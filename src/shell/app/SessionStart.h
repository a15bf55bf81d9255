// When all data of a session have come: sets windows and menus up for the user's level, and opens the layout.
#pragma once

class CHalvexClientApp;

// Called with each load, and again when the account comes later. Menus, order books and pads depend on the level.
void readUserLevel(CHalvexClientApp& app);

// Called after each load. The first load of a run sets how many windows of a family may be open.
void SetUpWindowPools(CHalvexClientApp& app, bool isFirst);
