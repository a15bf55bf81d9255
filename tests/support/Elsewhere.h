// While one exists, this computer is in New York. Else tests run in Hong Kong (see main.cpp).
#pragma once

#include <QByteArray>

#include <ctime>

class Elsewhere {
 public:
  Elsewhere() { moveTo("EST5EDT,M3.2.0,M11.1.0"); }
  ~Elsewhere() { moveTo(home_); }

 private:
  static void moveTo(const QByteArray& zone) {
    qputenv("TZ", zone);
    tzset();
  }

  const QByteArray home_ = qgetenv("TZ");
};
