// Writes a list into a file for spreadsheets: the user chooses the file, and is told how it went.
#pragma once

#include "controls/grid/GridCsv.h"

// Returns once the file is chosen. A long list is written while the user works on, also after its window has closed,
// so the table must not refer to that window. `titleId` heads the messages.
void exportCsv(int titleId, const QString& proposedFileName, CsvTable table);
