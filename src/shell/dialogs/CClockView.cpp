#include "shell/dialogs/CClockView.h"

#include <QPainter>

#include "look/Look.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/views/CChildFrame.h"

namespace {

// Without a saved place, the clock opens in the lower right corner of the main window.
void seedPlace(const QString& key) {
  CAccountStorage& settings = theModel().accounts;
  if (settings.GetSetting(key)) return;
  const QSize main = theApp().mainFrame().size();
  LayoutEntry entry;
  entry.place = QRect(QPoint(main.width() - 240, main.height() - 140), QSize(210, 90));
  settings.SetSetting(key, entry.text());
}

}  // namespace

CClockView::CClockView() : m_shown(platform::wallNow()) {
  texts.title(this, Text::ClockTitle);
  captionIcon = look::Icon::Waiting;
}

void CClockView::OnInitialUpdate() {
  AttachProcessor(false);
  GetParentFrame()->setBoxes({.minimise = false, .maximise = false});
  seedPlace(positionKey);
  m_timer.start(std::chrono::seconds(1), [this] {
    m_shown = platform::wallNow();
    update();
  });
}

QString CClockView::shownTime() const { return m_shown.toString(QStringLiteral("HH : mm : ss")); }

void CClockView::paintEvent(QPaintEvent*) {
  QPainter painter(this);
  painter.fillRect(rect(), look::kNotice);
  painter.setPen(look::kBuyText);
  // The figures fill the window, whatever shape the user gives it.
  const QString time = shownTime();
  painter.setFont(look::font(100, QFont::Bold));
  const QFontMetrics metrics = painter.fontMetrics();
  const QSizeF text(metrics.horizontalAdvance(time) + 10, metrics.height());
  painter.scale(width() / text.width(), height() / text.height());
  painter.drawText(QRectF({}, text), Qt::AlignCenter, time);
}
