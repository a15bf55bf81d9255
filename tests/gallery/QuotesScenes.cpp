// The windows that live on the feed and the distributor, with a morning's trading in them.
#include "controls/edit/CFloatEdit.h"
#include "gallery/Pictures.h"
#include "gallery/Scenes.h"
#include "practice/MarketThread.h"
#include "quotes/oddlot/AutoTradeBar.h"
#include "quotes/panels/CodeEdit.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CProcessorView.h"
#include "shell/windows/WindowKind.h"
#include "support/Wait.h"

namespace {

constexpr int kRecordsArriveMs = 500;

CProcessorView& openWithCodes(WindowKind kind, const QStringList& codes) {
  CProcessorView& view = *theApp().m_windows.open(kind)->GetActiveView();
  for (const QString& code : codes) {
    auto* edit = view.findChild<CodeEdit*>();
    edit->setText(code);
    emit edit->entered();
  }
  letTimePass(kRecordsArriveMs);
  return view;
}

// Some prices have just moved then.
void trade(const Stage& stage, int ticks) {
  stage.market.run([ticks](PracticeMarket& m) {
    for (Instrument& instrument : m.instruments.all()) {
      const int steps = ((instrument.symbol.back().unicode() + 1) % 3 - 1) * ticks;
      const Price last = instrument.quote.last;
      if (instrument.isOption() || steps == 0) continue;
      m.prices.move(instrument, steps > 0 ? instrument.ticks->up(last, steps) : instrument.ticks->down(last, -steps));
    }
  });
  letTimePass(kRecordsArriveMs);
}

void takeAndClose(const Stage& stage, CProcessorView& view, const char* name) {
  for (const int zoom : view.captionButtons.zoom ? QList{0, 2} : QList{0}) {
    view.SetZoomType(zoom);
    view.ApplyZoom();
    view.GetParentFrame()->fitContent();
    letTimePass(50);
    stage.pictures.take(*view.GetParentFrame(), QLatin1String(name), zoom);
  }
  view.GetParentFrame()->closeFrame();
}

Scene liveScene(const Stage& stage, const char* name, WindowKind kind, const QStringList& codes) {
  return {name, [=] {
            CProcessorView& view = openWithCodes(kind, codes);
            for (const int ticks : {-1, 3, -1, 1}) trade(stage, ticks);
            takeAndClose(stage, view, name);
            trade(stage, -2);  // the other pictures find the market where it was
          }};
}

Scene cutOffScene(const Stage& stage, const char* name, WindowKind kind, const QStringList& codes) {
  return {name, [=] {
            CProcessorView& view = openWithCodes(kind, codes);
            stage.market.run([](PracticeMarket& m) {
              m.distributor.cutAll();
              m.feed.cutAll();
            });
            letTimePass(kRecordsArriveMs);
            takeAndClose(stage, view, name);
          }};
}

void showAutomaticOddLots(const Stage& stage) {
  theApp().m_bOddLotExtended = true;
  CProcessorView& view = openWithCodes(WindowKind::OddLotEnquiryView, {"700"});
  theApp().m_bOddLotExtended = false;
  const auto limits = view.findChildren<AutoTradeBar*>().last()->findChildren<CFloatEdit*>();
  limits[0]->SetValue(418);
  limits[2]->SetValue(80);
  takeAndClose(stage, view, "quote-odd-lots-automatic");
}

}  // namespace

std::vector<Scene> quotesScenes(const Stage& stage) {
  using K = WindowKind;
  return {
      liveScene(stage, "quote-mini", K::MiniQuoteView, {"728"}),
      cutOffScene(stage, "quote-mini-cut-off", K::MiniQuoteView, {"728"}),
      cutOffScene(stage, "quote-odd-lots-cut-off", K::OddLotEnquiryView, {"5"}),
      cutOffScene(stage, "quote-us-list-cut-off", K::USQuoteView, {"ACRN", "GRNG", "RVLT"}),
      liveScene(stage, "quote-odd-lots", K::OddLotEnquiryView, {"5"}),
      {"quote-odd-lots-automatic", [=] { showAutomaticOddLots(stage); }},
      liveScene(stage, "quote-mart", K::CorvanMartQuoteView, {}),
      liveScene(stage, "quote-connect-list", K::MultiQuoteView,
                {"600519", "600018", "600104", "601012", "000002", "000651", "300750"}),
      liveScene(stage, "quote-connect-tile", K::QuoteSSEView, {"601012"}),
      liveScene(stage, "quote-us-list", K::USQuoteView, {"ACRN", "BLDR.B", "GRNG", "LANT", "NRTH", "RVLT", "QUIL"}),
  };
}
