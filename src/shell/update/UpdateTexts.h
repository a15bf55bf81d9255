// What the dialogs about new versions have in common.
#pragma once

#include <QString>

struct UpdateInfoRecord;

// "Halvex New Software Version Notice"
QString updateTitle();
// A text about a version, with the product's name and the number filled in.
QString updateText(int textId, const UpdateInfoRecord& version);
