#include "platform/windows/FrameUse.h"

#include "platform/windows/Application.h"
#include "platform/windows/FrameDialogs.h"
#include "platform/windows/InputState.h"
#include "platform/windows/MdiFrame.h"

namespace platform {
namespace {

FrameUse*& top() { return Application::input().frameUse; }

}  // namespace

FrameUse::FrameUse(const QObject* object) : frame_(frameOf(object)), below_(std::exchange(top(), this)) {}

FrameUse::~FrameUse() {
  top() = below_;
  if (!frame_ || !frame_->isClosed()) return;
  for (const FrameUse* use = top(); use; use = use->below_)
    if (use->frame_ == frame_) return;
  delete frame_;
}

MdiFrame* FrameUse::frameOf(const QObject* object) {
  for (; object; object = object->parent()) {
    if (!object->isWidgetType()) continue;
    auto* widget = static_cast<const QWidget*>(object);
    if (MdiFrame* frame = MdiFrame::cast(widget)) return frame;
    if (MdiFrame* opener = widget->isModal() ? openerOf(*widget) : nullptr) return opener;
  }
  return nullptr;
}

MdiFrame* FrameUse::current() { return top() ? top()->frame_ : nullptr; }

void FrameUse::forget(const MdiFrame* frame) {
  for (FrameUse* use = top(); use; use = use->below_)
    if (use->frame_ == frame) use->frame_ = nullptr;
}

}  // namespace platform
