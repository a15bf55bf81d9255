// Three sizes of every form. A form is laid out for level S; M and L follow from that.
#pragma once

class QWidget;

// Converts a length of level S to another level: for fonts, for the heights of fields, rows and gaps, and for widths.
int zoomedFont(int pixels, int level);
int zoomedHeight(int pixels, int level);
int zoomedWidth(int pixels, int level);

// Sizes everything in the form. Fields, lists and plain buttons are as high as the look wants them in a pad, unless the
// form has given them a height of its own.
void zoomForm(QWidget& form, int level);
