#include "quotes/alerts/CTriggerPriceInput.h"

#include <QGridLayout>
#include <QMenu>
#include <QPushButton>

#include "controls/button/ImageButtons.h"
#include "core/AppMessages.h"
#include "core/Numbers.h"
#include "look/Look.h"
#include "model/requests/Requests.h"
#include "platform/windows/FieldChanges.h"
#include "quotes/alerts/AlertForm.h"
#include "quotes/alerts/AlertTree.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/views/RoomKeeper.h"

CTriggerPriceInput::CTriggerPriceInput(Zone zone)
    : zone_(zone),
      tree_(new AlertTree(zone)),
      form_(new AlertForm(zone, texts)),
      refresh_(makeButton(Text::RefreshButton, look::Icon::Refresh, &CTriggerPriceInput::OnRefreshList)),
      add_(makeButton(Text::AddButton, look::Icon::Add, &CTriggerPriceInput::OnAdd)),
      save_(makeButton(Text::SaveButton, look::Icon::Save, &CTriggerPriceInput::OnSave)),
      delete_(makeButton(Text::DeleteButton, look::Icon::Cancel, &CTriggerPriceInput::OnDelete)),
      acknowledge_(makeButton(Text::AcknowledgeButton, look::Icon::Noted, &CTriggerPriceInput::OnAcknowledge)) {
  captionIcon = look::Icon::Bell;
  texts.title(this, Text::PriceAlertTitle);
  texts.add([this] { tree_->setAccessibleName(windowTitle()); });
  tree_->setMinimumWidth(170);  // room for a code, the condition and the price

  auto* actions = new QHBoxLayout;
  actions->setSpacing(4);
  for (QPushButton* button : {add_, save_, delete_, acknowledge_}) actions->addWidget(button);
  QGridLayout* grid = padGrid(*this);
  grid->setSpacing(8);
  grid->addWidget(tree_, 0, 0);
  form_->layout()->setAlignment(Qt::AlignTop);
  grid->addWidget(new RoomKeeper(form_), 0, 1);
  grid->addLayout(actions, 1, 1);
  grid->addWidget(refresh_, 1, 0, Qt::AlignLeft);
  grid->setColumnStretch(0, 1);

  connect(tree_, &AlertTree::chosen, this, &CTriggerPriceInput::showAlert);
  connect(tree_, &QWidget::customContextMenuRequested, this, &CTriggerPriceInput::OnTreeRightClick);
  connect(form_, &AlertForm::needs, this, [this](const QString& request) { SendRequest(request); });
  changes_.onChange = [this] {
    if (changes_.doubt().isEmpty()) return;
    isSaving_ = false;
    showButtons();
  };
  connect(form_, &AlertForm::begun, this, &CTriggerPriceInput::beginNewAlert);
}

QPushButton* CTriggerPriceInput::makeButton(int textId, look::Icon icon, void (CTriggerPriceInput::*action)()) {
  QPushButton* button = texts.caption(actionButton(icon), textId);
  connect(button, &QPushButton::clicked, this, action);
  return button;
}

void CTriggerPriceInput::OnInitialUpdate() {
  tree_->RebuildAlertTree();
  OnAdd();
}

void CTriggerPriceInput::OnLanguageChanged() {
  CProcessorView::OnLanguageChanged();
  followStorage();
}

qintptr CTriggerPriceInput::onMessage(platform::Message& message) {
  if (message.id == WM_APP_API_DISCONNECTED) {
    isSaving_ = false;  // no answer will come
    showButtons();
  }
  return CProcessorView::onMessage(message);
}

void CTriggerPriceInput::PresetAlert(const InstrumentKey& instrument, const QString& typeFlag, double price) {
  beginNewAlert();
  form_->preset(instrument, typeFlag == u"0" ? std::optional(price) : std::nullopt);
}

void CTriggerPriceInput::beginNewAlert() {
  tree_->selectNothing();
  form_->ClearForm(false);
  isSaving_ = false;
  showButtons();
}

void CTriggerPriceInput::showAlert(const PriceAlert* alert) {
  alert ? form_->ShowAlert(*alert) : form_->ClearForm(true);
  showButtons();
}

void CTriggerPriceInput::followStorage() {
  tree_->RebuildAlertTree();
  form_->takesNewAlert() ? showButtons() : showAlert(tree_->selectedAlert());
}

void CTriggerPriceInput::showButtons() {
  const PriceAlert* alert = tree_->selectedAlert();
  const bool hasAccount = zone_.tradingAccount();
  save_->setVisible(form_->takesNewAlert());
  add_->setVisible(!form_->takesNewAlert());
  save_->setEnabled(hasAccount && !isSaving_);
  refresh_->setEnabled(hasAccount);
  delete_->setEnabled(alert && isWaiting(*alert));
  acknowledge_->setEnabled(alert && hasTriggered(*alert));
}

