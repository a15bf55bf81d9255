// The tabs of a hotkey dialog, and the bindings that their pages share.
#pragma once

#include <QWidget>

#include "prefs/hotkeys/HotkeyBindings.h"

class CEnTabCtrl;
class HotkeyPage;
class QStackedWidget;

class HotkeySheet : public QWidget {
  Q_OBJECT

 public:
  const UserRights& rights() const { return rights_; }
  const HotkeyBindings& bindings() const { return bindings_; }
  bool refusesTakenKeys() const { return takenKeys_ == TakenKeys::RefusedAtOnce; }

  enum class At { Key, Undo, Apply };
  // Whether the action may have this key: no other one holds it, or the user agrees to take it from there.
  bool freeKey(const QString& key, const QString& word, At moment);

  // For its pages
  void addPage(HotkeyPage& page, int titleId, const HotkeyRows& rows);
  void bind(const QString& word, const QString& key);

  // Marks the fields that hold this key until only one of them does, and focuses one of them.
  void showDuplicate(const QString& key);

 signals:
  void pageChanged(int page);

 protected:
  enum class TakenKeys { RefusedAtOnce, RefusedAtApply };
  // `stored`: the settings of the pages, in their order.
  HotkeySheet(QStringList stored, TakenKeys takenKeys);

 private:
  const UserRights rights_ = UserRights::read();
  const QStringList stored_;
  const TakenKeys takenKeys_;
  HotkeyBindings bindings_;
  QString marked_;
  CEnTabCtrl* tabs_;
  QStackedWidget* stack_;
  std::vector<HotkeyPage*> pages_;

  struct Place {
    int page, caption;
    bool isOpen;
  };
  QString nameOf(const QString& word) const;
  QHash<QString, Place> places_;
};
