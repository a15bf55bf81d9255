// Every action that the hotkey dialogs offer gets a key, which is pressed in the window that the action is for. The
// dialogs and the windows know the actions by their words alone, so nothing else notices when they disagree.
#include <QComboBox>
#include <QRegularExpression>
#include <QThread>

#include "controls/tab/CEnTabCtrl.h"
#include "model/options/KeyBindings.h"
#include "platform/windows/KeyboardPlace.h"
#include "prefs/hotkeys/HotkeyRows.h"
#include "program/BookJourney.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CMdiBackground.h"
#include "support/PadControls.h"

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

namespace {

// What is to be seen after the key and not before, as a pattern over the lines of `HotkeyJourney::seen`.
using KeyEffects = QMap<QString, QString>;

// All others open the window that their caption names.
const KeyEffects kWindowKeyEffects = {
    {"NEXTORDERWINDOW", "in front: Buy"},
    {"NEXTORDERBOOK", "in front: Order Book"},
    {"LOCKLAYOUT", "layout locked"},
    {"SWITCHEXCHANGE", "other zone"},
};

enum class KeyPad { Full, Buy, Sell };
struct PadKeyCase {
  KeyPad pad;
  PadField focus;
  const char* effect;
};
// The pad begins with 2,000 shares at 41.
const QMap<QString, PadKeyCase> kPadKeyCases = {
    {"ORDERBUY", {KeyPad::Full, PadField::Price, "dialog: .*Buy"}},
    {"ORDERSELL", {KeyPad::Sell, PadField::Price, "dialog: .*Sell"}},
    {"ORDSUBMIT", {KeyPad::Buy, PadField::Price, "dialog: .*Buy"}},
    {"ORDERCLEAR", {KeyPad::Full, PadField::Price, "Symbol: $"}},
    {"CLEARFIELD", {KeyPad::Full, PadField::Price, "Price: 0\nQuantity: 2000$"}},
    {"TOGGLEBS", {KeyPad::Buy, PadField::Price, "side: Sell"}},
    {"TOGGLEB", {KeyPad::Sell, PadField::Price, "side: Buy"}},
    {"TOGGLES", {KeyPad::Buy, PadField::Price, "side: Sell"}},
    {"LOCKSYMBOL", {KeyPad::Full, PadField::Price, "locked: Symbol"}},
    {"LOCKPRICE", {KeyPad::Full, PadField::Price, "locked: Price"}},
    {"LOCKQTY", {KeyPad::Full, PadField::Price, "locked: Quantity"}},
    {"LOCKORDERTYPE", {KeyPad::Full, PadField::Price, "locked: Type"}},
    {"LOCKHELD", {KeyPad::Full, PadField::Price, "^held"}},
    {"FILL3ZERO", {KeyPad::Full, PadField::Quantity, "Quantity: 20{6}$"}},
    {"FILL6ZERO", {KeyPad::Full, PadField::Quantity, "Quantity: 20{9}$"}},
    {"FILL9ZERO", {KeyPad::Full, PadField::Quantity, "Quantity: 10{12}$"}},  // the most that it takes
    {"MAXB", {KeyPad::Full, PadField::Price, "sent: <ORDERS_MAXQTYTOBUY"}},
    {"MAXS", {KeyPad::Sell, PadField::Price, "Quantity: (12500|120)$"}},
    {"FOCSYMBOL", {KeyPad::Full, PadField::Price, "focus: Symbol"}},
    {"FOCPRICE", {KeyPad::Full, PadField::Quantity, "focus: Price"}},
    {"FOCQTY", {KeyPad::Full, PadField::Price, "focus: Quantity"}},
    {"FOCORDTYPE", {KeyPad::Full, PadField::Price, "focus: Type"}},
    {"PXUP", {KeyPad::Full, PadField::Quantity, "Price: 41\\.0[15]$"}},
    {"PXDOWN", {KeyPad::Full, PadField::Price, "Price: 40\\.9[59]$"}},
    {"QTYUP", {KeyPad::Full, PadField::Price, "Quantity: (2500|2001)$"}},
    {"QTYDOWN", {KeyPad::Full, PadField::Price, "Quantity: (1500|1999)$"}},
    {"EL", {KeyPad::Full, PadField::OrderType, "Type: E"}},
    {"SL", {KeyPad::Full, PadField::OrderType, "Type: S"}},
};

// DEMO holds 12,500 shares and can pay for 47,500 at 39. They go in lots of 500, bid at 41.25 and offered at 41.30.
const KeyEffects kMaxKeyQuantities = {{"Max B", "47500"}, {"1/2 Max B", "23500"}, {"1/4 Max B", "11500"},
                                      {"Max S", "12500"}, {"1/2 Max S", "6000"},  {"1/4 Max S", "3000"}};

// The book has the purchases FIRST, HELD and LAST, and between them the sale CHOSEN, which is selected.
const KeyEffects kBookKeyEffects = {
    {"REFRESH", "sent: <ORDERS_LISTBYACCOUNTID"},
    {"DETAIL", "in front: Order Detail"},
    {"MODIFYPRICE", "dialog: .*CHOSEN.*\ntypes into: Price"},
    {"MODIFYQTY", "dialog: .*CHOSEN.*\ntypes into: Q"},
    {"CANCEL", "sent: <ORDERS_REQUEST_CANCEL.*CHOSEN"},
    {"RELEASE", "sent: <ORDERS_HELD_TO_NEW.*HELD\\b"},
    {"HIDDEN", "sent: .*HID.*CHOSEN"},
    {"AVERAGE", "dialog: Av"},
    {"NOTED", "listed: $"},
    {"COPYORDER", "in front: Sell"},
    {"CHANGETAB", "tab: 1"},
    {"MODIFYINCSPD", "sent: <ORDERS_REQUEST_MODIFY.*CHOSEN.*\"(42\\.05|220\\.01)"},
    {"MODIFYDECSPD", "sent: <ORDERS_REQUEST_MODIFY.*CHOSEN.*\"(41\\.95|219\\.99)"},
    {"MODIFYINCLOT", "sent: <ORDERS_REQUEST_MODIFY.*CHOSEN.*\"1500\\b"},
    {"MODIFYDECLOT", "sent: <ORDERS_REQUEST_MODIFY.*CHOSEN.*\"(500|9)\\b"},
    {"MODBESTBID", "sent: <ORDERS_REQUEST_MODIFY.*CHOSEN.*\"41\\.25"},
    {"MODBESTASK", "sent: <ORDERS_REQUEST_MODIFY.*CHOSEN.*\"41\\.3"},
    {"MODIFYLASTORDERPRICE", "dialog: .*LAST.*\ntypes into: Price"},
    {"MODIFYLASTORDERQTY", "dialog: .*LAST.*\ntypes into: Q"},
    {"CANCELLASTORDER", "sent: <ORDERS_REQUEST_CANCEL.*LAST"},
    {"CANCELFIRSTORDER", "sent: <ORDERS_REQUEST_CANCEL.*FIRST"},
    {"RELEASELASTORDER", "sent: <ORDERS_HELD_TO_NEW.*HELD\\b"},
    {"CANCELALLORDERS", "sent: <ORDERS_REQUEST_BULKCANCEL OrderNoList=\"([A-Z]+,){4}\""},
    {"CANCELALLBUYORDERS", "sent: <ORDERS_REQUEST_BULKCANCEL OrderNoList=\"((FIRST|HELD|LAST),){3}\""},
    {"CANCELALLSELLORDERS", "sent: <ORDERS_REQUEST_BULKCANCEL OrderNoList=\"CHOSEN,\""},
};

class HotkeyJourney : public BookJourney {
 protected:
  explicit HotkeyJourney(Zone inZone) {
    zone = inZone;
    setSetting("HV_W_Wnd", zone.pick("HV_W_OrdBkHK;Y", "HV_W_OrdBkGlobal;Y"));
  }

