#include "monkey/Monkey.h"

#include <QAbstractItemView>
#include <QAbstractSpinBox>
#include <QApplication>
#include <QComboBox>
#include <QFileDialog>
#include <QLineEdit>
#include <QMenuBar>
#include <QPushButton>

#include "controls/edit/CFloatEdit.h"
#include "controls/edit/CSymbolEdit.h"
#include "platform/Clock.h"
#include "platform/windows/KeyboardPlace.h"
#include "resources/Text.h"
#include "session/guard/CLockDlg.h"
#include "session/guard/CReConnectDlg.h"
#include "session/logon/CSSOLogonDlg.h"
#include "session/risk/CRiskDlg.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/views/CMdiBackground.h"
#include "shell/windows/Command.h"

namespace {

constexpr size_t kMostWindows = 14;
constexpr int kTriesBeforeLeaving = 20, kMostTriesAtADialog = 3000;

constexpr const char* kHkSymbols[] = {"700", "728", "5", "1186", "939", "13901", "55432", "9731", "600519", "99999"};
constexpr const char* kUsSymbols[] = {"ACRN", "ACRN", "BRYN", "RVLT", "TB0531", "NONE"};
constexpr const char* kNumbers[] = {"100", "500", "1000", "2000", "41.25",      "214.3",
                                    "420", "0.5", "0",    "-1",   "99999999999"};
constexpr const char* kWords[] = {"abc", "%s {0}", "<a&b>'", "騰訊", "2026/13/45", "1,5", " "};
// Those that the practice market binds, and those that move and edit.
constexpr const char* kKeys[] = {"F2",        "F3",        "F4",      "F5",      "F5",           "F6",
                                 "F6",        "F7",        "F8",      "F9",      "F10",          "F11",
                                 "F12",       "Ctrl+1",    "Ctrl+2",  "Ctrl+3",  "Ctrl+B",       "Ctrl+G",
                                 "Ctrl+M",    "Ctrl+F5",   "Alt+F5",  "Ctrl+F6", "Alt+F6",       "Return",
                                 "Return",    "Num+Enter", "Tab",     "Tab",     "Shift+Tab",    "Esc",
                                 "Up",        "Down",      "Left",    "Right",   "Home",         "End",
                                 "Backspace", "Del",       "Space",   "Ctrl+A",  "Ctrl+Tab",     "Ctrl+Shift+F6",
                                 "Num++",     "Num+-",     "Num+Del", "Ctrl+J",  "Ctrl+Shift+J", "Ctrl+U"};

template <class Widget>
QList<Widget*> usable(const QWidget& window) {
  QList<Widget*> found = window.findChildren<Widget*>();
  found.removeIf([&](const QWidget* widget) {
    return widget->window() != window.window() || !widget->isEnabled() || widget->visibleRegion().isEmpty();
  });
  return found;
}

bool isControl(const QWidget* widget) {
  return qobject_cast<const QAbstractButton*>(widget) || qobject_cast<const QLineEdit*>(widget) ||
         qobject_cast<const QComboBox*>(widget) || qobject_cast<const QTabBar*>(widget) ||
         qobject_cast<const QAbstractItemView*>(widget->parentWidget());
}

QPushButton* buttonSaying(const QWidget& dialog, int text) {
  for (QPushButton* button : usable<QPushButton>(dialog))
    if (button->text() == textOf(text)) return button;
  return nullptr;
}

}  // namespace

void Monkey::decide() {
  // The program would call whatever computer is named there.
  if (auto* host = theApp().mainFrame().findChild<QLineEdit*>("miniQuoteHost")) host->setReadOnly(true);
  if (QWidget* popup = QApplication::activePopupWidget()) return choose(*popup);
  if (getsIn()) return;
  if (QWidget* dialog = platform::frontDialog()) return answer(*dialog);
  if (theApp().mainFrame().isVisible()) work();
}

bool Monkey::getsIn() {
  QWidget* dialog = platform::frontDialog();
  QWidget& front = dialog ? *dialog : theApp().mainFrame();
  if (front.isVisible() && !front.isActiveWindow()) front.activateWindow();  // as a window manager would
  if (!dialog) return false;

  if (dynamic_cast<CSSOLogonDlg*>(dialog) || dynamic_cast<CLockDlg*>(dialog)) {
    for (QLineEdit* edit : usable<QLineEdit>(*dialog)) {
      if (edit->echoMode() == QLineEdit::Normal) continue;
      hand_.click(*edit, edit->rect().center());
      hand_.press(Qt::CTRL | Qt::Key_A);
      hand_.type(pin);
      hand_.press(Qt::Key_Return);
    }
    return true;
  }
  if (!dynamic_cast<CReConnectDlg*>(dialog) && !dynamic_cast<CRiskDlg*>(dialog)) return false;
  for (const int text : {Text::ReConnect, Text::Agree})
    if (QPushButton* button = buttonSaying(*dialog, text)) hand_.click(*button, button->rect().center());
  return hand_.isBusy();
}

