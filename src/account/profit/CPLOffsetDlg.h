// Inserts an offset, or changes the price of one. It is accepted when the server has done so.
#pragma once

#include "account/profit/ProfitRequests.h"
#include "platform/windows/KeyTaker.h"
#include "shell/views/CApiDialogView.h"
#include "shell/views/ServerQuestion.h"

class CSymbol;
class DateEdit;
class QLineEdit;
class StepField;

class CPLOffsetDlg : public CApiDialogView, public platform::KeyTaker {
 public:
  enum Mode { Insert, Modify };
  CPLOffsetDlg(Mode mode, Zone zone, const OffsetKey& offset, double price = 0);

  void OnApiReply(const CApiReplyData& reply) override;
  bool takeKey(const QKeyEvent& key) override;
  // True once a request was sent, whatever its answer: the list of offsets may have changed.
  bool hasSent() const { return hasSent_; }

 private:
  int titleId() const;
  void findSymbol();
  void showSymbol();
  void send();

  const Mode mode_;
  const OffsetKey offset_;
  const CSymbol* symbol_ = nullptr;  // for the steps of the price; in Hong Kong only
  DialogForm form_;
  ServerQuestion question_;
  bool hasSent_ = false;
  QLineEdit* const code_;
  QLabel* const name_;
  DateEdit* const day_;
  StepField* const price_;
};
