#pragma once

#include <optional>
#include <string>
#include <vector>

#include "village/placemat/TileSet.h"
#include "village/placemat/VillagerPastimes.h"

namespace game {

class IPlacematNpcViewModel;
class PlacematViewModel;
class Water;

// The life of the villagers: they stroll, wave and rest, ask for decorations and go to see them, and offer
// their location's harvest. All that it knows of them stands in their view-models.
class PlacematAiManager {
 public:
  using Npc = IPlacematNpcViewModel;
  using Npcs = std::vector<Npc*>;

  static constexpr int kMostWalkers = 10;

  explicit PlacematAiManager(PlacematViewModel& parent)
      : m_parentPlacematViewModel(parent), pastimes_(parent) {}

  // Once a frame.
  void RunWalkingAiInData(bool walkingEnabled, const Npcs& placematViewModels, float walkSpeed,
                          float minIdleTime, float maxIdleTime);

 private:
  struct Rest {
    float least;
    float most;

    // When one that begins now is over.
    float End() const;
  };

  struct Way {
    int2 end;
    // On nobody's ground, and not hidden by a house; else one goes on from there at once.
    bool isPlaceToStay;
  };

  static void IdleAllNpcs(const Npcs& npcs, float minIdleTime);
  void WalkAllNpcs(const Npcs& npcs, float walkSpeed, Rest rest);
  void SortVillagers(const Npcs& npcs);
  void PickNewWalkers();
  void SelectCandidateForWumpleRequest();
  // For all who set off in this frame.
  void LookAround();
  void StartWalkOrWave(Npc& npc, Rest rest);
  std::optional<Way> PickWalkDestination(int2 start, int2 size);
  // As far on the straight way to the goal as one can stay before something blocks it, or else as it is free.
  // What has landed on the start doesn't block: one walks out of it, also out of the water.
  std::optional<Way> FreeWay(int2 start, int2 goal, int2 size) const;
  void FillWithOtherVuvavedTargetTilePosition();
  // The decoration that it asked for; null when it has none, or when that is stored again.
  Npc* FindFulfilledRequest(const Npc& npc) const;
  void StartInteractingWithDecor(Npc& npc, Npc& decoration);
  void MakeNpcFollowAnotherNpc(Npc& follower, Npc& target, int2 offset);
  void SetOff(Npc& npc, int2 destination, int2 size);
  void ContinueWalking(Npc& npc, float walkSpeed, Rest rest);
  // Whoever rests where somebody has been called to.
  void SendOthersAway(const Npc& arrived);
  static void IdleNpc(Npc& npc);

  void CheckGiveCoinsNpcs(const Npcs& npcs);
  void SelectCandidateForWumpleGiveCoins();

  // Zero, and an error in the log, for one who can't be walked.
  int2 SizeOf(const Npc& npc) const;
  // In a friend's village, requests and harvests would act on the visitor's record.
  bool IsOwnVillage() const;

  PlacematViewModel& m_parentPlacematViewModel;
  // Filled anew in each frame; kept for their memory.
  Npcs m_walkingNpcs;
  Npcs m_availableToWalkNpcs;
  Npcs m_npcsToStartWalking;
  Npcs m_candidateForRequest;
  Npcs m_candidateForGiveCoins;
  TileSet m_blockedPositions;  // By decorations, and by those who are about to arrive.
  int2 evaluatedFor_;          // The size for which the mat knows its visible tiles; zero for none.
  const Water* water_ = nullptr;
  VillagerPastimes pastimes_;
  int extraNpcCoin = 0;  // Those who offer coins, the key villager too.
};

}  // namespace game
