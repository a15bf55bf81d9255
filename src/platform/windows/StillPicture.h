// Keeps the picture of a part of a window as long as this object exists. What has changed below is then painted once
// and as a whole: with thousands of widgets, Qt would spend longer on the question which of them to paint than on
// painting.
#pragma once

#include <QWidget>

namespace platform {

class StillPicture : public QWidget {
 public:
  explicit StillPicture(const QWidget& part) : QWidget(part.parentWidget()) {
    setAttribute(Qt::WA_OpaquePaintEvent);  // it paints nothing: what has been painted there stays
    setAttribute(Qt::WA_TransparentForMouseEvents);
    setGeometry(part.geometry());
    show();
  }
};

}  // namespace platform
