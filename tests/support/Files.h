// Whole files, in a line.
#pragma once

#include <gtest/gtest.h>

#include <QFile>

// Empty when there is none.
inline QByteArray contentOf(const QString& file) {
  QFile source(file);
  return source.open(QFile::ReadOnly) ? source.readAll() : QByteArray();
}

inline void write(const QString& file, const QByteArray& content) {
  QFile target(file);
  ASSERT_TRUE(target.open(QFile::WriteOnly) && target.write(content) == content.size());
}
