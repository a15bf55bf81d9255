// The average prices at which the account's orders were filled, by instrument and side, and what they come to.
#pragma once

#include "controls/grid/RecordGrid.h"
#include "model/Zone.h"
#include "orders/change/TurnoverSum.h"
#include "shell/views/CApiDialogView.h"
#include "shell/views/ServerQuestion.h"

class CFillAvgView : public CApiDialogView {
  Q_OBJECT
 public:
  explicit CFillAvgView(int zoomType, Zone zone = Zone::HongKong);

  void OnApiReply(const CApiReplyData& reply) override;

 private:
  struct Fills {
    QString symbol, name, side;
    double averagePrice = 0, quantity = 0, value = 0;
    QString currency;
  };
  struct SumLine {
    QString name, buy, sell, total;
  };

  QString inDollars(int textId) const;
  void setColumns();
  void sayInList(const QString& sentence);
  void showFills(const XmlNode& answers);
  void showSums();
  void OnExport();

  const Zone zone_;
  RecordGrid<Fills>* fills_;
  RecordGrid<SumLine>* sumLines_;
  TurnoverSum sums_;
  QString whyEmpty_;
  ServerQuestion question_;
};

class CFillAvgGlobalView : public CFillAvgView {
 public:
  explicit CFillAvgGlobalView(int zoomType) : CFillAvgView(zoomType, Zone::Global) {}
};
