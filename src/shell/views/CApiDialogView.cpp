#include "shell/views/CApiDialogView.h"

#include "platform/windows/FrameUse.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"

CApiDialogView::CApiDialogView() : QDialog(&theApp().mainFrame()) {}

void CApiDialogView::receive(const CApiReplyData& data) {
  const platform::FrameUse use(this);
  CBaseLayout::receive(data);
}
