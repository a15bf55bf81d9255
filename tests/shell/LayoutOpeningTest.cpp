// From the saved list of windows to the desktop, and back.
#include "shell/app/LayoutKeeper.h"

#include <QDialog>
#include <QLineEdit>

#include "platform/Clock.h"
#include "shell/app/MainFramePlace.h"
#include "shell/app/SessionStart.h"
#include "support/FakeSession.h"
#include "support/ShellFixture.h"

namespace {

struct FullPadStandIn : CProcessorView {
  void OnInitialUpdate() override { GetParentFrame()->setSizable(false); }
  QSize size{592, 290};
  QSize sizeHint() const override { return size + QSize(0, 150 * zoomType()); }
};

struct PadWithCode : FullPadStandIn {
  PadWithCode() {
    code.setGeometry(60, 30, 60, 18);
    code.setFocus();
  }
  QLineEdit code{this};
};

struct NarrowPadStandIn : FullPadStandIn {
  NarrowPadStandIn() { size = {214, 290}; }
};

struct LargePadStandIn : FullPadStandIn {
  QSize sizeHint() const override { return zoomType() == 2 ? QSize(1001, 456) : size; }
};

struct HighBookStandIn : CProcessorView {
  QSize minimumSizeHint() const override { return {300, 260}; }
};

struct WordyStandIn : CProcessorView {
  static inline int width = 0;
  QSize minimumSizeHint() const override { return {width, 300}; }
};

struct LayoutOpening : ShellFixture {
  CMainFrame& frame = app.mainFrame();
  CWindowPool pads, globalPads;  // in place of those who keep order pads

  LayoutOpening() {
    app.setSession(std::make_unique<FakeSession>());
    pads.CreateSlotSet(2, WindowKind::OrderInputHKG);
    app.m_orderPadsA = &pads;
    SetUpWindowPools(app, true);
    settle();
    for (const WindowRow& row : WindowCatalogue::rows()) app.m_windows.provide<CProcessorView>(row.kind);
    app.m_windows.provide<FullPadStandIn>(WindowKind::OrderInputHKG);
  }

  ~LayoutOpening() override { frame.desktop().closeAll(); }

  // "M" trades in Hong Kong, "G" elsewhere.
  void haveAccounts(const QByteArray& types) {
    app.layout().forget();
    app.m_mainStorage.Clear();
    file("EXCHANGE_LISTALL",
         "<ANSWERS><ROW Exchange='HKG' Zone='ZoneA'/><ROW Exchange='USEX' Zone='ZoneB'/></ANSWERS>");
    file("EXCHANGEACCOUNTTYPE_LISTALL",
         "<ANSWERS><ROW Exchange='HKG' AccountType='M'/><ROW Exchange='USEX' AccountType='G'/></ANSWERS>");
    QByteArray rows;
    for (const char type : types)
      rows += "<ROW AccountID='U1' AccountType='" + QByteArray(1, type) +
              "' AccountTypeStatus='1' Restriction='NNNNNNNNNNYY'/>";
    file("ACCOUNTTYPE_LIST_TUPLE", "<ANSWERS>" + rows + "</ANSWERS>");
  }
  void reopen(const char* saved = nullptr) {
    app.m_bReloadingLayout = true;
    frame.CloseAllChildren();
    if (saved) app.m_mainStorage.accounts.SetSetting("HV_W_Wnd", saved);
    app.layout().OnOpenLayout(true);
    settle();
  }
  // A window that comes by itself stands there.
  QRect placeOfOneThatComes(WindowKind kind) {
    const platform::Turn byItself(platform::Turn::Others);
    app.m_windows.openOrRaise(kind);
    settle();
    return app.m_windows.find(kind)->place();
  }
  void openOn(const QSize& screen, const char* saved = nullptr) {
    haveAccounts("M");
    frame.resize(screen);
    settle();
    reopen(saved);
  }
  // That on top, as in the default layout.
  void sizePad(const QSize& size) {
    const auto* pad = static_cast<CChildFrame*>(frame.desktop().frames().front());
    static_cast<FullPadStandIn&>(*pad->GetActiveView()).size = size;
    frame.RefreshLanguage();
    settle();
  }
  std::map<WindowKind, QRect> places() const {
    std::map<WindowKind, QRect> all;
    for (const platform::MdiFrame* child : frame.desktop().frames())
      all[static_cast<const CChildFrame*>(child)->row().kind] = child->place();
    return all;
  }
  const CChildFrame& used() const { return *static_cast<const CChildFrame*>(frame.desktop().activeFrame()); }
  // Topmost first; hidden ones in brackets.
  QString windows() const {
    QStringList keys;
    for (const platform::MdiFrame* child : frame.desktop().frames()) {
      const QString key = QLatin1String(static_cast<const CChildFrame*>(child)->row().windowKey);
      keys << (child->isHidden() ? '(' + key + ')' : key);
    }
    return keys.join(' ');
  }
  // Those that no other window covers, and that lie wholly on the desktop.
  QStringList inSight() const {
    QStringList keys;
    QRegion above;
    for (const platform::MdiFrame* child : frame.desktop().frames()) {
      if (child->isHidden()) continue;
      if (!above.intersects(child->place()) && frame.desktop().sight().contains(child->place()))
        keys << QLatin1String(static_cast<const CChildFrame*>(child)->row().windowKey);
      above += child->place();
    }
    return keys;
  }
};

}  // namespace

