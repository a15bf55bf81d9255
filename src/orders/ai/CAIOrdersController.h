// The AI order book: the user's AI orders under four tabs, with the commands that start, stop, change and release them.
#pragma once

#include <array>
#include <map>

#include "model/records/AIOrderRecord.h"
#include "platform/Clock.h"
#include "shell/requests/WatchedRequests.h"
#include "shell/views/CProcessorView.h"

class CColorStatic;
class CEnTabCtrl;
class CGridAIOrdersController;
class QPushButton;
struct AIOrderCommand;
struct AIOrderFault;

class CAIOrdersController : public CProcessorView {
 public:
  CAIOrdersController();

  void OnInitialUpdate() override;
  QSize sizeHint() const override;

 protected:
  void OnModelChanged(const ModelChanges& changes) override;
  void OnLanguageChanged() override;

 private:
  QWidget* makeButtons();
  void RebuildList();
  bool isMeant(const AIOrderRecord& order, int action);
  void nameTabs();
  void UpdateButtons();
  void OnGridClick(const AIOrderRecord& order, int column);
  void run(const AIOrderCommand& command, const AIOrderRecord* order);
  AIOrderRecord asWanted(const AIOrderRecord& order) const;
  // Shows the fault. True when there is none.
  bool passesCheck(const AIOrderRecord& order, const std::optional<AIOrderFault>& fault);
  void refuse(const QString& reason);

  CEnTabCtrl* const tabs_;
  CGridAIOrdersController* const list_;
  CColorStatic* const refusal_;
  QPushButton* detail_ = nullptr;
  std::vector<std::pair<const AIOrderCommand*, QPushButton*>> buttons_;
  std::array<int, 4> remembered_{};  // the order that was selected last, by tab
  bool isRebuilding_ = false;
  platform::Timer lock_;  // while it runs, after each command, no other is taken
  WatchedRequests changes_{*this, RequestSubject::AIOrder};
  struct SentChange {
    QString request;
    AIOrderRecord wanted;
  };
  std::map<int, SentChange> lastSent_;  // by the number of the AI order
};
