// How the profit or loss of one instrument has come about, line by line. The user's offsets are kept here, too.
#pragma once

#include "account/profit/ProfitRequests.h"
#include "account/profit/ProfitView.h"
#include "account/view/AnswerList.h"
#include "model/records/HistoryRecords.h"
#include "shell/windows/DetailWindows.h"

class CSymbolEdit;
class QCheckBox;

class CPLDetailView : public ProfitView, public PLDetailWindow {
 public:
  explicit CPLDetailView(Zone zone);

  // Fills the fields and empties the list; the user then presses Refresh.
  void SetQuery(const QString& exchange, const QString& symbol, const QDate& from, const QDate& to) override;
  void OnApiReply(const CApiReplyData& reply) override;

 protected:
  bool checkFields() override;
  QString request(const TradingAccount& account) const override;
  void showAnswer(const CApiReplyData& reply) override;
  void clearAnswer() override;
  bool eventFilter(QObject* watched, QEvent* event) override;

 private:
  void completeSymbol();
  InstrumentKey instrument() const;
  const CPLDetail* selectedOffset() const;  // null unless one row is selected, and is an offset
  void enableOffsetButtons();
  void insertOffset();
  void modifyOffset();
  void deleteOffset();

  CSymbolEdit* const symbol_;
  QCheckBox* const resetOnSettled_;
  AnswerList<CPLDetail>* const list_;
  QPushButton* modify_ = nullptr;
  QPushButton* delete_ = nullptr;
  bool isDeleting_ = false;
  ServerQuestion deletion_;
};
