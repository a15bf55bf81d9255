// The fields of a price alert: for a new one, or to read one that the server has.
#pragma once

#include <QWidget>

#include <optional>

#include "model/InstrumentKey.h"
#include "platform/windows/KeyTaker.h"
#include "quotes/alerts/PriceAlert.h"

class CSymbol;
class CSymbolEdit;
class DateEdit;
class FormTexts;
class QComboBox;
class QLabel;
class QLineEdit;
class StepField;
class TickLine;

class AlertForm : public QWidget, public platform::KeyTaker {
  Q_OBJECT

 public:
  AlertForm(Zone zone, FormTexts& texts);

  // `viewOnly` also disables the fields.
  void ClearForm(bool viewOnly);
  void ShowAlert(const PriceAlert& alert);
  // Begins a new alert: at this price or, without one, for a change against the closing price.
  void preset(const InstrumentKey& instrument, std::optional<double> price);
  bool takesNewAlert() const { return isEntry_; }
  void focusSymbol();

  // The server's answers to `needs`.
  void onInstrumentAnswer(const InstrumentKey& asked);
  void onMarketPrice(const InstrumentKey& instrument, double nominal);

  // Empty when something is missing: the user has been told, and the field has the focus.
  std::optional<NewAlert> checkedAlert();

  bool takeKey(const QKeyEvent& key) override;
  bool leavesToField(const QKeyEvent& key) const override;

 signals:
  void needs(const QString& request);
  void begun();  // the user has chosen an exchange, which begins a new alert

 private:
  void arrange(FormTexts& texts);
  void fillExchanges();
  void fillSessions(const QString& exchange);
  void chooseExchange(const QString& exchange);
  void enableFields();
  void showName();
  bool isAtPriceChosen() const;
  InstrumentKey typedInstrument() const;

  void OnExchangeChanged();
  void OnTypeChanged();
  void OnSymbolKillFocus();
  void ApplySymbol(const CSymbol& symbol);

  const Zone zone_;
  const CSymbol* symbol_ = nullptr;
  bool isEntry_ = true;
  InstrumentKey lookedUp_;    // the last code that was looked up
  bool isUnknown_ = false;    // the server has no such instrument
  bool awaitsPrice_ = false;  // the market's price is to be filled in, unless the user types one first
  bool lastByEmail_ = false, lastByApp_ = false;

  QComboBox* const exchange_;
  CSymbolEdit* const code_;
  QLabel* const name_;
  QComboBox* const type_;
  QComboBox* const condition_;
  StepField* const price_;
  StepField* const change_;
  QComboBox* const session_;
  DateEdit* const lastDay_;
  QLabel* const status_;
  QLabel* const triggered_;
  QLabel* const acknowledged_;
  QLineEdit* const comment_;
  TickLine* const byEmail_;
  TickLine* const byApp_;
  int statusText_ = 0;
};
