// The switches that the program was started with. `halvex -u -qt4 -l`; letters in any case, "/" for "-" where noted.
#pragma once

#include <QStringList>

struct CommandLineSwitches {
  bool m_bReplaceUpdate = false;     // -REP or /REP: an update is taken even when it is not newer
  bool m_bNoPreCreditCheck = false;  // -NOPRECRD or /NOPRECRD: new orders never ask for a credit check first
  bool m_bAllowAlgoModify = false;   // -ALG: orders may be changed while their algorithm runs
  bool m_bFastActionGuard = false;   // -SS: the same action may be repeated sooner, and there is a third order book
  bool m_bSilentPadErrors = false;   // -SS: a refused field is selected, without an alert
  bool m_bOddLotExtended = false;    // -ODD: odd-lot enquiries open with all their fields
  bool m_bLogging = false;           // -L: a log file for each day
  bool m_bOrderUpload = false;       // -UPLOAD: accepted for old shortcuts, and without effect
  int m_nMiniQuoteSlots = 2;         // -QT4: how many mini quotes may be open
  int m_nOrderRetryDelay = 0;        // -PORD500: milliseconds until a pre-closed order is sent again; 0 never

  bool appliesUpdate = false;     // -U: a downloaded version takes this program's place first
  bool forgetsSettings = false;   // "CLEAN" anywhere: logon preferences and servers start anew

  QStringList lasting;  // switches that also apply after a restart: all but -REP, -U and "CLEAN"

  // Without the program's own name.
  static CommandLineSwitches parse(const QStringList& arguments);
};
