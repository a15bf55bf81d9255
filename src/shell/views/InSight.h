// Makes sure that the user can see an order before it is sent or changed without a question: nobody means one that is
// covered. `seen` is a part of the window's frame, as platform::partInSight or partSeenAtPress tells it.
#pragma once

#include <QRegion>

#include "model/Zone.h"

class CChildFrame;
class CProcessorView;
class GridView;

// For a click or key that sends what these fields say. False: they were covered, and the user has been told.
bool isMeantAsSeen(const CProcessorView& view, const QList<const QWidget*>& fields);
// The selected rows of a list in the window. False: now they are, or the user knows what to move.
bool isSelectionInSight(const CProcessorView& view, GridView& list, const QRegion& seen);

// Where an order can begin at once: of the zone's order pads, the one that was used last and shows what is typed there,
// if possible one that lies wholly on the desktop. Null when there is none: one that the user has covered stays below.
CChildFrame* orderPadInSight(Zone zone);