TEST_F(LayoutOpening, ANewcomerGetsEightWindows) {
  haveAccounts("M");
  reopen();
  EXPECT_EQ(frame.desktop().frames().size(), 8u);
  EXPECT_TRUE(windows().startsWith("OrdInputHK "));
  EXPECT_TRUE(frame.IsLayoutUnlocked());
  EXPECT_FALSE(gate.namesSent().contains("ACCOUNTSETTINGS_UPDATE"));
}

TEST_F(LayoutOpening, AClientOfTheGlobalZoneGetsTheSameWindowsInTheSamePlaces) {
  const auto places = [&] {
    std::map<WindowKind, QRect> all;
    for (const platform::MdiFrame* child : frame.desktop().frames())
      if (!child->isHidden())
        all[defaultPlaceOf(static_cast<const CChildFrame*>(child)->row().kind).value()] = child->place();
    return all;
  };
  app.m_windows.provide<FullPadStandIn>(WindowKind::OrderInputGlobal);
  globalPads.CreateSlotSet(2, WindowKind::OrderInputGlobal);
  app.m_orderPadsB = &globalPads;
  haveAccounts("M");
  reopen();
  const auto inHongKong = places();
  haveAccounts("G");
  reopen();
  EXPECT_EQ(places(), inHongKong);
  EXPECT_TRUE(windows().startsWith("OrdInputGlobal "));
  EXPECT_FALSE(windows().contains('('));

  haveAccounts("MG");
  reopen();
  EXPECT_EQ(places(), inHongKong);
  EXPECT_TRUE(windows().startsWith("OrdInputHK "));
  for (platform::MdiFrame* child : frame.desktop().frames())  // the keyboard stays with none that is in both zones
    if (static_cast<const CChildFrame*>(child)->row().isInEveryZone()) child->activate();
  frame.desktop().frames()[1]->activate();
  frame.SwitchZone();
  settle();
  EXPECT_EQ(places(), inHongKong);
  EXPECT_EQ(static_cast<const CChildFrame*>(frame.desktop().activeFrame())->row().kind, WindowKind::OrderInputGlobal);
  frame.CloseAllChildren();
  app.m_orderPadsB = nullptr;
}

TEST_F(LayoutOpening, TheDefaultLayoutGivesWayToAWindowThatGrowsAndTakesTheRoomBack) {
  openOn({1920, 1050});
  const auto* pad = static_cast<CChildFrame*>(frame.desktop().frames().front());
  auto& form = static_cast<FullPadStandIn&>(*pad->GetActiveView());
  std::map<const platform::MdiFrame*, QRect> before;
  for (const platform::MdiFrame* child : frame.desktop().frames()) before[child] = child->place();
  form.size = {760, 420};
  frame.RefreshLanguage();
  settle();
  EXPECT_EQ(pad->place().width(), 762);
  EXPECT_EQ(inSight().size(), 8);
  form.size = {592, 290};
  frame.RefreshLanguage();
  settle();
  for (const auto& [child, place] : before) EXPECT_EQ(child->place(), place) << qPrintable(child->title());
}

TEST_F(LayoutOpening, ASecondPadOfAnotherSizeLeavesTheFirstOneReadable) {
  openOn({1920, 1050});
  platform::MdiFrame* first = frame.desktop().frames().front();
  const QRect place = first->place();
  app.m_windows.provide<NarrowPadStandIn>(WindowKind::OrderInputHKG);
  ASSERT_NE(app.OpenWindow(WindowKind::OrderInputHKG), first);
  for (platform::MdiFrame* inFront : {frame.desktop().frames().front(), first}) {
    inFront->activate();
    frame.RefreshLanguage();
    settle();
    EXPECT_EQ(first->place(), place);
  }
}

TEST_F(LayoutOpening, TheDefaultLayoutLeavesNoRoomEmptyBesideANarrowPad) {
  openOn({1920, 1050});
  sizePad({260, 270});
  EXPECT_EQ(inSight().size(), 8);
  QRegion empty(frame.desktop().sight());
  for (const platform::MdiFrame* child : frame.desktop().frames()) empty -= child->place().adjusted(0, 0, 4, 4);
  EXPECT_TRUE(empty.isEmpty()) << empty.boundingRect().width() << " x " << empty.boundingRect().height();
}

TEST_F(LayoutOpening, OnASmallScreenQuotesAndHoldingsStayWholeBesideALargePad) {
  openOn({1366, 740});
  sizePad({1001, 456});
  QStringList whole = inSight();
  whole.sort();
  EXPECT_EQ(whole, QStringList({"InstBal", "OrdBkHK", "OrdInputHK", "RTQVw"}));
}

TEST_F(LayoutOpening, AnOrderBookThatNeedsMoreThanTheRoomBesideALargePadGoesBelowIt) {
  openOn({1366, 740});
  sizePad({896, 466});
  const CChildFrame* book = nullptr;
  for (const platform::MdiFrame* child : frame.desktop().frames())
    if (const auto* one = static_cast<const CChildFrame*>(child); one->row().kind == WindowKind::OrderBookHKG)
      book = one;
  ASSERT_TRUE(book);
  const int beside = book->place().width();
  EXPECT_LT(beside, 480);
  book->GetActiveView()->setMinimumWidth(beside + 100);
  sizePad({896, 466});
  EXPECT_EQ(book->place().width(), frame.desktop().sight().width());
}

