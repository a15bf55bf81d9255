// Finds a place for windows that have none saved: their place in the default layout, or else where they cover least.
#pragma once

#include <QObject>
#include <QPointer>
#include <QRect>

#include <functional>
#include <optional>
#include <vector>

class CChildFrame;

class WindowPlaces : public QObject {
 public:
  void place(CChildFrame& frame);
  // The windows that `open` opens are placed when all are there, since the default layout depends on their sizes.
  void placeTogether(const std::function<void()>& open);
  // The default layout follows the size of the desktop and the lengths of a language, until the user changes it.
  void refitSoon();

 protected:
  bool eventFilter(QObject* desktop, QEvent* event) override;

 private:
  struct Fitted {
    QPointer<CChildFrame> frame;
    QRect place;
  };

  bool isAsFitted() const;
  void fit();

  std::optional<std::vector<QPointer<CChildFrame>>> gathered_;
  std::vector<Fitted> fitted_;
};
