// The icons as data: shapes on a grid of 16 units, drawn with one stroke in one colour.
#include "look/Look.h"

#include <QIconEngine>
#include <QPainter>

#include <map>
#include <vector>

namespace look {
namespace {

enum Shape {
  Line,   // x y x y ...
  Solid,  // the same, closed and filled
  Ring,   // x y radius
  Half,   // x y radius: a disc of which the right half is filled
  Box,    // x y width height
  Slab,   // the same, filled
  Arc     // x y radius, degrees from, degrees on
};
struct Stroke {
  Shape shape;
  std::vector<double> at;
};

// clang-format off
const std::map<Icon, std::vector<Stroke>> kIcons = {
    // actions
    {Icon::Refresh, {{Arc, {8, 8, 5, 60, 290}}, {Solid, {10.2, 1.6, 10.6, 5.6, 13.6, 3}}}},
    {Icon::Detail, {{Box, {3, 2, 10, 12}}, {Line, {5.5, 5.5, 10.5, 5.5}}, {Line, {5.5, 8, 10.5, 8}}, {Line, {5.5, 10.5, 8.5, 10.5}}}},
    {Icon::Release, {{Solid, {5, 3.5, 12, 8, 5, 12.5}}}},
    {Icon::Cancel, {{Line, {4, 4, 12, 12}}, {Line, {12, 4, 4, 12}}}},
    {Icon::Modify, {{Line, {3, 13, 3.8, 10, 10.5, 3.3, 12.7, 5.5, 6, 12.2, 3, 13}}}},
    {Icon::Hide, {{Line, {2, 8, 4.5, 5.4, 8, 4.2, 11.5, 5.4, 14, 8, 11.5, 10.6, 8, 11.8, 4.5, 10.6, 2, 8}}, {Line, {3.5, 13, 12.5, 3}}}},
    {Icon::Average, {{Line, {2, 8, 14, 8}}, {Ring, {4.5, 4.2, 1.3}}, {Ring, {11.5, 11.8, 1.3}}}},
    {Icon::Clear, {{Box, {2, 4, 12, 8}}, {Line, {6, 6.3, 10, 9.7}}, {Line, {10, 6.3, 6, 9.7}}}},
    {Icon::Algo, {{Ring, {3.8, 8, 1.8}}, {Ring, {12, 4, 1.8}}, {Ring, {12, 12, 1.8}}, {Line, {5.6, 7.2, 10.2, 4.8}}, {Line, {5.6, 8.8, 10.2, 11.2}}}},
    {Icon::Fees, {{Box, {3, 2, 10, 12}}, {Line, {5.5, 5, 10.5, 5}}, {Line, {5.6, 8.2, 5.8, 8.2}}, {Line, {10.2, 8.2, 10.4, 8.2}}, {Line, {5.6, 11, 5.8, 11}}, {Line, {10.2, 11, 10.4, 11}}}},
    {Icon::Lock, {{Arc, {8, 6.5, 2.8, 0, 180}}, {Slab, {4, 7.2, 8, 6}}}},
    {Icon::Unlock, {{Arc, {8, 5, 2.8, 20, 160}}, {Line, {5.2, 5, 5.2, 7.2}}, {Box, {4, 7.2, 8, 6}}}},
    {Icon::More, {{Ring, {3.5, 8, .4}}, {Ring, {8, 8, .4}}, {Ring, {12.5, 8, .4}}}},
    {Icon::Up, {{Solid, {3.5, 10.5, 12.5, 10.5, 8, 5}}}},
    {Icon::Down, {{Solid, {3.5, 5.5, 12.5, 5.5, 8, 11}}}},
    // status bar and messages
    {Icon::Connected, {{Slab, {2.4, 11, .8, 2.2}}, {Slab, {5.8, 8.6, .8, 4.6}}, {Slab, {9.2, 6.2, .8, 7}}, {Slab, {12.6, 3.8, .8, 9.4}}}},
    {Icon::Shield, {{Line, {8, 2, 13, 4, 12.6, 9, 8, 14, 3.4, 9, 3, 4, 8, 2}}, {Line, {5.8, 7.8, 7.5, 9.6, 10.4, 6}}}},
    {Icon::Bell, {{Line, {3, 11.5, 4.5, 9.5, 4.5, 6.5, 6, 4, 8, 3.2, 10, 4, 11.5, 6.5, 11.5, 9.5, 13, 11.5, 3, 11.5}}, {Line, {7, 13.8, 9, 13.8}}}},
    {Icon::Star, {{Line, {8, 2, 9.8, 6, 14, 6.4, 10.8, 9.2, 11.8, 13.5, 8, 11.2, 4.2, 13.5, 5.2, 9.2, 2, 6.4, 6.2, 6, 8, 2}}}},
    {Icon::Service, {{Box, {2.7, 2.7, 4, 4}}, {Box, {9.3, 2.7, 4, 4}}, {Box, {2.7, 9.3, 4, 4}}, {Box, {9.3, 9.3, 4, 4}}}},
    {Icon::Help, {{Arc, {8, 5.8, 2.7, -50, 230}}, {Line, {9.7, 7.9, 8, 9.3, 8, 10.3}}, {Line, {8, 13, 8, 13.1}}}},
    {Icon::Warning, {{Line, {8, 2.4, 14.2, 13.4, 1.8, 13.4, 8, 2.4}}, {Line, {8, 6.6, 8, 9.4}}, {Line, {8, 11.4, 8, 11.5}}}},
    {Icon::Information, {{Ring, {8, 8, 6}}, {Line, {8, 7.6, 8, 11}}, {Line, {8, 5, 8, 5.1}}}},
    // order status
    {Icon::Held, {{Box, {2.5, 2.5, 11, 11}}, {Line, {6.4, 5.8, 6.4, 10.2}}, {Line, {9.6, 5.8, 9.6, 10.2}}}},
    {Icon::New, {{Line, {2.5, 8, 12.8, 8}}, {Line, {9, 4.2, 12.8, 8, 9, 11.8}}}},
    {Icon::Queued, {{Line, {3, 4, 3.1, 4}}, {Line, {6, 4, 13.2, 4}}, {Line, {3, 8, 3.1, 8}}, {Line, {6, 8, 13.2, 8}}, {Line, {3, 12, 3.1, 12}}, {Line, {6, 12, 13.2, 12}}}},
    {Icon::Waiting, {{Ring, {8, 8, 5.6}}, {Line, {8, 4.8, 8, 8, 10.3, 9.4}}}},
    {Icon::Part, {{Half, {8, 8, 5.6}}}},
    {Icon::Done, {{Line, {2.8, 8.4, 6.4, 12, 13.4, 4.4}}}},
    {Icon::Stopped, {{Ring, {8, 8, 5.6}}, {Line, {4.2, 4.2, 11.8, 11.8}}}},
    {Icon::Credit, {{Box, {2, 3.5, 12, 9}}, {Line, {2, 6.7, 14, 6.7}}, {Line, {4.5, 9.8, 7, 9.8}}}},
    // windows
    {Icon::Quote, {{Line, {2.5, 2.5, 2.5, 13.5, 13.5, 13.5}}, {Line, {5, 10, 7.6, 6.6, 9.8, 8.6, 13.3, 3.8}}}},
    {Icon::Holdings, {{Box, {2, 5, 12, 8.5}}, {Line, {5.6, 5, 5.6, 2.6, 10.4, 2.6, 10.4, 5}}, {Line, {2, 9, 14, 9}}}},
    {Icon::Cash, {{Box, {2, 4, 12, 8}}, {Ring, {8, 8, 1.7}}}},
    {Icon::Allocation, {{Arc, {7.2, 8.8, 5.2, 90, 270}}, {Line, {7.2, 3.6, 7.2, 8.8, 12.4, 8.8}}, {Arc, {9.7, 6.3, 4.3, 0, 90}}, {Line, {9.7, 2, 9.7, 6.3, 14, 6.3}}}},
    {Icon::Auto, {{Line, {8, 2, 9.6, 6.4, 14, 8, 9.6, 9.6, 8, 14, 6.4, 9.6, 2, 8, 6.4, 6.4, 8, 2}}}},
    {Icon::Key, {{Ring, {5.2, 10.8, 2.7}}, {Line, {7.2, 8.8, 13, 3}}, {Line, {10.6, 5.4, 12.7, 7.5}}}},
    {Icon::Settings, {{Ring, {8, 8, 4.4}}, {Ring, {8, 8, 1.3}}, {Line, {8, 3, 8, 2}}, {Line, {8, 13, 8, 14}}, {Line, {3, 8, 2, 8}}, {Line, {13, 8, 14, 8}}, {Line, {4.5, 4.5, 3.8, 3.8}}, {Line, {11.5, 11.5, 12.2, 12.2}}, {Line, {4.5, 11.5, 3.8, 12.2}}, {Line, {11.5, 4.5, 12.2, 3.8}}}},
    {Icon::Logout, {{Line, {9, 2.5, 2.8, 2.5, 2.8, 13.5, 9, 13.5}}, {Line, {6.5, 8, 13.5, 8}}, {Line, {10.6, 5, 13.5, 8, 10.6, 11}}}},
    // more actions, links and messages
    {Icon::Filter, {{Line, {2.5, 3, 13.5, 3, 9.5, 8, 9.5, 13, 6.5, 11.4, 6.5, 8, 2.5, 3}}}},
    {Icon::Save, {{Line, {2.8, 2.8, 11, 2.8, 13.2, 5, 13.2, 13.2, 2.8, 13.2, 2.8, 2.8}}, {Line, {5.6, 13, 5.6, 9, 10.4, 9, 10.4, 13}}, {Line, {5.8, 5.4, 9, 5.4}}}},
    {Icon::Add, {{Line, {8, 3, 8, 13}}, {Line, {3, 8, 13, 8}}}},
    {Icon::Noted, {{Line, {2, 8, 4.5, 5.4, 8, 4.2, 11.5, 5.4, 14, 8, 11.5, 10.6, 8, 11.8, 4.5, 10.6, 2, 8}}, {Ring, {8, 8, 1.3}}}},
    {Icon::Link, {{Line, {6.8, 5.2, 4.8, 5.2}}, {Arc, {4.8, 8, 2.8, 90, 180}}, {Line, {4.8, 10.8, 6.8, 10.8}}, {Line, {9.2, 5.2, 11.2, 5.2}}, {Arc, {11.2, 8, 2.8, 90, -180}}, {Line, {11.2, 10.8, 9.2, 10.8}}, {Line, {5.6, 8, 10.4, 8}}}},
    {Icon::Rising, {{Solid, {4, 7, 12, 7, 8, 2.5}}, {Solid, {4, 13, 12, 13, 8, 8.5}}}},
    {Icon::Falling, {{Solid, {4, 3, 12, 3, 8, 7.5}}, {Solid, {4, 9, 12, 9, 8, 13.5}}}},
    {Icon::Connecting, {{Slab, {2.4, 11, .8, 2.2}}, {Slab, {5.8, 8.6, .8, 4.6}}, {Line, {9.6, 12.8, 9.7, 12.8}}, {Line, {13, 12.8, 13.1, 12.8}}}},
    {Icon::Disconnected, {{Slab, {2.4, 11, .8, 2.2}}, {Slab, {5.8, 8.6, .8, 4.6}}, {Line, {9.6, 4, 13.6, 8}}, {Line, {13.6, 4, 9.6, 8}}}},
    {Icon::Unverified, {{Line, {8, 2, 13, 4, 12.6, 9, 8, 14, 3.4, 9, 3, 4, 8, 2}}, {Line, {8, 5.2, 8, 7.8}}, {Line, {8, 10.3, 8, 10.4}}}},
    {Icon::Success, {{Ring, {8, 8, 6}}, {Line, {5.2, 8.2, 7.3, 10.3, 10.9, 6}}}},
    {Icon::Failure, {{Ring, {8, 8, 6}}, {Line, {5.9, 5.9, 10.1, 10.1}}, {Line, {10.1, 5.9, 5.9, 10.1}}}},
    {Icon::Question, {{Ring, {8, 8, 6}}, {Arc, {8, 6.5, 1.8, -50, 230}}, {Line, {9.2, 7.9, 8, 8.9, 8, 9.4}}, {Line, {8, 11.4, 8, 11.5}}}},
};
// clang-format on

class PaintedIcon : public QIconEngine {
 public:
  explicit PaintedIcon(Paint paint) : paint_(std::move(paint)) {}
  void paint(QPainter* p, const QRect& r, QIcon::Mode mode, QIcon::State) override { paint_(*p, r, mode); }
  QPixmap pixmap(const QSize& size, QIcon::Mode mode, QIcon::State state) override {
    QPixmap m(size);
    m.fill(Qt::transparent);
    QPainter p(&m);
    paint(&p, {{}, size}, mode, state);
    return m;
  }
  QIconEngine* clone() const override { return new PaintedIcon(*this); }

