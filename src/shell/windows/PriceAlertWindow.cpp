#include "shell/windows/PriceAlertWindow.h"

#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CProcessorView.h"
#include "shell/windows/WindowKind.h"

namespace {

void presetAlert(const InstrumentKey& instrument, const QString& typeFlag, double price) {
  constexpr WindowKind kind = WindowKind::TriggerPriceInput;
  CHalvexClientApp& app = theApp();
  if (!app.m_windows.find(kind) && !app.mainFrame().IsLayoutUnlocked()) return;
  const CChildFrame* frame = app.m_windows.openOrRaise(kind);
  if (auto* form = frame ? dynamic_cast<PriceAlertWindow*>(frame->GetActiveView()) : nullptr)
    form->PresetAlert(instrument, typeFlag, price);
}

}  // namespace

void openPriceAlert(const InstrumentKey& instrument, double price) {
  presetAlert(instrument, QStringLiteral("0"), price);
}
void openChangeAlert(const InstrumentKey& instrument) { presetAlert(instrument, QStringLiteral("2"), 0); }
