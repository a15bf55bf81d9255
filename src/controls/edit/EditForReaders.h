// What screen readers are told of an edit. Qt 6 says of its own edits that no character has attributes, and Orca then
// leaves out the last character of each text that it reads: 419.200 becomes 419.20, and 500 becomes 50.
#pragma once

// Gives each QLineEdit that a reader asks about from now on the whole text as one range of attributes. Edits for
// secrets keep Qt's description.
void describeEditsForReaders();
