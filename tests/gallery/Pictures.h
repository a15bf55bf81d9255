// Pictures of windows, one file each, named after what they show.
#pragma once

#include <QImage>
#include <QMap>
#include <QString>

class QWidget;

class Pictures {
 public:
  explicit Pictures(const QString& folder);

  // A second picture of one name gets a number.
  void take(QWidget& window, const QString& name, int zoom = 0);
  void add(const QImage& picture, const QString& fileName);
  // "order-book-en-S", in the program's present language.
  static QString fileName(const QString& name, int zoom);
  // All small pictures side by side, on sheets that are quick to look through.
  void saveSheets() const;
  int count() const { return int(taken_.size()); }

 private:
  QString folder_;
  QMap<QString, int> taken_;
  std::vector<std::pair<QString, QImage>> pictures_;
};
