#include "shell/frame/WidgetLanguage.h"

#include <gtest/gtest.h>

#include <QFile>
#include <QLineEdit>

TEST(WidgetLanguage, FieldsSpeakChineseAndTheLogTellsCausesInEnglish) {
  WidgetLanguage language;
  language.use(1);
  EXPECT_EQ(QLineEdit::tr("&Copy"), "複製(&C)");
  QFile missing("/no/such/file");
  EXPECT_FALSE(missing.open(QFile::ReadOnly));
  EXPECT_EQ(missing.errorString(), "No such file or directory");
  language.use(0);
}
