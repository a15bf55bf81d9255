#include "shell/app/LayoutKeeper.h"

#include "model/records/RecordText.h"
#include "model/requests/Requests.h"
#include "platform/UsersTurn.h"
#include "platform/windows/KeyboardStays.h"
#include "platform/windows/ReadersPause.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/GridProfiles.h"
#include "shell/frame/CMainFrame.h"
#include "shell/update/UpdateSwap.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CMdiBackground.h"
#include "shell/views/InSight.h"
#include "shell/views/ProgramDialog.h"
#include "shell/windows/DefaultLayout.h"
#include "shell/windows/WindowKind.h"

using namespace Qt::StringLiterals;

namespace {

const QString openWindowList = u"HV_W_Wnd"_s;
const QStringList kColumnsOfDefault{u"HV_COL_OrdBkHK"_s,       u"HV_COL_OrdBkGlobal"_s, u"HV_COL_InstBal"_s,
                                    u"HV_COL_InstBalGlobal"_s, u"HV_COL_TriggerPx"_s,   u"HV_COL_TriggerPxGlobal"_s};

// An empty place: it is fitted to the desktop when the window opens.
constexpr char kNoPlace[] = "0,0,0,0;";
constexpr struct {
  WindowKind kind;  // Hong Kong's; the global zone gets its twin
  const char* state = "0";
} kFirstWindows[] = {{WindowKind::TriggerPriceInput},      {WindowKind::RealTimeQuoteView},
                     {WindowKind::AdditionalServicesView}, {WindowKind::OrderBookHKG, "0;S"},
                     {WindowKind::InstrumentBalanceView},  {WindowKind::TriggerPriceView},
                     {WindowKind::CashSummaryView, "0;S"}, {WindowKind::OrderInputHKG, "0;Y;Y;N;N;N;N;N;N;N"}};
// The alert report is narrow in this layout: its main columns come first, then the button that acknowledges an alert.
constexpr char kReportColumns[] =
    "Col_0,1,70;Col_1,2,140;Col_2,5,110;Col_3,6,74;Col_4,10,100;Col_5,9,96;Col_6,3,66;Col_7,4,110;Col_8,7,80;"
    "Col_9,8,100;Col_10,11,150;";
// The global report has no trigger session.
constexpr char kGlobalReportColumns[] =
    "Col_0,1,70;Col_1,2,140;Col_2,5,110;Col_3,6,80;Col_4,9,100;Col_5,8,96;Col_6,3,66;Col_7,4,110;Col_8,7,80;"
    "Col_9,10,150;";

// Known once the list of exchanges has come, which may be refused or late.
bool areZonesKnown(const CSystemStorage& system) {
  return !system.GetZoneAccountTypes(Zone::HongKong).isEmpty() || !system.GetZoneAccountTypes(Zone::Global).isEmpty();
}

TradingRights rightsOf(const CAccountStorage& accounts) {
  const CAccountType* global = accounts.GetTradingAccountType(Zone::Global);
  return {.hk = accounts.GetTradingAccountType(Zone::HongKong) != nullptr,
          .global = global && global->IsGlobalFlagSet(),
          .options = global && global->IsOptionFlagSet()};
}

struct FirstWindow {
  const WindowRow& row;
  QLatin1String state;
};

// The windows of the default layout, in each zone where the user trades.
std::vector<FirstWindow> firstWindows() {
  const TradingRights rights = rightsOf(theModel().accounts);
  std::vector<FirstWindow> windows;
  for (const Zone zone : {Zone::Global, Zone::HongKong}) {
    if (zone.isGlobal() ? !rights.global : rights.global && !rights.hk) continue;
    for (const auto& [kind, state] : kFirstWindows) {
      const WindowRow& row = WindowCatalogue::row(defaultWindow(kind, zone));
      const bool isThere = std::ranges::any_of(windows, [&](const FirstWindow& w) { return &w.row == &row; });
      if (!isThere) windows.push_back({row, QLatin1String(state)});
    }
  }
  return windows;
}

QString firstWindowList() {
  QStringList keys;
  for (const FirstWindow& window : firstWindows()) keys << u"HV_W_"_s + QLatin1String(window.row.windowKey);
  return keys.join(u',') + u";Y"_s;
}

bool isAdmitted(const TradingRights& rights, const WindowRow& row) {
  if (row.kind == WindowKind::ClockView) return true;
  if (row.isInEveryZone()) return rights.hk || rights.global;
  if (row.kind == WindowKind::OddLotEnquiryView && theApp().GetGeneralSetting(u"HV_EnableOddLotQuery"_s) != u"Y")
    return false;
  return row.isInZone(Zone::Global) ? rights.global : rights.hk;
}

}  // namespace

void LayoutKeeper::GetDefaultLayout() {
  CAccountStorage& accounts = theModel().accounts;
  accounts.SetSetting(openWindowList, firstWindowList());
  accounts.SetSetting(u"HV_POS_MnFrm"_s, u"0,0,0,0;3"_s);
  for (const auto& [row, state] : firstWindows()) {
    const QString instance = row.keeper == WindowRow::Single ? QString() : u"_0"_s;
    accounts.SetSetting(QLatin1String("HV_POS_") + QLatin1String(row.positionKey) + instance,
                        QLatin1String(kNoPlace) + state);
  }
  if (accounts.GetTradingAccountType(Zone::HongKong))
    accounts.SetSetting(u"HV_COL_TriggerPx"_s, QLatin1String(kReportColumns));
  if (accounts.GetTradingAccountType(Zone::Global))
    accounts.SetSetting(u"HV_COL_TriggerPxGlobal"_s, QLatin1String(kGlobalReportColumns));
}

