// The user's accounts as the server keeps them: names, contacts, statements and banks, with a tab for each zone.
// Nothing is changed here; a link leads to the brokerage's self-service site.
#pragma once

#include <array>

#include "account/information/AccountFacts.h"
#include "controls/grid/RecordGrid.h"
#include "platform/Clock.h"
#include "shell/views/CProcessorView.h"

class CEnTabCtrl;
class QCheckBox;
class QGridLayout;
class QLineEdit;
class QPlainTextEdit;

class CAccountInfoView : public CProcessorView {
 public:
  CAccountInfoView();

  void OnInitialUpdate() override;
  void OnApiReply(const CApiReplyData& reply) override;

 protected:
  void OnLanguageChanged() override;
  void OnModelChanged(const ModelChanges& changes) override;

 private:
  QLineEdit* addField(QGridLayout& form, int row, int column, int label, int span = 1);
  void addContacts(QGridLayout& form);
  void addStatements(QGridLayout& form);
  void addBanks(QGridLayout& form);
  void OnTabChanged();
  void ShowAccount(const CAccountType& account);
  void OnLinkClicked();

  std::vector<const CAccountType*> accounts_;  // one for each tab
  CEnTabCtrl* tabs_;
  QLineEdit *id_, *name_;
  std::vector<std::pair<QLineEdit*, QString ContactDetails::*>> contacts_;
  QPlainTextEdit* address_;
  std::array<QCheckBox*, 2> byEmail_, onPaper_;  // daily, monthly
  RecordGrid<const CAccountBank>* banks_;
  platform::Timer patience_;  // while the link's token is awaited
};
