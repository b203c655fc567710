#pragma once

#include <optional>
#include <vector>

#include "foundation/collections/int2.h"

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

  explicit PlacematAiManager(PlacematViewModel& mat) : mat_(mat) {}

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
  void StartWalkOrWave(Npc& npc);
  // Straight on towards free ground in view, as far as nothing is in the way; none for one who is hemmed in.
  std::optional<int2> PickWalkDestination(int2 start) const;
  // The decoration that it asked for; null when it has none, or when that is stored again.
  Npc* FindFulfilledRequest(const Npc& npc) const;
  void GoToSee(Npc& npc, const Npc& decoration);
  static void SetOff(Npc& npc, int2 destination);
  void ContinueWalking(Npc& npc);
  void OfferHarvest();

  // In a friend's village, requests and harvests would act on the visitor's record.
  bool IsOwnVillage() const;

  PlacematViewModel& mat_;
  // Filled anew in each frame; kept for their memory.
  Npcs walking_, idle_, settingOff_, withoutWish_;
};

}  // namespace game