  // `tryKey` is for one action that DEMO may bind, with the book of the zone on the desktop.
  void forEachOffered(const std::function<HotkeyRows(const UserRights&)>& rows,
                      const std::function<void(const HotkeyRow&)>& tryKey) {
    run([&] {
      program->awaitDesktop();
      for (const HotkeyRow& row : rows(UserRights::read())) {
        if (row.state != HotkeyRow::Open) continue;
        SCOPED_TRACE(row.word.toStdString());
        if (theApp().GetZone() != zone) frame().SwitchZone();
        frame().SetLayoutUnlocked(true);
        const QStringList setting{WriteKeyBindings({{u"Ctrl+F9"_s, row.word}})};
        COption& options = theApp().m_mainStorage.options;
        zone.isGlobal() ? options.SaveGlobalKeystrokes(setting) : options.SaveHkKeystrokes(setting);
        tryKey(row);
        tidyUp();
      }
    });
  }

  void expectOfKey(const QString& effect) {
    ASSERT_FALSE(effect.isEmpty()) << "Nothing says what this key is to do";
    const QRegularExpression pattern(effect, QRegularExpression::MultilineOption);
    market.run([](PracticeMarket& m) { m.traffic.clear(); });
    ASSERT_FALSE(seen().contains(pattern)) << "It is so without the key:\n" << seen().toStdString();
    press(Qt::Key_F9, Qt::ControlModifier);
    EXPECT_TRUE(Script::waits([&] { return seen().contains(pattern); })) << effect.toStdString() << " is not in\n"
                                                                         << seen().toStdString();
  }

