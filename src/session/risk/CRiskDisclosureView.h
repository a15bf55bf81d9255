// Which products the client may buy, with their risk disclosures. Reading one and answering its questions opens the
// group to the client.
#pragma once

#include "model/Zone.h"
#include "shell/views/CProcessorView.h"
#include "shell/views/DialogForm.h"

class TextLink;
struct RiskProduct;

class CRiskDisclosureView : public CProcessorView {
 public:
  CRiskDisclosureView();

  void OnInitialUpdate() override;
  void OnApiPush(const CApiReplyData& push) override;

 private:
  struct Row {
    const RiskProduct& product;
    QLabel* state;
    TextLink* link;
  };
  void addGroup(int headingId, int explanationId, bool fixedIncome);
  void refreshRows();
  void readDisclosure(const RiskProduct& product);

  DialogForm form_;
  Zone zone_;  // the one in which the window was opened
  std::vector<Row> rows_;
};
