#include "shell/views/UserTyping.h"

#include "controls/edit/CFloatEdit.h"
#include "platform/windows/Application.h"
#include "platform/windows/Hand.h"

bool isUserTyping() {
  const QWidget* field = QApplication::focusWidget();
  return field && isBeingFilled(field) && platform::Application::hand().isAt(*field);
}
