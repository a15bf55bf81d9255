#include "controls/button/ImageButtons.h"

#include "resources/icons/ResourceIcons.h"

bool ImageButton::LoadPngImage(int id) {
  const QIcon picture = resourceIcon(id);
  if (picture.isNull()) return false;
  setIcon(picture);
  return true;
}
