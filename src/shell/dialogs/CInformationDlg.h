// Tells the result of something that the user has asked for. It has one button, as there is nothing to decide.
#pragma once

#include "shell/dialogs/MessageDialog.h"

class CInformationDlg : public MessageDialog {
  Q_OBJECT

 public:
  CInformationDlg();

  // A note, when the user works in another window.
  static void Tell(int titleId, int textId, look::Icon icon = look::Icon::Success);

  // Shows a note beside the window in use, and beside the `subject` that it speaks of. The user can go on typing and
  // clicking. The note replaces an earlier one with the same `topic`, like an order. Without a topic, its text is that.
  // It stays until the user closes it, asks anew for what it is about, or clears away the refused order that they have
  // seen. An order that has ended by itself closes no note: the user may not have read it yet.
  static void TellAside(int titleId, const QString& text, look::Icon icon = look::Icon::Success,
                        const QString& topic = {}, const QWidget* subject = nullptr);
  // Closes the notes and questions with this topic, which are no longer true.
  static void EndAside(const QString& topic);

  look::Icon icon = look::Icon::Success;

 protected:
  void prepare() override;
};

// Tells why a key or click did nothing: in a note, as the user may type the next order at once. If the key opens a
// dialog for a price or quantity, that is typed next: then a dialog takes it, and no order pad.
void tellNothingWasDone(const QString& text, bool awaitsFigures = false, const QString& topic = {});