void Monkey::answer(QWidget& dialog) {
  triesAtDialog_ = &dialog == dialog_ ? triesAtDialog_ + 1 : 0;
  dialog_ = &dialog;
  if (triesAtDialog_ > kMostTriesAtADialog) qFatal("There is no way out of %s", typeid(dialog).name());

  // Left to itself in there, it would rename and delete files.
  if (qobject_cast<QFileDialog*>(&dialog)) {
    if (triesAtDialog_ > 0 || dice_.chance(30)) return hand_.press(Qt::Key_Escape);
    hand_.press(Qt::CTRL | Qt::Key_A);
    hand_.type(folder_ + QStringLiteral("/%1.csv").arg(dice_.below(1'000'000)));
    return hand_.press(Qt::Key_Return);
  }
  // Some keep Enter and Escape for their fields.
  if (const auto buttons = usable<QPushButton>(dialog); triesAtDialog_ > kTriesBeforeLeaving && !buttons.isEmpty()) {
    QPushButton& button = *dice_.oneOf(buttons);
    hand_.click(button, button.rect().center());
  }
  const int roll = dice_.below(100);
  if (roll < 35) return pressOrHold(Qt::Key_Return);
  if (roll < 42) return hand_.press(Qt::Key_Escape);
  if (roll < 50) return pressSomeKey();
  touch(dialog);
}

void Monkey::choose(QWidget& popup) {
  auto* menu = qobject_cast<QMenu*>(&popup);
  if (dice_.chance(3)) return hand_.press(Qt::Key_Escape);
  if (!menu) {
    for (int steps = dice_.below(4); steps > 0; --steps) hand_.press(dice_.chance(70) ? Qt::Key_Down : Qt::Key_Up);
    return dice_.chance(70) ? hand_.press(Qt::Key_Return) : clickIn(popup);
  }
  QList<QAction*> entries = menu->actions();
  const bool mayLeave = dice_.chance(10);
  entries.removeIf([&](const QAction* entry) {
    return entry->isSeparator() || !entry->isEnabled() || (entry->data() == int(Command::Exit) && !mayLeave);
  });
  if (entries.isEmpty()) return hand_.press(Qt::Key_Escape);
  // A menu of its own counts as much as its entries do.
  for (QAction* entry : QList(entries))
    if (entry->menu()) entries.insert(entries.size(), entry->menu()->actions().size(), entry);
  hand_.click(*menu, menu->actionGeometry(dice_.oneOf(entries)).center());
}

void Monkey::work() {
  CMainFrame& frame = theApp().mainFrame();
  platform::MdiFrame* window = frame.desktop().activeFrame();
  const auto windows = frame.desktop().frames();
  const auto shown = std::ranges::count_if(windows, &QWidget::isVisible);
  const int roll = dice_.below(100);
  if (!frame.IsLayoutUnlocked() && roll < 10) return hand_.press(Qt::CTRL | Qt::Key_L);
  if (size_t(shown) > kMostWindows && roll < 30) return hand_.press(Qt::CTRL | Qt::Key_F4);
  if (!window || roll < 9) return openMenu();
  if (roll < 10)
    return hand_.drag(*window, {dice_.below(60), dice_.below(16)}, {dice_.below(200) - 100, dice_.below(200) - 100});
  if (roll < 14) return touch(frame);
  if (roll < 28) return placeOrder(*window);
  if (roll < 34)
    return hand_.press(dice_.chance(70) ? QKeyCombination(Qt::Key_F12) : Qt::CTRL | Qt::Key_B);  // to an order book
  if (roll < 50) return pressSomeKey();
  touch(*window);
}

void Monkey::openMenu() {
  auto* bar = theApp().mainFrame().findChild<QMenuBar*>();
  QList<QAction*> menus;
  for (QAction* menu : bar->actions())
    if (menu->isEnabled()) menus.insert(menus.size(), menu->menu()->actions().size(), menu);
  if (!menus.isEmpty()) hand_.click(*bar, bar->actionGeometry(dice_.oneOf(menus)).center());
}

