/*
 * Keeps a device's name for its bookings, its weekly points and the topics' fingerprints from the
 * last sync, which count just for the server they were noted with.
 */
#include "playerdata/record/DeviceNotes.h"

#include <algorithm>

#include "engine/data/Random.h"
#include "engine/device/Settings.h"
#include "playerdata/saving/SaveSeal.h"

namespace game {

void DeviceNotes::TakeNewName() {
  id = engine::NewGuidDigits().substr(0, 12);
  // The seal is made for the new id, so the id has to be set first.
  seal = SaveSeal::Renew(id);
}

void DeviceNotes::NoteSync(Fingerprints synced) {
  topics = std::move(synced);
  server = engine::Settings::Get("SERVER_HOST");
}

const std::string* DeviceNotes::AtLastSync(const std::string& topic) const {
  return server == engine::Settings::Get("SERVER_HOST") ? topics.Find(topic) : nullptr;
}

void DeviceNotes::ForgetSyncs() {
  topics.clear();
  hasMetCloud = false;
}

void DeviceNotes::BringAlong(const DeviceNotes& joined) {
  // Where both have a receipt, this device's own entry stays.
  for (const WonPoints& won : joined.weeklyPoints)
    if (std::ranges::find(weeklyPoints, won.receipt, &WonPoints::receipt) == weeklyPoints.end())
      weeklyPoints.push_back(won);
}

}  // namespace game
