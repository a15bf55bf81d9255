// A page of the order detail window. It shows the order of the window's document, asks the server what only the server
// knows of it, and follows it. A page that is out of sight catches up when it is shown.
#pragma once

#include "model/Zone.h"
#include "model/records/COrders.h"
#include "platform/Clock.h"
#include "shell/views/ErrorLine.h"
#include "shell/views/TabFrame.h"

class OrderPage : public TabPage {
 public:
  void OnInitialUpdate() override;
  void ApplyZoom() override;
  void OnApiReply(const CApiReplyData& reply) override;
  void OnApiPush(const CApiReplyData& push) override;

  Zone zone() const { return zone_; }
  const COrders& order() const { return *order_; }
  QString price(double value) const;  // with the decimals of the order's exchange

 protected:
  explicit OrderPage(Zone zone) : zone_(zone) {}

  using Request = QString (*)(const QString& orderNo);
  // Sent for each order, and again after pushes whose names begin with `outdatedBy`. Of a combined order, each part is
  // asked for.
  void addQuestion(Request request, const char* outdatedBy = nullptr);
  // Those that have come and are no refusals; the parts of a combined order in the order of their numbers.
  std::vector<CApiReplyData> answersTo(Request request) const;
  // What they say is of before the last push or a lost link, and the answer of now takes its time, or has not come.
  bool isOutdated(Request request) const;
  QString whyEmpty(Request request) const;       // nothing when the list really is
  QString whyIncomplete(Request request) const;  // the same for one that has rows of before

  virtual void build() = 0;
  virtual void RefreshPage() = 0;

  void OnModelChanged(const ModelChanges& changes) override;
  void OnTabPageActive(bool shown) override;
  void OnLanguageChanged() override;
  qintptr onMessage(platform::Message& message) override;

 private:
  struct Answer {
    bool isDue = true, isAwaited = false, isOutdated = false;
    std::chrono::milliseconds askedAt{};  // for the last time
    std::chrono::milliseconds sentAt{};   // when this one was asked for
    CApiReplyData reply;
    QString refusal;
  };
  struct Question {
    Request request;
    const char* outdatedBy;
    std::map<QString, Answer> answers;  // by the number of the order, or of each part of it
  };

  void ShowOrder();
  void askWhatIsDue();
  void markOutdated();
  void giveUp();
  void showIfSeen();
  void showRefusal();
  void buildOnce();
  void noteNews();
  void followNews();

  const Zone zone_;
  const COrders* order_ = nullptr;
  int priceDecimals_ = zone_.priceDecimals();
  std::vector<Question> questions_;
  ErrorLine* refusal_ = nullptr;  // above lists that are empty because the server has refused them, or says nothing
  bool isBuilt_ = false;
  bool hasNews_ = false;
  platform::Timer pause_, building_, patience_, flicker_;
};
