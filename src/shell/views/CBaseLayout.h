// What every window remembers: where it stood, how large it was, its zoom level and the columns of its list. The server
// keeps that among the user's settings.
#pragma once

#include <algorithm>

#include "net/CApiProcessor.h"
#include "shell/views/LayoutEntry.h"

class GridView;

namespace platform {
class MdiFrame;
}

class CBaseLayout : public CApiProcessor {
 public:
  // Names of settings. An empty one keeps nothing.
  QString positionKey;       // "HV_POS_Clock", without the instance
  QString windowKey;         // "HV_W_Clock": the window's name in the saved list of open windows
  QString columnKey;         // "HV_COL_OrdBkHK"
  QString oldColumnSection;  // where an early version kept the columns on this computer: "0012-Order Book"
  GridView* grid = nullptr;  // whose columns are kept
  int instance = -1;         // which of several windows of one kind; -1: there is but one

  // 0, 1 and 2 are S, M and L; everything else is S.
  void SetZoomType(int type);
  int zoomType() const { return zoomType_; }
  // Where there is no room for the chosen level, a window is shown at a smaller one. The chosen one is kept.
  int chosenZoom() const { return chosenZoom_; }
  void limitZoom(int largest) { zoomType_ = std::min(chosenZoom_, largest); }

  // Puts the window where it stood, and takes over its zoom level. A further window of a kind takes the size alone.
  void RestoreLayout(platform::MdiFrame& frame) { restore(frame, true); }
  // The same, but leaves the window its size. Returns the saved rectangle, which is empty when there is none.
  QRect RestoreLayoutRect(platform::MdiFrame& frame) { return restore(frame, false); }
  void RestoreColumns();

  // The settings that are saved: place and zoom level in one, columns in the other.
  using Setting = std::pair<QString, QString>;  // name and value
  Setting GetLayoutEntry(const platform::MdiFrame& frame) const;
  Setting GetColumnEntry() const;
  std::vector<Setting> GetLayoutEntries(const platform::MdiFrame& frame) const;  // both, without empty ones
  // Writes both into the settings of this session. They reach the server when the user saves the layout, or leaves.
  void SaveLayout(const platform::MdiFrame& frame);

 protected:
  // What a view saves beside its place and zoom level, as short texts.
  virtual QStringList GetLayoutFields() const { return {}; }
  virtual void RestoreLayoutFields(const QStringList&) {}

 private:
  QString instanceKey() const;
  QRect restore(platform::MdiFrame& frame, bool withSize);

  int chosenZoom_ = 0, zoomType_ = 0;
};
