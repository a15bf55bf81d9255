// The notice about changes that were applied without a link, and reach the server only with the next logon.
#pragma once

void tellChangesAreUnsent(int titleId);
