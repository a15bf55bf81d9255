// A list of stocks that the user has chosen, with live prices: that of Shanghai and Shenzhen, and that of the US. A
// click on the bid sells there, one on the ask buys. Each list reads its own records into the items.
#pragma once

#include <QDate>
#include <QSet>

#include "controls/grid/RecordGrid.h"
#include "model/Zone.h"
#include "platform/Clock.h"
#include "quotes/feed/FeedUser.h"
#include "quotes/feed/FramePacer.h"
#include "quotes/lists/ListSettings.h"
#include "quotes/lists/QuoteList.h"
#include "shell/views/CProcessorView.h"
#include "shell/views/ErrorLine.h"

class CodeEdit;
class QVBoxLayout;

struct QuoteListSpec {
  Zone zone;
  int titleId;
  look::Icon icon;
  QString feedSource;
  QString settingStem;  // of its codes and its column widths
  int longestCode;
  std::vector<ColumnSpec<CMultiQuoteItem>> columns;
};

class QuoteListView : public CProcessorView {
  Q_OBJECT
 public:
  void OnInitialUpdate() override;
  QSize sizeHint() const override;

 protected:
  explicit QuoteListView(QuoteListSpec market);

  virtual void onCodeTyped(const QString& text) = 0;
  virtual void onSymbolClicked(const CMultiQuoteItem&) {}
  virtual void onRowCountChanged(int /*rows*/) {}

  void SubscribeCode(const QString& code);
  // Adds a code that the user has typed. If the feed does not know it, a line below the list says so.
  void takeTypedCode(const QString& code);
  void RemoveRow(const CMultiQuoteItem& item);
  // Takes the row away while another window shows its stock.
  void LendRow(const CMultiQuoteItem& item);
  // The item to write a record of this code into; the change is shown with the next frame. Null when the code has no
  // row. `announce` adds the row if the code is on the list.
  CMultiQuoteItem* announce(const QString& code);
  CMultiQuoteItem* change(const QString& code);

  // Greys each row until its next quote.
  void markRowsStale();
  // Adds a line between the controls and the list.
  void addLine(QLayout* line);
  FeedUser& feed() { return feed_; }

  void OnLanguageChanged() override;
  void OnModelChanged(const ModelChanges& changes) override;
  QStringList GetLayoutFields() const override;

 private:
  QLayout* buildControls();
  void onCellClicked(int row, int column);
  void moveSelected(int step);
  void showRows();
  void dropRow(std::unique_ptr<CMultiQuoteItem> gone);
  void showChanges();
  void expireTrends();
  void sayUnknown();
  void CheckDayChange();
  QString settingName(const QString& ending) const { return market_.settingStem + u'_' + ending; }
  void loadSymbolLists();
  QList<ListSetting> savedCodes() const;
  void saveListSettings() const;

  const QuoteListSpec market_;
  QuoteList list_;
  QSet<QString> changed_;  // codes
  QStringList typed_;      // in the last 10 s: the feed may not know them
  QStringList unknown_;    // typed earlier, and still without a row
  QDate lastData_;
  CodeEdit* code_;
  ErrorLine* const error_;
  RecordGrid<CMultiQuoteItem>* grid_;
  QVBoxLayout* page_;
  FeedUser feed_{*this, market_.feedSource};
  FramePacer pacer_{*this, [this] { showChanges(); }};
  platform::Timer flash_, dayCheck_, silence_, save_;
};
