#include "platform/windows/WordFields.h"

#include <QFileDialog>

namespace platform {
namespace {

constexpr char kTakesWords[] = "takesWords";

}  // namespace

void takeWords(QWidget& field) { field.setProperty(kTakesWords, true); }

bool takesWords(const QWidget& field) {
  return field.property(kTakesWords).toBool() || qobject_cast<const QFileDialog*>(field.window());
}

}  // namespace platform
