// The base of the order detail window's pages. A page shows the window's order, asks the server for what the model does
// not keep, and follows changes; while out of sight, only once it is shown again.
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
  // Adds a question that is sent for each order shown, and again after pushes whose names begin with `outdatedBy`. For
  // a split order, it is sent for each part.
  void addQuestion(Request request, const char* outdatedBy = nullptr);
  // The answers that have come, without refusals; for a split order, sorted by the numbers of its parts.
  std::vector<CApiReplyData> answersTo(Request request) const;
  // True when an answer is older than the last push or lost link, and the new one has not come within 300 ms.
  bool isOutdated(Request request) const;
  QString whyEmpty(Request request) const;       // empty when the list really has no rows
  QString whyIncomplete(Request request) const;  // the same for a list that still shows old rows

  virtual void build() = 0;
  virtual void RefreshPage() = 0;

  void OnModelChanged(const ModelChanges& changes) override;
  void OnTabPageActive(bool shown) override;
  void OnLanguageChanged() override;
  qintptr onMessage(platform::Message& message) override;

 private:
  struct Answer {
    bool isDue = true, isAwaited = false, isOutdated = false;
    std::chrono::milliseconds askedAt{};  // when the question was sent last
    std::chrono::milliseconds sentAt{};   // when the question of this reply was sent
    CApiReplyData reply;
    QString refusal;
  };
  struct Question {
    Request request;
    const char* outdatedBy;
    std::map<QString, Answer> answers;  // by the number of the order or of its part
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
  ErrorLine* refusal_ = nullptr;  // says why the server has refused an answer, or that it gives none
  bool isBuilt_ = false;
  bool hasNews_ = false;
  platform::Timer pause_, building_, patience_, flicker_;
};