TEST_F(LayoutOpening, WhatHasNoRoomOnASmallScreenLiesUnderneathAndComesUpWhole) {
  openOn({910, 512});
  sizePad({590, 280});
  const CChildFrame& report = *app.m_windows.find(WindowKind::TriggerPriceView);
  report.GetActiveView()->setMinimumHeight(140);
  sizePad({590, 280});
  EXPECT_GE(report.place().height(), 140);
  EXPECT_FALSE(inSight().contains("PriceView"));
  EXPECT_TRUE(inSight().contains("OrdInputHK") && inSight().contains("OrdBkHK")) << windows().toStdString();
}

TEST_F(LayoutOpening, ASavedDefaultLayoutIsKnownAgainThoughTheBookNeedsMoreThanItHas) {
  app.m_windows.provide<LargePadStandIn>(WindowKind::OrderInputHKG);
  app.m_windows.provide<HighBookStandIn>(WindowKind::OrderBookHKG);
  openOn({1366, 740});
  for (const platform::MdiFrame* child : frame.desktop().frames()) {
    const auto& window = static_cast<const CChildFrame&>(*child);
    const WindowKind kind = window.row().kind;
    if (kind == WindowKind::OrderInputHKG || kind == WindowKind::OrderBookHKG) window.GetActiveView()->SetZoomType(2);
  }
  frame.RefreshLanguage();
  settle();
  const QStringList whole = inSight();
  EXPECT_TRUE(whole.contains("OrdInputHK") && whole.contains("OrdBkHK"));
  frame.SaveLayout();
  reopen();
  EXPECT_EQ(inSight(), whole);
}

TEST_F(LayoutOpening, InTheUsersOwnLayoutWindowsGiveWayToOneThatGrowsAndComeBack) {
  openOn({1920, 1050}, ";Y");
  CChildFrame* pad = app.OpenWindow(WindowKind::OrderInputHKG);
  CChildFrame* beside = app.OpenWindow(WindowKind::OrderBookHKG);
  CChildFrame* below = app.OpenWindow(WindowKind::InstrumentBalanceView);
  CChildFrame* over = app.OpenWindow(WindowKind::ClockView);
  auto& form = static_cast<FullPadStandIn&>(*pad->GetActiveView());
  pad->setPlace({QPoint(0, 0), pad->place().size()});
  beside->setPlace({pad->place().right() + 5, 0, 700, 400});
  below->setPlace({0, pad->place().bottom() + 5, 500, 300});
  over->setPlace({20, 20, 200, 100});
  const std::vector before{pad->place(), beside->place(), below->place(), over->place()};
  for (int time = 0; time < 2; ++time) {
    form.size = {760, 420};
    frame.RefreshLanguage();
    settle();
    EXPECT_EQ(pad->place().size(), QSize(762, 444));
    EXPECT_FALSE(pad->place().intersects(beside->place()));
    EXPECT_FALSE(pad->place().intersects(below->place()));
    EXPECT_EQ(beside->place().right(), before[1].right()) << "it gets smaller rather than move";
    EXPECT_EQ(over->place(), before[3]) << "the user has put it there";
    form.size = {592, 290};
    frame.RefreshLanguage();
    settle();
    EXPECT_EQ((std::vector{pad->place(), beside->place(), below->place(), over->place()}), before);
  }
  form.size = {760, 420};
  frame.RefreshLanguage();
  settle();
  ASSERT_NE(below->place(), before[2]);
  pad->postClose();
  settle();
  EXPECT_EQ((std::vector{beside->place(), below->place()}), (std::vector{before[1], before[2]}));
}

TEST_F(LayoutOpening, WhatComesByItselfBelowTheOneInUseStandsBesideItForThisTime) {
  openOn({1920, 1050}, ";Y");
  const WindowKind kind = WindowKind::TriggerPriceView;
  const QRect home(20, 20, 400, 200);
  const auto report = [&] { return app.m_windows.find(kind); };
  const auto comeByItself = [&] { return placeOfOneThatComes(kind); };
  app.OpenWindow(kind)->setPlace(home);
  CChildFrame* pad = app.OpenWindow(WindowKind::OrderInputHKG);
  pad->setPlace({QPoint(0, 0), pad->place().size()});
  CChildFrame* list = app.OpenWindow(WindowKind::InstrumentBalanceView);
  list->setPlace({pad->place().right() + 5, 0, 500, 300});
  pad->activate();
  for (const bool isOpen : {true, false}) {
    const QRect place = comeByItself();
    EXPECT_TRUE(inSight().contains("PriceView")) << isOpen;
    EXPECT_TRUE(inSight().contains("InstBal")) << "there is room beside both";
    EXPECT_TRUE(pad->isActive());
    frame.RefreshLanguage();
    settle();
    EXPECT_EQ(comeByItself(), place) << "it stays as long as it is seen there";
    report()->closeFrame();
    settle();
  }
  const QRect noticed = home.translated(pad->place().width() - 80, 0);
  app.OpenWindow(kind)->setPlace(noticed);
  pad->activate();
  EXPECT_EQ(comeByItself(), noticed);
  report()->setPlace(home);
  list->setPlace(frame.desktop().sight());
  EXPECT_FALSE(comeByItself().intersects(pad->place()));
  frame.SaveLayout();
  const QRect aside = report()->place();
  pad->setPlace(pad->place().translated(1000, 600));
  frame.RefreshLanguage();
  settle();
  EXPECT_EQ(report()->place(), aside) << "it moves under nobody's hand";
  reopen();
  EXPECT_EQ(report()->place(), home);
}