  static CMainFrame& frame() { return theApp().mainFrame(); }
  static CChildFrame& open(WindowKind kind) { return *theApp().OpenWindow(kind); }

  // One that shows its first tab, and does not rest from the last step of a price.
  void renewBook() {
    const WindowKind kind = book->GetParentFrame()->row().kind;
    book->GetParentFrame()->closeFrame();
    book = static_cast<OrderBookView*>(open(kind).GetActiveView());
    grid = book->findChild<CGridOrderBook*>();
  }

  PadControls openFilledPad(WindowKind kind) {
    pad_ = static_cast<COrderTicketView*>(open(kind).GetActiveView());
    const PadControls pad(*pad_);
    pad.code().setFocus();
    type(symbol());
    press(Qt::Key_Return);
    EXPECT_TRUE(Script::waits([&] { return pad.price().value() > 0; }));
    pad.price().SetValue(41);
    pad.quantity().SetValue(2000);
    return pad;
  }

  QString placeAs(const QString& name, char side, double price, bool isHeld = false) {
    const QString number = market.run([&](PracticeMarket& m) {
      Order order = zone.pick(demoOrder, demoUsOrder)(m, side, symbol(), zone.pick(1000, 10), price);
      if (isHeld) order.set(Order::HeldMark, 'H');
      return m.orders.place(std::move(order)).number;
    });
    names_[number] = name;
    EXPECT_TRUE(reads(number, qPrintable(u"%1 %2 at %3"_s.arg(isHeld ? "HELD" : "QUEUED", zone.pick("1,000", "10"))
                                             .arg(price, 0, 'f', zone.pick(3, 4)))));
    return number;
  }

 private:
  const char* symbol() const { return zone.pick("00728", "ACRN"); }

