#include <QTreeWidget>

#include "controls/grid/GridView.h"
#include "gallery/Pictures.h"
#include "gallery/Scenes.h"
#include "practice/MarketThread.h"
#include "quotes/alerts/PriceAlert.h"
#include "quotes/disclaimers/Disclaimers.h"
#include "quotes/subscription/CUSQuoteTnC.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/frame/NoticeRequests.h"
#include "shell/views/CChildFrame.h"
#include "shell/windows/WindowKind.h"
#include "support/Wait.h"
#include "web/WebPage.h"

namespace {

// Once its page is painted.
void picturePage(const Stage& stage, CChildFrame& frame, const char* name) {
  bool isLoaded = false;
  const QObject listener;
  if (auto* page = frame.findChild<WebPage*>())
    QObject::connect(page, &WebPage::loaded, &listener, [&] { isLoaded = true; });
  if (!waitFor([&] { return isLoaded; })) qWarning("%s has no page", name);
  letTimePass(700);
  stage.pictures.take(frame, name);
  frame.closeFrame();
}

// So that prices have moved. Orders and alerts hear nothing of it.
void playMorningOnce(const Stage& stage) {
  static bool isPlayed = false;
  if (!std::exchange(isPlayed, true)) stage.market.run([](PracticeMarket& market) { market.prices.playMorning(); });
}

void pictureVendorLists(const Stage& stage) {
  playMorningOnce(stage);
  for (const auto kind : {WindowKind::TopTenView, WindowKind::LocalIndicesView, WindowKind::GlobalIndicesView}) {
    CChildFrame& frame = *theApp().m_windows.open(kind);
    if (!waitFor([&] { return !frame.findChild<GridView*>()->isEmpty(); })) qWarning("A vendor's list stays empty");
    stage.pictures.take(frame, "vendor-lists");
    frame.closeFrame();
  }
}

void pictureQuotePage(const Stage& stage, WindowKind kind, const char* name) {
  playMorningOnce(stage);
  picturePage(stage, *theApp().m_windows.open(kind), name);
}

void pictureNews(const Stage& stage, WindowKind kind, const QString& request, const char* name) {
  theApp().SendRequest(request);
  letTimePass(300);
  CChildFrame& frame = *theApp().m_windows.open(kind, {.mode = 1});
  frame.findChild<GridView*>()->choose(0);
  picturePage(stage, frame, name);
}

// Two that have triggered, and two that wait.
void setSampleAlerts(const Stage& stage) {
  if (!alertsOf(Zone::HongKong).empty()) return;
  const QString lastDay = QDate::currentDate().addDays(30).toString("yyyyMMdd");
  const NewAlert alerts[] = {{"HKG", "00700", "0", "300.000", "", lastDay, "2", "0", true, false, "Take profit"},
                             {"HKG", "00700", "2", "", "5.00", lastDay, "1", ""},
                             {"HKG", "00728", "0", "45.500", "", lastDay, "2", "1"},
                             {"SSE", "600519", "0", "2100.000", "", lastDay, "2", "0"}};
  for (const NewAlert& alert : alerts)
    theApp().SendRequest(BuildAccountTriggerPriceInsertRequest(*Zone::HongKong.tradingAccount(), alert));
  letTimePass(300);
  stage.market.run([](PracticeMarket& market) {
    for (const char* code : {"00700", "00728"}) market.alerts.onTrade(*market.instruments.find("HKG", code));
  });
  letTimePass(300);
}

void pictureAlerts(const Stage& stage, WindowKind kind, const char* name) {
  setSampleAlerts(stage);
  CChildFrame& frame = *theApp().m_windows.open(kind);
  letTimePass(300);
  if (auto* tree = frame.findChild<QTreeWidget*>()) {
    stage.pictures.take(frame, name);
    tree->setCurrentItem(tree->topLevelItem(0)->child(1));
    letTimePass(50);
  }
  stage.pictures.take(frame, name);
  frame.closeFrame();
}

}  // namespace

std::vector<Scene> informationScenes(const Stage& stage) {
  using K = WindowKind;
  const QString user = theApp().GetUserID();
  return {
      {"quote-page", [=] { pictureQuotePage(stage, K::RealTimeQuoteView, "quote-page"); }},
      {"quote-page-global", [=] { pictureQuotePage(stage, K::QuoteGlobalView, "quote-page-global"); }},
      {"news-notices", [=] { pictureNews(stage, K::NoticeListView, BuildNoticeEffectiveRequest(), "news-notices"); }},
      {"news-ads", [=] { pictureNews(stage, K::AdsListView, BuildAdsEffectiveRequest(), "news-ads"); }},
      {"news-hot-picks", [=] { pictureNews(stage, K::HotPickListView, BuildHotPicksRequest(user), "news-hot-picks"); }},
      {"price-alerts", [=] { pictureAlerts(stage, K::TriggerPriceInput, "price-alerts"); }},
      {"price-alerts-report", [=] { pictureAlerts(stage, K::TriggerPriceView, "price-alerts-report"); }},
      {"vendor-lists", [=] { pictureVendorLists(stage); }},
      {"disclaimer-basic", [] { CBMPDisclamer().exec(); }},
      {"disclaimer-northbound", [] { CSSEQuoteDisclamer().exec(); }},
      {"disclaimer-infocast", [] { CInfocastDlg().exec(); }},
      {"disclaimer-megahub", [] { CMegahubDlg().exec(); }},
      {"us-quote-terms", [] { CUSQuoteTnC().exec(); }},
  };
}
