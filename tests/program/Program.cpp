#include "program/Program.h"

#include <QMenuBar>
#include <QTest>

#include "platform/windows/KeyboardPlace.h"
#include "resources/Text.h"
#include "session/logon/CSSOLogonDlg.h"
#include "session/risk/CRiskDlg.h"
#include "shell/app/LayoutKeeper.h"

namespace {

// A dialog that lies under another takes no input.
bool isUsable(const QWidget& control) {
  const QWidget* dialog = platform::dialogAround(control);
  const bool isCovered = dialog->isModal() && dialog != platform::frontDialog();
  return control.isVisible() && control.isEnabled() && !isCovered;
}

QLineEdit* fieldOf(const QWidget& window, const QString& label) {
  for (const auto* rows : window.findChildren<QFormLayout*>())
    for (int row = 0; row < rows->rowCount(); ++row) {
      const QLayoutItem* head = rows->itemAt(row, QFormLayout::LabelRole);
      if (!head || qobject_cast<QLabel*>(head->widget())->text() != label) continue;
      QWidget* field = rows->itemAt(row, QFormLayout::FieldRole)->widget();
      auto* edit = qobject_cast<QLineEdit*>(field);
      return edit ? edit : field->findChild<QLineEdit*>(QString(), Qt::FindDirectChildrenOnly);
    }
  return nullptr;
}

// The entries that lead from this menu to the command; empty when it is not there.
QList<QAction*> wayTo(Command command, const QWidget& menu) {
  for (QAction* entry : menu.actions()) {
    if (entry->data() == int(command)) return {entry};
    if (const auto rest = entry->menu() ? wayTo(command, *entry->menu()) : QList<QAction*>(); !rest.isEmpty())
      return QList{entry} + rest;
  }
  return {};
}

std::string nameOf(Command command) { return textOf(CommandTable::row(command).textId).toStdString(); }

}  // namespace

Program::Program(const QStringList& switches) : app_(std::make_unique<CHalvexClientApp>()) {
  if (!switches.isEmpty()) app_->InitInstance(QStringList{QStringLiteral("halvex")} + switches);
  registerFeatures(*app_);
  app_->m_pLogonInfo->Language = 0;
}

void Program::run(std::function<void()> script) {
  const auto logOn = [this] {
    if (!app_->RunLogonDialog()) QCoreApplication::exit();
  };
  QMetaObject::invokeMethod(qApp, logOn, Qt::QueuedConnection);
  Script::run([&] {
    try {
      script();
    } catch (const Script::Stop& stop) {
      ADD_FAILURE() << stop.why << "; the last message boxes: " << alerts.take().join(u" | ").toStdString();
    }
  });
}

void Program::awaitEnd() { need(Script::hasProgramEnded, "The program has not ended"); }

void Program::need(const std::function<bool()>& condition, const std::string& otherwise) {
  if (!Script::waits(condition)) throw Script::Stop{otherwise};
}

void Program::press(QWidget& window, const QString& caption) {
  QAbstractButton* found = nullptr;
  const auto isThere = [&, window = QPointer(&window)] {
    if (!window) return false;
    for (QAbstractButton* button : window->findChildren<QAbstractButton*>())
      if ((button->text() == caption || button->text().section(u'\n', 0, 0).trimmed() == caption) && isUsable(*button))
        return bool(found = button);
    return false;
  };
  need(isThere, "There is nothing to press that says " + caption.toStdString());
  Script::act(found, [found] { found->click(); });
}

void Program::type(QWidget& window, int labelId, const QString& typed) {
  QLineEdit* edit = nullptr;
  need(
      [&, window = QPointer(&window)] { return window && (edit = fieldOf(*window, text(labelId))) && isUsable(*edit); },
      "There is no field to type in called " + text(labelId).toStdString());
  edit->setText(typed);
}

