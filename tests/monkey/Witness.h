// What stood on the screen when the user last pressed a key or a button. An order that moves money has to agree with it.
#pragma once

#include <QSet>
#include <QString>

#include <set>
#include <vector>

class XmlNode;

class Witness {
 public:
  // At each press and release, before the program hears of it.
  void look(bool isPress);

  // A key has asked for the market's price, and its order leaves when that comes: whatever the user does meanwhile.
  void rememberPriceKey() { priceKeys_.push_back(sights_.back()); }

  // Empty when the request is one that the user has seen, and else what is wrong with it.
  QString objectionTo(const XmlNode& request);

 private:
  struct Sight {
    bool isDialog = false;
    QString window;
    std::set<double> numbers;
    QSet<QString> words, orders;
  };
  QString story() const;
  static Sight now();
  static void read(const QWidget& window, Sight& sight);

  // From the press that began it, through every dialog that was answered since
  std::vector<Sight> sights_;
  std::vector<Sight> priceKeys_;
};
