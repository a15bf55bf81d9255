// The window that lists refused orders, and orders whose change was refused, until the user has noted or hidden each.
// It opens by itself if the user's options say so, and closes with the last order.
#pragma once

#include "controls/grid/orders/CGridOrderBook.h"
#include "platform/windows/KeyTaker.h"
#include "shell/app/Feature.h"
#include "shell/views/CProcessorView.h"

class COrderBookButton;

class COrderBookAlert : public CProcessorView, public COrderBookList, public platform::KeyTaker {
  Q_OBJECT

 public:
  COrderBookAlert();

  bool wantsKey(const QKeyEvent& key) const override;
  bool takeKey(const QKeyEvent& key) override;

  QString GetCellText(const COrders& order, int position) const override;
  QSize sizeHint() const override;

 private:
  void OnInitialUpdate() override;
  void OnLanguageChanged() override;
  void OnModelChanged(const ModelChanges& changes) override;
  void SetTexts();
  void SetUpColumns();
  void RefreshList();
  void OnNoted();
  void OnHidden();

  CGridOrderBook* list_;
  COrderBookButton* hidden_;
  COrderBookButton* noted_;
};

// Opens the window for a new refusal, once: not again while the refusal stays in the list.
class NewRefusals : public Feature {
 public:
  void show();

 private:
  std::vector<COrders*> shown_;
};
