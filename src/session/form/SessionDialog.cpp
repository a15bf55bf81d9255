#include "session/form/SessionDialog.h"
#include "platform/windows/TypingKey.h"

#include <QCloseEvent>
#include <QComboBox>

namespace {

QWidget& withBanner(QWidget& window, QWidget* banner) {
  auto* layout = new QVBoxLayout(&window);
  layout->setContentsMargins({});
  layout->setSpacing(0);
  layout->addWidget(banner);
  return window;
}

}  // namespace

SessionDialog::SessionDialog(int titleId, QWidget* banner) : form_(withBanner(*this, banner), texts, titleId) {}

void SessionDialog::keepOpen() {
  staysOpen_ = true;
  removeCloseBox();
}

void SessionDialog::removeCloseBox() {
  hasCloseBox_ = false;  // for window managers that show it all the same
  setWindowFlags((windowFlags() | Qt::CustomizeWindowHint | Qt::WindowTitleHint) & ~Qt::WindowCloseButtonHint);
}

void SessionDialog::showEvent(QShowEvent* event) {
  layout()->setSizeConstraint(QLayout::SetFixedSize);
  CApiDialogView::showEvent(event);
  raise();
  if (!testAttribute(Qt::WA_ShowWithoutActivating)) activateWindow();
}

void SessionDialog::keyPressEvent(QKeyEvent* event) {
  if (platform::isEnter(*event) && qobject_cast<QComboBox*>(focusWidget())) {
    focusNextChild();
  } else if (!staysOpen_ || event->key() != Qt::Key_Escape) {
    CApiDialogView::keyPressEvent(event);
  }
}

void SessionDialog::closeEvent(QCloseEvent* event) {
  if (hasCloseBox_)
    CApiDialogView::closeEvent(event);
  else
    event->ignore();
}
