#include "core/CsvFile.h"

#include <QDebug>
#include <QSaveFile>

bool writeCsvFile(const QString& file, const QStringList& lines) {
  QSaveFile csv(file);
  // Without the mark, spreadsheets take Chinese for something else.
  const QByteArray text = "\xEF\xBB\xBF" + (lines.join(QStringLiteral("\r\n")) + QStringLiteral("\r\n")).toUtf8();
  if (csv.open(QIODevice::WriteOnly) && csv.write(text) == text.size() && csv.commit()) return true;
  qWarning() << "Could not write" << file << csv.errorString();
  return false;
}
