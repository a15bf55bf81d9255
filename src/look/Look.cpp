#include "look/Look.h"

#include <QApplication>
#include <QResizeEvent>
#include <QTextDocument>

#include "look/WidgetState.h"

namespace look {

QFont font(int pixels, int weight, Language language) {
  const bool simplified = language == Language::SimplifiedChinese;
  const QString latin = QStringLiteral("Roboto");
  QFont f;
  // A font for English keeps the families that the application's font has: Chinese names are then drawn with the
  // characters of the user's language.
  if (language != Language::English || f.families().value(0) != latin) {
    f.setFamilies({latin, simplified ? "Noto Sans CJK SC" : "Noto Sans CJK HK", "Segoe UI",
                   simplified ? "Microsoft YaHei UI" : "Microsoft JhengHei UI", "PingFang HK"});
    // Qt caches characters by the first family, the size and this strategy. With the same one for both, it would mix
    // traditional and simplified characters.
    f.setStyleStrategy(simplified ? QFont::PreferMatch : QFont::PreferDefault);
  }
  f.setPixelSize(pixels);
  f.setWeight(QFont::Weight(weight));
  return f;
}

void setFace(QWidget& w, const QColor& face, const QColor& text) {
  QPalette p = w.palette();
  for (auto group : {QPalette::Active, QPalette::Inactive}) {
    p.setColor(group, QPalette::Button, face);
    p.setColor(group, QPalette::ButtonText, text);
  }
  w.setPalette(p);
}

// Red text is set in bold, since pure red is hard to read in thin strokes. The next other colour brings the former
// weight back.
void setTextColour(QWidget& w, const QColor& colour) {
  QPalette p = w.palette();
  for (auto group : {QPalette::Active, QPalette::Inactive})
    for (auto role : {QPalette::Text, QPalette::WindowText}) p.setColor(group, role, colour);
  w.setPalette(p);

  constexpr char kWeight[] = "weightBeforeRed";
  const bool red = colour == kDown, wasRed = w.property(kWeight).isValid();
  if (red == wasRed) return;
  QFont f = w.font();
  const int before = wasRed ? w.property(kWeight).toInt() : f.weight();
  w.setProperty(kWeight, red ? QVariant(before) : QVariant());
  f.setWeight(QFont::Weight(red ? int(QFont::Bold) : before));
  w.setFont(f);
}

void setInvalid(QWidget& w, bool invalid) {
  if (isInvalid(&w) == invalid) return;
  w.setProperty(kInvalid, invalid);
  QResizeEvent makeRoom(w.size(), w.size());  // a combo box places its edit anew only when it is resized
  QCoreApplication::sendEvent(&w, &makeRoom);
  w.update();
}

QString plainTip(const QString& text) {
  return Qt::mightBeRichText(text) ? QStringLiteral("<span>%1</span>").arg(text.toHtmlEscaped()) : text;
}

void dress() {
  QApplication::setStyle(new Style);
  QApplication::setPalette(QApplication::style()->standardPalette());
  QApplication::setFont(font(kSizes[0].text));
}

}  // namespace look
