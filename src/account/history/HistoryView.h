// A list of what has happened to the account, which the user can take away as a file.
#pragma once

#include "account/view/AnswerList.h"
#include "account/view/QueryView.h"
#include "model/records/RecordLookup.h"
#include "model/records/ReferenceRecords.h"
#include "resources/Text.h"
#include "shell/dialogs/CsvExport.h"

template <class Row>
class HistoryView : public QueryView {
 protected:
  HistoryView(Zone zone, QSize size, int titleId, const std::vector<ColumnSpec<Row>>& columns)
      : QueryView(zone, size), list_(new AnswerList<Row>(columns)), titleId_(titleId) {
    texts.title(this, titleId);
    captionIcon = look::Icon::Waiting;
  }

  void addExportButton(const QString& fileName) {
    restWhileAsking(addButton(Text::ExportButton, look::Icon::Save,
                              [this, fileName] { exportCsv(titleId_, fileName, list_->csv()); }));
  }
  // The server may answer for other account types and the other zone as well.
  std::vector<RowOf<Row>> ownRowsOf(const CApiReplyData& reply) const {
    std::vector<RowOf<Row>> rows = rowsOf<Row>(reply);
    std::erase_if(rows, [this](const RowOf<Row>& row) {
      const CExchange* exchange = lookUpExchange(row->Exchange);
      return !exchange || exchange->Zone != zone_ || row->AccountType != account_->type;
    });
    return rows;
  }

  void clearAnswer() override { list_->showRows({}); }

  void OnRefresh(qintptr wParam, qintptr) override {
    constexpr qintptr askAgain = 1, fitColumns = 2;
    if (wParam == askAgain) ask();
    if (wParam == fitColumns) list_->fitColumns();
  }

  AnswerList<Row>* const list_;

 private:
  const int titleId_;
};
