// The list of an account's deposits and withdrawals, in either zone. One that is still new can be cancelled.
#pragma once

#include "account/cash/MoneyMoves.h"
#include "controls/grid/RecordGrid.h"
#include "model/Zone.h"
#include "model/records/BalanceRecords.h"
#include "shell/requests/WatchedRequests.h"
#include "shell/views/ErrorLine.h"
#include "shell/views/ServerQuestion.h"
#include "shell/views/TabFrame.h"

class QPushButton;

using CCashVoucherCtrl = RecordGrid<const CCashVoucher>;

class CCashVoucherTab1 : public TabPage {
 public:
  explicit CCashVoucherTab1(Zone zone = Zone::HongKong);

  void OnInitialUpdate() override { RequestList(); }
  void OnApiReply(const CApiReplyData& reply) override;
  QSize sizeHint() const override;

 protected:
  void OnTabPageActive(bool shown) override;
  void OnRefresh(qintptr wParam, qintptr lParam) override;
  void OnLanguageChanged() override;
  void OnModelChanged(const ModelChanges& changes) override;

 private:
  void RequestList();  // asks for the list, and selects nothing
  void follow();       // asks for the list; the selected voucher stays selected
  void FillGrid(const CApiReplyData& reply);
  QString whyOld() const;
  void OnItemChanged();
  void OnBnClickedCancel();
  void onCancelAnswered(const CApiReplyData& reply);

  const CAccountType* const account_;  // null: the user has none in this zone, and nothing is sent
  ErrorLine* error_;
  CCashVoucherCtrl* list_;
  QPushButton* cancel_;
  bool isLoaded_ = false;  // false until the server has sent the list, which may be empty
  bool isAwaited_ = false;
  ServerQuestion question_;
  MoneyMoves moves_;
  WatchedRequests cancels_{*this, RequestSubject::Cash};
};

class CCashVoucherTab1Global : public CCashVoucherTab1 {
 public:
  CCashVoucherTab1Global() : CCashVoucherTab1(Zone::Global) {}
};