// Chance alone would seldom get that far.
void Monkey::placeOrder(QWidget& window) {
  const auto symbols = usable<CSymbolEdit>(window);
  if (symbols.isEmpty()) return hand_.press(dice_.chance(70) ? QKeyCombination(Qt::Key_F11) : Qt::CTRL | Qt::Key_1);
  hand_.click(*symbols.first(), symbols.first()->rect().center());
  hand_.press(Qt::CTRL | Qt::Key_A);
  hand_.type(QLatin1String(theApp().GetZone().isHongKong() ? dice_.oneOf(kHkSymbols) : dice_.oneOf(kUsSymbols)));
  hand_.press(Qt::Key_Tab);
  for (int wait = dice_.below(30); wait > 0; --wait) hand_.then([] {});  // the price may come, or not yet
  if (const auto numbers = usable<CFloatEdit>(window); !numbers.isEmpty() && dice_.chance(40)) {
    CFloatEdit& number = *dice_.oneOf(numbers);
    hand_.click(number, number.rect().center());
    typeAndWait(number, QLatin1String(dice_.oneOf(kNumbers)));
  }
  pressOrHold(dice_.chance(70) ? Qt::Key_F5 : Qt::Key_F6);
}

void Monkey::touch(QWidget& window) {
  QList<QWidget*> widgets = usable<QWidget>(window);
  if (dice_.chance(85)) widgets.removeIf([](const QWidget* widget) { return !isControl(widget); });
  if (widgets.isEmpty()) return clickIn(window);
  QWidget& widget = *dice_.oneOf(widgets);
  clickIn(widget);
  auto* edit = qobject_cast<QLineEdit*>(&widget);
  if (!edit || dice_.chance(20)) return;
  typeAndWait(*edit, QString::fromUtf8(dice_.chance(10)                     ? dice_.oneOf(kWords)
                                       : qobject_cast<CFloatEdit*>(&widget) ? dice_.oneOf(kNumbers)
                                       : theApp().GetZone().isHongKong()    ? dice_.oneOf(kHkSymbols)
                                                                            : dice_.oneOf(kUsSymbols)));
  if (dice_.chance(70)) hand_.press(dice_.chance(70) ? Qt::Key_Tab : Qt::Key_Return);
}

// In a list, the first rows are the likeliest to hold something.
void Monkey::clickIn(QWidget& widget) {
  const QRect seen = widget.visibleRegion().boundingRect();
  const QPoint at = seen.topLeft() + QPoint(dice_.below(seen.width()),
                                            dice_.below(std::min(seen.height(), dice_.chance(70) ? 80 : 2000)));
  const int roll = dice_.below(100);
  if (roll < 15) return hand_.doubleClick(widget, at);
  hand_.click(widget, at, roll < 22 ? Qt::RightButton : Qt::LeftButton);
  if (roll > 95) hand_.turnWheel(widget, dice_.below(7) - 3);
}

void Monkey::pressSomeKey() { pressOrHold(QKeySequence(QLatin1String(dice_.oneOf(kKeys)))[0]); }

void Monkey::pressOrHold(QKeyCombination key) { hand_.hold(key, dice_.chance(10) ? 40 : 0); }

// Whatever answers come meanwhile, what was typed stays as long as nobody types anything else.
void Monkey::typeAndWait(QLineEdit& edit, const QString& text) {
  const auto began = std::make_shared<std::chrono::milliseconds>();
  hand_.then([=] { *began = platform::steadyNow(); });
  hand_.press(Qt::CTRL | Qt::Key_A);
  hand_.type(text);
  const auto typed = std::make_shared<QString>();
  const auto hasKeyboard = [field = QPointer(&edit)] { return field && field->hasFocus() && !field->isReadOnly(); };
  hand_.then([=, field = QPointer(&edit)] {
    const auto* number = qobject_cast<CFloatEdit*>(field.data());  // it takes no letters, and stays as it was
    if (number && !number->isTypedSince(*began)) return;
    if (hasKeyboard() && !platform::frontDialog()) *typed = field->text();
  });
  for (int wait = dice_.below(60); wait > 0; --wait) hand_.then([] {});
  hand_.then([=, field = QPointer(&edit)] {
    if (!typed->isEmpty() && hasKeyboard() && field->text() != *typed)
      qFatal("The user has typed %s into %s, and it says %s now", qUtf8Printable(*typed),
             qUtf8Printable(field->accessibleName() + field->objectName()), qUtf8Printable(field->text()));
  });
}
