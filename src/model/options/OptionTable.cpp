#include "model/options/OptionTable.h"

#include <QStringList>

#include "core/Numbers.h"
#include "model/records/RecordText.h"

namespace {

template <bool OptionValues::*flag>
constexpr OptionRow yesNo(const char* setting) {
  return {setting, [](const QString& value, OptionValues& values) { values.*flag = value == u"Y"; },
          [](const OptionValues& values) { return flagText({values.*flag}); }};
}

template <QString OptionValues::*text>
constexpr OptionRow word(const char* setting) {
  return {setting, [](const QString& value, OptionValues& values) { values.*text = value; },
          [](const OptionValues& values) { return values.*text; }};
}

// "1,IDR_WAV_FEX2" or "2,/home/ann/ding.wav"
void readSound(const QString& value, SoundChoice& sound, QString SoundChoice::*builtIn) {
  const qsizetype comma = value.indexOf(u',');  // further ones belong to the path
  if (comma < 0) return;
  if (const int kind = leadingInt(value.left(comma)); kind <= SoundChoice::File) sound.kind = kind;
  sound.*(sound.kind == SoundChoice::BuiltIn ? builtIn : &SoundChoice::file) = value.mid(comma + 1);
}

template <SoundChoice OptionValues::*sound>
constexpr OptionRow soundFile(const char* setting) {
  return {setting,
          [](const QString& value, OptionValues& values) { readSound(value, values.*sound, &SoundChoice::file); },
          [](const OptionValues& values) {
            return QStringLiteral("%1,%2").arg((values.*sound).kind).arg((values.*sound).file);
          }};
}

constexpr OptionRow fillSound = {
    "HV_OPT_FEX_SOUND",
    [](const QString& value, OptionValues& values) { readSound(value, values.fillSound, &SoundChoice::builtIn); },
    [](const OptionValues& values) {
      const SoundChoice& sound = values.fillSound;
      if (sound.kind == SoundChoice::BuiltIn) return QStringLiteral("1,") + sound.builtIn;
      return sound.kind == SoundChoice::File ? QStringLiteral("2,") + sound.file : QString();
    }};

constexpr OptionRow confirmations = {
    "HV_OPT_CONFIRM_FLAG",
    [](const QString& value, OptionValues& values) {
      values.confirmPlace = flagAt(value, 0);
      values.confirmCancel = flagAt(value, 1);
      values.confirmRelease = flagAt(value, 2);
    },
    [](const OptionValues& values) {
      return flagText({values.confirmPlace, values.confirmCancel, values.confirmRelease});
    }};

constexpr OptionRow statusFlags = {"HV_OPT_STATUSFLAG",
                                   [](const QString& value, OptionValues& values) {
                                     values.importantNotices = flagAt(value, 0);
                                     values.openAlertReport = flagAt(value, 1);
                                   },
                                   BuildStatusFlagText};

constexpr OptionRow miniQuoteAddress = {
    "HV_OPT_MINIQUOTE_ADDRESS",
    [](const QString& value, OptionValues& values) {
      if (!value.contains(u':')) return;
      values.miniQuoteHost = value.section(u':', 0, 0);
      values.miniQuotePort = value.section(u':', 1, 1);
    },
    [](const OptionValues& values) { return values.miniQuoteHost + u':' + values.miniQuotePort; }};

constexpr OptionRow inactiveTimeout = {
    "HV_OPT_INACTIVE_TIMEOUT",
    [](const QString& value, OptionValues& values) { values.inactiveTimeout = leadingInt(value); },
    [](const OptionValues& values) { return QString::number(values.inactiveTimeout); }};

using V = OptionValues;
constexpr OptionRow rows[] = {
    confirmations,
    statusFlags,
    fillSound,
    soundFile<&V::queuedSound>("HV_OPT_QUEUE_SOUND"),
    soundFile<&V::alertSound>("HV_OPT_ALERT_SOUND"),
    soundFile<&V::priceAlertSound>("HV_OPT_PX_ALERT_SOUND"),
    miniQuoteAddress,
    word<&V::focus>("HV_OPT_FOCUS"),
    word<&V::priceSelect>("HV_OPT_PRICESELECT"),
    yesNo<&V::unlockQtySellHold>("HV_OPT_UNLOCKQTY_SELLHOLD"),
    yesNo<&V::openSellInputSellHold>("HV_OPT_OPENSELLINPUT_SELLHOLD"),
    yesNo<&V::allowIncQty>("HV_OPT_ALLOW_INC_QTY"),
    yesNo<&V::popAlertOrder>("HV_OPT_POP_ALERT_ORDER"),
    word<&V::focusMaxBuySell>("HV_OPT_FOCUS_MAXBUYSELL"),
    yesNo<&V::unlockQtyMaxBuySell>("HV_OPT_UNLOCKQTY_MAXBUYSELL"),
    yesNo<&V::noAutoSortOrderBook>("HV_OPT_NO_AUTO_SORT_ORDERBOOK"),
    yesNo<&V::combineLargeOrder>("HV_OPT_COMBINE_LAREGE_ORDER"),
    yesNo<&V::keepQtyChangeSymbol>("HV_OPT_KEEP_QTY_CHANGE_SYMBOL"),
    yesNo<&V::noMouseScrollPriceQty>("HV_OPT_NO_MOUSE_SCROLL_PRICE_QTY"),
    yesNo<&V::noHotPickReceive>("HV_OPT_NO_HOT_PICK_RECEIVE"),
    yesNo<&V::aaStockBigQuoteOutside>("HV_OPT_AASTOCK_BIG_QUOTE_OUTSIDE"),
    yesNo<&V::megaDisableOrderFillPrice>("HV_OPT_MEGA_DISABLE_ORDER_FILL_PRICE"),
    yesNo<&V::noAdsPop>("HV_OPT_NO_ADS_POP"),
    yesNo<&V::noRealtimeQuotePop>("HV_OPT_NO_REALTIME_QUOTE_POP"),
    yesNo<&V::noRemindExtraCredit>("HV_OPT_NO_REMIND_EXTRA_CREDIT"),
    yesNo<&V::dblClickDblOrder>("HV_OPT_DBLCLICK_DBLORDER"),
    yesNo<&V::autoCorrectLotSize>("HV_OPT_AUTO_CORRECT_LOT_SIZE"),
    yesNo<&V::ordBookNewOrderHighlight>("HV_OPT_ORD_BOOK_NEW_ORDER_HIGHLIGHT"),
    yesNo<&V::ordBookHideFillSummary>("HV_OPT_ORD_BOOK_HIDE_FILL_SUMMARY"),
    inactiveTimeout,
    word<&V::calendarSkipHk>("HV_ZONEA_CALENDAR_SKIP_NOTIFY"),
    word<&V::calendarSkipGlobal>("HV_ZONEB_CALENDAR_SKIP_NOTIFY"),
};

}  // namespace

std::span<const OptionRow> optionTable() { return rows; }

QString BuildStatusFlagText(const OptionValues& values) {
  return flagText({values.importantNotices, values.openAlertReport});
}
