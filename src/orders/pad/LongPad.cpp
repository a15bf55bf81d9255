#include "orders/pad/LongPad.h"

#include <QGridLayout>

#include "orders/pad/COrderTicketView.h"
#include "platform/windows/MdiArea.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/FlowLayout.h"

LongPad::LongPad(COrderTicketView& pad, int gap) : whole(padGrid(pad)) {
  auto* line = new FlowLayout;
  line->setSpacing(gap);
  line->setWidest([&pad, grid = whole] {
    const CChildFrame* frame = pad.GetParentFrame();
    if (!frame) return QWIDGETSIZE_MAX;
    const QMargins margins = grid->contentsMargins();
    const int around = frame->width() - pad.width() + margins.left() + margins.right();
    return frame->area().sight().width() - around;
  });
  whole->addLayout(line, 0, 0);
  for (QGridLayout*& half : halves) {
    line->addLayout(half = new QGridLayout);
    half->setHorizontalSpacing(gap);
    half->setVerticalSpacing(whole->verticalSpacing());
  }
}
