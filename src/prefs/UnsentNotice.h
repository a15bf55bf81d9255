// Changes that are applied while the link is down hold at once, but reach the server only with the next logon.
#pragma once

// Says so, under this title.
void tellChangesAreUnsent(int titleId);
