#include "quotes/panels/LineControls.h"

#include <QComboBox>
#include <QHBoxLayout>
#include <QLabel>

#include "look/Look.h"
#include "model/ModelHost.h"
#include "quotes/feed/FeedLinks.h"
#include "quotes/feed/FeedUser.h"
#include "resources/Text.h"
#include "shell/views/FormTexts.h"

namespace {

void fillServers(QComboBox& list) {
  const CMDFConnector* feed = feedLinks().runningFeed();
  list.clear();
  if (feed) list.addItems(feed->servers());
  list.setCurrentIndex(std::max(0, list.findText(GetQuoteFeedServer())));
}

}  // namespace

LineLamp::LineLamp(FormTexts& texts) : words_(new QLabel), sign_(new QLabel) {
  auto* row = new QHBoxLayout(this);
  row->setContentsMargins(0, 0, 0, 0);
  row->setSpacing(4);
  row->addWidget(sign_);
  row->addWidget(words_);
  texts.add([this] { showState(); });
}

void LineLamp::setState(LineState state) {
  state_ = state;
  showState();
}

void LineLamp::showState() {
  const bool isConnected = state_ == LineState::Connected, isCutOff = state_ == LineState::CutOff;
  using look::Icon;
  const Icon icon = isConnected ? Icon::Connected : isCutOff ? Icon::Disconnected : Icon::Connecting;
  sign_->setPixmap(look::signIcon(icon).pixmap(QSize(16, 16), devicePixelRatio()));
  words_->setText(isConnected ? QString() : textOf(isCutOff ? Text::QuotesAreCutOff : Text::Connecting));
  words_->setVisible(!isConnected);
  look::setTextColour(*words_, isCutOff ? look::kError : look::kInkSoft);
}

QHBoxLayout* feedControls(FormTexts& texts, FeedUser& feed) {
  auto* lamp = new LineLamp(texts);
  auto* servers = new QComboBox;
  servers->setFixedWidth(136);
  servers->setFocusPolicy(Qt::StrongFocus);
  QObject::connect(servers, &QComboBox::activated, servers, [servers] {
    if (servers->currentText() != GetQuoteFeedServer()) SetQuoteFeedServer(servers->currentText());
  });
  QObject::connect(&feed, &FeedUser::stateChanged, lamp, [lamp, servers, &feed] {
    lamp->setState(feed.state());
    fillServers(*servers);
  });
  auto* row = new QHBoxLayout;
  row->setSpacing(6);
  row->addWidget(lamp);
  row->addWidget(texts.caption(new QLabel, Text::QuoteConnect));
  row->addWidget(servers);
  return row;
}
