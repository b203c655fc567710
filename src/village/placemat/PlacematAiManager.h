#pragma once

#include <optional>
#include <vector>

#include "village/placemat/StrollGround.h"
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

  explicit PlacematAiManager(PlacematViewModel& mat) : mat_(mat), ground_(mat), pastimes_(mat) {}

  // Once a frame. Who may not walk stops.
  void Run(bool canWalk);
  // And stands for a while.
  static void Wave(Npc& npc);

 private:
  struct Way {
    int2 end;
    // On nobody's ground, and not hidden by a house; else one goes on from there at once.
    bool isPlaceToStay;
  };

  void StopAll();
  void WalkAll();
  void SortVillagers();
  void PickNewWalkers();
  void MakeAWish();
  // For all who set off in this frame.
  void LookAround();
  void StartWalkOrWave(Npc& npc);
  std::optional<Way> PickWalkDestination(int2 start);
  // As far on the straight way to the goal as one can stay before something blocks it, or else as it is free.
  // What has landed on the start doesn't block: one walks out of it, also out of the water.
  std::optional<Way> FreeWay(int2 start, int2 goal) const;
  // The decoration that it asked for; null when it has none, or when that is stored again.
  Npc* FindFulfilledRequest(const Npc& npc) const;
  void GoToSee(Npc& npc, const Npc& decoration);
  void SetOff(Npc& npc, int2 destination);
  void ContinueWalking(Npc& npc);
  // Whoever rests where somebody has been called to.
  void SendOthersAway(const Npc& arrived);
  void OfferHarvest();

  // In a friend's village, requests and harvests would act on the visitor's record.
  bool IsOwnVillage() const;

  PlacematViewModel& mat_;
  StrollGround ground_;
  VillagerPastimes pastimes_;
  // Filled anew in each frame; kept for their memory.
  Npcs walking_, idle_, settingOff_, withoutWish_;
  TileSet blocked_;  // By decorations, and by those who are about to arrive.
  const Water* water_ = nullptr;
};

}  // namespace game
