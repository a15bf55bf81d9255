// The program as someone has it who uses the keyboard alone, or hears what stands on the screen.
#include <QAbstractSpinBox>
#include <QAccessible>
#include <QComboBox>
#include <QTest>

#include "controls/grid/GridView.h"
#include "program/Journey.h"
#include "quotes/panels/CodeEdit.h"
#include "resources/Text.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CMdiBackground.h"

namespace {

class KeyboardJourney : public JourneyFixture {
 protected:
  // Every window that the menus of both zones have, each alone on the desktop.
  void inEveryWindow(const std::function<void(platform::MdiFrame&)>& look) {
    registerFor("SKILLED");
    Program program;
    program.run([&] {
      program.logOn("999999");
      program.acceptRisks();
      CMainFrame& frame = program.app().mainFrame();
      QSet<QString> seen;
      for (const Zone zone : Zone::both()) {
        if (frame.GetZone() != zone) Script::act(&frame, [&] { frame.SwitchZone(); });
        for (int kind = 0; kind < int(WindowKind::Count); ++kind) {
          const Command command = opening(WindowKind(kind));
          if (!CommandTable::row(command).worksIn(zone) || !program.app().m_commands.isEnabled(command)) continue;
          Script::act(&frame, [&] { frame.CloseAllChildren(); });
          Script::act(&frame, [&] { program.app().m_commands.run(command); });
          for (platform::MdiFrame* window : frame.desktop().frames()) {
            seen << window->title();
            const auto lists = window->findChildren<GridView*>();
            EXPECT_TRUE(Script::waits([&] {  // an answer wakes controls up, and may bring more
              return std::ranges::none_of(
                  lists, [&](const GridView* list) { return list->whyEmpty() == program.text(Text::ListLoading); });
            })) << window->title().toStdString();
            look(*window);
          }
        }
      }
      EXPECT_GT(seen.size(), 40);
    });
  }
};

bool takesTab(const QWidget& widget) {
  return widget.isVisible() && widget.isEnabled() && widget.focusPolicy() & Qt::TabFocus && !widget.focusProxy();
}

bool isField(const QWidget& widget) {
  return widget.isVisible() && widget.focusPolicy() & Qt::TabFocus && !widget.focusProxy() &&
         (qobject_cast<const QLineEdit*>(&widget) || qobject_cast<const QComboBox*>(&widget) ||
          qobject_cast<const QAbstractSpinBox*>(&widget));
}

// Without what the user has chosen or typed there.
QString spokenName(QWidget& field) {
  const QAccessibleInterface* spoken = QAccessible::queryAccessibleInterface(&field);
  return spoken->text(qobject_cast<QComboBox*>(&field) ? QAccessible::Description : QAccessible::Name);
}

TEST_F(KeyboardJourney, EveryFieldHasANameOfItsOwn) {
  inEveryWindow([](platform::MdiFrame& window) {
    QStringList names;
    for (QWidget* field : window.findChildren<QWidget*>())
      if (isField(*field)) names << spokenName(*field);
    const QString title = window.title();
    SCOPED_TRACE(title.toStdString() + ": " + names.join(u" | ").toStdString());
    EXPECT_FALSE(names.contains(QString()) || names.contains(title));
    EXPECT_EQ(names.removeDuplicates(), 0);
  });
}

TEST_F(KeyboardJourney, EveryControlThatTabReachesHasANameAndShowsTheFocus) {
  inEveryWindow([](platform::MdiFrame& window) {
    for (QWidget* part : window.findChildren<QWidget*>()) {
      if (!takesTab(*part)) continue;
      const std::string name = window.title().toStdString() + ": " + part->metaObject()->className() + " \"" +
                               spokenName(*part).toStdString() + "\"";
      const bool isPage = part->inherits("QTextBrowser");
      EXPECT_FALSE(spokenName(*part).isEmpty()) << name;
      window.setFocus();
      QWidget& seen = isPage ? *part->parentWidget() : *part;  // which shows it for any engine
      const QImage before = seen.grab().toImage();
      part->setFocus(Qt::TabFocusReason);
      EXPECT_TRUE(part->hasFocus()) << name;
      EXPECT_NE(seen.grab().toImage(), before) << name;
    }
  });
}

TEST_F(KeyboardJourney, TheTabKeyGoesRoundAllControlsAndBack) {
  inEveryWindow([](platform::MdiFrame& window) {
    QList<QPointer<QWidget>> all;  // the list of refused orders can close meanwhile
    for (QWidget* part : window.findChildren<QWidget*>())
      if (takesTab(*part)) all << part;
    if (all.isEmpty()) return;
    // There, Tab asks for the code that was typed, and stays.
    const bool keepsTab = window.findChild<CodeEdit*>();
    for (const bool forwards : {true, false}) {
      if (forwards && keepsTab) continue;
      auto missed = all;
      if (all[0]) all[0]->setFocus();
      for (qsizetype presses = all.size() + 1; presses > 0 && !missed.isEmpty() && all[0]; --presses) {
        QTest::keyClick(window.window()->windowHandle(), forwards ? Qt::Key_Tab : Qt::Key_Backtab,
                        forwards ? Qt::NoModifier : Qt::ShiftModifier);
        missed.removeOne(QApplication::focusWidget());
        if (QWidget* list = QApplication::activePopupWidget()) {  // which has dropped down by itself
          missed.removeOne(list->parentWidget());
          list->close();
        }
      }
      for (QWidget* part : missed)
        EXPECT_FALSE(part && takesTab(*part)) << window.title().toStdString() << (forwards ? ": Tab" : ": Shift+Tab")
                                      << " misses " << part->metaObject()->className() << " "
                                      << spokenName(*part).toStdString();
    }
  });
}

}  // namespace
