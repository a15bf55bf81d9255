// Names and rejects a dialog that a test doesn't expect. The test would wait for it until its time is over, and nobody
// would learn which dialog it was.
//
// A dialog counts as unexpected when it has been in front for eight seconds without a key or click, while the program
// had nothing to do. Time in which the program works, or waits for a processor, doesn't count: on a loaded machine, a
// test may answer late. While a Script plays, it takes forty seconds: each wait of a script ends by itself after
// thirty, and then it may answer.
#pragma once

#include <gtest/gtest.h>

#include <QDialog>
#include <QElapsedTimer>
#include <QLabel>
#include <QPointer>
#include <QTimer>

#include <ctime>

#include "Script.h"
#include "platform/windows/Application.h"
#include "platform/windows/KeyboardPlace.h"

class QuestionWatch {
 public:
  QuestionWatch() {
    timer_.callOnTimeout([this] { look(); });
    timer_.start(kPeriodMs);
    sinceLook_.start();
  }

 private:
  static constexpr int kPeriodMs = 500, kPatience = 16, kPatienceWithScript = 80;  // in periods

  void look() {
    const std::clock_t before = std::exchange(worked_, std::clock());
    const bool isLate = sinceLook_.restart() > kPeriodMs * 11 / 10;
    const bool isIdle = !isLate && (worked_ - before) * 1000 / CLOCKS_PER_SEC < kPeriodMs / 10;
    QWidget* dialog = platform::frontDialog();
    const int presses = platform::Application::presses();
    const bool isOther = std::exchange(dialog_, dialog) != dialog;
    if (std::exchange(presses_, presses) != presses || isOther) waited_ = 0;
    const int patience = Script::isPlaying() ? kPatienceWithScript : kPatience;
    const testing::TestInfo* test = testing::UnitTest::GetInstance()->current_test_info();
    if (!dialog || !isIdle || ++waited_ < (test == failed_ ? 1 : patience)) return;
    failed_ = test;
    ADD_FAILURE() << "Nothing in this test answers: " << qPrintable(describe(*dialog));
    if (auto* question = qobject_cast<QDialog*>(dialog)) question->done(QDialog::Rejected);
  }

  static QString describe(const QWidget& dialog) {
    QStringList texts{QString::fromLatin1(dialog.metaObject()->className()), dialog.windowTitle(),
                      dialog.accessibleDescription()};
    for (const QLabel* label : dialog.findChildren<QLabel*>())
      if (label->isVisible()) texts << label->text();
    texts.removeAll(QString());
    texts.removeDuplicates();
    return texts.join(QStringLiteral(" | "));
  }

  QTimer timer_;
  std::clock_t worked_ = std::clock();
  QElapsedTimer sinceLook_;
  QPointer<QWidget> dialog_;
  int presses_ = 0;
  int waited_ = 0;  // periods
  const testing::TestInfo* failed_ =
      nullptr;  // the test that has met one: whatever comes after that is unexpected, too
};
