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
  // Whether the action may have this key: nobody else holds it, or the user gives it up there.
  bool freeKey(const QString& key, const QString& word, At moment);

  // For its pages
  void addPage(HotkeyPage& page, int titleId, const HotkeyRows& rows);
  void bind(const QString& word, const QString& key);

  // Marks the fields that hold this key until it is bound once only, and leads the user to one of them.
  void showDuplicate(const QString& key);

 signals:
  void pageChanged(int page);

 protected:
  enum class TakenKeys { RefusedAtOnce, RefusedAtApply };
  // `stored` has the setting of each page to come.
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
