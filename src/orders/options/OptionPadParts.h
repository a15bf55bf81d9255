// What both options pads are made of.
#pragma once

class COrderTicketView;

// Adds the parts that both pads share, from the contract to the boxes `Held` and `AllOrNothing`. Call this when the pad
// has added its side and its exchanges.
void addOptionPadParts(COrderTicketView& pad, int longestName);
