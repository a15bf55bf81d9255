#include "account/view/QueryView.h"

#include <QComboBox>
#include <QDateEdit>
#include <QLineEdit>
#include <QPushButton>

#include "account/view/EnterAsTab.h"
#include "controls/grid/GridView.h"
#include "model/MarketTime.h"
#include "model/ModelChanges.h"
#include "model/ModelHost.h"
#include "model/routing/ReplyTable.h"
#include "resources/Text.h"
#include "shell/dialogs/MessageText.h"

QueryView::QueryView(Zone zone, QSize size)
    : ZoneView(zone, size),
      error_(new ErrorLine),
      question_(*this, {.setWaiting = [this](bool waits) { setWaiting(waits); },
                        .sayError = [this](const QString& sentence) { sayError(sentence); }}) {
  addPart(error_);
}

void QueryView::addRefreshButton() {
  const auto tellAge = [this] {
    if (!answered_.isEmpty()) sayError(whyOld());
  };
  for (auto* list : findChildren<QComboBox*>()) connect(list, &QComboBox::currentIndexChanged, this, tellAge);
  for (auto* text : findChildren<QLineEdit*>()) connect(text, &QLineEdit::textChanged, this, tellAge);
  for (auto* day : findChildren<QDateEdit*>()) connect(day, &QDateEdit::dateChanged, this, tellAge);
  for (auto* box : findChildren<QAbstractButton*>()) connect(box, &QAbstractButton::toggled, this, tellAge);
  texts.add(tellAge);
  restWhileAsking(addButton(Text::RefreshButton, look::Icon::Refresh, [this] { ask(); }));
}

void QueryView::addList(GridView* list) {
  answers_ = list;
  list->explainEmptiness([this] { return whyEmpty(); });
  ZoneView::addList(list);
}

QString QueryView::whyEmpty() const {
  if (!answered_.isEmpty()) return textOf(Text::NoRecords);
  return textOf(isAwaited_ ? Text::ListLoading : Text::RefreshLoadsList);
}

// Why the list is no longer the answer to what stands in the fields. Empty while it is.
QString QueryView::whyOld() const {
  if (answeredOn_ != tradingDayOf(zone_)) return textOf(Text::AnswerOfEarlierDay);
  return answered_ == request(*account_) ? QString() : textOf(Text::AnswerOfEarlierFields);
}

void QueryView::setWaiting(bool waits) {
  for (QPushButton* button : resting_) button->setEnabled(!waits);
  isAwaited_ = waits;
  if (answers_) answers_->viewport()->update();
}

void QueryView::ask() {
  if (!account_ || !checkFields()) return;
  const QString text = request(*account_);
  if (text != answered_) forgetAnswer();  // or the old rows would pass for the answer to the new fields
  question_.ask(text);
}

void QueryView::askAgain() {
  if (!answered_.isEmpty()) question_.ask(answered_);
}

void QueryView::forgetQuestion() {
  question_.forget();
  forgetAnswer();
  sayError({});
}

void QueryView::forgetAnswer() {
  answered_.clear();
  answeredOn_ = {};
  clearAnswer();
}

void QueryView::OnApiReply(const CApiReplyData& reply) {
  if (!question_.isAnsweredBy(reply)) return;
  if (isRefusal(reply)) {
    forgetAnswer();
    return showRefusal(reply.element);
  }
  answered_ = *reply.requestText;
  answeredOn_ = tradingDayOf(zone_);
  showAnswer(reply);
  sayError(whyOld());
}

void QueryView::OnModelChanged(const ModelChanges& changes) {
  if (changes.days && answeredOn_.isValid() && answeredOn_ != tradingDayOf(zone_))
    sayError(textOf(Text::AnswerOfEarlierDay));
}

void QueryView::showRefusal(const XmlNode& error) { sayError(refusalReason(error)); }

void QueryView::sayError(const QString& sentence) { error_->say(sentence); }

bool QueryView::takeKey(const QKeyEvent& key) { return EnterAsTabTranslate(key); }
