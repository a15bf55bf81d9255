// Tool tips for English captions that are easily misread, but that clients know as they are. They are shown wherever
// such a caption stands: on labels, column heads, menu entries and order buttons.
#pragma once

#include <QString>

QString meaningOf(int textId);  // in the user's language; empty for a caption without a tool tip