TEST_F(LayoutOpening, ANewWindowLiesWhollyBesideTheScrollBars) {
  openOn({1280, 700}, ";Y");
  const int width = frame.desktop().viewport()->width();
  app.OpenWindow(WindowKind::OrderBookHKG)->setPlace({0, 0, width - 60, 2000});
  settle();
  ASSERT_LT(frame.desktop().viewport()->width(), width);
  const QRect place = app.OpenWindow(WindowKind::TxnHistoryView)->place();
  EXPECT_EQ(place.right(), frame.desktop().viewport()->rect().right());
}

TEST_F(LayoutOpening, WhatComesByItselfKeepsClearOfTheMouse) {
  openOn({1920, 1050}, ";Y");
  const WindowKind kind = WindowKind::TriggerPriceView;
  const auto report = [&] { return app.m_windows.find(kind); };
  const auto comeByItself = [&] { return placeOfOneThatComes(kind); };
  CChildFrame* pad = app.OpenWindow(WindowKind::OrderInputHKG);
  pad->setPlace({QPoint(0, 0), pad->place().size()});
  const int beside = pad->place().right() + 5;
  const QRect home(beside, 300, 300, 200);
  app.OpenWindow(kind)->setPlace(home);
  CChildFrame* list = app.OpenWindow(WindowKind::InstrumentBalanceView);
  list->setPlace(frame.desktop().sight().adjusted(beside, 0, 0, 0));
  const QPoint mouse = home.center();
  QCursor::setPos(frame.desktop().viewport()->mapToGlobal(mouse));
  for (const bool isMaximised : {false, true}) {
    pad->activate();
    list->setState(isMaximised ? CChildFrame::State::Maximised : CChildFrame::State::Normal);
    if (isMaximised) list->activate();
    const QRect place = comeByItself();
    EXPECT_FALSE(place.contains(mouse)) << isMaximised;
    EXPECT_TRUE(inSight().contains("PriceView")) << isMaximised;
    QCursor::setPos(frame.desktop().viewport()->mapToGlobal(place.center()));
    EXPECT_EQ(comeByItself(), place) << "the user is about to click in it";
    QCursor::setPos(frame.desktop().viewport()->mapToGlobal(mouse));
    report()->setPlace(home);
  }
}

TEST_F(LayoutOpening, WhatComesByItselfOpensInItsPlaceWhenTheMouseHasStayedThereSinceItWasClosed) {
  openOn({1920, 1050}, ";Y");
  const WindowKind kind = WindowKind::TriggerPriceView;
  CChildFrame* pad = app.OpenWindow(WindowKind::OrderInputHKG);
  pad->setPlace({QPoint(0, 0), pad->place().size()});
  const QRect home(0, pad->place().bottom() + 5, 400, 200);
  CChildFrame* report = app.OpenWindow(kind);
  report->setPlace(home);
  QCursor::setPos(frame.desktop().viewport()->mapToGlobal(home.center()));
  report->closeFrame();
  settle();
  ASSERT_TRUE(pad->isActive());
  EXPECT_EQ(placeOfOneThatComes(kind), home);
}

TEST_F(LayoutOpening, AClosedPadLeavesTheDefaultLayoutAsItWasBeforeThePadWasEnlarged) {
  openOn({1366, 740});
  auto* pad = static_cast<CChildFrame*>(frame.desktop().frames().front());
  auto small = places();
  pad->GetActiveView()->SetZoomType(2);
  frame.RefreshLanguage();
  settle();
  const auto large = places();
  ASSERT_NE(large, small);
  pad->postClose();
  settle();
  small.erase(WindowKind::OrderInputHKG);
  EXPECT_EQ(places(), small);
  app.OpenWindow(WindowKind::OrderInputHKG);
  settle();
  EXPECT_EQ(places(), large);
}

TEST_F(LayoutOpening, ADefaultLayoutWithoutOneOfItsWindowsMakesRoomForALargePadWhateverElseHasOpened) {
  openOn({1366, 740});
  auto* pad = static_cast<CChildFrame*>(frame.desktop().frames().front());
  const auto zoom = [&](int level) {
    pad->GetActiveView()->SetZoomType(level);
    frame.RefreshLanguage();
    settle();
  };
  zoom(2);
  auto large = places();
  zoom(0);
  for (const WindowKind kind : {WindowKind::TriggerPriceInput, WindowKind::ClockView}) {
    app.OpenWindow(kind)->postClose();
    settle();
  }
  zoom(2);
  large.erase(WindowKind::TriggerPriceInput);
  EXPECT_EQ(places(), large);
}

TEST_F(LayoutOpening, ASavedLayoutComesBackWithItsLargePadAndWithTheRoomForASmallOne) {
  openOn({1920, 1050}, ";Y");
  CChildFrame* pad = app.OpenWindow(WindowKind::OrderInputHKG);
  CChildFrame* below = app.OpenWindow(WindowKind::OrderBookHKG);
  pad->setPlace({QPoint(0, 0), pad->place().size()});
  below->setPlace({0, pad->place().bottom() - 3, 700, 400});  // moved there by hand, a little too far
  const auto places = [&] { return std::pair(pad->place(), below->place()); };
  const auto zoom = [&](int level) {
    pad->GetActiveView()->SetZoomType(level);
    frame.RefreshLanguage();
    settle();
  };
  const auto small = places();
  zoom(2);
  const auto large = places();
  EXPECT_GT(large.second.top(), small.second.top() + 200) << "it gives way";
  frame.SaveLayout();
  reopen();
  ASSERT_EQ(windows(), "OrdInputHK OrdBkHK");
  pad = static_cast<CChildFrame*>(frame.desktop().frames().front());
  below = static_cast<CChildFrame*>(frame.desktop().frames().back());
  EXPECT_EQ(places(), large);
  zoom(0);
  EXPECT_EQ(places(), small);
}

