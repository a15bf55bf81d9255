#include "shell/views/CApiDialogView.h"

#include "platform/windows/FrameUse.h"

void CApiDialogView::receive(const CApiReplyData& data) {
  const platform::FrameUse use(this);
  CBaseLayout::receive(data);
}
