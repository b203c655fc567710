#pragma once

#include <functional>
#include <optional>
#include <string_view>
#include <vector>

#include "engine/base/Ref.h"
#include "village/placemat/TileSet.h"

namespace engine {
class Animator;
}

namespace game {

class PlacematNpcViewModel;
class PlacematViewModel;

// What villagers do between two walks, so that nobody just stands there: they look about, hum or chat, long
// for what they have asked for, and water, sit or draw water where a decoration invites to it. It only moves
// their art; where they stand, and when they go on, is up to those who let them walk.
class VillagerPastimes {
 public:
  using Npc = PlacematNpcViewModel;
  using Npcs = std::vector<Npc*>;

  explicit VillagerPastimes(const PlacematViewModel& mat) : mat_(mat) {}

  // Once a frame.
  void Run(const Npcs& npcs);
  // From which there is something to do at a decoration, at best in company.
  std::optional<int2> PickPlace(const std::function<bool(int2)>& canReach) const;

 private:
  struct Resting {
    Npc* npc;
    engine::Animator* animator;

    // Creatures only wave.
    bool IsVillager() const;
  };
  struct Busy {
    engine::Ref<engine::Animator> animator;
    engine::Ref<Npc> decoration;
    std::string_view pastime;
  };

  void Begin(const Resting& idler, const Npcs& npcs);
  bool BeginAtDecoration(const Resting& idler, const Npcs& npcs);
  static bool IsStillBusy(const Busy& villager);
  static bool BeginChat(const Resting& idler, const Npcs& npcs);
  // None for one who walks, is held up or is doing something already.
  static std::optional<Resting> FindResting(Npc* npc);
  static void Play(const Resting& idler, std::string_view pastime, float towards);

  const PlacematViewModel& mat_;
  std::vector<Busy> busy_;  // At a decoration.
};

}  // namespace game
