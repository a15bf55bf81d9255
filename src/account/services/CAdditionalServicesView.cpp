#include "account/services/CAdditionalServicesView.h"

#include <QHeaderView>
#include <QLabel>
#include <QPainter>
#include <QVBoxLayout>

#include "controls/grid/GridView.h"
#include "controls/list/CMultilineList.h"
#include "core/Format.h"
#include "model/records/RecordText.h"
#include "model/requests/PadRequests.h"
#include "platform/Clock.h"
#include "platform/UsersTurn.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/LogonChain.h"
#include "shell/dialogs/CTermsAndCondition.h"
#include "shell/frame/ServiceConsent.h"
#include "shell/views/FormZoom.h"

using namespace Qt::StringLiterals;

namespace {

struct ServiceColumn {
  int heading;
  int width;
  CMultilineList::Kind kind = CMultilineList::Text;
  QColor face;
};

constexpr ServiceColumn kServiceColumns[CAdditionalServicesView::ColumnCount] = {
    {Text::Item, 120},
    {Text::Description, 250},
    {Text::AlertStatus, 80},
    {Text::Remark, 180},
    {Text::AppliedTime, 120},
    {0, 90, CMultilineList::Button},
    {0, 80, CMultilineList::Button, QColor(235, 101, 46)},
};

// The window shows all columns from the first width on, the status from the second. Both include a scroll bar.
constexpr int kWidthForAllColumns = 940, kWidthForStatus = 440;
// The widths of two columns in a window that is too narrow for all.
constexpr int kFoldedStatusWidth = 96, kFoldedReadWidth = 56;

// Empty, not null, when there are none.
QString linesOf(QStringList texts) {
  texts.removeAll(QString());
  return texts.isEmpty() ? u""_s : texts.join(u'\n');
}

QString serviceText(int id) { return id ? textOf(id) : QString(); }

bool acceptsServiceTerms(const CServices& service) {
  CTermsAndCondition terms;
  terms.SetService(service);
  return terms.m_strText.trimmed().isEmpty() || terms.DoModal();
}

// Names what is missing: the list of the brokerage's services, or that of the account's.
QString whyServicesAreMissing() {
  CHalvexClientApp& app = theApp();
  const CAccountType* account = app.GetZone().tradingAccount();
  if (!account) return {};
  const MissingData& missing = app.logon().missingData();
  const QString services = missing.whyIncomplete("SERVICES_LISTBYACCOUNTID", app.GetUserID(), {});
  return services.isEmpty()
             ? missing.whyIncomplete("ACCOUNTSERVICE_LISTBYACCOUNTID", account->AccountID, account->AccountType)
             : services;
}

class ServiceList : public CMultilineList {
 protected:
  void paintEvent(QPaintEvent* event) override {
    CMultilineList::paintEvent(event);
    if (rowCount() > 0) return;
    QPainter painter(viewport());
    paintInPlaceOfRows(painter, viewport()->rect(), whyServicesAreMissing());
  }
};

}  // namespace

CAdditionalServicesView::CAdditionalServicesView() : list_(new ServiceList) {
  texts.title(this, Text::AdditionalServicesTitle);
  captionIcon = look::Icon::Service;
  captionButtons = {.zoom = true};
  list_->setFrameShape(QFrame::NoFrame);
  list_->SetSize(ColumnCount, 0);
  texts.add([this] {
    list_->setAccessibleName(windowTitle());
    for (int i = 0; const ServiceColumn& column : kServiceColumns)
      list_->SetColumn(i++, serviceText(column.heading), column.kind, column.width, column.face);
  });
  connect(list_, &CMultilineList::linkClicked, this, &CAdditionalServicesView::OnButtonClicked);

  QLabel* hotline = texts.caption(new QLabel, Text::CallForEnquiries);
  hotline->setWordWrap(true);
  hotline->setMargin(4);
  auto* all = new QVBoxLayout(this);
  all->setContentsMargins({});
  all->setSpacing(0);
  all->addWidget(list_, 1);
  all->addWidget(hotline);
  setFocusProxy(list_);
}

// With every column in sight: the buttons are in the last two.
QSize CAdditionalServicesView::sizeHint() const {
  return {zoomedWidth(kWidthForAllColumns, zoomType()), zoomedHeight(260, zoomType())};
}

void CAdditionalServicesView::OnInitialUpdate() { FillServices(); }

void CAdditionalServicesView::choose(const QString& serviceId) {
  const auto isMeant = [&](const OfferedService& offered) { return offered.service.ServiceID == serviceId; };
  const auto row = std::ranges::find_if(rows_, isMeant);
  if (row != rows_.end()) list_->setCurrentCell(int(row - rows_.begin()), Item);
}