 private:
  Paint paint_;
};

}  // namespace

void drawIcon(QPainter& p, const QRectF& r, Icon icon, const QColor& colour) {
  p.save();
  const double side = std::min(r.width(), r.height());
  p.translate(r.center().x() - side / 2, r.center().y() - side / 2);
  p.scale(side / 16, side / 16);
  p.setRenderHint(QPainter::Antialiasing);
  p.setPen(QPen(colour, 1.5, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
  for (const auto& [shape, at] : kIcons.at(icon)) {
    p.setBrush(shape == Solid || shape == Slab ? QBrush(colour) : Qt::NoBrush);
    const auto disc = [&] { return QRectF(at[0] - at[2], at[1] - at[2], 2 * at[2], 2 * at[2]); };
    switch (shape) {
      case Line:
      case Solid: {
        QPolygonF points;
        for (size_t i = 0; i + 1 < at.size(); i += 2) points << QPointF(at[i], at[i + 1]);
        if (shape == Solid)
          p.drawPolygon(points);
        else
          p.drawPolyline(points);
        break;
      }
      case Half:
        p.setBrush(colour);
        p.drawChord(disc(), -90 * 16, 180 * 16);
        p.setBrush(Qt::NoBrush);
        [[fallthrough]];
      case Ring:
        p.drawEllipse(disc());
        break;
      case Box:
      case Slab:
        p.drawRoundedRect(QRectF(at[0], at[1], at[2], at[3]), 1, 1);
        break;
      case Arc:
        p.drawArc(disc(), int(at[3] * 16), int(at[4] * 16));
        break;
    }
  }
  p.restore();
}

QIcon paintedIcon(Paint paint) { return QIcon(new PaintedIcon(std::move(paint))); }

QIcon icon(Icon i, const QColor& colour) {
  return paintedIcon([i, colour](QPainter& p, const QRect& r, QIcon::Mode mode) {
    drawIcon(p, r, i, mode == QIcon::Disabled ? kInkOff : colour);
  });
}

QIcon signIcon(Icon i) {
  switch (i) {
    case Icon::Connected:
    case Icon::Shield:
    case Icon::Done:
    case Icon::Success:
      return icon(i, kUp);
    case Icon::Disconnected:
    case Icon::Unverified:
    case Icon::Warning:
    case Icon::Failure:
      return icon(i, kError);
    case Icon::Information:
    case Icon::Question:
      return icon(i, kFocus);
    default:
      return icon(i);
  }
}

}  // namespace look
