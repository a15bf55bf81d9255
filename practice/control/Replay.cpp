#include "practice/control/Replay.h"

#include <QRegularExpression>

#include "practice/PracticeMarket.h"

using namespace Qt::StringLiterals;

Replay::Replay(PracticeMarket& market) : market_(market) {
  next_.setSingleShot(true);
  next_.setTimerType(Qt::PreciseTimer);
  next_.callOnTimeout([this] { play(); });
}

void Replay::start(double speed, int rounds) {
  speed_ = speed;
  roundsLeft_ = rounds;
  at_ = 0;
  record();
  if (!pushes_.empty() && rounds > 0) next_.start(0);
}

// Copies the pushes before the replay begins, which adds to the traffic itself.
void Replay::record() {
  pushes_.clear();
  for (const TrafficLog::Entry& entry : market_.traffic.entries()) {
    if (entry.kind != TrafficLog::Entry::Pushed) continue;
    const XmlNode all = XmlNode::parse(u"<ALL>"_s + entry.text + u"</ALL>"_s);
    for (const XmlNode& push : all.children()) {
      // Pushes to all clients would end days or logons.
      if (push.attr("AccountID").isEmpty()) continue;
      pushes_.push_back({entry.time.toMSecsSinceEpoch(), push.attr("AccountID"), push.xml()});
    }
  }
}

QString Replay::asNews(const QString& element) const {
  static const QRegularExpression version(u" VersionNo=\"\\d+\""_s);
  QString news = element;
  return news.replace(version, u" VersionNo=\"%1\""_s.arg(market_.orders.takeVersion()));
}

void Replay::play() {
  const qint64 now = pushes_[at_].atMs;
  for (; at_ < pushes_.size() && pushes_[at_].atMs <= now; ++at_) {
    market_.trading.pushToAccount(pushes_[at_].account, asNews(pushes_[at_].element));
  }
  if (at_ < pushes_.size()) return next_.start(int(double(pushes_[at_].atMs - now) / speed_));
  at_ = 0;
  if (--roundsLeft_ > 0) next_.start(0);
}
