#pragma once

#include <string>

#include "rules/bubbles/MovingVuvavedBubble.h"

namespace game {

// One of the seven cells of the big bubble that holds a character or a chest. Only the centre is seen, counts
// and flies to the HUD, which ends the level.
class NpcBubble : public MovingVuvavedBubble,
                  public shooter::IHandleZOrderOnBoard,
                  public shooter::IHoldTurnWhileFalling {
 public:
  bool isCenter = false;

  static bool IsCenter(const shooter::IBubble* bubble);

  // With whom the level's mission rewards; anything but a character comes as a chest.
  void Init(const std::string& npcId);

  bool IsPoppable() const override { return false; }
  // All seven go together.
  void Pop() override;
  void HandleZOrderingOnBoard() override;
  void OnSpawn() override;
  shooter::SaveData GetSaveData() const override;
  void Load(const shooter::SaveData& saveData) override;
  void KeyAndPropertyNameMapping(shooter::BubbleProperties& p) override;

 protected:
  engine::Routine DropSequenceRoutine() override;

 private:
  NpcBubble* FindCenter();
  engine::Routine FlyTo(engine::Ref<engine::GameObject> icon);
};

}  // namespace game
