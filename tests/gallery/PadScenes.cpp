#include "gallery/PadScenes.h"

#include "gallery/Pictures.h"
#include "gallery/Visitor.h"
#include "orders/confirm/CFeeCalculatorView.h"
#include "orders/pad/SideChoice.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/views/CChildFrame.h"
#include "shell/windows/WindowKind.h"
#include "support/OptionContract.h"
#include "support/PadControls.h"
#include "support/Wait.h"

namespace {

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
  view.GetParentFrame()->closeFrame();
}

void showFullPad(Pictures& pictures, Visitor& visitor) {
  const PadControls pad = openWithOrder(WindowKind::OrderInputHKG, "728");
  pad.quantity().SetValue(2000);
  pad.button(textOf(Text::LockQuantityTip)).click();
  takeAtEachSize(pictures, pad.view, "pad-full");
  pad.button(">>>").click();
  pad.choose(textOf(Text::SendIfAtOrAboveLabel));
  pad.field<CFloatEdit>(PadField::TriggerPrice).SetValue(42);
  pad.choose(textOf(Text::GoodTill));
  takeAtEachSize(pictures, pad.view, "pad-full-conditions");
  visitor.setName("order-confirmation");
  pad.view.SubmitOrder(BuySide);

  pad.choose(textOf(Text::TimeToSend));
  pad.choose(textOf(Text::OtherSymbol));
  visitor.setName("order-refused");
  pad.view.SubmitOrder(BuySide);
  pictures.take(*pad.view.GetParentFrame(), "pad-full-refused");

  pad.button(textOf(Text::CalculateOrderFeeTip)).click();
  takeAtEachSize(pictures, *CFeeCalculatorView::current(), "fee-calculator");
  close(*CFeeCalculatorView::current());
  close(pad.view);
}

void showLongPad(Pictures& pictures) {
  const PadControls pad = openWithOrder(WindowKind::OrderInputLongHKG, "914");
  pad.choose("B");
  takeAtEachSize(pictures, pad.view, "pad-long");
  pad.choose("S");
  pad.button(textOf(Text::TriggerCondition)).click();
  pictures.take(*pad.view.GetParentFrame(), "pad-long-conditions");
  close(pad.view);
}

void showOcoPad(Pictures& pictures, Visitor& visitor) {
  const PadControls pad = openWithOrder(WindowKind::OrderInputOCO, "941");
  pad.choose("S");
  pad.setSecondLeg(71);
  takeAtEachSize(pictures, pad.view, "pad-oco");
  visitor.setName("order-confirmation-oco");
  pad.view.SubmitOrder(SellSide);
  close(pad.view);
}

void showCompactPad(Pictures& pictures) {
  const PadControls pad = openWithOrder(WindowKind::OrderInputS1, "728");
  pad.quantity().setFocus();
  if (!waitFor([&] { return !pad.figure(textOf(Text::MaxSellLabel)).isEmpty(); }))
    qFatal("No largest quantities have come");
  takeAtEachSize(pictures, pad.view, "pad-compact");
  pad.view.sides().turnTo(SellSide);
  pictures.take(*pad.view.GetParentFrame(), "pad-compact-sell");
  close(pad.view);
}

void showSimplePads(Pictures& pictures, Visitor& visitor) {
  const PadControls simple = openWithOrder(WindowKind::OrderSimpleInputHKGSell, "914");
  takeAtEachSize(pictures, simple.view, "pad-simple");
  close(simple.view);

  const PadControls pad = openWithOrder(WindowKind::OrderSimpleAutoHKGBuy, "941");
  pad.field<QAbstractButton>(PadField::Loop).click();
  pad.field<CFloatEdit>(PadField::BuySpread).SetValue(3);
  pad.field<CFloatEdit>(PadField::SellSpread).SetValue(2);
  takeAtEachSize(pictures, pad.view, "pad-auto");
  visitor.setName("order-confirmation-auto");
  pad.view.SubmitOrder(BuySide);
  close(pad.view);
}

void showGreyPads(Pictures& pictures, Visitor& visitor) {
  const PadControls full = openWithOrder(WindowKind::OrderInputGreyBuy, "8811");
  takeAtEachSize(pictures, full.view, "pad-grey");
  visitor.setName("order-confirmation-grey");
  full.view.SubmitOrder(BuySide);
  close(full.view);

  const PadControls pad = openWithOrder(WindowKind::OrderInputGreyS1, "9733");
  pad.view.sides().turnTo(SellSide);
  pad.price().setFocus();
  pad.quantity().setFocus();
  if (!waitFor([&] { return !pad.figure(textOf(Text::MaxSellLabel)).isEmpty(); }))
    qFatal("No largest quantities have come");
  takeAtEachSize(pictures, pad.view, "pad-grey-compact");
  close(pad.view);
}

