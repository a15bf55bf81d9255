#include "shell/views/DialogKeys.h"

#include <QAbstractButton>
#include <QPushButton>
#include <QTextEdit>

#include <algorithm>

#include "controls/edit/SelectAllEdit.h"
#include "controls/grid/GridView.h"
#include "platform/windows/KeyTaker.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CInformationDlg.h"
#include "shell/frame/CMainFrame.h"
#include "shell/views/CutShort.h"
#include "shell/views/ProgramDialog.h"

namespace dialogkeys {
namespace {

constexpr std::chrono::seconds kLongRest(3);  // for who still waits for what a key has started that has not arrived
constexpr std::chrono::milliseconds kTimeToSee{300};

// With another key it is a hotkey of the windows behind, which may cancel or sell: it answers nothing.
bool isHotkeyWithEnter(const QKeyEvent& key) {
  return isEnter(key) && key.modifiers() & (Qt::ControlModifier | Qt::AltModifier | Qt::ShiftModifier);
}

// Of the windows behind.
bool isHotkey(const QKeyEvent& key) {
  return (key.key() >= Qt::Key_F1 && key.key() <= Qt::Key_F35) || isHotkeyWithEnter(key);
}

void tellThatNothingWasDone() {
  CInformationDlg::EndAside(textOf(Text::KeyWasLost));
  CInformationDlg::TellAside(Text::Alert, textOf(Text::KeyWasLost), look::Icon::Warning);
}

}  // namespace

bool isEnter(const QKeyEvent& key) { return key.key() == Qt::Key_Return || key.key() == Qt::Key_Enter; }
bool isCommand(const QKeyEvent& key) {
  return key.modifiers() & (Qt::ControlModifier | Qt::AltModifier | Qt::MetaModifier);
}

bool isText(const QKeyEvent& key) {
  return !isCommand(key) && !key.text().isEmpty() && key.text().front().isPrint() && key.key() != Qt::Key_Space;
}

bool isDeaf(const QWidget* focus) {
  const auto* page = qobject_cast<const QTextEdit*>(focus);
  return !focus || qobject_cast<const QAbstractButton*>(focus) || (page && page->isReadOnly());
}

bool isForNobody(const QKeyEvent& key, const QWidget* focus) { return isHotkey(key) || (isText(key) && isDeaf(focus)); }

bool leadsOn(const QKeyEvent& key) {
  constexpr Qt::Key keys[] = {Qt::Key_Tab, Qt::Key_Backtab, Qt::Key_Left, Qt::Key_Right, Qt::Key_Up, Qt::Key_Down};
  return std::ranges::find(keys, key.key()) != std::end(keys);
}

bool tellThoseBehind(const QKeyEvent& key, QWidget* focusBehind) {
  bool matters = false;
  const auto tellAround = [&](QWidget* widget) {
    for (; widget; widget = widget->parentWidget())
      if (auto* taker = dynamic_cast<platform::KeyTaker*>(widget)) matters |= taker->missKey(key);
  };
  tellAround(focusBehind);
  // A question may lie between a message and the work.
  const auto* question = focusBehind ? dynamic_cast<const ProgramDialog*>(focusBehind->window()) : nullptr;
  if (question) tellAround(question->workBehind());
  return matters;
}

void tellOfLostCommand(const QKeyEvent& key, const QWidget* focusBehind) {
  const auto obeys = [&key](const QWidget* widget) {
    const auto* taker = dynamic_cast<const platform::KeyTaker*>(widget);
    return taker && !taker->hasHotkeysInFields() && taker->wantsKey(key);
  };
  const QWidget* widget = focusBehind;
  while (widget && !obeys(widget)) widget = widget->parentWidget();
  if (widget) tellThatNothingWasDone();
}

void tellOfLostClick(const QPoint& onScreen) {
  const CMainFrame& frame = theApp().mainFrame();
  const QWidget* there = frame.isVisible() ? frame.childAt(frame.mapFromGlobal(onScreen)) : nullptr;
  if (!there || !there->isEnabled()) return;
  const auto* list = qobject_cast<const GridView*>(there->parentWidget());
  const bool isInList = list && list->hasButtonAt(list->viewport()->mapFromGlobal(onScreen));
  if (isInList || qobject_cast<const QPushButton*>(there)) tellThatNothingWasDone();
}

bool BusyHandsFilter::eventFilter(QObject*, QEvent* event) {
  const auto now = platform::steadyNow();
  if (event->type() == QEvent::MouseButtonPress) {
    rested_ = rested_ || now - shownAt_ >= kTimeToSee;
    if (!rested_) tellOfLostClick(static_cast<QMouseEvent*>(event)->globalPosition().toPoint());
    return !rested_;
  }
  if (event->type() != QEvent::KeyPress) return false;
  const auto& key = *static_cast<QKeyEvent*>(event);
  if (isForNobody(key, dialog_.focusWidget())) {
    if (auto* interrupted = dynamic_cast<SelectAllEdit*>(focusBehind_.data()); interrupted && isText(key)) {
      interrupted->dropHalf();
      noteCutShort(*interrupted);
    }
    const bool isMissed = tellThoseBehind(key, focusBehind_);
    if (isHotkey(key) && !isMissed) tellOfLostCommand(key, focusBehind_);
    last_ = now;
    rested_ = isExpected_ = false;
    hasMissedKeys_ = true;
    return true;
  }
  if (rested_) return false;
  if (!isEnter(key)) tellOfLostCommand(key, focusBehind_);  // Delete or Ctrl+Up, say, which the user has bound
  const auto rest = now - std::exchange(last_, now);
  if (isExpected_ && now - shownAt_ < kTimeToSee) return true;
  const bool isForBehind = isQuestion_ && isEnter(key) && std::exchange(hasMissedKeys_, false) && rest < kLongRest;
  const bool isTooEarly = rest < kRest || (leadsOn(key) && now - shownAt_ < kLongRest);
  if (!isExpected_ && (isTooEarly || isForBehind)) {
    tellThoseBehind(key, focusBehind_);
    return true;
  }
  rested_ = true;
  return false;
}

}  // namespace dialogkeys
