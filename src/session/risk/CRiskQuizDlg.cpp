#include "session/risk/CRiskQuizDlg.h"

#include <QHeaderView>

#include "controls/list/CMultilineList.h"
#include "core/XmlElement.h"
#include "model/records/RiskProducts.h"
#include "model/schema/RecordRows.h"
#include "resources/Text.h"
#include "session/form/Alerts.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

constexpr int kListWidth = 560, kHighestList = 420, kAnswerWidth = 70;

enum Column { QuestionColumn, YesColumn, NoColumn, ColumnCount };

const QString& inUserLanguage(const CRiskQuestionnaire& question) {
  const int language = theApp().GetLanguage();
  return language == 1 ? question.Question1 : language == 2 ? question.Question2 : question.Question;
}

int titleOf(const QString& instrumentType) {
  const RiskProduct* product = findRiskProduct(instrumentType);
  return product ? product->quizId : 0;
}

}  // namespace

CRiskQuizDlg::CRiskQuizDlg(const QString& instrumentType, int successText)
    : SessionDialog(titleOf(instrumentType)),
      m_InstrumentType(instrumentType),
      successText_(successText),
      zone_(theApp().GetZone()),
      list_(new CMultilineList),
      question_(*this, form_) {
  list_->setFixedWidth(kListWidth);
  list_->SetSize(ColumnCount, 0);
  list_->SetColumn(QuestionColumn, textOf(Text::Question), CMultilineList::Text, kListWidth - 2 * kAnswerWidth);
  for (const int column : {YesColumn, NoColumn}) list_->SetColumn(column, {}, CMultilineList::Option, kAnswerWidth);
  list_->horizontalHeader()->setSectionResizeMode(QuestionColumn, QHeaderView::Stretch);
  connect(list_, &CMultilineList::linkClicked, this, [this](int row, int column) { choose(row, column); });
  form_.addWide(list_);
  connect(form_.addAction(Text::ConfirmButton), &QPushButton::clicked, this, [this] { OnConfirm(); });
  connect(form_.addCancel(Text::CancelButton), &QPushButton::clicked, this, [this] { reject(); });
  question_.ask(XmlElement("RISKQUESTIONNAIRE_LISTACTIVE").attr("InstrumentType", instrumentType).text());
}

void CRiskQuizDlg::showQuestions(const std::vector<std::shared_ptr<CRiskQuestionnaire>>& questions) {
  list_->SetSize(ColumnCount, int(questions.size()));
  for (int row = 0; const auto& question : questions) {
    list_->SetItemData(row, question->QuestionID);
    list_->SetItemText(QuestionColumn, row, inUserLanguage(*question));
    list_->SetItemText(YesColumn, row, textOf(Text::Yes));
    list_->SetItemText(NoColumn, row, textOf(Text::No));
    ++row;
  }
  list_->resizeRowsToContents();
  list_->setFixedHeight(
      std::min(list_->horizontalHeader()->height() + list_->verticalHeader()->length() + 2, kHighestList));
  list_->setCurrentCell(0, YesColumn);
  list_->setFocus();
}

// Ticks this answer alone; a tick that is there already is taken away.
void CRiskQuizDlg::choose(int row, int column) {
  for (const int answer : {YesColumn, NoColumn})
    list_->SetItemCheck(answer, row, answer == column && !list_->GetItemCheck(answer, row));
}

void CRiskQuizDlg::OnConfirm() {
  QStringList answers;
  for (int row = 0; row < list_->rowCount(); ++row) {
    const bool isYes = list_->GetItemCheck(YesColumn, row);
    if (!isYes && !list_->GetItemCheck(NoColumn, row)) return showAlert(0, Text::AnswerAllQuestions);
    answers << list_->GetItemData(row).toString() + QLatin1String(isYes ? ":Y" : ":N");
  }
  const CAccountType* account = theModel().accounts.GetTradingAccountType(zone_);
  question_.change(XmlElement("RISKQUIZ_INSERT")
                       .attr("AccountID", account ? account->AccountID : QString())
                       .attr("AccountType", account ? account->AccountType : QString())
                       .attr("InstrumentType", m_InstrumentType)
                       .attr("Answers", answers.join(u';'))
                       .text());
}

void CRiskQuizDlg::OnApiReply(const CApiReplyData& reply) {
  if (!question_.isAnsweredBy(reply)) return;
  if (reply.element.is("ERROR") || reply.element.is("ERRORS")) {
    showServerError(0, reply.element, Text::WrongAnswer);
  } else if (const auto* questions = dynamic_cast<const RecordRows<CRiskQuestionnaire>*>(reply.rows.get())) {
    showQuestions(questions->records);
  } else if (reply.element.attr("ReturnCode") == u"1") {
    showSuccess(successText_);
    accept();
  } else {
    showAlert(0, Text::WrongAnswer);
  }
}
