// Lists as files for spreadsheets.
#pragma once

#include <QStringList>

// Lines with their fields already joined. The whole file or nothing; false when it could not be written.
bool writeCsvFile(const QString& file, const QStringList& lines);
