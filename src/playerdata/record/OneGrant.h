#pragma once

#include <string>
#include <vector>

#include "playerdata/record/DeviceCopy.h"

namespace game {

// What the record is given while this exists is given once, though another of the player's devices, or an
// older save of this one, has been given the same before the two could meet: the merge then takes the second
// back.
//
//   const OneGrant once(record, "Quest:" + questId);
//
// The id says what it is for, in the same words on each device. An empty one changes nothing, nor does one
// that the record knows already: whoever grants it again means it.
//
// Who is told of the goods may save. That waits for the next frame, or a kill would leave them without the
// mark and without what the caller notes.
class OneGrant {
 public:
  OneGrant(VuvavedPlayerData& record, std::string id);
  ~OneGrant();
  OneGrant(const OneGrant&) = delete;

  // Asked before each save.
  static bool PutsOffSave();
  static bool HasPutOffSave();

 private:
  VuvavedPlayerData& record_;
  const std::string id_;
  const SyncPoint before_;
};

// Of the marks that grants leave in the record.
void KeepNewestMarks(std::vector<std::string>& marks);

}  // namespace game
