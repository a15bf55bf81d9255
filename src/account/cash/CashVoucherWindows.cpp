#include "account/cash/CashVoucherWindows.h"

#include "account/cash/CCashVoucherTab1.h"
#include "account/cash/CCashVoucherTab2.h"
#include "account/cash/CCashVoucherTab3.h"
#include "account/cash/CCashVoucherTab4.h"
#include "account/cash/CCashVoucherTab5.h"
#include "resources/Text.h"
#include "shell/windows/WindowKind.h"

namespace {

class CCashVoucherFrm : public TabFrame {
 public:
  CCashVoucherFrm(platform::MdiArea& area, const WindowRow& row)
      : TabFrame(area, row,
                 {.title = Text::CashVoucherTitle,
                  .icon = look::Icon::Cash,
                  .pages = {tabOf<CCashVoucherTab1>(Text::ListTab), tabOf<CCashVoucherTab2>(Text::DepositTab),
                            tabOf<CCashVoucherTab3>(Text::WithdrawalTab), tabOf<CCashVoucherTab5>(Text::InternalTab),
                            tabOf<CCashVoucherTab4>(Text::PpsTab)}}) {}
};

class CCashVoucherFrmGlobal : public TabFrame {
 public:
  CCashVoucherFrmGlobal(platform::MdiArea& area, const WindowRow& row)
      : TabFrame(area, row,
                 {.title = Text::CashVoucherTitle,
                  .icon = look::Icon::Cash,
                  .pages = {tabOf<CCashVoucherTab1Global>(Text::ListTab),
                            tabOf<CCashVoucherTab3Global>(Text::WithdrawalTab)}}) {}
};

template <class Frame>
CChildFrame* newVoucherFrame(platform::MdiArea& area, const WindowRow& row) {
  return new Frame(area, row);
}

}  // namespace

void provideCashVoucherWindows(WindowCatalogue& windows) {
  windows.provide(WindowKind::CashVoucherView, {}, newVoucherFrame<CCashVoucherFrm>);
  windows.provide(WindowKind::CashVoucherViewGlobal, {}, newVoucherFrame<CCashVoucherFrmGlobal>);
}
