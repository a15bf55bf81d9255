#include "gallery/PadScenes.h"

#include "gallery/Pictures.h"
#include "gallery/Visitor.h"
#include "orders/entry/CFeeCalculatorView.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/views/CChildFrame.h"
#include "support/PadControls.h"
#include "support/Wait.h"

namespace {

QString text(int id) { return theApp().GetText(id); }

PadControls openWithOrder(WindowKind kind, const char* code) {
  const PadControls pad(dynamic_cast<COrderTicketView&>(*theApp().m_windows.open(kind)->GetActiveView()));
  theApp().mainFrame().activateWindow();
  if (!waitFor([] { return theApp().mainFrame().isActiveWindow(); })) qFatal("The main window takes no keys");
  pad.code().setFocus();
  pad.code().setText(QLatin1String(code));
  pad.price().setFocus();
  if (!waitFor([&] { return pad.price().value() > 0; })) qFatal("No price has come for %s", code);
  return pad;
}

void takeAtEachSize(Pictures& pictures, CProcessorView& view, const QString& name) {
  for (const int zoom : {2, 1, 0}) {
    view.SetZoomType(zoom);
    view.ApplyZoom();
    view.GetParentFrame()->fitContent();
    QCoreApplication::processEvents();
    pictures.take(*view.GetParentFrame(), name, zoom);
  }
}

void close(CProcessorView& view) {
  view.positionKey.clear();  // the next one begins as this one did
  view.GetParentFrame()->closeFrame();
}

void showFullPad(Pictures& pictures, Visitor& visitor) {
  const PadControls pad = openWithOrder(WindowKind::OrderInputHKG, "728");
  pad.quantity().SetValue(2000);
  pad.button(text(Text::LockQuantityTip)).click();
  takeAtEachSize(pictures, pad.view, "pad-full");
  pad.button(">>>").click();
  pad.choose(text(Text::SendIfAtOrAboveLabel));
  pad.field<CFloatEdit>(PadField::TriggerPrice).SetValue(42);
  pad.choose(text(Text::GoodTill));
  takeAtEachSize(pictures, pad.view, "pad-full-conditions");
  visitor.setName("order-confirmation");
  pad.view.SubmitOrder(BuySide);

  pad.choose(text(Text::TimeToSend));
  pad.choose(text(Text::OtherSymbol));
  visitor.setName("order-refused");
  pad.view.SubmitOrder(BuySide);
  pictures.take(*pad.view.GetParentFrame(), "pad-full-refused");

  pad.button(text(Text::CalculateOrderFeeTip)).click();
  takeAtEachSize(pictures, *CFeeCalculatorView::current(), "fee-calculator");
  close(*CFeeCalculatorView::current());
  close(pad.view);
}

void showLongPad(Pictures& pictures) {
  const PadControls pad = openWithOrder(WindowKind::OrderInputLongHKG, "914");
  pad.choose("B");
  takeAtEachSize(pictures, pad.view, "pad-long");
  pad.choose("S");
  pad.button(text(Text::TriggerCondition)).click();
  pictures.take(*pad.view.GetParentFrame(), "pad-long-conditions");
  close(pad.view);
}

void showOcoPad(Pictures& pictures, Visitor& visitor) {
  const PadControls pad = openWithOrder(WindowKind::OrderInputOCO, "941");
  pad.choose("S");
  takeAtEachSize(pictures, pad.view, "pad-oco");
  visitor.setName("order-confirmation-oco");
  pad.view.SubmitOrder(SellSide);
  close(pad.view);
}

}  // namespace

void showPads(Pictures& pictures, Visitor& visitor) {
  showFullPad(pictures, visitor);
  showLongPad(pictures);
  showOcoPad(pictures, visitor);
  const PadControls quick = openWithOrder(WindowKind::OrderInputQuickHKG, "1186");
  takeAtEachSize(pictures, quick.view, "pad-quick");
  close(quick.view);
}
