// Makes sure that the user can see an order before it is sent or changed without a question. When other windows cover
// it, nothing is sent: the window comes to the front instead.
#pragma once

#include <QRegion>

#include "model/Zone.h"

class CChildFrame;
class CProcessorView;
class GridView;

// For a click or key that sends what stands in these fields. If they were covered at that press, brings them into
// sight, says in an alert why nothing was sent, and returns false.
bool ensureInSight(const CProcessorView& view, const QList<const QWidget*>& fields);

// For a key that acts on the selected rows of a list in the window: false when none of them can be read. `seen` is the
// part of the window's frame that is not covered (platform::partInSight) or was not at the press (partSeenAtPress).
bool isSelectionInSight(const CProcessorView& view, const GridView& list, const QRegion& seen);
// Brings the window to the front, and its first selected row into sight.
void showSelection(const CProcessorView& view, GridView& list);

// The order pad of the zone to which the program gives the keyboard, as after the logon: the last used of those whose
// focused field is in sight. Pads for usual orders come before special ones, and among them pads that lie wholly on the
// desktop. Null when all are covered: a pad that the user has covered is not brought to the front.
CChildFrame* orderPadInSight(Zone zone);
