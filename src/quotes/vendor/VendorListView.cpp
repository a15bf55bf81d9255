#include "quotes/vendor/VendorListView.h"

#include <QLabel>
#include <QVBoxLayout>

#include "controls/button/TextLink.h"
#include "controls/tab/CEnTabCtrl.h"
#include "core/Deployment.h"
#include "quotes/disclaimers/Disclaimers.h"
#include "resources/Text.h"
#include "resources/icons/Pictures.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/FormZoom.h"

namespace {

QUrl vendorAddress(const QString& path, int language) {
  QString base = Deployment::current().pages.value(QStringLiteral("indexLists"));
  if (!base.endsWith(u'/')) base += u'/';
  return QUrl(base + path + (language == 0 ? u'1' : u'2'));
}

}  // namespace

VendorListView::VendorListView(const VendorList& list)
    : list_(list), tabs_(new CEnTabCtrl), timeLine_(new QLabel), rows_(new CGridListCtrlQuorvin<VendorRow>) {
  captionButtons = {.zoom = true};
  captionIcon = look::Icon::Quote;
  grid = rows_;
  rows_->setFrameShape(QFrame::NoFrame);
  rows_->setColumns(list.columns);
  timeLine_->setTextFormat(Qt::PlainText);
  timeLine_->setAlignment(Qt::AlignRight | Qt::AlignVCenter);
  timeLine_->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Preferred);
  timeLine_->setContentsMargins(8, 0, 8, 0);
  for (size_t tab = 0; tab < list.tabs.size(); ++tab) tabs_->addTab({});

  auto* top = new QHBoxLayout;
  top->addWidget(tabs_, 0, Qt::AlignBottom);
  top->addWidget(timeLine_, 1);
  auto* whole = new QVBoxLayout(this);
  whole->setContentsMargins({});
  whole->setSpacing(0);
  whole->addLayout(top);
  whole->addWidget(rows_, 1);
  whole->addLayout(credit());

  texts.title(this, list.titleId);
  texts.add([this] {
    for (int tab = 0; tab < tabs_->count(); ++tab) tabs_->setTabText(tab, textOf(list_.tabs[tab].textId));
    rows_->retranslate();
  });
  connect(tabs_, &CEnTabCtrl::chosen, this, [this] {
    rows_->setValues({});  // the rows and their time belong to the former tab
    timeLine_->clear();
    LoadTab();
  });
  // A click on the current tab loads its list again, since the list does not update by itself.
  connect(tabs_, &QTabBar::tabBarClicked, this, [this](int tab) {
    if (tab == tabs_->currentIndex()) LoadTab();
  });
}

QLayout* VendorListView::credit() {
  auto* logo = new QLabel;
  logo->setPixmap(Picture::infocast.pixmap(devicePixelRatio(), 0.75));
  auto* disclaimer = texts.caption(new TextLink, Text::Disclaimer);
  connect(disclaimer, &TextLink::clicked, this, [] { CInfocastDlg().exec(); });
  auto* row = new QHBoxLayout;
  row->setContentsMargins(8, 4, 8, 4);
  row->setSpacing(8);
  row->addWidget(logo);
  row->addWidget(texts.caption(new QLabel, Text::InfocastSource));
  row->addWidget(disclaimer);
  row->addStretch();
  return row;
}

// Room for all columns and ten rows, and for the time beside the tabs.
QSize VendorListView::sizeHint() const {
  constexpr int timeWidth = 230, scrollBar = 16, rowsAndBars = 290;
  int width = scrollBar;
  for (const auto& column : list_.columns) width += column.width;
  return {std::max(zoomedWidth(width, zoomType()), tabs_->sizeHint().width() + zoomedWidth(timeWidth, zoomType())),
          zoomedWidth(rowsAndBars, zoomType())};
}

void VendorListView::OnInitialUpdate() {
  if (const CAccountType* account = Zone::HongKong.tradingAccount())
    oldColumnSection = account->AccountID + u'-' + QLatin1StringView(list_.oldColumnSection);
  rows_->setFocus();
}

void VendorListView::ApplyZoom() {
  CProcessorView::ApplyZoom();
  LoadTab();
}

void VendorListView::OnLanguageChanged() {
  CProcessorView::OnLanguageChanged();
  LoadTab();
}

void VendorListView::OnModelChanged(const ModelChanges& changes) {
  if (changes.days) LoadTab();
}

void VendorListView::LoadTab() {
  const int language = theApp().GetLanguage();
  VendorFormat format = list_.format;
  format.isSimplified = language == 2;
  fetch_.FetchVendorXml(vendorAddress(list_.tabs[tabs_->currentIndex()].path, language), format);
}

void VendorListView::showPage(std::optional<VendorPage> page) {
  look::setTextColour(*timeLine_, page ? look::kInkSoft : look::kError);
  timeLine_->setText(page ? textOf(Text::FifteenMinutesDelay) + u' ' + page->updateTime : textOf(Text::ListNotLoaded));
  if (!page) return rows_->setValues({});
  const int tab = tabs_->currentIndex();
  const QString& caption = textOf(list_.tabs[tab].textId);
  std::erase_if(page->rows, [&](const VendorRow& row) { return !list_.belongs(row, tab, caption); });
  rows_->setValues(std::move(page->rows));
}
