// One of the lists that the market-data vendor publishes as XML in Big5.
#pragma once

#include <QHash>
#include <QString>

#include <optional>
#include <vector>

// The texts of a row's children, by their names. A missing one reads as empty.
using VendorRow = QHash<QString, QString>;

struct VendorPage {
  QString updateTime;
  std::vector<VendorRow> rows;
};

struct VendorFormat {
  const char* root;
  const char* row;
  bool isSimplified = false;  // Chinese is wanted in simplified characters
};

// Empty when the bytes are no such list. Can be slow: not for the GUI thread.
std::optional<VendorPage> readVendorPage(QByteArrayView big5, const VendorFormat& format);
