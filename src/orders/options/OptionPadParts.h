// What both options pads are made of.
#pragma once

class COrderTicketView;

// Adds the parts from the contract to the two boxes. Before that, the pad adds its side and its exchanges.
void addOptionPadParts(COrderTicketView& pad, int longestName);
