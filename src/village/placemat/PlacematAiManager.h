#pragma once

#include <optional>
#include <vector>

#include "village/placemat/StrollGround.h"
#include "village/placemat/VillagerPastimes.h"

namespace game {

class PlacematNpcViewModel;
class PlacematViewModel;

// The life of the villagers: they stroll, wave and rest, ask for decorations and go to see them, and offer
// their location's harvest. All that it knows of them stands in their view-models.
class PlacematAiManager {
 public:
  using Npc = PlacematNpcViewModel;
  using Npcs = std::vector<Npc*>;

  static constexpr int kMostWalkers = 10;

  explicit PlacematAiManager(PlacematViewModel& mat) : mat_(mat), ground_(mat), pastimes_(mat) {}

  // Once a frame. Who may not walk stops.
  void Run(bool canWalk);
  // And stands for a while.
  static void Wave(Npc& npc);

 private:
  void StopAll();
  void WalkAll();
  void SortVillagers();
  void PickNewWalkers();
  void MakeAWish();
  // As it is in this frame.
  StrollGround& Ground();
  void StartWalkOrWave(Npc& npc);
  // None for one who is hemmed in.
  std::optional<int2> PickWalkDestination(const WaysFrom& ways);
  // The decoration that it asked for; null when it has none, or when that is stored again.
  Npc* FindFulfilledRequest(const Npc& npc) const;
  void GoToSee(Npc& npc, const Npc& decoration);
  void SetOff(Npc& npc, int2 destination, const WaysFrom& ways);
  // Towards its destination.
  static void GoStraightOn(Npc& npc, const WaysFrom& ways);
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
  bool hasLookedAround_ = false;  // In this frame.
};

}  // namespace game
