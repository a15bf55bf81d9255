// For faults in the server's data, which mostly come with every row and every push: each is logged once.
#pragma once

#include <QString>

// Logs `what`, followed by `example`, unless the same `what` has been logged before. Any thread.
void logOnce(const QString& what, const QString& example = {});