void LayoutKeeper::loadDefault() {
  CAccountStorage& accounts = theModel().accounts;
  if (!trial_) {
    trial_.emplace();
    for (const QString& name : kColumnsOfDefault)
      if (const CAccountSettings* setting = accounts.GetSetting(name))
        trial_->ownColumns.insert(name, setting->SettingValue);
  }
  for (const QString& name : kColumnsOfDefault) accounts.SetSetting(name, {});
  GetDefaultLayout();
}

void LayoutKeeper::loadSaved() {
  CAccountStorage& accounts = theModel().accounts;
  accounts.RestoreLayoutSettings();
  const auto columns = std::exchange(trial_, {}).value_or(Trial()).ownColumns;
  for (auto setting = columns.begin(); setting != columns.end(); ++setting)
    accounts.SetSetting(setting.key(), setting.value());
}

void LayoutKeeper::replaceSaved() {
  const auto trial = std::exchange(trial_, {});
  if (!trial) return;
  SettingsSync& settings = theModel().settings;
  settings.send(BuildAccountSettingsClearRequest(app_.GetUserID(), u"POS"_s));
  for (const QString& name : kColumnsOfDefault) {
    const CAccountSettings* columns = theModel().accounts.GetSetting(name);  // may be gone since a new logon
    settings.SetPendingSetting(name, columns ? columns->SettingValue : QString());
  }
  for (auto setting = trial->noted.begin(); setting != trial->noted.end(); ++setting)
    settings.SetPendingSetting(setting.key(), setting.value());
  ResetGridProfiles(theModel().accounts);
  ResetBalanceGridProfiles(theModel().accounts);
}

void LayoutKeeper::note(const QString& setting, const QString& value) {
  if (app_.m_bClosing || app_.m_bReloadingLayout) return;
  if (!trial_) return theModel().settings.SetPendingSetting(setting, value);
  theModel().accounts.SetSetting(setting, value);
  trial_->noted.insert(setting, value);
}

void LayoutKeeper::forget() {
  m_bLayoutOpened = isWaiting_ = false;
  trial_.reset();
}

bool LayoutKeeper::hasWebPage() const {
  const CAccountSettings* saved = theModel().accounts.GetSetting(openWindowList);
  const QString list = saved ? saved->SettingValue : firstWindowList();
  for (const WindowKind kind : {WindowKind::RealTimeQuoteView, WindowKind::QuoteGlobalView})
    if (list.contains(QLatin1String("HV_W_") + QLatin1String(WindowCatalogue::row(kind).windowKey))) return true;
  return false;
}

void LayoutKeeper::OnOpenLayout(bool again) {
  CMainFrame& frame = app_.mainFrame();
  if (m_bLayoutOpened && !again) return frame.RefreshLanguage();
  const CAccountStorage& accounts = theModel().accounts;
  const TradingRights rights = rightsOf(accounts);
  if (!m_bLayoutOpened) frame.SetZoneAccess(rights.hk, rights.global, rights.options);  // later, the user's zone stays
  isWaiting_ = !areZonesKnown(theModel().system);
  if (isWaiting_) {
    m_bLayoutOpened = false;
    return;
  }

  if (!accounts.GetSetting(openWindowList)) GetDefaultLayout();
  const QString saved = accounts.GetSetting(openWindowList)->SettingValue;
  QStringList keys = saved.section(u';', 0, 0).split(u',', Qt::SkipEmptyParts);
  // A saved list begins with the topmost window, the default one with those that may be covered when room is short.
  if (saved == firstWindowList()) std::ranges::reverse(keys);
  // Windows keep their saved order, although they open by themselves. All open below a window that the user has opened
  // while the data loaded, which keeps the keyboard.
  const platform::Turn turn(frame.desktop().activeFrame() ? platform::Turn::Others : platform::Turn::User);
  const platform::KeyboardStays stays;
  const platform::ReadersPause pause;
  places_.placeTogether([&] { openWindows(keys, rights); });
  app_.restoreTargets();

  frame.BroadcastZoneSwitch();
  // The keyboard goes to the order pad, whatever window was active when the layout was saved.
  if (CChildFrame* pad = platform::isUserActing() ? orderPadInSight(frame.GetZone()) : nullptr) {
    pad->activate();
    ProgramDialog::keepClearOf(*pad);
  }
  places_.refitSoon();
  frame.SetLayoutUnlocked(saved.section(u';', 1, 1) == u"Y");
  app_.m_bReloadingLayout = false;
  update::forgetSwap();
  if (!std::exchange(m_bLayoutOpened, true)) frame.onLayoutOpened();
}

// Opens the windows in reverse order: the first of the list lies on top, so it comes last.
void LayoutKeeper::openWindows(const QStringList& keys, const TradingRights& rights) {
  kept_.clear();
  for (auto key = keys.rbegin(); key != keys.rend(); ++key) {
    const WindowRow* row = WindowCatalogue::findWindowKey(*key);
    if (row && !row->isReopened) continue;
    if (row && isAdmitted(rights, *row))
      app_.ReopenWindow(row->kind);
    else
      kept_.prepend(*key);
  }
}
