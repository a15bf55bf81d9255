// Makes sure that the user can see an order before it is sent or changed without a question. When other windows cover
// it, nothing is sent: the window comes to the front instead.
#pragma once

#include <QRegion>

#include "model/Zone.h"

class CChildFrame;
class CProcessorView;
class GridView;

// For a click or key that sends what stands in these fields. False when they were covered at that press: now they are
// in sight, and an alert says why nothing was sent.
bool areFieldsInSight(const CProcessorView& view, const QList<const QWidget*>& fields);
// For a key that acts on the selected rows of a list in the window. `seen` is the part of the window's frame that is
// not covered (platform::partInSight) or was not at the press (partSeenAtPress). False when no selected row can be read
// there: the list now shows one, or an alert says that a dialog still covers it.
bool isSelectionInSight(const CProcessorView& view, GridView& list, const QRegion& seen);

// The order pad of the zone to which the program gives the keyboard, as after the logon: the last used of those whose
// focused field is in sight. Pads for usual orders come before special ones, and among them pads that lie wholly on the
// desktop. Null when all are covered: a pad that the user has covered is not brought to the front.
CChildFrame* orderPadInSight(Zone zone);
