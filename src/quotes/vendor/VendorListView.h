// A list of the market-data vendor under a row of tabs. It is fetched anew for another tab, language or zoom level, and
// on another day.
#pragma once

#include "controls/grid/CGridListCtrlQuorvin.h"
#include "quotes/vendor/VendorFetch.h"
#include "quotes/vendor/VendorLists.h"
#include "shell/views/CProcessorView.h"

class CEnTabCtrl;
class QLabel;
class QLayout;

class VendorListView : public CProcessorView {
 public:
  void OnInitialUpdate() override;
  // Also called after the first update.
  void ApplyZoom() override;
  QSize sizeHint() const override;

 protected:
  explicit VendorListView(const VendorList& list);

  void OnRefresh(qintptr, qintptr) override { LoadTab(); }
  void OnLanguageChanged() override;
  void OnModelChanged(const ModelChanges& changes) override;

 private:
  QLayout* credit();
  void LoadTab();
  void showPage(std::optional<VendorPage> page);

  const VendorList& list_;
  CEnTabCtrl* const tabs_;
  QLabel* const timeLine_;
  CGridListCtrlQuorvin<VendorRow>* const rows_;
  VendorFetch fetch_{[this](std::optional<VendorPage> page) { showPage(std::move(page)); }};
};

class CGlobalIndicesView : public VendorListView {
 public:
  CGlobalIndicesView() : VendorListView(worldIndices()) {}
};
class CLocalIndicesView : public VendorListView {
 public:
  CLocalIndicesView() : VendorListView(localIndices()) {}
};
class CTopTenView : public VendorListView {
 public:
  CTopTenView() : VendorListView(topTen()) {}
};
