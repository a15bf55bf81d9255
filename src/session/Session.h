// The dialogs that lead into a session and guard it, and the session's windows.
#pragma once

class CHalvexClientApp;

void registerSession(CHalvexClientApp& app);
