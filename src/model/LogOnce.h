// What the server sends wrongly, it tends to send in every row and every push. The log tells of it once.
#pragma once

#include <QString>

// Logs `what`, followed by `example`, unless the same `what` has been logged before. Any thread.
void logOnce(const QString& what, const QString& example = {});
