#pragma once

#include <functional>

#include "account/statistics/PlayerLeaderboardEntry.h"
#include "account/teams/ClanData.h"
#include "account/teams/ClanMember.h"

// What the lists of teams and rankings hold for each of their rows.
namespace game {

class ListRecord {
 public:
  int index = 0;
  // Hears of each change of Selected.
  std::function<void(bool)> selectedChanged;

  bool Selected() const { return selected_; }
  void SetSelected(bool selected) {
    if (selected_ == selected) return;
    selected_ = selected;
    if (selectedChanged) selectedChanged(selected);
  }

 private:
  bool selected_ = false;
};

// Selects the record at this place, and no other.
template <class Records>
void SelectOnly(Records& records, int dataIndex) {
  int at = 0;
  for (ListRecord& record : records) record.SetSelected(at++ == dataIndex);
}

// A team that a search has found.
struct ClanInfo : ListRecord {
  ClanData clanData;
};

struct MemberInfo : ListRecord {
  ClanMember member;
  PlayerLeaderboardEntry entry;
};

}  // namespace game
