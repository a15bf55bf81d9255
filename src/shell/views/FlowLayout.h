// Puts controls side by side, and goes on in the next line where the window is too narrow for all.
#pragma once

#include <QLayout>

#include <functional>
#include <vector>

class FlowLayout : public QLayout {
 public:
  explicit FlowLayout(QWidget* parent = nullptr) : QLayout(parent) {}
  ~FlowLayout() override;

  void addItem(QLayoutItem* item) override { items_.push_back(item); }
  // Adds a layout, which gets the whole height of its line.
  void addLayout(QLayout* layout);
  // The width that the layout asks for at most. Without it, it asks for all controls in one line.
  void setWidest(std::function<int()> widest) { widest_ = std::move(widest); }
  int count() const override { return int(items_.size()); }
  QLayoutItem* itemAt(int index) const override;
  QLayoutItem* takeAt(int index) override;

  Qt::Orientations expandingDirections() const override { return {}; }
  bool hasHeightForWidth() const override { return true; }
  int heightForWidth(int width) const override { return arrange({0, 0, width, 0}, false).height(); }
  void setGeometry(const QRect& place) override;
  QSize sizeHint() const override;
  QSize minimumSize() const override;

 private:
  // Returns the size that the controls take; moves them there if `move` is set.
  QSize arrange(const QRect& place, bool move) const;

  std::vector<QLayoutItem*> items_;
  std::function<int()> widest_;
};
