#include "session/risk/CRiskQuizDlg.h"

#include <QCheckBox>
#include <QGridLayout>

#include "core/XmlElement.h"
#include "look/Look.h"
#include "model/schema/RecordRows.h"
#include "session/form/Alerts.h"
#include "model/records/RiskProducts.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

constexpr int kYes = 104402;
constexpr int kNo = 104403;
constexpr int kConfirmed = 200231;
constexpr int kWrongAnswer = 200232;
constexpr int kAnswerAll = 200233;
constexpr QSize kListSize(560, 300);

const QString& inUserLanguage(const CRiskQuestionnaire& question) {
  const int language = theApp().GetLanguage();
  return language == 1 ? question.Question1 : language == 2 ? question.Question2 : question.Question;
}

int titleOf(const QString& instrumentType) {
  const RiskProduct* product = findRiskProduct(instrumentType);
  return product ? product->quizId : 0;
}

}  // namespace

CRiskQuizDlg::CRiskQuizDlg(const QString& instrumentType)
    : SessionDialog(titleOf(instrumentType)),
      instrumentType_(instrumentType),
      list_(new QScrollArea),
      question_(*this, form_) {
  list_->setMinimumSize(kListSize);
  list_->setWidgetResizable(true);
  list_->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
  form_.addWide(list_);
  connect(form_.addAction(300006), &QPushButton::clicked, this, [this] { OnConfirm(); });
  connect(form_.addCancel(300001), &QPushButton::clicked, this, [this] { reject(); });
  question_.ask(XmlElement("RISKQUESTIONNAIRE_LISTACTIVE").attr("InstrumentType", instrumentType).text());
}

void CRiskQuizDlg::showQuestions(const std::vector<std::shared_ptr<CRiskQuestionnaire>>& questions) {
  auto* sheet = new QWidget;
  QPalette paper = sheet->palette();
  paper.setColor(QPalette::Window, look::kPaper);
  sheet->setPalette(paper);
  auto* grid = new QGridLayout(sheet);
  grid->setColumnStretch(0, 1);
  grid->setHorizontalSpacing(16);
  grid->setVerticalSpacing(12);
  rows_.clear();
  for (const auto& question : questions) {
    const int line = int(rows_.size());
    auto* text = new QLabel(inUserLanguage(*question));
    text->setTextFormat(Qt::PlainText);
    text->setWordWrap(true);
    const Row row{question->QuestionID, new QCheckBox(theApp().GetText(kYes)), new QCheckBox(theApp().GetText(kNo))};
    // One answer, or none again
    connect(row.yes, &QCheckBox::clicked, row.no, [no = row.no] { no->setChecked(false); });
    connect(row.no, &QCheckBox::clicked, row.yes, [yes = row.yes] { yes->setChecked(false); });
    grid->addWidget(text, line, 0);
    grid->addWidget(row.yes, line, 1, Qt::AlignTop);
    grid->addWidget(row.no, line, 2, Qt::AlignTop);
    rows_.push_back(row);
  }
  grid->setRowStretch(int(rows_.size()), 1);
  list_->setWidget(sheet);
}

void CRiskQuizDlg::OnConfirm() {
  QStringList answers;
  for (const Row& row : rows_) {
    if (!row.yes->isChecked() && !row.no->isChecked()) return showAlert(0, kAnswerAll);
    answers << row.questionId + (row.yes->isChecked() ? QStringLiteral(":Y") : QStringLiteral(":N"));
  }
  const CAccountType* account = theApp().m_mainStorage.accounts.GetTradingAccountType(theApp().GetZone());
  question_.ask(XmlElement("RISKQUIZ_INSERT")
                    .attr("AccountID", account ? account->AccountID : QString())
                    .attr("AccountType", account ? account->AccountType : QString())
                    .attr("InstrumentType", instrumentType_)
                    .attr("Answers", answers.join(u';'))
                    .text());
}

void CRiskQuizDlg::OnApiReply(const CApiReplyData& reply) {
  if (!question_.isAnsweredBy(reply)) return;
  if (reply.element.is("ERROR") || reply.element.is("ERRORS")) {
    showServerError(0, reply.element, kWrongAnswer);
  } else if (const auto* questions = dynamic_cast<const RecordRows<CRiskQuestionnaire>*>(reply.rows.get())) {
    showQuestions(questions->records);
  } else if (reply.element.attr("ReturnCode") == u"1") {
    showMessage(0, kConfirmed);
    accept();
  } else {
    showAlert(0, kWrongAnswer);
  }
}
