#pragma once

#include <optional>

#include "playerdata/record/DeviceCopy.h"
#include "playerdata/record/VuvavedPlayerData.h"

// The first sync after an update from a version that kept fewer notes of what the cloud had, or none.
//
// The copy may have been left alone for days while others went on: then what it has is old, and the cloud's
// holds, with what was changed on the copy since the update. Or nobody else has been there, and the cloud is
// yet to hear of what the older version did last.
namespace game::AfterUpdate {

// When a record is loaded, before anything in it changes.
void Note(VuvavedPlayerData& own);

// What the copy and the cloud are taken to have had in common, each null where the own side's holds or nobody
// knows. `met` is what is noted of the last sync.
struct Common {
  Common(const VuvavedPlayerData& own, const VuvavedPlayerData& cloud, const SyncPoint* met);
  Common(const Common&) = delete;
  Common& operator=(const Common&) = delete;

  const DoneCounts* done = nullptr;
  const Places* places = nullptr;
  const SyncPoint* boosters = nullptr;
  const IHeart* lives = nullptr;
  // Of an older version, which kept it elsewhere.
  VuvavedPlayerData::Ledger livesBook;

 private:
  std::optional<Places> places_;
  std::optional<SyncPoint> boosters_;
  std::optional<IHeart> lives_;
};

}  // namespace game::AfterUpdate