TEST_F(LayoutOpening, WindowsGiveWayToAPadThatHasGrownSinceTheLayoutWasSaved) {
  haveAccounts("M");
  app.m_mainStorage.accounts.SetSetting("HV_POS_OrdInputHK_0", "0,0,290,540;0");  // in a language with shorter words
  app.m_mainStorage.accounts.SetSetting("HV_POS_OrdBkHK_0", "0,540,400,1366;0");
  frame.resize(1366, 740);
  reopen("HV_W_OrdInputHK,HV_W_OrdBkHK;Y");
  EXPECT_EQ(inSight().size(), 2);
  sizePad({700, 290});
  EXPECT_EQ(inSight().size(), 2);
  frame.SaveLayout();
  reopen();
  EXPECT_EQ(inSight().size(), 2);
}

TEST_F(LayoutOpening, TheUsersOwnLayoutOfOneZoneMakesRoomWhileTheOtherZoneHasTheDefaultOne) {
  globalPads.CreateSlotSet(1, WindowKind::OrderInputGlobal);
  app.m_orderPadsB = &globalPads;
  haveAccounts("MG");
  frame.resize(1920, 1050);
  settle();
  reopen();
  const auto find = [&](WindowKind kind) {
    const auto& frames = frame.desktop().frames();
    return *std::ranges::find(frames, kind,
                              [](const auto* child) { return static_cast<const CChildFrame*>(child)->row().kind; });
  };
  find(WindowKind::TriggerPriceInput)->postClose();
  settle();
  frame.SaveLayout();
  reopen();
  ASSERT_EQ(inSight().size(), 7);
  const QRect ofBothZones = find(WindowKind::AdditionalServicesView)->place();
  sizePad({900, 500});
  EXPECT_EQ(inSight().size(), 7);
  EXPECT_EQ(find(WindowKind::AdditionalServicesView)->place(), ofBothZones);
}

TEST_F(LayoutOpening, ADefaultLayoutThatWasSavedGoesOnFollowingTheScreen) {
  haveAccounts("MG");
  frame.resize(1366, 740);
  settle();
  reopen();
  app.OpenWindow(WindowKind::InstrumentBalanceGlobalView)->setPlace({40, 50, 600, 300});
  frame.BroadcastZoneSwitch();
  frame.SaveLayout();
  frame.CloseAllChildren();
  frame.resize(1920, 1050);
  settle();
  reopen();
  EXPECT_EQ(inSight().size(), 8);
}

TEST_F(LayoutOpening, BothZonesFollowTheScreenWhicheverWasShownAsTheyWereSaved) {
  app.m_windows.provide<NarrowPadStandIn>(WindowKind::OrderInputGlobal);
  globalPads.CreateSlotSet(1, WindowKind::OrderInputGlobal);
  app.m_orderPadsB = &globalPads;
  for (const bool otherIsShown : {false, true}) {
    haveAccounts("MG");
    frame.resize(1500, 800);  // room for a third column, as wide as each pad leaves it
    settle();
    reopen();
    if (otherIsShown) frame.SwitchZone();
    settle();
    frame.SaveLayout();
    frame.CloseAllChildren();
    frame.resize(1920, 1050);
    settle();
    reopen();
    for (const char* zone : {"the one", "the other"}) {
      EXPECT_EQ(inSight().size(), 8) << otherIsShown << zone;
      frame.SwitchZone();
      settle();
    }
  }
  frame.CloseAllChildren();
  app.m_orderPadsB = nullptr;
}

TEST_F(LayoutOpening, ADefaultLayoutThatWasSavedInAnotherLanguageFitsTheNewWords) {
  openOn({1920, 1050});
  const auto usual = places();
  sizePad({650, 290});
  ASSERT_NE(places(), usual);
  frame.SaveLayout();
  reopen();
  EXPECT_EQ(places(), usual);
}

TEST_F(LayoutOpening, ADefaultLayoutThatWasSavedInAnotherLanguageCutsNoFormWithLongerWords) {
  app.m_windows.provide<WordyStandIn>(WindowKind::TriggerPriceInput);
  WordyStandIn::width = 500;
  openOn({1600, 900});
  const auto usual = places();
  WordyStandIn::width = 380;
  openOn({1600, 900});
  ASSERT_NE(places(), usual);
  frame.SaveLayout();
  WordyStandIn::width = 500;
  reopen();
  EXPECT_EQ(places(), usual);
}

TEST_F(LayoutOpening, TheDefaultLayoutFollowsTheScreenUntilTheUserChangesIt) {
  haveAccounts("M");
  reopen();
  const auto resize = [&](const QSize& size) {
    frame.resize(size);
    settle();
  };
  const std::pair<QSize, int> sizes[] = {{{1920, 1050}, 8}, {{1366, 730}, 6}, {{910, 490}, 4}, {{1366, 730}, 6}};
  for (const auto& [size, whole] : sizes) {
    resize(size);
    EXPECT_EQ(inSight().size(), whole) << size.width();
    EXPECT_TRUE(inSight().contains("OrdInputHK") && inSight().contains("OrdBkHK")) << size.width();
  }
  const QRect own(30, 40, 500, 200);
  platform::MdiFrame* moved = frame.desktop().frames().back();
  moved->setPlace(own);
  resize({1920, 1050});
  EXPECT_EQ(moved->place(), own);
}

