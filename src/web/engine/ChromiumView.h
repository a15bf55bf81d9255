// The web engine's side of the plug-in.
#pragma once

#include <QObject>

#include "web/WebEngineId.h"

class ChromiumPlugin : public QObject, public WebEnginePlugin {
  Q_OBJECT
  Q_PLUGIN_METADATA(IID WebEnginePlugin_iid)
  Q_INTERFACES(WebEnginePlugin)

 public:
  ChromiumPlugin();
  std::unique_ptr<WebEngineView> createView(WebEngineEvents& events) override;
};
