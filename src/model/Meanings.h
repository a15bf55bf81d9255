// Some English captions can be taken for something else, but clients know them as they are. What is meant stands in a
// tool tip wherever such a caption is shown: on labels, column heads, menu entries and order buttons.
#pragma once

#include <QString>

QString meaningOf(int textId);  // in the user's language; empty for all that speak for themselves
