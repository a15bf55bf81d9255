#include "shell/frame/MainMenu.h"

#include <QAccessible>
#include <QHBoxLayout>
#include <QMenuBar>

#include <functional>

#include "core/Format.h"
#include "look/Look.h"
#include "model/MarketTime.h"
#include "model/Meanings.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/BarButton.h"
#include "shell/views/FormTexts.h"

using namespace Qt::StringLiterals;

namespace {

constexpr Command kLanguages[] = {Command::English, Command::TraditionalChinese, Command::SimplifiedChinese};

QString nameInMenu(const CommandRow& row) {
  // A language is called by its own name, whatever the current one.
  for (int language = 0; language < 3; ++language)
    if (row.command == kLanguages[language]) return theApp().m_textTable.GetText(unsigned(row.textId), language);
  const QString text = textOf(row.textId);
  return row.command == Command::About ? text + u' ' + textOf(Text::ProductName) : text;
}

QString captionOf(const CommandRow& row) {
  const Zone zone = theApp().GetZone();
  const bool hasKey = *row.hotkey && row.worksIn(zone);
  const QString key = hasKey ? theModel().options.GetActionKeyText(zone, QLatin1String(row.hotkey)) : QString();
  return buttonText(key.isEmpty() ? nameInMenu(row) : nameInMenu(row) + u'\t' + key);
}

// The title with its Alt letter underlined. Where the title lacks that letter, it follows in brackets.
QString titleOf(const MenuRow& row) {
  const QString title = buttonText(textOf(row.title));
  if (!row.letter) return title;
  const qsizetype at = title.indexOf(QLatin1Char(row.letter));
  return at < 0 ? title + u"(&%1)"_s.arg(QLatin1Char(row.letter)) : QString(title).insert(at, u'&');
}

// Called each time a menu opens, so that a new hotkey or a locked layout shows at once.
void refresh(const QMenu& menu) {
  for (QAction* action : menu.actions()) {
    if (action->menu() || action->isSeparator()) continue;
    const auto command = Command(action->data().toInt());
    action->setText(captionOf(CommandTable::row(command)));
    action->setToolTip(meaningOf(CommandTable::row(command).textId));
    action->setEnabled(action->property("usable").toBool() && theApp().m_commands.isEnabled(command));
    if (action->isCheckable()) action->setChecked(command == kLanguages[theApp().GetLanguage()]);
  }
}

// When one menu follows another, Qt gives the keyboard back to the field behind them, and tells screen readers of that.
void tellReadersOfEntry(QMenu* menu) {
  if (!menu->activeAction()) return;  // closed again
  QAccessibleEvent event(menu, QAccessible::Focus);
  event.setChild(int(menu->actions().indexOf(menu->activeAction())));
  QAccessible::updateAccessibility(&event);
}

void addCommand(QMenu& menu, Command command, bool usable) {
  QAction* action = menu.addAction({}, [command] { theApp().m_commands.run(command); });
  action->setData(int(command));
  action->setProperty("usable", usable);
  action->setCheckable(std::ranges::find(kLanguages, command) != std::end(kLanguages));
}

}  // namespace

MainMenu::MainMenu() : bar_(new QMenuBar) {
  constexpr int height = 24;
  setFixedHeight(height);
  bar_->setNativeMenuBar(false);
  auto* row = new QHBoxLayout(this);
  row->setContentsMargins({});
  row->setSpacing(0);
  row->addWidget(bar_, 1, Qt::AlignVCenter);
  lastLogon_ = addButton("lastLogon", opening(WindowKind::LogonHistoryView));
  lastLogon_->setInk(look::kInkSoft);
  zoneSwitch_ = addButton("zoneSwitch", Command::SwitchZone);
}

BarButton* MainMenu::addButton(const char* name, Command command) {
  auto* button = new BarButton;
  button->setObjectName(QLatin1String(name));
  button->setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Expanding);
  layout()->addWidget(button);
  connect(button, &QAbstractButton::clicked, button, [command] { theApp().m_commands.run(command); });
  return button;
}

void MainMenu::clear() {
  for (QMenu* menu : bar_->findChildren<QMenu*>(Qt::FindDirectChildrenOnly)) {
    bar_->removeAction(menu->menuAction());
    menu->setParent(nullptr);
    menu->deleteLater();  // later: a command of this very menu may be running
  }
}

QMenu* MainMenu::addMenu(const MenuRow& row, QMenu* parent, bool usable) {
  const QString title = titleOf(row);
  QMenu* menu = parent ? parent->addMenu(title) : bar_->addMenu(title);
  menu->setEnabled(usable);
  menu->setToolTipsVisible(true);
  connect(menu, &QMenu::aboutToShow, menu, [menu] { refresh(*menu); });
  connect(menu, &QMenu::aboutToShow, menu, std::bind_front(tellReadersOfEntry, menu), Qt::QueuedConnection);
  return menu;
}

void MainMenu::build(const MenuFacts& facts) {
  // Builds the menus only after a change: this is called after each reconnect, and would close an open menu.
  const std::pair now(facts, theApp().GetLanguage());
  if (std::exchange(built_, now) != now) buildMenus(facts);
  showLastLogon();
  showZoneSwitch(facts);
}

void MainMenu::buildMenus(const MenuFacts& facts) {
  clear();
  std::vector<QMenu*> path;   // from the bar down to the menu that is being filled
  int leftOutFrom = INT_MAX;  // depth of a hidden row, which hides all rows below it
  for (const MenuRow& row : mainMenu()) {
    if (row.depth > leftOutFrom) continue;
    const bool isShown = !row.shown || facts.*row.shown;
    leftOutFrom = isShown ? INT_MAX : row.depth;
    if (!isShown) continue;
    path.resize(size_t(row.depth));
    QMenu* parent = path.empty() ? nullptr : path.back();
    const bool usable = !row.usable || facts.*row.usable;
    switch (row.kind) {
      case MenuRow::Popup:
        path.push_back(addMenu(row, parent, usable));
        break;
      case MenuRow::Entry:
        addCommand(*parent, row.command, usable);
        break;
      case MenuRow::Separator:
        parent->addSeparator();
        break;
    }
  }
}

void MainMenu::showLastLogon() {
  const CHalvexClientApp& app = theApp();
  const QString time = FormatDateTime(app.m_tLastLogon);
  const QString shown = time.isEmpty() ? textOf(Text::NotAvailable) : asHongKongTime(time);
  lastLogon_->setText(textOf(Text::LastLoginAt).trimmed().replace(QLatin1String("%s"), shown));
}

void MainMenu::showZoneSwitch(const MenuFacts& facts) {
  zoneSwitch_->setText(textOf(facts.hkOnScreen ? Text::SwitchToGlobal : Text::SwitchToHk));
  zoneSwitch_->setFont(look::font(look::kSizes[0].text, QFont::Bold, look::Language(theApp().GetLanguage())));
  zoneSwitch_->setGround((facts.hkOnScreen ? look::kZoneA : look::kZoneB).band);
  zoneSwitch_->setMinimumWidth(180);
  zoneSwitch_->setVisible(facts.hk && facts.global);
}
