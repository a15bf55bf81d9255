// A window that asks one question: fields, a Refresh button that sends what stands in them, and a list of the answer.
// Nothing is asked before the user presses the button. Enter goes from field to field.
#pragma once

#include "account/view/ZoneView.h"
#include "platform/windows/KeyTaker.h"
#include "shell/views/ErrorLine.h"
#include "shell/views/ServerQuestion.h"

class QueryView : public ZoneView, public platform::KeyTaker {
 public:
  void OnApiReply(const CApiReplyData& reply) override;
  // Says so when the answer is an earlier day's: the dates in the fields have gone on with the market.
  void OnModelChanged(const ModelChanges& changes) override;
  bool takeKey(const QKeyEvent& key) override;

 protected:
  QueryView(Zone zone, QSize size);

  // False when the fields do not allow a question; the user has then been told why.
  virtual bool checkFields() { return true; }
  // What the fields ask for.
  virtual QString request(const TradingAccount& account) const = 0;
  virtual void showAnswer(const CApiReplyData& reply) = 0;
  // Empties the list. A total is not known, then.
  virtual void clearAnswer() = 0;
  // In the line under the fields, so that the empty list does not pass for an answer.
  virtual void showRefusal(const XmlNode& error);

  void ask();
  // Sends the request again whose answer the list shows, whatever stands in the fields now.
  void askAgain();
  // Empties the list, and ignores an answer that is still to come. For fields that have been set to something else.
  void forgetQuestion();
  // Empty: nothing is wrong.
  void sayError(const QString& sentence);

  // After the fields of the question.
  void addRefreshButton();
  // While the list is empty, it says whether anything has been asked.
  void addList(GridView* list);
  // The button can't be pressed while an answer is awaited.
  void restWhileAsking(QPushButton* button) { resting_.push_back(button); }

 private:
  void forgetAnswer();
  void setWaiting(bool waits);
  QString whyEmpty() const;
  QString whyOld() const;

  ErrorLine* const error_;
  std::vector<QPushButton*> resting_;
  GridView* answers_ = nullptr;
  bool isAwaited_ = false;
  ServerQuestion question_;
  QString answered_;  // the request whose answer is shown
  QDate answeredOn_;  // the market's day; none while there is no answer
};
