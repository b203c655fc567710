#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>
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

  // Of the innermost that exists and counts; empty for none.
  static std::string CurrentId();
  // Asked before each save.
  static bool PutsOffSave();
  static bool HasPutOffSave();

 private:
  VuvavedPlayerData& record_;
  const std::string id_;
  // With what other grants within this one have given since.
  GrantedGoods before_;
  OneGrant* const around_;
};

// Grants leave their ids in the record as marks, of which it keeps the newest. Ids that are the same up to
// this have one mark together, for what comes many times a day.
inline const std::string kSharedMark = "::";

bool IsMarked(const std::vector<std::string>& marks, const std::string& id);
// For what another device, or a copy of the game, may have been given already: then it isn't given again.
void GrantUnlessMarked(VuvavedPlayerData& record, const std::string& id, const std::function<void()>& grant);
void KeepNewestMarks(std::vector<std::string>& marks);

// For who asks for many ids. The marks must stay as they are meanwhile.
class MarkSet {
 public:
  explicit MarkSet(const std::vector<std::string>& marks);
  bool Has(const std::string& id) const;
  // Also those of which only the shared part has a mark.
  void Keep(std::vector<std::string>& ids) const;

 private:
  std::unordered_set<std::string_view> single_;
  std::unordered_map<std::string_view, std::vector<std::string_view>> shared_;
};

// Where the books take back what that run of the game was given, while another keeps the same.
std::string EntryOfGrant(const std::string& id, const std::string& run);

}  // namespace game
