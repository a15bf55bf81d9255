#include "shell/frame/StatusBar.h"

#include <QHBoxLayout>
#include <QLabel>

#include "look/Look.h"
#include "model/ModelHost.h"
#include "platform/windows/KeyboardLocks.h"
#include "resources/Text.h"
#include "shell/frame/BarButton.h"

namespace {

constexpr int kHeight = 22, kPaneHeight = kHeight - 5;  // QStatusBar keeps 3 above and 2 below

struct NoticeRow {
  const char* name;
  int tip;
  look::Icon icon;
};
constexpr NoticeRow kNotices[StatusBar::NoticeCount] = {
    {"servicesPane", Text::AdditionalServicesTitle, look::Icon::Service},
    {"hotPickPane", Text::HotPickTitle, look::Icon::Star},
    {"alertPane", Text::PriceAlertReportTitle, look::Icon::Bell},
};

}  // namespace

StatusBar::StatusBar() {
  setSizeGripEnabled(false);
  setFixedHeight(kHeight);
  auto* panes = new QWidget;
  row_ = new QHBoxLayout(panes);
  row_->setContentsMargins(4, 0, 8, 0);
  row_->setSpacing(0);
  addWidget(panes, 1);

  link_ = addButton("connectionPane");
  link_->setAttribute(Qt::WA_TransparentForMouseEvents);
  connecting_ = addText("connectingPane");
  connecting_->hide();
  server_ = addText("serverPane");
  server_->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Preferred);
  row_->setStretchFactor(server_, 1);
  missingData_ = addButton("missingDataPane");
  missingData_->setGround(look::kNotice);
  missingData_->setInk(look::kError);
  missingData_->hide();
  connect(missingData_, &BarButton::clicked, this, &StatusBar::missingDataClicked);
  addLine();
  basicPrice_ = addButton("basicPriceLink");
  addLine();
  northbound_ = addButton("northboundLink");
  addLine();
  clock_ = addButton("clockPane");
  for (int i = 0; i < NoticeCount; ++i) {
    notices_[i] = addButton(kNotices[i].name);
    notices_[i]->setFixedWidth(notices_[i]->sizeHint().width());
    paintNotice(i);
    connect(notices_[i], &BarButton::clicked, this, [this, i] { emit noticeClicked(Notice(i)); });
  }
  security_ = addButton("securePane");
  capsLock_ = addText("capsLock", QStringLiteral("CAP"));
  numLock_ = addText("numLock", QStringLiteral("NUM"));

  for (BarButton* link : {basicPrice_, northbound_}) {
    link->setInk(look::kFocus);
    link->setCursor(Qt::PointingHandCursor);
  }
  connect(basicPrice_, &BarButton::clicked, this, &StatusBar::basicPricePageWanted);
  connect(northbound_, &BarButton::clicked, this, &StatusBar::northboundPageWanted);
  connect(clock_, &BarButton::clicked, this, &StatusBar::clockClicked);
  connect(security_, &BarButton::doubleClicked, this, &StatusBar::certificateWanted);
  security_->hide();  // until there is a link to speak of
  showKeyboardLocks();
}

BarButton* StatusBar::addButton(const char* name) {
  auto* button = new BarButton;
  button->setObjectName(QLatin1String(name));
  button->setFixedHeight(kPaneHeight);
  row_->addWidget(button);
  return button;
}

QLabel* StatusBar::addText(const char* name, const QString& text) {
  auto* label = new QLabel(text);
  label->setObjectName(QLatin1String(name));
  label->setTextFormat(Qt::PlainText);
  label->setContentsMargins(6, 0, 0, 0);
  row_->addWidget(label);
  return label;
}

void StatusBar::addLine() {
  auto* line = new QWidget;
  line->setFixedSize(1, 16);
  line->setAutoFillBackground(true);
  QPalette colours = line->palette();
  colours.setColor(QPalette::Window, look::kHair);
  line->setPalette(colours);
  row_->addWidget(line, 0, Qt::AlignVCenter);
}

void StatusBar::retext() {
  connecting_->setText(textOf(Text::Connecting));
  missingData_->setText(textOf(Text::DataIncomplete));
  basicPrice_->setText(textOf(Text::BasicMarketPrice));
  northbound_->setText(textOf(Text::Disclaimer));
  link_->setAccessibleName(textOf(Text::Server));
  security_->setToolTip(textOf(Text::CertificateInformation));
  security_->setAccessibleName(security_->toolTip());
  for (int i = 0; i < NoticeCount; ++i) {
    notices_[i]->setToolTip(textOf(kNotices[i].tip));
    notices_[i]->setAccessibleName(notices_[i]->toolTip());
  }
}

void StatusBar::setServer(const QString& server) { server_->setText(server); }

void StatusBar::setLink(Link link, bool isVerified) {
  constexpr look::Icon icons[] = {look::Icon::Connecting, look::Icon::Connected, look::Icon::Disconnected,
                                  look::Icon::Connecting};
  link_->setIcon(look::signIcon(icons[link - 1]));
  connecting_->setVisible(link == Connecting || link == Connected);
  if (link == Lost || link == Connecting) return;
  security_->setIcon(look::signIcon(isVerified ? look::Icon::Shield : look::Icon::Unverified));
  security_->show();
}

void StatusBar::setDataMissing(bool missing) { missingData_->setVisible(missing); }

// The clock has a fixed size, or each change would lay out and paint the whole main window.
void StatusBar::setClock(const QString& text, const QString& tip) {
  clock_->setText(text);
  clock_->setToolTip(tip);
  clock_->setFixedWidth(clock_->sizeHint().width());
}

void StatusBar::showKeyboardLocks() {
  const auto locks = platform::keyboardLocks();
  const auto show = [&](QLabel& label, bool on) {
    label.setVisible(locks.has_value());
    label.setEnabled(on);
  };
  show(*capsLock_, locks && locks->caps);
  show(*numLock_, locks && locks->num);
}

void StatusBar::setWaiting(Notice notice, bool waiting) {
  if (waiting_[notice] == waiting) return;
  waiting_[notice] = waiting;
  paintNotice(notice);
}

void StatusBar::blink() {
  blinkPhase_ = !blinkPhase_;
  for (int i = 0; i < NoticeCount; ++i)
    if (waiting_[i]) paintNotice(i);
}

void StatusBar::paintNotice(int notice) {
  const bool isPale = waiting_[notice] && !blinkPhase_;
  notices_[notice]->setIcon(look::icon(kNotices[notice].icon, isPale ? look::kInkOff : look::kInk));
  notices_[notice]->setGround(waiting_[notice] ? look::kNotice : QColor());
}