void showGlobalPad(Pictures& pictures, Visitor& visitor) {
  theApp().mainFrame().SwitchZone();
  const PadControls pad = openWithOrder(WindowKind::OrderSimpleInputGlobalBuy, "ACRN");
  pad.choose(textOf(Text::TypeSLO));
  pad.field<CFloatEdit>(PadField::StopPrice).SetValue(214);
  pad.quantity().SetValue(25);
  takeAtEachSize(pictures, pad.view, "pad-global");
  visitor.setName("order-confirmation-global");
  pad.view.SubmitOrder(BuySide);
  close(pad.view);
  theApp().mainFrame().SwitchZone();
}

void showOtherGlobalPads(Pictures& pictures, Visitor& visitor) {
  const auto show = [&](const char* name, WindowKind kind, const std::function<void(const PadControls&)>& fill) {
    const PadControls pad = openWithOrder(kind, "ACRN");
    fill(pad);
    takeAtEachSize(pictures, pad.view, QStringLiteral("pad-global-") + name);
    visitor.setName(QStringLiteral("order-confirmation-global-") + name);
    pad.view.SubmitOrder(*pad.view.side());
    close(pad.view);
  };
  theApp().mainFrame().SwitchZone();
  show("full", WindowKind::OrderInputGlobal, [](const PadControls& pad) { pad.view.sides().turnTo(SellSide); });
  show("auto", WindowKind::OrderSimpleAutoGlobalBuy,
       [](const PadControls& pad) { pad.field<CFloatEdit>(PadField::SellSpread).SetValue(15); });
  show("oco", WindowKind::OrderInputOCOGlobal, [](const PadControls& pad) {
    pad.choose("S");
    pad.field<CFloatEdit>(PadField::TriggerPrice).SetValue(205);
    pad.field<CFloatEdit>(PadField::OcoPrice).SetValue(204.5);
  });
  show("amount", WindowKind::OrderFractionalShareInputGlobalBuy,
       [](const PadControls& pad) { pad.quantity().SetValue(100); });
  show("fraction", WindowKind::OrderFractionalShareInputGlobalSell,
       [](const PadControls& pad) { pad.quantity().SetValue(0.46651); });
}

PadControls openWithContract(WindowKind kind) {
  const PadControls pad(dynamic_cast<COrderTicketView&>(*theApp().m_windows.open(kind)->GetActiveView()));
  if (!chooseOptionContract(pad, [](const auto& isThere) { return waitFor(isThere); })) qFatal("No contract has come");
  return pad;
}

void showOptionPads(Pictures& pictures, Visitor& visitor) {
  if (!pictures.isWanted("pad-options")) return;
  theApp().mainFrame().SwitchZone();
  const PadControls pad = openWithContract(WindowKind::OrderInputOptions);
  pad.choose("B");
  takeAtEachSize(pictures, pad.view, "pad-options");
  pad.choose("S");
  pad.button(textOf(Text::TimeInForce)).click();
  pad.choose(textOf(Text::GoodTill));
  pictures.take(*pad.view.GetParentFrame(), "pad-options-good-till");
  visitor.setName("pad-options-confirmation");
  pad.view.SubmitOrder(SellSide);
  close(pad.view);

  const PadControls simple = openWithContract(WindowKind::OrderSimpleInputOptionsBuy);
  takeAtEachSize(pictures, simple.view, "pad-options-simple");
  close(simple.view);
  theApp().mainFrame().SwitchZone();
}

}  // namespace

void showPads(Pictures& pictures, Visitor& visitor) {
  showFullPad(pictures, visitor);
  showLongPad(pictures);
  showOcoPad(pictures, visitor);
  showCompactPad(pictures);
  showSimplePads(pictures, visitor);
  showGreyPads(pictures, visitor);
  showGlobalPad(pictures, visitor);
  showOtherGlobalPads(pictures, visitor);
  showOptionPads(pictures, visitor);
  const PadControls quick = openWithOrder(WindowKind::OrderInputQuickHKG, "1186");
  takeAtEachSize(pictures, quick.view, "pad-quick");
  close(quick.view);
}
