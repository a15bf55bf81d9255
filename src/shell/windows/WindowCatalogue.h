// One row for each kind of window. The shell opens, saves, restores and hides windows by these rows; features add how
// theirs are made:
//
//   theApp().m_windows.provide<CClockView>(WindowKind::ClockView);
//   theApp().m_windows.openOrRaise(WindowKind::ClockView);
#pragma once

#include <functional>
#include <map>
#include <span>

#include "model/Zone.h"
#include "shell/windows/CHalvexClientDoc.h"

class CChildFrame;
class CProcessorView;
enum class WindowKind;  // in WindowKind.h

namespace platform {
class MdiArea;
}

struct PadTraits {
  bool buys = false, sells = false;          // takes orders of this side from other windows
  std::optional<WindowKind> turnsInto = {};  // the kind that the pad becomes when the user turns its side
  bool isCycled = true;                      // the order-window hotkey returns to it from other windows
  bool isSmall = false;                      // so that more of them may be open
};

struct WindowRow {
  // Who keeps its windows: the catalogue, when there is at most one; else the pools, see WindowSlots.h.
  enum Keeper {
    Single,
    OrderPads,
    OrderBooks,
    AIOrderInputs,
    CashSummaries,
    MiniQuotes,
    OddLots,
    GreyQuotes,
    SSEQuotes
  };

  WindowKind kind;
  std::optional<Zone> zone;  // empty: the window belongs to both zones, and stays on screen in either
  Keeper keeper = Single;
  PadTraits pad;              // of order pads
  bool isSpecialPad = false;  // an order pad for options, paired orders or fractions of a share: the catalogue keeps it
  int side = 0;               // for its document

  int title = 0;                    // the text of its menu entry, if it has one, and the title of an order pad
  const char* hotkey = "";          // the action that a user can bind a key to
  bool opensFromBothZones = false;  // though it belongs to one
  bool isOfferedLocked = false;     // its menu entry is not greyed under a locked layout, though it opens nothing then

  const char* windowKey = "";    // in the saved list of open windows, after "HV_W_"; "" is never in it
  const char* positionKey = "";  // after "HV_POS_"
  const char* columnKey = "";    // after "HV_COL_"
  bool isReopened = true;        // with a saved layout; else it is saved there, but opened only by the user

  bool isOrderPad() const { return keeper == OrderPads || isSpecialPad; }
  bool isInEveryZone() const { return !zone; }
  bool isInZone(Zone which) const { return zone == which; }
};

class WindowCatalogue {
 public:
  using ViewFactory = std::function<CProcessorView*()>;
  using FrameFactory = std::function<CChildFrame*(platform::MdiArea&, const WindowRow&)>;

  static std::span<const WindowRow> rows();
  static const WindowRow& row(WindowKind kind);
  // By the full name, "HV_W_Clock". Null for a name that this version does not know.
  static const WindowRow* findWindowKey(const QString& windowKey);
  // Sets the names under which a layout saves the view: those of that kind of window.
  static void giveKeys(CProcessorView& view, const WindowRow& row);

  // A window with several pages has a frame of its own; its view may then be left out.
  void provide(WindowKind kind, ViewFactory view, FrameFactory frame = {});
  template <class View>
  void provide(WindowKind kind) {
    provide(kind, [] { return new View; });
  }

  // Opens another window. Null when it has closed itself at once, or when its feature is missing, as in some tests.
  // `created` is called before the window's first update.
  CChildFrame* open(WindowKind kind, CHalvexClientDoc document = {},
                    const std::function<void(CChildFrame&)>& created = {});
  // For kinds with a single window: brings the open one to the front, or opens it.
  CChildFrame* openOrRaise(WindowKind kind, const CHalvexClientDoc& document = {});
  // The open window of such a kind. Null when there is none.
  CChildFrame* find(WindowKind kind) const;

 private:
  struct Entry {
    ViewFactory view;
    FrameFactory frame;
    CChildFrame* single = nullptr;
  };
  std::map<WindowKind, Entry> entries_;
};
