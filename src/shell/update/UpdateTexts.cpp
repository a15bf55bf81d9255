#include "shell/update/UpdateTexts.h"

#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/MessageText.h"
#include "shell/update/UpdateInfoRecord.h"

namespace {
const QString& product() { return theApp().GetText(Text::ProductName); }
}  // namespace

QString updateTitle() { return product() + u' ' + theApp().GetText(Text::NewSoftwareVersionNoticeTitle); }

QString updateText(int textId, const UpdateInfoRecord& version) {
  return fillIn(theApp().GetText(textId), {product(), version.version}).replace(u'\r', u'\n');
}
