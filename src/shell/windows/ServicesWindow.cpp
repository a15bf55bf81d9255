#include "shell/windows/ServicesWindow.h"

#include "model/records/HistoryRecords.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CProcessorView.h"
#include "shell/windows/WindowKind.h"

void openServices(const CServices& service) {
  WindowCatalogue& windows = theApp().m_windows;
  constexpr WindowKind kind = WindowKind::AdditionalServicesView;
  const bool isOpen = windows.find(kind);
  CChildFrame* frame = windows.openOrRaise(kind);
  if (!frame) return;
  if (!isOpen) frame->setLocked(false);  // it is no part of a locked layout, and the user must be able to close it
  if (auto* list = dynamic_cast<ServicesWindow*>(frame->GetActiveView())) list->choose(service.ServiceID);
}
