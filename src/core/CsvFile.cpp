#include "core/CsvFile.h"

#include <QDebug>

#include "platform/SafeFile.h"

bool writeCsvFile(const QString& file, const QStringList& lines) {
  // Without the mark, spreadsheets take Chinese for something else.
  const QByteArray text = "\xEF\xBB\xBF" + (lines.join(QStringLiteral("\r\n")) + QStringLiteral("\r\n")).toUtf8();
  const QString fault = platform::saveFile(file, text);
  if (!fault.isEmpty()) qWarning() << "Could not write" << file << fault;
  return fault.isEmpty();
}
