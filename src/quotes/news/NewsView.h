// A list of titles, and below it the text of the chosen one. It requests all that are valid today. When it opens with
// items that the user has not seen, the rows have boxes, and "Confirm" tells the server which are ticked.
#pragma once

#include <QSet>

#include <array>

#include "controls/grid/CGridListCtrlQuorvin.h"
#include "quotes/news/NewsKinds.h"
#include "shell/views/CProcessorView.h"
#include "shell/views/ErrorLine.h"
#include "shell/views/ServerQuestion.h"

class CNoticeBrowser;
class QCheckBox;
class QPushButton;

class NewsView : public CProcessorView {
 public:
  void OnInitialUpdate() override;
  void OnApiReply(const CApiReplyData& reply) override;
  QSize sizeHint() const override;

 protected:
  explicit NewsView(const NewsKind& kind);

  void OnLanguageChanged() override;

 private:
  using Items = std::array<std::vector<NewsItem>, 3>;  // by language

  bool isForUnviewed() const { return GetDocument().mode == 1; }
  std::vector<ColumnSpec<NewsItem>> columns() const;
  std::vector<NewsItem*> shownItems() const;
  void ask();
  void takeItems();
  void rebuild();
  void showSelected();
  void onBoxClicked(NewsItem& item, bool on);
  void tick(const std::vector<NewsItem*>& items, bool on);
  void showAllRead();
  void confirm();

  const NewsKind& kind_;
  QCheckBox* const allRead_;
  QPushButton* const refresh_;
  QPushButton* const button_;
  ErrorLine* const error_;
  CGridListCtrlQuorvin<NewsItem>* const list_;
  CNoticeBrowser* const detail_;
  ServerQuestion question_;
  Items items_;  // as the server has listed them for this window: the storage soon has another list, or none
  int language_ = 0;
  QSet<QString> ticked_;  // ids
  QString tickedByPress_;
};

class CNoticeListView : public NewsView {
 public:
  CNoticeListView() : NewsView(kNotices) {}
};
class CHotPickListView : public NewsView {
 public:
  CHotPickListView() : NewsView(kHotPicks) {}
};
class CAdsListView : public NewsView {
 public:
  CAdsListView() : NewsView(kAdvertisements) {}
};
