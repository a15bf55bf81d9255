// The base of the windows on the desktop: a form in a child frame that sends requests and takes their replies.
//
//   CClockView::CClockView() {
//     texts.title(this, Text::OrderBookTitle);
//     QGridLayout* grid = padGrid(*this);
//     grid->addWidget(texts.caption(new QLabel, Text::Symbol), 0, 0);
//   }
//   void CClockView::OnInitialUpdate() { AttachProcessor(false); }
//
// The catalogue makes a view, gives it its document and its keys, calls OnInitialUpdate, puts it where it stood, and
// then shows it. Forms are laid out in pixels of zoom level S.
#pragma once

#include <QWidget>

#include "platform/Messages.h"
#include "platform/windows/MdiFrame.h"
#include "shell/views/CBaseLayout.h"
#include "shell/views/FormLayout.h"
#include "shell/windows/CHalvexClientDoc.h"

class CChildFrame;
struct ModelChanges;

class CProcessorView : public QWidget, public CBaseLayout, public platform::MessageTarget {
  Q_OBJECT

 public:
  CProcessorView();
  ~CProcessorView() override;

  // Called when the view has its frame and its document, before it is shown.
  virtual void OnInitialUpdate() {}
  // Sizes the view for the zoom level that is now set: called after the first update, and when the user presses S, M or
  // L.
  virtual void ApplyZoom();
  virtual void ShowHelp() {}
  // Asks the user if closing would lose something that they count on. False when the window must stay.
  virtual bool mayClose() { return true; }
  // Says in a sentence what closing would lose, for when the user can't be asked. Empty when it is nothing.
  virtual QString unfinishedWork() const { return {}; }

  const CHalvexClientDoc& GetDocument() const { return document_; }
  void SetDocument(const CHalvexClientDoc& document) { document_ = document; }
  CChildFrame* GetParentFrame() const;  // null before it has one

  // In the caption
  struct CaptionButtons {
    bool zoom = false, help = false;
  };
  CaptionButtons captionButtons;
  std::optional<look::Icon> captionIcon;

  // A closed window receives nothing. One that closes while it handles a reply stays in memory until it has finished.
  void receive(const CApiReplyData& data) override;
  void hear(const ModelChanges& changes);

 protected:
  // Called after each reply or push that has changed the model, before the window gets the answer to its own question.
  // It needs no AttachProcessor, and never counts as the user's doing (platform/UsersTurn.h).
  virtual void OnModelChanged(const ModelChanges&) {}

  // Call this once, from OnInitialUpdate. Replies arrive in any case, pushes only with `subscribe`.
  void AttachProcessor(bool subscribe);

  FormTexts texts;

  // Called for WM_APP_REFRESH. wParam 1 builds the window anew from the stored data; others are the view's own.
  virtual void OnRefresh(qintptr /*wParam*/, qintptr /*lParam*/) {}
  // Shows all texts in the new language. The base does so for those in `texts`.
  virtual void OnLanguageChanged() { texts.apply(); }
  // Called when the zone on screen has changed, after the frame has been shown or hidden.
  virtual void OnZoneSwitch() {}
  virtual void EnableMoveResize(bool /*movable*/) {}

  // An override passes the messages that it does not know to this one.
  qintptr onMessage(platform::Message& message) override;

 private:
  CHalvexClientDoc document_;
};