  QStringList seenInPad() const {
    const PadControls pad(*pad_);
    QStringList lines{"Symbol: " + pad.code().text(), "Price: " + QString::number(pad.price().value()),
                      "Quantity: " + QString::number(pad.quantity().value(), 'f', 0)};
    if (pad_->editorOf(PadField::OrderType)) lines << "Type: " + pad.field(PadField::OrderType).currentText();
    if (const auto side = pad_->side()) lines << (side == BuySide ? "side: Buy" : "side: Sell");
    if (pad_->draft(BuySide).held) lines << "held";
    for (const auto& [field, name] : {std::pair{PadField::Symbol, u"Symbol"_s},
                                      {PadField::Price, u"Price"_s},
                                      {PadField::Quantity, u"Quantity"_s},
                                      {PadField::OrderType, u"Type"_s}}) {
      if (pad_->fields().isLocked(field)) lines << "locked: " + name;
      if (pad_->fields().focused() == field) lines << "focus: " + name;
    }
    return lines;
  }

  QString seen() {
    QStringList lines = market.run([](PracticeMarket& m) {
      QStringList sent;
      for (const TrafficLog::Entry& entry : m.traffic.entries())
        if (entry.kind == TrafficLog::Entry::Received) sent << "sent: " + entry.text;
      return sent;
    });
    if (pad_) lines << seenInPad();
    if (const QWidget* dialog = platform::frontDialog()) {
      QStringList words = confirmedLines(*dialog);
      for (const QLabel* label : dialog->findChildren<QLabel*>()) words << label->text();
      lines << ("dialog: " + dialog->windowTitle() + ' ' + words.join(u' ')).simplified();
      if (dialog->focusWidget()) lines << "types into: " + dialog->focusWidget()->accessibleName();
    }
    if (const platform::MdiFrame* active = frame().desktop().activeFrame()) lines << "in front: " + active->title();
    if (!frame().IsLayoutUnlocked()) lines << "layout locked";
    if (theApp().GetZone() != zone) lines << "other zone";
    lines << "tab: " + QString::number(book->findChild<CEnTabCtrl*>()->currentIndex())
          << "listed: " + QString::fromStdString(shown());
    QString text = lines.join(u'\n');
    for (const auto& [number, name] : names_) text.replace(number, name);
    return text;
  }

  void tidyUp() {
    EXPECT_TRUE(Script::waits([] {
      if (auto* dialog = qobject_cast<QDialog*>(platform::frontDialog())) dialog->reject();
      return QThread::currentThread()->loopLevel() == 1;
    }));
    pad_ = nullptr;
    for (platform::MdiFrame* window : frame().desktop().frames())
      if (window != book->GetParentFrame()) window->postClose();
    EXPECT_TRUE(Script::waits([] { return frame().desktop().frames().size() == 1; }));
    for (const auto& [number, name] : std::exchange(names_, {}))
      atMarket(number, [](OrderDesk& desk, Order& order) {
        if (order.isWorking()) desk.cancel(order);
      });
  }

  COrderTicketView* pad_ = nullptr;
  std::map<QString, QString> names_;  // of orders, by their numbers
};

class HotkeyWordsJourney : public HotkeyJourney, public testing::WithParamInterface<bool> {
 protected:
  HotkeyWordsJourney() : HotkeyJourney(GetParam() ? Zone::Global : Zone::HongKong) {}
};

class PriceWordsJourney : public HotkeyJourney, public testing::WithParamInterface<int> {
 protected:
  PriceWordsJourney() : HotkeyJourney(Zone::HongKong) {}
};

}  // namespace

TEST_P(HotkeyWordsJourney, OfWindows) {
  forEachOffered([&](const UserRights& rights) { return windowRows(zone, rights); },
                 [&](const HotkeyRow& row) {
                   if (row.word == u"NEXTORDERWINDOW")
                     open(zone.pick(WindowKind::OrderSimpleInputHKGBuy, WindowKind::OrderSimpleInputGlobalBuy));
                   open(WindowKind::ClockView);
                   const QString named = "in front: " + QRegularExpression::escape(program->text(row.caption));
                   expectOfKey(kWindowKeyEffects.value(row.word, named));
                 });
}