TEST_F(LayoutOpening, OnASmallerScreenASavedLayoutStandsCloserTogetherAndItComesBackOnTheLargeOne) {
  const QSize large(1920, 1050);
  openOn(large, ";Y");
  const std::pair<WindowKind, QRect> lists[] = {{WindowKind::OrderBookHKG, {600, 560, 880, 430}},
                                                {WindowKind::RealTimeQuoteView, {600, 0, 880, 550}},
                                                {WindowKind::InstrumentBalanceView, {1850, 300, 400, 200}},
                                                {WindowKind::ClockView, {1484, 600, 430, 390}}};
  for (const auto& [kind, place] : lists) app.OpenWindow(kind)->setPlace(place);  // one half beyond the edge
  CChildFrame* pad = app.OpenWindow(WindowKind::OrderInputHKG);
  pad->setPlace({QPoint(0, 0), pad->place().size()});
  const auto saved = places();
  frame.SaveLayout();
  const auto reopenOn = [&](const QSize& screen) {
    frame.CloseAllChildren();
    frame.resize(screen);
    settle();
    reopen();
  };
  for (const QSize small : {QSize(1366, 740), QSize(1280, 690)}) {
    reopenOn(small);
    EXPECT_EQ(inSight().size(), 5) << windows().toStdString() << " at " << small.width();
    sizePad({620, 290});  // as in another language
    frame.SaveLayout();
    reopenOn(large);
    EXPECT_EQ(places(), saved) << small.width();
  }
}

TEST_F(LayoutOpening, APadStaysWholeInALowMainWindowAndComesBackToItsSizeAndPlace) {
  openOn({1366, 800}, ";Y");
  CChildFrame* pad = app.OpenWindow(WindowKind::OrderInputHKG);
  CProcessorView& form = *pad->GetActiveView();
  form.SetZoomType(2);
  pad->adaptToContent();
  pad->setPlace({QPoint(100, 90), pad->place().size()});
  const QRect own = pad->place();
  ASSERT_TRUE(frame.desktop().sight().contains(own));
  for (const auto& [height, level] : {std::pair(700, 2), {560, 1}, {420, 0}, {560, 1}, {800, 2}}) {
    frame.resize(1366, height);
    settle();
    EXPECT_EQ(form.zoomType(), level) << height;
    EXPECT_TRUE(frame.desktop().sight().contains(pad->place())) << height;
    EXPECT_TRUE(form.GetLayoutEntry(*pad).second.endsWith(";2")) << "the chosen size is kept";
  }
  EXPECT_EQ(pad->place(), own);
}

TEST_F(LayoutOpening, AnEnlargedPadLeavesRoomForTheOrderBook) {
  openOn({1300, 740}, ";Y");
  const CChildFrame& pad = *app.OpenWindow(WindowKind::OrderInputHKG);
  pad.GetActiveView()->SetZoomType(2);
  constexpr QSize wide(950, 290), narrow(340, 290);
  const struct {
    QSize pad, desktop;
    int level;
  } cases[] = {{wide, {1300, 730}, 1}, {wide, {1400, 730}, 2},  {wide, {1300, 730}, 1},
               {wide, {1300, 850}, 2}, {narrow, {910, 560}, 0}, {narrow, {1000, 560}, 1}};
  for (const auto& [size, desktop, level] : cases) {
    sizePad(size);
    frame.resize(desktop);
    settle();
    EXPECT_EQ(pad.GetActiveView()->zoomType(), level) << desktop.width() << " x " << desktop.height();
    EXPECT_EQ(pad.captionButtons().largest, level) << "its caption shows what there is no room for";
  }
}

TEST_F(LayoutOpening, WindowsWithoutASavedPlaceCoverNothingWhileThereIsRoom) {
  openOn({1920, 1050}, "HV_W_OrdInputHK,HV_W_OrdBkHK;Y");
  EXPECT_EQ(inSight().size(), 2);
  for (const WindowKind kind : {WindowKind::OrderInputHKG, WindowKind::ClockView, WindowKind::InstrumentBalanceView})
    app.OpenWindow(kind);
  EXPECT_EQ(inSight().size(), 5);
}

TEST_F(LayoutOpening, OnASmallScreenAListLeavesTheButtonsOfThePadFree) {
  openOn({1280, 690});
  const platform::MdiFrame* pad = frame.desktop().frames().front();
  struct WideList : CProcessorView {
    QSize sizeHint() const override { return {1040, 360}; }
  };
  app.m_windows.provide<WideList>(WindowKind::OrdersHistoryView);
  const QRect list = app.OpenWindow(WindowKind::OrdersHistoryView)->place();
  EXPECT_FALSE(list.intersects(pad->place()));
  EXPECT_TRUE(frame.desktop().sight().contains(list));
}

TEST_F(LayoutOpening, TheMainWindowIsNoLargerThanTheScreenWhenItIsNoLongerMaximised) {
  app.m_mainStorage.accounts.SetSetting("HV_POS_MnFrm", "28,320,3000,4000;3");
  showMainFrame(frame, app.m_mainStorage.accounts);
  settle();
  frame.showNormal();
  settle();
  EXPECT_TRUE(frame.screen()->availableGeometry().contains(frame.geometry()));
}

