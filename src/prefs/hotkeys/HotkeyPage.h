// One tab of a hotkey dialog: for each action its caption, the field that takes a key, "Clear" and "Undo".
#pragma once

#include <QWidget>

#include <deque>

#include "prefs/hotkeys/HotkeyRows.h"
#include "shell/views/FormTexts.h"

class CKeystrokeEdit;
class HotkeySheet;
class QGridLayout;

class HotkeyPage : public QWidget {
 public:
  // Adds itself to the sheet as the next tab.
  HotkeyPage(HotkeySheet& sheet, int titleId, HotkeyRows rows);

  // Shows the action's key in its field, if that is on this page.
  void showKey(const QString& word);
  // Marks the fields that show this key, and no others. Returns one of them that can be changed, or null.
  CKeystrokeEdit* markKey(const QString& key);

 private:
  struct Field {
    QString word;
    CKeystrokeEdit* edit;
  };

  void layOut(HotkeyRows rows);
  void addRow(QGridLayout& grid, const HotkeyRow& row, int line);

  void OnKeystrokeChanged(Field& field);
  void ClearKeystroke(Field& field);
  void RestoreKeystroke(Field& field);

  HotkeySheet& sheet_;
  FormTexts texts_;
  std::deque<Field> fields_;
};
