#include "quotes/browser/CRealTimeQuoteView.h"

#include <QApplication>
#include <QLayout>

#include "model/InstrumentKey.h"
#include "model/LogOnce.h"
#include "model/options/CurrentOptions.h"
#include "platform/UsersTurn.h"
#include "platform/windows/Application.h"
#include "platform/windows/KeyboardPlace.h"
#include "quotes/browser/CAAStockBigDlg.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/frame/ScreenLock.h"
#include "shell/frame/WebPages.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CMdiBackground.h"
#include "shell/windows/WindowKind.h"
#include "trading/OrderOpeners.h"
#include "web/WebPage.h"

using namespace std::chrono_literals;

namespace {

constexpr int WM_APP_QUOTE_PAGE = 0x812D;
enum PageWork { LoadPage = 2, ClosePage, FillPad };

constexpr int kPopUpMode = 1;  // `mode` of the document
// The limit for pages that scripts open by themselves: they cover the desktop and take memory. Clicks have no limit.
constexpr int kMostUnaskedPages = 4;

int openQuotePages() {
  const CMainFrame& program = theApp().mainFrame();
  const auto isQuotePage = [](const WebPage* page) {
    return dynamic_cast<CRealTimeQuoteView*>(page->parent()) || dynamic_cast<CAAStockBigDlg*>(page->window());
  };
  return int(std::ranges::count_if(program.findChildren<WebPage*>(), isQuotePage));
}

QuoteProvider usersProvider() {
  return SelectQuoteProvider(theModel().accounts.GetAccountQuote(),
                             [](const QString& name) { return theApp().GetGeneralSetting(name); });
}

}  // namespace

bool UnaskedPages::mayOpenFrom(const WebPage& page) {
  const auto click = platform::Application::lastInputIn(page);
  if (click && *click != std::exchange(clickBefore_, *click)) count_ = 0;
  return std::max(openQuotePages(), ++count_) < kMostUnaskedPages;
}

bool CRealTimeQuoteView::isPopUp() const { return GetDocument().mode == kPopUpMode; }

void CRealTimeQuoteView::OnInitialUpdate() {
  provider_ = usersProvider();
  page().makeWindow = [this](const WindowWish& wish) { return OnNewWindow2(wish); };
  connect(&page(), &WebPage::titleChanged, this, &CRealTimeQuoteView::OnTitleChange);
  if (isPopUp()) {
    positionKey = windowKey = {};
    connect(&page(), &WebPage::closeWanted, this, [this] { platform::post(targetId(), WM_APP_QUOTE_PAGE, ClosePage); });
  } else {
    platform::post(targetId(), WM_APP_QUOTE_PAGE, LoadPage);
  }
}

void CRealTimeQuoteView::OnLanguageChanged() {
  CPriceQuoteView::OnLanguageChanged();
  const int language = theApp().GetLanguage();
  if (isPopUp() || loadedLanguage_ < 0 || std::exchange(language_, language) == language) return;
  const auto reload = [this] { platform::post(targetId(), WM_APP_QUOTE_PAGE, LoadPage); };
  if (provider_.kind == QuoteProvider::Delayed) return reload();
  // A subscribed provider's page is not reloaded without a question: the user's choices in it would be lost.
  const bool isOther = language != loadedLanguage_;
  shownPage().offerRefresh(isOther ? textOf(Text::PageInOtherLanguage) : QString(), reload);
}

// Loads the page if its address or the subscription was missing when the window opened.
void CRealTimeQuoteView::OnModelChanged(const ModelChanges& changes) {
  const bool isComplete = provider_.kind != QuoteProvider::Delayed && !provider_.address.isEmpty();
  if (!changes.services || isPopUp() || isComplete) return;
  QuoteProvider provider = usersProvider();
  if (provider.address.isEmpty() || provider.address == provider_.address) return;
  provider_ = std::move(provider);
  platform::post(targetId(), WM_APP_QUOTE_PAGE, LoadPage);
}

qintptr CRealTimeQuoteView::onMessage(platform::Message& message) {
  if (message.id != WM_APP_QUOTE_PAGE) return CPriceQuoteView::onMessage(message);
  switch (message.wParam) {
    case LoadPage:
      LoadQuotePage();
      break;
    case ClosePage:
      GetParentFrame()->postClose();
      break;
    case FillPad:
      fillPad(*message.payload.get<TitleToken>());
      break;
  }
  return 0;
}

void CRealTimeQuoteView::LoadQuotePage() {
  if (provider_.address.isEmpty()) return;
  theApp().m_features.get<UnaskedPages>().allowAnew();
  const int language = loadedLanguage_ = language_ = theApp().GetLanguage();
  if (front_) {  // the first page opens it again when it has loaded
    page().setZoom(front_->zoom());
    std::exchange(front_, nullptr)->deleteLater();
    page().show();
  }
  if (provider_.kind == QuoteProvider::ETNet)
    page().setHtml(provider_.etNetPage(language), provider_.pageAddress(language));
  else
    page().load(provider_.logonRequest(language));
}

