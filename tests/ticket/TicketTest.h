// A trader at a pad: three instruments, an account, and dialogs that answer as the test says.
#pragma once

#include <gtest/gtest.h>

#include "model/requests/OrderRequestRecord.h"
#include "model/storages/CMainStorage.h"
#include "orders/ticket/PadDialogs.h"
#include "support/FakeModelHost.h"

struct FakePadDialogs : PadDialogs {
  QStringList told;  // alerts and questions by their text ids, and the fields that were set
  std::optional<PadField> focused;
  std::optional<OrderRequestRecord> confirmed;
  bool says = true;

  void alert(int textId) override { told << QString::number(textId); }
  bool askOddLot(int textId, const OrderDraft&) override { return ask(QString::number(textId)); }
  bool askAfterWarning(const QList<int>& textIds) override {
    QStringList lines;
    for (const int id : textIds) lines << QString::number(id);
    return ask(lines.join(u'+'));
  }
  bool askToLearnRisk(const RiskProduct&) override { return ask(QStringLiteral("risk")); }
  bool showRiskTerms(const RiskProduct&) override { return ask(QStringLiteral("terms")); }
  void runRiskQuiz(const QString& productType) override { told << QStringLiteral("quiz ") + productType; }
  bool confirm(const OrderRequestRecord& order, const CSymbol&) override {
    confirmed = order;
    return ask(QStringLiteral("confirm"));
  }
  void focus(PadField field) override { focused = field; }
  void setNumber(PadField field, double value) override {
    told << QStringLiteral("%1=%2").arg(field == PadField::Quantity ? u"quantity" : u"price").arg(value);
  }

 private:
  bool ask(const QString& question) {
    told << question;
    return says;
  }
};

class TicketTest : public testing::Test {
 protected:
  TicketTest();
  void file(const char* api, const QByteArray& answer);
  OrderDraft draft() const;  // buy 2,000 of 00005 at 12: nothing is wrong with it

  FakeModelHost host;
  CMainStorage model;
  const bool isLoaded = model.AllLoaded = true;
  const CSymbol* bank = nullptr;      // lots of 1,000; ticks of 0.01 from 0.01, of 0.02 from 10 to 20
  const CSymbol* bull = nullptr;      // a CBBC with the same lots and ticks
  const CSymbol* shanghai = nullptr;  // and a share of the mainland
  CAccountType account;
};
