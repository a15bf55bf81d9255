// Controls side by side that go on in the next line where a window is too narrow for all.
#pragma once

#include <QLayout>

#include <memory>
#include <vector>

class FlowLayout : public QLayout {
 public:
  explicit FlowLayout(QWidget* parent = nullptr) : QLayout(parent) {}
  ~FlowLayout() override;

  void addItem(QLayoutItem* item) override { items_.push_back(item); }
  int count() const override { return int(items_.size()); }
  QLayoutItem* itemAt(int index) const override;
  QLayoutItem* takeAt(int index) override;

  Qt::Orientations expandingDirections() const override { return {}; }
  bool hasHeightForWidth() const override { return true; }
  int heightForWidth(int width) const override { return arrange({0, 0, width, 0}, false); }
  void setGeometry(const QRect& place) override;
  QSize sizeHint() const override;
  QSize minimumSize() const override;

 private:
  // The height that it takes.
  int arrange(const QRect& place, bool move) const;

  std::vector<QLayoutItem*> items_;
};