void CAdditionalServicesView::ApplyZoom() {
  CProcessorView::ApplyZoom();
  arrangeColumns();
}

void CAdditionalServicesView::OnLanguageChanged() {
  CProcessorView::OnLanguageChanged();
  arrangeColumns();
  FillServices();
}

void CAdditionalServicesView::resizeEvent(QResizeEvent* event) {
  CProcessorView::resizeEvent(event);
  if (shapeThatFits() != shape_) arrangeColumns();
}

CAdditionalServicesView::Shape CAdditionalServicesView::shapeThatFits() const {
  if (width() >= zoomedWidth(kWidthForAllColumns, zoomType())) return Shape::AllColumns;
  return width() >= zoomedWidth(kWidthForStatus, zoomType()) ? Shape::ItemAndStatus : Shape::ItemAlone;
}

void CAdditionalServicesView::arrangeColumns() {
  shape_ = shapeThatFits();
  const bool isFolded = shape_ != Shape::AllColumns;
  for (const int column : {Description, Remark, AppliedTime}) list_->setColumnHidden(column, isFolded);
  list_->setColumnHidden(Status, shape_ == Shape::ItemAlone);
  list_->horizontalHeader()->setSectionResizeMode(Item, isFolded ? QHeaderView::Stretch : QHeaderView::Interactive);
  list_->setZoom(zoomType());  // gives every column its own width again
  if (isFolded) {
    list_->setColumnWidth(Status, zoomedWidth(kFoldedStatusWidth, zoomType()));
    list_->setColumnWidth(ReadButton, zoomedWidth(kFoldedReadWidth, zoomType()));
  }
  for (int row = 0; row < int(rows_.size()); ++row) showRow(row);
}

void CAdditionalServicesView::OnModelChanged(const ModelChanges& changes) {
  if (changes.services) FillServices();
}

void CAdditionalServicesView::FillServices() {
  const Zone zone = theApp().GetZone();
  account_ = zone.tradingAccount();
  if (!account_) return;
  rows_ = offeredServices(theModel(), zone, *account_);
  list_->SetSize(ColumnCount, int(rows_.size()));
  for (int row = 0; row < int(rows_.size()); ++row) showRow(row);
}

void CAdditionalServicesView::showRow(int row) {
  const auto& [service, subscription] = rows_[size_t(row)];
  const ServiceState state = stateOf(subscription);
  const int language = theApp().GetLanguage();
  const QString cells[ColumnCount] = {localText(language, service.Name, service.Name1, service.Name2),
                                      localText(language, service.Desc1, service.Desc2, service.Desc3),
                                      serviceText(state.text),
                                      subscription.Remark,
                                      FormatDateTime(subscription.LastApplyDateTime),
                                      serviceText(state.button),
                                      serviceText(state.hasNotice ? Text::ServiceRead : 0)};
  for (int column = 0; column < ColumnCount; ++column) list_->SetItemText(column, row, cells[column]);

  QString belowItem, belowStatus;
  if (shape_ == Shape::ItemAndStatus) {
    belowItem = linesOf({cells[Description], cells[Remark]});
    belowStatus = linesOf({cells[AppliedTime]});
  } else if (shape_ == Shape::ItemAlone) {
    belowItem = linesOf(
        {cells[Description], cells[Remark], textOf(Text::AlertStatus) + u": "_s + cells[Status], cells[AppliedTime]});
  }
  list_->setItemNote(Item, row, belowItem);
  list_->setItemNote(Status, row, belowStatus);
}

void CAdditionalServicesView::OnButtonClicked(int row, int column) {
  if (!account_) return;
  const auto [service, subscription] = rows_[size_t(row)];
  if (column == ReadButton && subscription.IsOffered())
    return changeServices(
        BuildAccountServiceReadRequest(account_->AccountID, account_->AccountType, service.ServiceID));

  const ServiceState::Action action = stateOf(subscription).action;
  if (column != ActionButton || action == ServiceState::None) return;
  // The second of two quick clicks would take back what the first has asked for.
  if (changed_ == service.ServiceID && platform::pressedAt() - changedAt_ < platform::kTimeToSee) return;
  const QString request = BuildServicesTransactionInsertRequest(
      service.ServiceID, account_->AccountID, account_->AccountType, QString::number(action),
      localText(theApp().GetLanguage(), u"en-US"_s, u"zh-TW"_s, u"zh-CN"_s));
  if (action == ServiceState::Apply && !acceptsServiceTerms(service)) return;
  changed_ = service.ServiceID;
  changedAt_ = platform::steadyNow();
  changeServices(request);
}
