#include "shell/update/UpdateTexts.h"

#include "model/ModelHost.h"
#include "resources/Text.h"
#include "shell/dialogs/MessageText.h"
#include "shell/update/UpdateInfoRecord.h"

namespace {
const QString& product() { return textOf(Text::ProductName); }
}  // namespace

QString updateTitle() { return product() + u' ' + textOf(Text::NewSoftwareVersionNoticeTitle); }

QString updateText(int textId, const UpdateInfoRecord& version) {
  return fillIn(textOf(textId), {product(), version.version}).replace(u'\r', u'\n');
}
