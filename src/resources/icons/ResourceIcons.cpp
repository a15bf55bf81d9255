#include "resources/icons/ResourceIcons.h"

#include <QGuiApplication>
#include <algorithm>

#include "resources/icons/Pictures.h"

namespace {

using look::Icon;

struct Row {
  int id;
  Icon icon;
  QColor colour = look::kInk;
  int size = 16;
};

constexpr Row kRows[] = {
    // windows
    {353, Icon::Queued},
    {357, Icon::New},
    {358, Icon::Quote},
    {379, Icon::Logout},
    {423, Icon::Settings},
    {495, Icon::Cash},
    {533, Icon::Waiting},
    {554, Icon::Bell},
    {555, Icon::Key},
    {556, Icon::Holdings},
    {594, Icon::Allocation},
    {608, Icon::Auto},
    {645, Icon::Quote},
    {646, Icon::Quote},
    // buttons
    {476, Icon::Down},
    {477, Icon::Up},
    {517, Icon::Link},
    {518, Icon::Link},
    {540, Icon::Refresh},
    {541, Icon::Cancel},
    {542, Icon::Detail},
    {543, Icon::Modify},
    {544, Icon::Average},
    {545, Icon::Clear},
    {546, Icon::Hide},
    {547, Icon::Release},
    {549, Icon::Noted},
    {562, Icon::Save},
    {563, Icon::Noted},
    {564, Icon::Add},
    {589, Icon::Fees},
    {636, Icon::Help},
    {699, Icon::Algo},
    {701, Icon::Refresh},
    {711, Icon::Filter},
    {718, Icon::Settings},
    // status of an order, and of a change that waits for its answer
    {385, Icon::Stopped},
    {386, Icon::Cancel},
    {387, Icon::Cancel},
    {388, Icon::Stopped},
    {390, Icon::Queued},
    {391, Icon::Cancel},
    {392, Icon::Modify},
    {393, Icon::Queued},
    {394, Icon::Held},
    {395, Icon::Cancel},
    {396, Icon::Modify},
    {397, Icon::Done},
    {398, Icon::Done},
    {400, Icon::Cancel},
    {401, Icon::Modify},
    {402, Icon::Part},
    {403, Icon::Cancel},
    {404, Icon::Modify},
    {405, Icon::Waiting},
    {406, Icon::Cancel},
    {407, Icon::Modify},
    {408, Icon::New},
    {409, Icon::Cancel},
    {410, Icon::Modify},
    {413, Icon::Credit},
    {414, Icon::Credit},
    {415, Icon::Credit},
    {416, Icon::Credit},
    {417, Icon::Credit},
    {418, Icon::Done},
    {419, Icon::Help},
    {459, Icon::Part},
    {32515, Icon::Warning},
    // price alerts: an instrument, and an alert that waits or has been seen; a triggered one is 554
    {558, Icon::Quote},
    {559, Icon::Waiting},
    {560, Icon::Noted},
    // links, the second of each pair or triple while its icon blinks
    {492, Icon::Connected, look::kUp},
    {493, Icon::Disconnected, look::kError},
    {494, Icon::Connecting},
    {581, Icon::Bell},
    {582, Icon::Bell},
    {583, Icon::Bell, look::kInkOff},
    {600, Icon::Star},
    {601, Icon::Star},
    {602, Icon::Star, look::kInkOff},
    {615, Icon::Shield, look::kUp},
    {616, Icon::Unverified, look::kError},
    {648, Icon::Service},
    {649, Icon::Service},
    {650, Icon::Service, look::kInkOff},
    // trends
    {551, Icon::Up, look::kUp},
    {552, Icon::Down, look::kDown},
    {612, Icon::Up, look::kUp},
    {613, Icon::Falling, look::kDown},
    {614, Icon::Down, look::kLess},
    {626, Icon::Rising, look::kMore},
    // messages
    {627, Icon::Logout, look::kInkSoft, 32},
    {628, Icon::Warning, look::kError, 32},
    {629, Icon::Success, look::kUp, 32},
    {656, Icon::Done, look::kUp},
    {659, Icon::Information, look::kFocus, 32},
    {660, Icon::Failure, look::kError, 32},
    {682, Icon::Key, look::kInkSoft, 128},
    {719, Icon::Information, look::kFocus},
};

const Row* find(int id) {
  const auto row = std::ranges::find(kRows, id, &Row::id);
  return row == std::end(kRows) ? nullptr : row;
}

}  // namespace

QIcon resourceIcon(int id) {
  if (const Row* row = find(id)) return look::icon(row->icon, row->colour);
  if (const Picture* picture = findPicture(id)) return pictureIcon(*picture);
  qWarning("There is no icon or picture %d.", id);
  return {};
}

std::optional<look::Icon> resourceShape(int id) {
  const Row* row = find(id);
  return row ? std::optional(row->icon) : std::nullopt;
}

QSize resourceSize(int id) {
  if (const Row* row = find(id)) return {row->size, row->size};
  const Picture* picture = findPicture(id);
  return picture ? picture->size : QSize();
}

bool LoadPngResource(unsigned id, QPixmap& picture) {
  const QSize size = resourceSize(int(id));
  if (size.isEmpty()) return false;
  picture = resourceIcon(int(id)).pixmap(size, qApp->devicePixelRatio());
  return !picture.isNull();
}