void CTriggerPriceInput::OnRefreshList() {
  tree_->setFocus();
  const CAccountType* account = zone_.tradingAccount();
  if (!account) return;
  if (!theApp().isConnected()) return CAlertDlg::Show(Text::NotConnected);
  theModel().Ask(BuildAccountTriggerPriceListRequest(account->AccountID, account->AccountType));
}

void CTriggerPriceInput::OnAdd() {
  beginNewAlert();
  form_->focusSymbol();
}

void CTriggerPriceInput::OnSave() {
  const std::optional<NewAlert> alert = form_->checkedAlert();
  const CAccountType* account = zone_.tradingAccount();
  if (!alert || !account || !changes_.send(BuildAccountTriggerPriceInsertRequest(*account, *alert))) return;
  isSaving_ = true;
  tree_->setFocus();
  showButtons();
}

// The alert's line stays until the server has answered.
void CTriggerPriceInput::OnDelete() {
  const PriceAlert* alert = tree_->selectedAlert();
  if (!alert || !changes_.send(BuildAccountTriggerPriceDeleteRequest(*alert))) return;
  tree_->setFocus();
  beginNewAlert();
}

void CTriggerPriceInput::OnAcknowledge() {
  const PriceAlert* alert = tree_->selectedAlert();
  if (!alert || !changes_.send(BuildAccountTriggerPriceAcknowledgeRequest(*alert))) return;
  tree_->setFocus();
  acknowledge_->setEnabled(false);
}

void CTriggerPriceInput::OnTreeRightClick(const QPoint& position) {
  QTreeWidgetItem* item = tree_->itemAt(position);
  if (item) tree_->setCurrentItem(item);
  const PriceAlert* alert = AlertTree::alertOf(item);
  auto* menu = new QMenu(this);  // popup(), not exec(): the window may close while it is open
  menu->setAttribute(Qt::WA_DeleteOnClose);
  const auto offer = [&](const QPushButton* like, bool isEnabled, void (CTriggerPriceInput::*action)()) {
    menu->addAction(like->icon(), like->text(), this, action)->setEnabled(isEnabled);
  };
  offer(refresh_, true, &CTriggerPriceInput::OnRefreshList);
  offer(add_, !item, &CTriggerPriceInput::OnAdd);
  offer(delete_, alert && isWaiting(*alert), &CTriggerPriceInput::OnDelete);
  offer(acknowledge_, alert && hasTriggered(*alert), &CTriggerPriceInput::OnAcknowledge);
  menu->popup(tree_->viewport()->mapToGlobal(position));
}

// The storage has filed the answer before it arrives here, and the tree shows it.
void CTriggerPriceInput::OnApiReply(const CApiReplyData& reply) {
  using View = CTriggerPriceInput;
  static const ReplyTable<View> replies = {{{"ACCOUNTTRIGGERPRICE_INSERT"}, answer(&View::onInserted)},
                                           {{"SYMBOL_LISTSINGLE"}, whole(&View::onInstrument)},
                                           {{"SYMBOL_GET_MARKETPRICE"}, answer(&View::onMarketPrice)}};
  replies.handle(*this, reply);
  if (!isRefusal(reply) || !reply.API.startsWith(u"ACCOUNTTRIGGERPRICE_")) return;
  isSaving_ = false;
  showButtons();
}

void CTriggerPriceInput::OnModelChanged(const ModelChanges& changes) {
  const auto isNamed = [&](const PriceAlert* alert) {
    return std::ranges::find(changes.instruments, instrumentOf(*alert)) != changes.instruments.end();
  };
  if (changes.alerts || changes.days || std::ranges::any_of(alertsOf(zone_), isNamed)) followStorage();
}

void CTriggerPriceInput::onInserted(const XmlNode& answer) {
  // False when the user has gone on in the form since the request.
  const bool isStillShown = std::exchange(isSaving_, false) && platform::mayRefill(*form_);
  showButtons();
  const CAccountType* account = zone_.tradingAccount();
  if (!account || !isStillShown) return;
  if (const PriceAlert* alert = theModel().accounts.GetTriggerPrice(
          account->AccountID, answer.attr("Exchange"), answer.attr("Symbol"), leadingInt(answer.attr("SeqNo"))))
    tree_->select(*alert);
}

void CTriggerPriceInput::onInstrument(const CApiReplyData& reply) {
  form_->onInstrumentAnswer(InstrumentKey::askedBy(reply));
}

void CTriggerPriceInput::onMarketPrice(const XmlNode& answer) {
  form_->onMarketPrice(InstrumentKey::of(answer), leadingDouble(answer.attr("Nominal")));
}
