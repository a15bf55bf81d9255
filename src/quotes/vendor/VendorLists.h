// The vendor's three lists: where their pages lie, their tabs and their columns.
#pragma once

#include "controls/grid/ColumnSpec.h"
#include "quotes/vendor/VendorPage.h"

struct VendorList {
  struct Tab {
    int textId;
    QString path;  // below the vendor's address; the language's number follows
  };

  int titleId;
  const char* oldColumnSection;
  VendorFormat format;
  std::vector<Tab> tabs;
  std::vector<ColumnSpec<VendorRow>> columns;
  // Whether a row of the page belongs to this tab, whose caption is in the user's language.
  bool (*belongs)(const VendorRow& row, int tab, const QString& caption);
};

const VendorList& worldIndices();
const VendorList& localIndices();
const VendorList& topTen();