// Titles are never logged: a page without one reports its address, which may hold private data.
void CRealTimeQuoteView::OnTitleChange(const QString& title) {
  const std::optional<TitleToken> token = readTitleToken(provider_.kind, title);
  if (!token) return;
  page().forgetTitle();
  if (provider_.kind == QuoteProvider::MegaHub && currentOptions().megaDisableOrderFillPrice) return;
  if (!provider_.isItsHost(page().address()))
    return logOnce(QStringLiteral("A page that is not the quote provider's fills no pad:"), page().address().host());
  if (!page().takeInput()) return;  // only a price that was clicked
  fillPadLater(*token);
}

// By a message, not inside the web engine's call: the pad may open a dialog.
void CRealTimeQuoteView::fillPadLater(const TitleToken& token) {
  platform::post(targetId(), WM_APP_QUOTE_PAGE, FillPad, 0, std::make_unique<TitleToken>(token));
}

void CRealTimeQuoteView::fillPad(const TitleToken& token) {
  if (const auto* dialog = qobject_cast<QDialog*>(platform::frontDialog())) {
    const auto goOn = [this, token] { fillPadLater(token); };
    connect(dialog, &QDialog::finished, this, goOn, Qt::SingleShotConnection);
    return;
  }
  const platform::Turn byClick(platform::Turn::User);
  const InstrumentKey instrument = InstrumentKey::typed(token.symbol, QStringLiteral("HKG"));
  // Until the pad is filled, the page has the keyboard: digits that were typed after the click are lost in it.
  orderOpeners().OpenOrderFromQuote({.exchange = instrument.exchange,
                                     .symbol = instrument.code,
                                     .price = token.price,
                                     .side = token.side,
                                     .isChoiceCertain = platform::Application::wasClick()});
}

WebPage* CRealTimeQuoteView::OnNewWindow2(const WindowWish& wish) {
  if (provider_.kind == QuoteProvider::Delayed && wish.isLink && !currentOptions().noRealtimeQuotePop) {
    openPage(wish.address);
    return nullptr;
  }
  if (provider_.kind == QuoteProvider::ETNet && !isPopUp() && !front_) return openInFront();
  if (!wish.isByUser && !theApp().m_features.get<UnaskedPages>().mayOpenFrom(page())) return nullptr;
  const bool isBig = provider_.kind == QuoteProvider::AAStocks && currentOptions().aaStockBigQuoteOutside;
  return isBig ? openBigWindow() : openPopUp(wish);
}

WebPage* CRealTimeQuoteView::openPopUp(const WindowWish& wish) {
  platform::MdiFrame* before = theApp().mainFrame().desktop().activeFrame();
  // A window that a click has asked for counts as opened by the user, although the page reports the click with a delay.
  const platform::Turn whose(wish.isByUser ? platform::Turn::User : platform::Turn::Others);
  CChildFrame* frame = theApp().m_windows.open(WindowKind::RealTimeQuoteView, {.mode = kPopUpMode});
  if (!frame) return nullptr;
  frame->setLocked(false);  // it is no part of the layout, and the user must be able to close it
  if (GetParentFrame()->isHidden()) frame->hide();  // its zone is not on screen
  // The keyboard goes back to the window before: the user may be typing an order.
  if (!wish.isByUser && before && before != GetParentFrame()) before->activate();
  return &static_cast<CRealTimeQuoteView*>(frame->GetActiveView())->page();
}

// ETNet's first page shows nothing: it opens the page with the prices, and reports which price was clicked. So both
// stay open together, with the second in front.
WebPage* CRealTimeQuoteView::openInFront() {
  front_ = new WebPage;
  front_->makeWindow = page().makeWindow;
  front_->setZoom(page().zoom());
  connect(front_, &WebPage::closeWanted, this, [this] { platform::post(targetId(), WM_APP_QUOTE_PAGE, ClosePage); });
  layout()->addWidget(front_);
  page().hide();
  return front_;
}

// Opens the page in a window outside the desktop, which replaces this one.
WebPage* CRealTimeQuoteView::openBigWindow() {
  auto* window = new CAAStockBigDlg(theApp().mainFrame());
  window->setAttribute(Qt::WA_ShowWithoutActivating, !GetParentFrame()->isActive());
  theApp().mainFrame().screenLock().show(*window);
  if (!closing_.isActive())
    closing_.startOnce(1s, [this] { platform::post(targetId(), WM_APP_QUOTE_PAGE, ClosePage); });
  return window->page;
}