TEST_P(HotkeyWordsJourney, OfPads) {
  using K = WindowKind;
  const K pads[] = {zone.pick(K::OrderInputHKG, K::OrderInputGlobal),
                    zone.pick(K::OrderSimpleInputHKGBuy, K::OrderSimpleInputGlobalBuy),
                    zone.pick(K::OrderSimpleInputHKGSell, K::OrderSimpleInputGlobalSell)};
  forEachOffered([&](const UserRights&) { return orderEntryRows(zone); },
                 [&](const HotkeyRow& row) {
                   const PadKeyCase c = kPadKeyCases.value(row.word);
                   const PadControls pad = openFilledPad(pads[int(c.pad)]);
                   if (row.word == u"EL") pad.choose(u"SL"_s);
                   pad.view.editorOf(c.focus)->setFocus();
                   expectOfKey(QLatin1String(c.effect));
                 });
}

TEST_P(HotkeyWordsJourney, OfOrderBooks) {
  setSetting("HV_OPT_CONFIRM_FLAG", "NNN");
  setSetting("HV_OPT_ALLOW_INC_QTY", "Y");
  forEachOffered([&](const UserRights& rights) { return orderBookRows(zone, rights); },
                 [&](const HotkeyRow& row) {
                   renewBook();
                   placeAs(u"FIRST"_s, 'B', zone.pick(40, 210));
                   const QString chosen = placeAs(u"CHOSEN"_s, 'S', zone.pick(42, 220));
                   const QString held = placeAs(u"HELD"_s, 'B', zone.pick(40, 210), true);
                   placeAs(u"LAST"_s, 'B', zone.pick(40, 210));
                   if (row.word == u"NOTED") {
                     atMarket(chosen, [](OrderDesk& desk, Order& order) { desk.reject(order, "1", u"No"_s); });
                     clickTab("Alert");
                     ASSERT_TRUE(lists({chosen}));
                   }
                   select({row.word == u"RELEASE" ? held : chosen});
                   // Nobody means one that they can't have seen yet, and they may still mean one that has just ended.
                   if (row.word == u"CANCELLASTORDER" || row.word == u"CANCELFIRSTORDER") pass(1100ms);
                   expectOfKey(kBookKeyEffects.value(row.word));
                 });
}

// What the key must do is read from its caption, as the user reads it: "2nd Ask + Send", "Best Bid - 8 & Send".
TEST_P(PriceWordsJourney, OfCompactPads) {
  const auto page = PriceKeyPage(GetParam());
  const auto effectOf = [&](const QString& caption) {
    if (caption.contains(u"Max")) return "Quantity: " + kMaxKeyQuantities.value(caption, u"?"_s) + '$';
    const bool isBid = caption.contains(u"Bid");
    const int depth = caption[0].isDigit() ? caption[0].digitValue() - 1 : 0;
    const int ticks = QRegularExpression(u"[+-] \\d+"_s).match(caption).captured().remove(u' ').toInt();
    const double price = isBid ? 41.25 + (ticks - depth) * 0.05 : 41.30 + (ticks + depth) * 0.05;
    return u"Price: %1\nQuantity: %2\nType: %3.*\nside: %4%5"_s.arg(price)
        .arg(page == PriceKeyPage::SellHolding ? 12500 : 2000)
        .arg(caption.contains(u"SL") ? "S" : "E", page == PriceKeyPage::Buy ? "Buy" : "Sell",
             caption.contains(u"Send") ? "(\n.*)*dialog: " : "");
  };
  forEachOffered([&](const UserRights& rights) { return priceWordRows(page, rights); },
                 [&](const HotkeyRow& row) {
                   openFilledPad(WindowKind::OrderInputS2).price().SetValue(39);
                   expectOfKey(effectOf(program->text(row.caption)));
                 });
}

INSTANTIATE_TEST_SUITE_P(InZone, HotkeyWordsJourney, testing::Bool(),
                         [](const auto& isGlobal) { return isGlobal.param ? "Global" : "HongKong"; });
INSTANTIATE_TEST_SUITE_P(OnPage, PriceWordsJourney, testing::Range(0, 3));
