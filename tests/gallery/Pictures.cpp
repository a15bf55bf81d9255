#include "gallery/Pictures.h"

#include <QAccessible>
#include <QApplication>
#include <QDir>
#include <QPainter>
#include <QWidget>

#include "look/Look.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

constexpr const char* kLanguages[] = {"en", "tc", "sc"};

// The system's title bar is missing in a picture; its text is part of what a dialog says.
QImage withTitleBar(const QPixmap& content, const QString& title) {
  constexpr int height = 28;
  const qreal ratio = content.devicePixelRatio();
  const QSizeF size = content.deviceIndependentSize();
  QImage whole((QSizeF(size.width() + 2, size.height() + height + 1) * ratio).toSize(), QImage::Format_RGB32);
  whole.setDevicePixelRatio(ratio);
  whole.fill(look::kLine);
  QPainter painter(&whole);
  painter.fillRect(QRectF(1, 1, size.width(), height - 1), look::kPaper);
  painter.setFont(QApplication::font());
  painter.setPen(look::kInk);
  painter.drawText(QRectF(10, 1, size.width() - 20, height - 1), Qt::AlignVCenter | Qt::AlignLeft, title);
  painter.drawPixmap(QPointF(1, height), content);
  return whole;
}

void tellOfUnnamedControls(const QWidget& window, const QString& picture) {
  for (QWidget* control : window.findChildren<QWidget*>()) {
    const bool isUsable = control->focusPolicy() & Qt::TabFocus || control->inherits("QAbstractButton");
    const bool isPage = control->inherits("QQuickWidget");  // it names its own parts
    if (!isUsable || isPage || !control->isVisible() || !control->isEnabled() || control->focusProxy() ||
        !control->accessibleName().isEmpty())
      continue;
    const QAccessibleInterface* heard = QAccessible::queryAccessibleInterface(control);
    if (!heard || heard->text(QAccessible::Name).isEmpty())
      qWarning("%s: a %s has no accessible name", qPrintable(picture), control->metaObject()->className());
  }
}

}  // namespace

Pictures::Pictures(const QString& folder, const QStringList& words) : folder_(folder), words_(words) {
  if (!QDir().mkpath(folder)) qFatal("The folder %s can't be made", qPrintable(folder));
}

bool Pictures::isWanted(const QString& name) const {
  return words_.isEmpty() || std::ranges::any_of(words_, [&](const QString& word) { return name.contains(word); });
}

QString Pictures::fileName(const QString& name, int zoom) {
  return QStringLiteral("%1-%2-%3").arg(name, kLanguages[theApp().GetLanguage()], QString(u"SML"[zoom]));
}

void Pictures::take(QWidget& window, const QString& name, int zoom) {
  if (!isWanted(name)) return;
  tellOfUnnamedControls(window, name);
  const QPixmap content = window.grab();
  add(window.isWindow() ? withTitleBar(content, window.windowTitle()) : content.toImage(), fileName(name, zoom));
}

void Pictures::add(const QImage& picture, const QString& name) {
  QString file = name;
  if (const int before = taken_[name]++) file += QStringLiteral("-%1").arg(before + 1);
  const QString path = QDir(folder_).filePath(file + QStringLiteral(".png"));
  if (!picture.save(path)) qFatal("%s can't be written", qPrintable(path));
  pictures_.emplace_back(file, picture);
}

void Pictures::saveSheets() const {
  constexpr int width = 1500, height = 1500, gap = 12;
  QImage sheet;
  QPoint at;
  int rowHeight = 0, sheets = 0;
  const auto begin = [&] {
    if (!sheet.isNull())
      sheet.copy(0, 0, width, at.y() + rowHeight + gap)
          .save(QDir(folder_).filePath(QStringLiteral("sheet-%1.png").arg(++sheets)));
    sheet = QImage(width, height, QImage::Format_RGB32);
    sheet.fill(look::kPaper);
    at = {gap, gap};
    rowHeight = 0;
  };
  begin();
  for (const auto& [name, picture] : pictures_) {
    const QSize size = picture.size();
    if (size.width() > width - 2 * gap || size.height() > height / 2) continue;  // worth looking at alone
    if (at.x() + size.width() > width - gap) at = {gap, at.y() + rowHeight + gap}, rowHeight = 0;
    if (at.y() + size.height() > height - gap) begin();
    QPainter(&sheet).drawImage(QRect(at, size), picture);
    at.rx() += size.width() + gap;
    rowHeight = std::max(rowHeight, size.height());
  }
  begin();
}
