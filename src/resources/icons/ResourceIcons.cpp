#include "resources/icons/ResourceIcons.h"

#include <algorithm>

namespace {

using look::Icon;

struct Row {
  int id;
  Icon icon;
};
constexpr Row kRows[] = {
    {385, Icon::Stopped}, {386, Icon::Cancel}, {387, Icon::Cancel},    {388, Icon::Stopped}, {390, Icon::Queued},
    {391, Icon::Cancel},  {392, Icon::Modify}, {393, Icon::Queued},    {394, Icon::Held},    {395, Icon::Cancel},
    {396, Icon::Modify},  {397, Icon::Done},   {398, Icon::Done},      {400, Icon::Cancel},  {401, Icon::Modify},
    {402, Icon::Part},    {403, Icon::Cancel}, {404, Icon::Modify},    {405, Icon::Waiting}, {406, Icon::Cancel},
    {407, Icon::Modify},  {408, Icon::New},    {409, Icon::Cancel},    {410, Icon::Modify},  {413, Icon::Credit},
    {414, Icon::Credit},  {415, Icon::Credit}, {416, Icon::Credit},    {417, Icon::Credit},  {418, Icon::Done},
    {419, Icon::Help},    {459, Icon::Part},   {32515, Icon::Warning},
};

}  // namespace

std::optional<look::Icon> resourceShape(int id) {
  const auto row = std::ranges::find(kRows, id, &Row::id);
  return row == std::end(kRows) ? std::nullopt : std::optional(row->icon);
}