TEST_F(LayoutOpening, OpensWhatTheUsersAccountsAllow) {
  const struct {
    const char *accounts, *saved, *windows;
  } cases[] = {
      {"M", "HV_W_InstBal,,HV_W_Unknown,HV_W_OrdBkGlobal,HV_W_OrdBkHK;Y", "InstBal OrdBkHK"},
      {"MG", "HV_W_InstBal,HV_W_OrdBkGlobal;Y", "InstBal (OrdBkGlobal)"},
      {"G", "HV_W_InstBal,HV_W_Services,HV_W_OrdBkGlobal;Y", "Services OrdBkGlobal"},
      {"", "HV_W_OrdBkHK,HV_W_Clock;Y", "Clock"},
      {"M", "HV_W_CshBal,HV_W_OddLotEnquiry,HV_W_Notice,HV_W_OrdGreyBuy;Y", ""},
      {"M", "HV_W_OrdBkHK,HV_W_OrdBkHK,HV_W_OrdBkHK;Y", "OrdBkHK OrdBkHK"},
      {"M", "", ""},
  };
  for (const auto& c : cases) {
    haveAccounts(c.accounts);
    reopen(c.saved);
    EXPECT_EQ(windows(), c.windows) << c.saved;
  }
}

TEST_F(LayoutOpening, TheFirstKeyGoesToAnOrderPadThatCanBeSeenWhateverWasUsedLast) {
  app.m_windows.provide<PadWithCode>(WindowKind::OrderInputHKG);
  haveAccounts("M");
  QDialog notice(&frame);  // of a holiday, say: it goes, and the layout stays
  notice.setGeometry(frame.geometry());
  notice.show();
  const struct {
    const char *saved, *book, *used;
  } cases[] = {
      {"HV_W_PriceInput,HV_W_OrdBkHK,HV_W_OrdInputHK;Y", "300,0,600,800;0", "OrdInputHK"},
      {"HV_W_OrdBkHK,HV_W_OrdInputHK;Y", "100,0,600,800;0", "OrdInputHK"},
      {"HV_W_OrdBkHK,HV_W_OrdInputHK;Y", "50,0,600,800;0", "OrdBkHK"},  // it covers the field for the code
      {"HV_W_OrdBkHK,HV_W_OrdInputOCO;Y", "300,0,600,800;0", "OrdInputOCO"},
      {"HV_W_OrdInputOCO,HV_W_OrdInputHK;Y", "300,0,600,800;0", "OrdInputHK"},  // where a code alone begins an order
      {"HV_W_PriceInput,HV_W_OrdBkHK;Y", "300,0,600,800;0", "PriceInput"},
  };
  for (const auto& c : cases) {
    app.m_mainStorage.accounts.SetSetting("HV_POS_OrdBkHK_0", c.book);
    app.m_mainStorage.accounts.SetSetting("HV_POS_OrdInputHK_0", "10,10,300,602;0");
    app.m_mainStorage.accounts.SetSetting("HV_POS_OrdInputOCO", "10,640,300,1200;0");
    reopen(c.saved);
    EXPECT_STREQ(used().row().windowKey, c.used) << c.saved;
  }
}

TEST_F(LayoutOpening, TheFirstKeyGoesToAPadThatIsWhollyOnTheDesktopAndNothingScrolls) {
  app.m_windows.provide<PadWithCode>(WindowKind::OrderInputHKG);
  openOn({1280, 700}, ";Y");
  const QRect sight = frame.desktop().sight();
  for (const QPoint corner : {QPoint(0, 0), sight.bottomRight() - QPoint(500, 200)}) {
    CChildFrame* pad = app.OpenWindow(WindowKind::OrderInputHKG);
    pad->setPlace({corner, pad->place().size()});
  }
  frame.SaveLayout();
  reopen();
  EXPECT_EQ(frame.desktop().sight(), sight);
  EXPECT_EQ(used().place().topLeft(), QPoint(0, 0)) << "though another one was used last";
}

TEST_F(LayoutOpening, WhoIsAtWorkBeforeTheLayoutOpensStaysThere) {
  haveAccounts("M");
  app.m_windows.openOrRaise(WindowKind::ClockView);
  app.m_mainStorage.accounts.SetSetting("HV_W_Wnd", "HV_W_OrdInputHK,HV_W_InstBal;Y");
  app.layout().OnOpenLayout(true);
  settle();
  EXPECT_EQ(used().row().kind, WindowKind::ClockView);
}

TEST_F(LayoutOpening, WhoTurnsToAZoneBeginsInItsPadAndLaterGoesOnWhereTheyWere) {
  globalPads.CreateSlotSet(2, WindowKind::OrderInputGlobal);
  app.m_orderPadsB = &globalPads;
  haveAccounts("MG");
  app.m_mainStorage.accounts.SetSetting("HV_POS_InstBalGlobal", "400,0,700,600;0");
  reopen("HV_W_InstBalGlobal,HV_W_OrdInputGlobal,HV_W_OrdInputHK;Y");
  frame.SwitchZone();
  EXPECT_EQ(used().row().kind, WindowKind::OrderInputGlobal);
  app.m_windows.find(WindowKind::InstrumentBalanceGlobalView)->activate();
  frame.SwitchZone();
  EXPECT_EQ(used().row().kind, WindowKind::OrderInputHKG);
  frame.SwitchZone();
  EXPECT_EQ(used().row().kind, WindowKind::InstrumentBalanceGlobalView);
  frame.CloseAllChildren();
  app.m_orderPadsB = nullptr;
}

