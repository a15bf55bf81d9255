// The order pads of a zone, and which of them take orders from outside.
#include "support/ShellFixture.h"
#include "trading/OrderOpeners.h"

namespace {

using K = WindowKind;

class Pad : public CProcessorView, public OrderTarget {
 public:
  CProcessorView& GetView() override { return *this; }
  void FillOrder(const OrderFillRequest&) override {}
  void RequestQuotePrice(const MarketPriceRequestContext&) override {}
  void ActivateOrderPad() override { GetParentFrame()->activate(); }
};

class OrderPads : public ShellFixture {
 protected:
  OrderPads() {
    for (const WindowRow& row : WindowCatalogue::rows()) app.m_windows.provide<Pad>(row.kind);
    for (const WindowRow& row : WindowCatalogue::rows())
      if (row.keeper == WindowRow::OrderPads && row.isInZone(Zone::HongKong)) pads.CreatePool(row.kind, 2);
  }
  ~OrderPads() override { app.mainFrame().desktop().closeAll(); }

  Pad* openPad(WindowKind kind, bool autoTarget = true) {
    CChildFrame* frame = pads.OpenWindow(kind, autoTarget);
    return frame ? dynamic_cast<Pad*>(frame->GetActiveView()) : nullptr;
  }
  static void close(Pad* pad) { pad->GetParentFrame()->closeFrame(); }

  OrderOpeners& orders = app.m_features.keep<OrderOpeners>(app);
  COrderWindowRegistry& pads = orders.m_orderWindowsA;
  COrderWindowRegistry& others = orders.m_orderWindowsB;
};

TEST_F(OrderPads, AFullPoolBringsItsFirstWindowForwardAndFreesSlotsAsWindowsClose) {
  Pad* first = openPad(K::OrderInputHKG);
  Pad* second = openPad(K::OrderInputHKG);
  EXPECT_EQ(second->instance, 1);
  EXPECT_EQ(openPad(K::OrderInputHKG), nullptr);
  EXPECT_TRUE(first->GetParentFrame()->isActive());
  close(first);
  EXPECT_EQ(openPad(K::OrderInputHKG)->instance, 0);
  EXPECT_EQ(second->instance, 1);
}

TEST_F(OrderPads, ZonesHaveOnlyTheirOwnPads) {
  others.CreatePool(K::OrderInputHKG, 5);
  others.CreatePool(K::OrderInputGlobal, 5);
  EXPECT_EQ(others.OpenWindow(K::OrderInputHKG, true), nullptr);
  EXPECT_EQ(others.OpenWindow(K::OrderInputGlobal, true)->row().kind, WindowKind::OrderInputGlobal);
  EXPECT_EQ(openPad(K::OrderInputGlobal), nullptr);
}

TEST_F(OrderPads, ASideTakesItsFirstCapablePadAndGoesOnWithTheLatest) {
  Pad* quick = openPad(K::OrderInputQuickHKG);  // sells only
  EXPECT_EQ(pads.target(BuySide), nullptr);
  EXPECT_EQ(pads.target(SellSide), quick);
  Pad* full = openPad(K::OrderInputHKG);
  Pad* other = openPad(K::OrderInputLongHKG);
  Pad* latest = openPad(K::OrderInputS2);
  EXPECT_EQ(pads.target(BuySide), full);
  EXPECT_FALSE(other->IsTargetPad(BuySide));

  orders.SelectTargetPad(*quick, BuySide, Zone::HongKong);  // by its button, any pad can be it
  EXPECT_EQ(pads.target(BuySide), quick);
  EXPECT_FALSE(full->IsTargetPad(BuySide));
  close(quick);
  EXPECT_EQ(pads.target(BuySide), latest);
  EXPECT_EQ(pads.target(SellSide), latest);
  app.m_bClosing = true;
  close(latest);
  EXPECT_EQ(pads.target(BuySide), nullptr);
  app.m_bClosing = false;
}

TEST_F(OrderPads, AReopenedLayoutBringsItsTargetsBack) {
  Pad* first = openPad(K::OrderInputHKG, false);
  openPad(K::OrderInputLongHKG, false);
  EXPECT_FALSE(pads.RestoreTargetWindow(BuySide));
  first->SetTargetPad(BuySide);
  EXPECT_TRUE(pads.RestoreTargetWindow(BuySide));
  EXPECT_EQ(pads.target(BuySide), first);
}

TEST_F(OrderPads, OnlyThePadThatTakesTheOrdersShowsTheMark) {
  struct Marked : Pad {
    Marked() { SetTargetPad(BuySide); }  // as its saved layout says
  };
  app.m_windows.provide<Marked>(WindowKind::OrderInputLongHKG);
  Pad* first = openPad(K::OrderInputHKG);
  Pad* second = openPad(K::OrderInputLongHKG);
  EXPECT_EQ(pads.target(BuySide), first);
  EXPECT_FALSE(second->IsTargetPad(BuySide));
  close(first);
  EXPECT_EQ(pads.target(BuySide), second);
}

TEST_F(OrderPads, AOneSidedPadTurnsRoundWhenThereIsASlotForIt) {
  Pad* pad = openPad(K::OrderSimpleInputHKGBuy);
  openPad(K::OrderSimpleInputHKGSell);
  ASSERT_TRUE(pads.SwitchSide(*pad, BuySide));
  EXPECT_EQ(pad->kind, K::OrderSimpleInputHKGSell);
  EXPECT_EQ(pad->instance, 1);
  EXPECT_EQ(pads.target(BuySide), nullptr);
  Pad* buyer = openPad(K::OrderSimpleInputHKGBuy);
  EXPECT_EQ(buyer->instance, 0);  // where the other had been
  EXPECT_FALSE(pads.SwitchSide(*buyer, BuySide));
  EXPECT_EQ(buyer->kind, K::OrderSimpleInputHKGBuy);
  EXPECT_FALSE(pads.SwitchSide(*openPad(K::OrderInputHKG), BuySide));
  close(pad);
  EXPECT_EQ(openPad(K::OrderSimpleInputHKGSell)->instance, 1);
}

TEST_F(OrderPads, HotkeysGoRoundTheOrderWindows) {
  Pad* first = openPad(K::OrderInputHKG);
  Pad* second = openPad(K::OrderInputLongHKG);
  Pad* third = openPad(K::OrderSimpleAutoHKGBuy);  // not one to which the key comes back from elsewhere
  EXPECT_EQ(pads.GetActiveWindow(), second);
  first->ActivateOrderPad();
  EXPECT_EQ(pads.GetActiveWindow(), first);
  for (Pad* pad : {first, second, third}) {
    Pad* next = pad == first ? second : pad == second ? third : first;
    EXPECT_EQ(pads.GetNextWindow(*pad->GetParentFrame()), next);
  }
}

}  // namespace
