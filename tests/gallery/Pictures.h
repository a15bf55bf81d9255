// Pictures of windows, one file each, named after what they show.
#pragma once

#include <QImage>
#include <QMap>
#include <QStringList>

class QWidget;

class Pictures {
 public:
  // With words, only those are taken that have one of them in their name.
  Pictures(const QString& folder, const QStringList& words);
  bool isWanted(const QString& name) const;

  // A second picture of one name gets a number. Controls that a screen reader could not name are told in the log.
  void take(QWidget& window, const QString& name, int zoom = 0);
  void add(const QImage& picture, const QString& fileName);
  // "order-book-en-S", in the program's present language.
  static QString fileName(const QString& name, int zoom);
  // All small pictures side by side, on sheets that are quick to look through.
  void saveSheets() const;
  int count() const { return int(taken_.size()); }

 private:
  QString folder_;
  QStringList words_;
  QMap<QString, int> taken_;
  std::vector<std::pair<QString, QImage>> pictures_;
};
