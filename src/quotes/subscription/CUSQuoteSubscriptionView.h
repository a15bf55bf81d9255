// Real-time quotes of the US markets: whether the client has them and until when, and the two ways to activate them.
#pragma once

#include "shell/requests/WatchedRequests.h"
#include "shell/views/CProcessorView.h"
#include "shell/views/ErrorLine.h"
#include "shell/views/ServerQuestion.h"

class QLabel;
class QLayout;
class QPushButton;

class CUSQuoteSubscriptionView : public CProcessorView {
 public:
  CUSQuoteSubscriptionView();

  void OnInitialUpdate() override;
  void OnApiReply(const CApiReplyData& reply) override;
  void OnApiPush(const CApiReplyData& push) override;

 protected:
  void OnLanguageChanged() override;
  qintptr onMessage(platform::Message& message) override;

 private:
  // The month that every client gets, or the months earned by trades.
  enum class Plan { Free, Quote };

  QLayout* statusRow();
  QLayout* planTable();
  QLabel* sentence(int textId);

  void Refresh();
  void disablePlans();
  void choose(Plan plan);
  void onLastDate(const XmlNode& answer);
  void finishChoice(bool isConfirmed);

  QWidget* const offer_;
  QLabel* const professionalNotice_;  // shown in place of `offer_`
  QLabel* const status_;
  QLabel* const validity_;
  QPushButton* const free_;
  QPushButton* const quote_;
  ErrorLine* const error_;
  Plan chosen_ = Plan::Free;
  ServerQuestion lastDate_;
  WatchedRequests activation_{*this, RequestSubject::Record};
};
