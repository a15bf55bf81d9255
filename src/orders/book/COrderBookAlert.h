// Orders that were refused, or whose change was, until the user has noted or hidden each. Ends by itself with the last.
#pragma once

#include "controls/grid/orders/CGridOrderBook.h"
#include "platform/windows/KeyTaker.h"
#include "shell/views/CApiDialogView.h"

class CAccountType;
class COrderBookButton;

class COrderBookAlert : public CApiDialogView, public COrderBookList, public platform::KeyTaker {
  Q_OBJECT

 public:
  // Of Hong Kong. `account` may be missing.
  COrderBookAlert(const CAccountType* account, int zoomType);

  int exec() override;
  void done(int result) override;

  bool wantsKey(const QKeyEvent& key) const override;
  bool takeKey(const QKeyEvent& key) override;

  QString GetCellText(const COrders& order, int position) const override;

 private:
  void SetTexts();
  void SetUpColumns();
  void RestorePosition();
  void SavePosition() const;
  void RefreshList();
  void OnNoted();
  void OnHidden();

  CGridOrderBook* list_;
  COrderBookButton* hidden_;
  COrderBookButton* noted_;
};
