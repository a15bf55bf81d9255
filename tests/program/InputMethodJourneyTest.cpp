// With a Chinese input method switched on, a decimal point opens a list of marks, and the next figure chooses from it.
// So of all fields, only those for words may be open to one.
#include <QAccessible>

#include <set>

#include "program/Journey.h"

using namespace Qt::StringLiterals;

namespace {

using InputMethodJourney = JourneyFixture;

bool isOpenToInputMethods(QWidget& field) {
  QInputMethodQueryEvent query(Qt::ImEnabled);
  QCoreApplication::sendEvent(&field, &query);
  return query.value(Qt::ImEnabled).toBool();
}

TEST_F(InputMethodJourney, OnlyFieldsForWordsAreOpenToThem) {
  registerFor(u"DEMO"_s);
  Program program;
  program.run([&] {
    std::set<std::string> forWords;
    int others = 0;
    const auto askAll = [&] {
      for (QWidget* field : QApplication::allWidgets()) {
        if (!field->testAttribute(Qt::WA_InputMethodEnabled)) continue;
        if (isOpenToInputMethods(*field))
          forWords.insert(QAccessible::queryAccessibleInterface(field)->text(QAccessible::Name).toStdString());
        else
          ++others;
      }
    };
    askAll();  // of the logon
    program.logOn(u"888888"_s);
    program.acceptRisks();
    program.alerts.answers = true;
    program.app().mainFrame().CloseAllChildren();
    for (const WindowRow& row : WindowCatalogue::rows()) program.app().m_windows.open(row.kind);
    awaitAnswers();
    askAll();
    EXPECT_THAT(forWords, testing::ElementsAre("Comment", "Description"));
    EXPECT_GT(others, 300) << "there is next to nothing to ask";
  });
}

}  // namespace
