#include "shell/windows/CWindowPool.h"

#include <algorithm>

#include "core/AppMessages.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CProcessorView.h"

namespace {

AIOrderTarget* targetOf(const CChildFrame* frame) {
  return frame ? dynamic_cast<AIOrderTarget*>(frame->GetActiveView()) : nullptr;
}

}  // namespace

CChildFrame* CWindowPool::OpenWindow() {
  CChildFrame* frame = slots_ ? slots_->OpenWindow() : nullptr;
  if (!frame) return nullptr;
  open_.add(*frame);
  frame->whenClosed([this, frame] { UnregisterTargetWindow(*frame); });
  return frame;
}

void CWindowPool::UnregisterTargetWindow(const CChildFrame& closed) {
  if (target_ != &closed) return;
  target_ = nullptr;
  PickTargetWindow();
}

void CWindowPool::Broadcast(qintptr wParam, qintptr lParam) const {
  for (const CChildFrame* frame : open_.frames()) platform::post(frame->targetId(), WM_APP_REFRESH, wParam, lParam);
}

CChildFrame* CWindowPool::OpenWindowAsTarget(bool makeTarget) {
  CChildFrame* frame = OpenWindow();
  if (!targetOf(frame) || !makeTarget) return frame;
  if (!target_)
    SetTargetWindow(*frame);
  else
    targetOf(frame)->SetTarget(false);  // its saved layout may have marked it as the target
  return frame;
}

void CWindowPool::SetTargetWindow(CChildFrame& frame) {
  if (AIOrderTarget* old = targetOf(target_)) old->SetTarget(false);
  target_ = &frame;
  if (AIOrderTarget* chosen = targetOf(target_)) chosen->SetTarget(true);
}

void CWindowPool::PickTargetWindow() {
  if (theApp().m_bClosing) return;
  const auto& frames = open_.frames();
  const auto latest = std::find_if(frames.rbegin(), frames.rend(), [](const CChildFrame* frame) {
    const AIOrderTarget* form = targetOf(frame);
    return form && !form->IsTarget();
  });
  if (latest != frames.rend()) SetTargetWindow(**latest);
}

void CWindowPool::restoreTargets() {
  if (!RestoreTargetWindow()) PickTargetWindow();
}

bool CWindowPool::RestoreTargetWindow() {
  for (CChildFrame* frame : open_.frames()) {
    const AIOrderTarget* form = targetOf(frame);
    if (!form || !form->IsTarget()) continue;
    SetTargetWindow(*frame);
    return true;
  }
  return false;
}
