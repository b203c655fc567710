#pragma once

#include "level/attempt/LevelPart.h"

namespace game {

// What the player has brought or bought for the attempt since his last shot: a booster in the sling, a full
// meter, more shots. Until the next shot it stays his, however the attempt ends.
class UnplayedGoods : public LevelPart {
 public:
  // For who breaks the attempt off; answers whether there was anything.
  bool RefundBoosters();

 protected:
  void OnCreate() override;

 private:
  void HandleWayOut();
  void PutInto(VuvavedPlayerData& record) { AddTo(record); }
  bool AddTo(VuvavedPlayerData& record) const;
};

}  // namespace game
