// A window with several pages behind tabs. Each page is a view of its own, with the document of the window.
//
//   TabFrame(area, row, {.title = Text::CashVoucherTitle, .pages = {tabOf<CCashVoucherTab1>(Text::ListTab), …}})
//
// Zone, layout lock, language and the name under which its place is kept come with its WindowRow, as for any window.
#pragma once

#include "platform/windows/KeyTaker.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CProcessorView.h"

class CTabWnd;

class TabPage : public CProcessorView {
 public:
  bool isShown() const;  // its tab is the chosen one

 protected:
  // Called when the page has been shown or hidden. Not for the first page when the window opens: that has
  // OnInitialUpdate.
  virtual void OnTabPageActive(bool /*shown*/) {}
  qintptr onMessage(platform::Message& message) override;
};

struct TabFrameSpec {
  struct Tab {
    int name;
    std::function<TabPage*()> make;
  };
  int title = 0;
  std::optional<look::Icon> icon;
  std::vector<Tab> pages;
  bool closesOnEscape = false;
};

template <class Page, class... Arguments>
TabFrameSpec::Tab tabOf(int name, Arguments... arguments) {
  return {name, [=] { return new Page(arguments...); }};
}

class TabFrame : public CChildFrame, public platform::KeyTaker {
 public:
  TabFrame(platform::MdiArea& area, const WindowRow& row, TabFrameSpec description);

  CTabWnd& tabs() const { return *tabs_; }

  CProcessorView* GetActiveView() const override;
  std::vector<CProcessorView*> GetPages() const override { return pages_; }
  QString title() const override;
  std::optional<look::Icon> icon() const override;
  bool takeKey(const QKeyEvent& key) override;

 protected:
  void closed() override;
  qintptr onMessage(platform::Message& message) override;

 private:
  QString positionKey() const;

  const TabFrameSpec description_;
  CTabWnd* const tabs_;
  std::vector<CProcessorView*> pages_;
};
