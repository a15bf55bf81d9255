#include "core/AIOrderSound.h"

#include "core/Folders.h"
#include "resources/Sounds.h"

void PlayAIOrderSound(int kind) {
  if (kind == 0) playSound(GetExeFolder() + QStringLiteral("/AIOrder_EL.wav"));
  if (kind == 1) playSound(GetExeFolder() + QStringLiteral("/AIOrder_SL.wav"));
}
