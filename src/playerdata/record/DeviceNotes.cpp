#include "playerdata/record/DeviceNotes.h"

#include <algorithm>

#include "engine/data/Random.h"
#include "playerdata/saving/SaveSeal.h"

namespace game {

void DeviceNotes::TakeNewName() {
  id = engine::NewGuidDigits().substr(0, 12);
  seal = SaveSeal::Renew(id);
}

void DeviceNotes::BringAlong(const DeviceNotes& joined) {
  for (const WonPoints& won : joined.weeklyPoints)
    if (std::ranges::find(weeklyPoints, won.receipt, &WonPoints::receipt) == weeklyPoints.end())
      weeklyPoints.push_back(won);
}

}  // namespace game
