#include "platform/SafeFile.h"

#include <gtest/gtest.h>

#include <QTemporaryDir>

#ifndef Q_OS_WIN
#include <csignal>

#include <sys/resource.h>

#include "support/Files.h"

namespace {

// As long as it lives, no file takes a byte.
class FullDisk {
 public:
  FullDisk() {
    getrlimit(RLIMIT_FSIZE, &usual_);
    const rlimit none{0, usual_.rlim_max};
    setrlimit(RLIMIT_FSIZE, &none);
  }
  ~FullDisk() {
    setrlimit(RLIMIT_FSIZE, &usual_);
    std::signal(SIGXFSZ, oldHandler_);
  }

 private:
  rlimit usual_{};
  void (*const oldHandler_)(int) = std::signal(SIGXFSZ, SIG_IGN);
};

}  // namespace

TEST(SafeFile, OnAFullDiskTheOldFileStaysAndTheFailureIsTold) {
  const QTemporaryDir folder;
  const QString file = folder.filePath("export.csv");
  ASSERT_EQ(platform::saveFile(file, "old"), "");
  for (const qsizetype size : {10, 1'000'000}) {  // what a buffer holds, and what it does not
    const FullDisk full;
    EXPECT_NE(platform::saveFile(file, QByteArray(size, 'x')), "") << size;
    EXPECT_EQ(contentOf(file), "old") << size;
  }
  EXPECT_EQ(platform::saveFile(file, "new"), "");
  EXPECT_EQ(contentOf(file), "new");
}
#endif
