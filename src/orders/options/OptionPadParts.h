// What both options pads are made of.
#pragma once

class COrderTicketView;

// From the contract to the two boxes. The pad adds its side and its exchanges before.
void addOptionPadParts(COrderTicketView& pad, int longestName);