TEST_F(LayoutOpening, WhoLoadsALayoutStaysInTheirZone) {
  globalPads.CreateSlotSet(2, WindowKind::OrderInputGlobal);
  app.m_orderPadsB = &globalPads;
  haveAccounts("MG");
  reopen("HV_W_OrdInputGlobal,HV_W_OrdInputHK;Y");
  frame.SwitchZone();
  reopen();
  EXPECT_TRUE(frame.GetZone().isGlobal());
  EXPECT_EQ(used().row().kind, WindowKind::OrderInputGlobal);
  frame.CloseAllChildren();
  app.m_orderPadsB = nullptr;
}

TEST_F(LayoutOpening, ALayoutThatWasLockedComesBackLocked) {
  haveAccounts("M");
  reopen("HV_W_OrdBkHK,HV_W_InstBal;N");
  EXPECT_FALSE(app.m_commands.run(opening(WindowKind::OrderInputHKG)));
  EXPECT_EQ(windows(), "OrdBkHK InstBal");
  for (const platform::MdiFrame* child : frame.desktop().frames()) EXPECT_TRUE(child->isLocked());
}

TEST_F(LayoutOpening, WindowsOfANewerVersionStayInTheList) {
  haveAccounts("M");
  reopen("HV_W_New1,HV_W_InstBal,HV_W_New2;Y");
  frame.SaveLayout();
  EXPECT_EQ(app.m_mainStorage.accounts.GetSetting("HV_W_Wnd")->SettingValue, "HV_W_InstBal,HV_W_New1,HV_W_New2;Y");
}

TEST_F(LayoutOpening, WindowsThatTheAccountsDontAdmitTodayAreNotLostWhenTheLayoutIsSaved) {
  haveAccounts("M");
  reopen("HV_W_OrdBkGlobal,HV_W_InstBal,HV_W_Notice;Y");
  frame.SaveLayout();
  const QByteArray saved = app.m_mainStorage.accounts.GetSetting("HV_W_Wnd")->SettingValue.toUtf8();
  haveAccounts("MG");
  reopen(saved);
  EXPECT_EQ(windows(), "InstBal (OrdBkGlobal)");
  frame.SaveLayout();
  EXPECT_EQ(app.m_mainStorage.accounts.GetSetting("HV_W_Wnd")->SettingValue, "HV_W_InstBal,HV_W_OrdBkGlobal;Y");
}

TEST_F(LayoutOpening, TheSecondOfTwoWindowsKeepsItsPlaceWhenTheFirstIsGone) {
  haveAccounts("M");
  reopen(";Y");
  CChildFrame* first = app.OpenWindow(WindowKind::OrderBookHKG);
  const QRect place(400, 300, 500, 250);
  app.OpenWindow(WindowKind::OrderBookHKG)->setPlace(place);
  first->closeFrame();
  frame.SaveLayout();
  reopen();
  ASSERT_EQ(windows(), "OrdBkHK");
  EXPECT_EQ(frame.desktop().frames().front()->place(), place);
}

TEST_F(LayoutOpening, TheSameOneOfTwoWindowsComesBackInFront) {
  const QRect small(50, 60, 300, 200), large(0, 0, 900, 500);
  for (const bool isOtherMinimised : {false, true}) {
    openOn({1366, 740}, ";Y");
    CChildFrame* first = app.OpenWindow(WindowKind::OrderBookHKG);
    CChildFrame* second = app.OpenWindow(WindowKind::OrderBookHKG);
    first->setPlace(small);
    second->setPlace(large);
    isOtherMinimised ? second->setState(platform::MdiFrame::State::Minimised) : first->activate();
    frame.SaveLayout();
    reopen();
    ASSERT_EQ(windows(), "OrdBkHK OrdBkHK");
    EXPECT_EQ(frame.desktop().frames().front()->place(), small) << isOtherMinimised;
    EXPECT_EQ(frame.desktop().frames().back()->place(), large) << isOtherMinimised;
  }
}

TEST_F(LayoutOpening, ADefaultLayoutThatWasOnlyLookedAtLeavesNothingForAnyAccount) {
  SettingsSync& settings = app.m_mainStorage.settings;
  const auto logOn = [&](const char* user) {
    app.ResetSession();
    app.m_strUserID = QLatin1String(user);
    haveAccounts("M");
    settings.request();
    for (QString answered; answered != "ACCOUNTSETTINGS_LISTSEARCH";) {
      const CApiReplyData answer = gate.takeAnswer();
      answered = answer.API;
      app.m_router.OnApiReplyMessage(answer);
    }
    gate.forgetAnswers();
    reopen();
  };
  gate.answers["ACCOUNTSETTINGS_LISTSEARCH"] =
      "<ANSWERS><ROW AccountID='U1' SettingName='HV_W_Wnd' SettingValue='HV_W_OrdBkHK;Y'/>"
      "<ROW AccountID='U1' SettingName='HV_POS_OrdBkHK_0' SettingValue='300,400,550,900;0'/></ANSWERS>";
  const QRect own(400, 300, 500, 250);
  logOn("U1");
  ASSERT_EQ(frame.desktop().frames().front()->place(), own);
  app.m_bReloadingLayout = true;
  app.layout().loadDefault();
  reopen();
  ASSERT_EQ(frame.desktop().frames().size(), 8u);

  logOn("U2");
  frame.SaveLayout();
  settings.FlushSettings();
  EXPECT_FALSE(gate.namesSent().contains("ACCOUNTSETTINGS_HV_CLEAR")) << "the places of windows that are closed now";
  logOn("U1");
  ASSERT_EQ(windows(), "OrdBkHK");
  EXPECT_EQ(frame.desktop().frames().front()->place(), own);
}