void Program::press(Qt::Key key, Qt::KeyboardModifiers held) {
  QWidget* window = nullptr;
  const auto hasKeyboard = [&] {
    window = platform::frontDialog() ? platform::frontDialog() : &app_->mainFrame();
    window->window()->activateWindow();
    // A box that has just closed may still take the keyboard away.
    Script::act(qApp, [] { QCoreApplication::processEvents(); });
    return QApplication::activeWindow() == window->window();
  };
  need(hasKeyboard, "No window takes keys");
  // As from the desktop, the release comes while a dialog is open that the key has opened.
  const QPointer keys = window->window()->windowHandle();
  Script::act(qApp, [=] { QTest::keyPress(keys, key, held); });
  if (Script::hasProgramEnded()) return;
  Script::act(qApp, [=] {
    if (keys) QTest::keyRelease(keys, key, held);
  });
  constexpr int kUntilNextPress = 20;  // milliseconds: no hand presses the key again any sooner
  Script::waits([] { return false; }, kUntilNextPress);
}

void Program::type(const char* keys) {
  for (; *keys; ++keys) press(*keys == '\n' ? Qt::Key_Return : QTest::asciiToKey(*keys));
}

void Program::choose(Command command) {
  Script::act(&app_->mainFrame(),
              [this, command] { EXPECT_TRUE(app_->m_commands.run(command)) << nameOf(command) << " is greyed"; });
}

void Program::click(Command command) {
  auto* bar = app_->mainFrame().findChild<QMenuBar*>();
  QList<QAction*> way;
  // At the native windows, as the system does it: the pointer moves there, which a menu waits for. While the desktop is
  // still opening, the menus may be built anew, or a window may take a click's menu away: then the user clicks again.
  const auto hasOpened = [&] {
    way = wayTo(command, *bar);
    if (way.isEmpty()) throw Script::Stop{"No menu has " + nameOf(command)};
    if (way[0]->menu()->isVisible()) return true;
    QWidget* frame = bar->window();
    const QPoint title = bar->mapTo(frame, bar->actionGeometry(way[0]).center());
    Script::act(bar, [=] { QTest::mouseClick(frame->windowHandle(), Qt::LeftButton, {}, title); });
    return false;
  };
  need(hasOpened, "The menu has not opened");
  for (qsizetype step = 1; step < way.size(); ++step) {
    const auto isBuiltAnew = [&] { return wayTo(command, *bar) != way; };
    need([&] { return isBuiltAnew() || way[step - 1]->menu()->isVisible(); }, "The menu has not opened");
    if (isBuiltAnew()) return click(command);
    QMenu* menu = way[step - 1]->menu();
    const QPoint at = menu->actionGeometry(way[step]).center();
    Script::act(qApp, [=] { QTest::mouseClick(menu->windowHandle(), Qt::LeftButton, {}, at); });
  }
}

bool Program::says(const QWidget& window, const QString& sentence) {
  return std::ranges::any_of(window.findChildren<QLabel*>(),
                             [&](const QLabel* label) { return label->isVisible() && label->text() == sentence; });
}

bool Program::reads(const QWidget& window, const QString& sentence) {
  return Script::waits([&, window = QPointer(&window)] { return window && says(*window, sentence); });
}

QStringList Program::hears() {
  QStringList said;
  Script::waits([&] { return !(said = alerts.take()).isEmpty(); });
  return said;
}

void Program::logOn(const QString& pin) {
  auto& dialog = *await<CSSOLogonDlg>();
  type(dialog, Text::LoginPin, pin);
  press(dialog, Text::LogInButton);
}

void Program::acceptRisks() {
  press(*await<CRiskDlg>(), Text::Agree);
  awaitDesktop();
}

void Program::awaitDesktop() {
  const auto stands = [this] {
    return app_->isConnected() && app_->m_mainStorage.AllLoaded && app_->mainFrame().isVisible() &&
           app_->m_mainStorage.accounts.GetAccount(app_->GetUserID()) && app_->layout().isOpen();
  };
  need(stands, "The desktop has not opened");
}
