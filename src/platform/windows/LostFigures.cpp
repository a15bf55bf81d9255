#include "platform/windows/LostFigures.h"

#include <QAbstractItemView>
#include <QApplication>
#include <QComboBox>

#include "platform/Clock.h"
#include "platform/windows/Application.h"
#include "platform/windows/InputState.h"

namespace platform {
namespace {

constexpr std::chrono::seconds kOneNumber(1);  // from figure to figure, at the most

// A list that is open, or has the keyboard, leads to the item that is typed.
bool isInList(const QAbstractItemModel& items, const QString& figure) {
  return !items.match(items.index(0, 0), Qt::DisplayRole, figure, 1, Qt::MatchContains).isEmpty();
}

bool takesFigure(const QWidget* there, const QString& figure) {
  if (!there) return false;
  if (const auto* list = qobject_cast<const QAbstractItemView*>(there))
    return there->window()->windowType() == Qt::Popup && isInList(*list->model(), figure);
  const auto* box = qobject_cast<const QComboBox*>(there);
  if (box && !box->isEditable()) return isInList(*box->model(), figure);
  return there->testAttribute(Qt::WA_InputMethodEnabled);
}

}  // namespace

void followFigures(const QKeyEvent& key) {
  const bool isFigure = !key.text().isEmpty() && (key.text().front().isDigit() || key.text() == u".") &&
                        !(key.modifiers() & (Qt::ControlModifier | Qt::AltModifier | Qt::MetaModifier));
  if (!isFigure || QApplication::activeModalWidget()) return;  // a dialog tells those whom it has kept from a key
  const QWidget* popup = QApplication::activePopupWidget();
  const QWidget* there = popup && popup->focusWidget() ? popup->focusWidget() : popup;
  if (takesFigure(there ? there : QApplication::focusWidget(), key.text())) return;
  LostFigure& lost = Application::input().lostFigure;
  const auto now = steadyNow();
  lost = {now, (now - lost.at < kOneNumber ? lost.text : QString()) + key.text()};
}

const LostFigure& lastLostFigure() { return Application::input().lostFigure; }
void forgetLostFigure() { Application::input().lostFigure = {}; }

}  // namespace platform
