#include "shell/views/CApiDialogView.h"

#include "core/AppMessages.h"
#include "platform/windows/FrameUse.h"

void CApiDialogView::receive(const CApiReplyData& data) {
  const platform::FrameUse use(this);
  CBaseLayout::receive(data);
}

qintptr CApiDialogView::onMessage(platform::Message& message) {
  if (message.id == WM_APP_LANGUAGE_CHANGED) texts.apply();
  return 0;
}
