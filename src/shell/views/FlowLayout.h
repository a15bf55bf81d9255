// Controls side by side that go on in the next line where a window is too narrow for all.
#pragma once

#include <QLayout>

#include <functional>
#include <vector>

class FlowLayout : public QLayout {
 public:
  explicit FlowLayout(QWidget* parent = nullptr) : QLayout(parent) {}
  ~FlowLayout() override;

  void addItem(QLayoutItem* item) override { items_.push_back(item); }
  // A layout gets the whole height of its line.
  void addLayout(QLayout* layout);
  // Without it, it wants to stand in one line, however long.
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
  // The size that it takes.
  QSize arrange(const QRect& place, bool move) const;

  std::vector<QLayoutItem*> items_;
  std::function<int()> widest_;
};
