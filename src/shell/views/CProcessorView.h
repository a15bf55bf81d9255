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

  // With its frame around it and its document known, before it is seen.
  virtual void OnInitialUpdate() {}
  // Sizes for the zoom level that is now set: after the first update, and when the user presses S, M or L.
  virtual void ApplyZoom();
  virtual void ShowHelp() {}
  // Asks the user where something would be lost that they count on. False: the window stays.
  virtual bool mayClose() { return true; }
  // What ends with the window though the user counts on it, in a sentence: for when nobody is there to be asked.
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

  // A closed window hears nothing, and one that closes while it handles what comes stays in memory until it is through.
  void receive(const CApiReplyData& data) override;
  void hear(const ModelChanges& changes);

 protected:
  // Something that the model keeps has changed: once for each reply or push, and before the window gets the answer to
  // what it has asked. It comes without AttachProcessor, and is never the user's doing (platform/UsersTurn.h).
  virtual void OnModelChanged(const ModelChanges&) {}

  // Once, from OnInitialUpdate. Replies arrive in any case; pushes to those who subscribe.
  void AttachProcessor(bool subscribe);

  FormTexts texts;

  // WM_APP_REFRESH. wParam 1 builds the window anew from the stored data; the others are the view's own.
  virtual void OnRefresh(qintptr /*wParam*/, qintptr /*lParam*/) {}
  // Every text is to be read again. Those in `texts` are, by this operation of the base.
  virtual void OnLanguageChanged() { texts.apply(); }
  // After the frame has been shown or hidden.
  virtual void OnZoneSwitch() {}
  virtual void EnableMoveResize(bool /*movable*/) {}

  // A view with messages of its own passes on what it does not know.
  qintptr onMessage(platform::Message& message) override;

 private:
  CHalvexClientDoc document_;
};
