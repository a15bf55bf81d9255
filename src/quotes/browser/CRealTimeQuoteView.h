// Hong Kong's quote page: that of the provider to whom the client subscribes, else the delayed one. A click on a price
// fills an order pad; it never places an order. What the page opens becomes a further window of this class.
#pragma once

#include "platform/Clock.h"
#include "quotes/browser/QuoteProvider.h"
#include "quotes/browser/TitleToken.h"
#include "shell/app/Feature.h"
#include "shell/views/CPriceQuoteView.h"

class CRealTimeQuoteView : public CPriceQuoteView {
 public:
  void OnInitialUpdate() override;

 protected:
  WebPage& shownPage() const override { return front_ ? *front_ : page(); }
  void OnLanguageChanged() override;
  void OnModelChanged(const ModelChanges& changes) override;
  qintptr onMessage(platform::Message& message) override;

 private:
  bool isPopUp() const;
  void LoadQuotePage();
  void OnTitleChange(const QString& title);
  void fillPadLater(const TitleToken& token);
  void fillPad(const TitleToken& token);

  // The page for a new window that a page has asked for. Null when the program shows none.
  WebPage* OnNewWindow2(const WindowWish& wish);
  WebPage* openPopUp(const WindowWish& wish);
  WebPage* openInFront();
  WebPage* openBigWindow();

  QuoteProvider provider_;
  WebPage* front_ = nullptr;                 // shown in place of ETNet's first page, which is empty
  int loadedLanguage_ = -1, language_ = -1;  // of the page, and of the program
  platform::Timer closing_;
};

// Limits the pages that scripts open after the user's last click in a quote page. Closed ones still count.
class UnaskedPages : public Feature {
 public:
  bool mayOpenFrom(const WebPage& page);
  void allowAnew() { count_ = 0; }

 private:
  int count_ = 0;
  std::chrono::milliseconds clickBefore_{};
};
