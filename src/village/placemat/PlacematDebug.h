#pragma once

#include <string>
#include <vector>

#include "engine/base/PerRun.h"
#include "engine/canvas/OnCanvas.h"
#include "engine/objects/Component.h"
#include "foundation/collections/int2.h"

namespace game {

class PlacematNpcView;
class PlacematViewModel;

// Outlines the tiles that are taken. It removes itself when it is made, unless a developer has switched it
// on.
class GridDebugDisplay : public engine::Component, public engine::OnCanvas {
 public:
  static constexpr float REFRESH_TIME = 1;
  static inline engine::PerRun<bool> IsVisible;

  void UpdateGrid();
  void DrawOnCanvas(const engine::CanvasPaint& paint) override;
  void Fields(engine::Fields& f) override;

  engine::Ref<PlacematViewModel> m_grid;
  std::vector<int2> vacantTiles, blockedTiles;

 protected:
  void OnCreate() override;
  void OnUpdate() override;

 private:
  float elapsed_ = 0;
};

// Mirrors the state of the item whose view it stands on, or below, in fields that a tool can read.
class PlacematNpcViewModelDebug : public engine::Component {
 public:
  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  void OnUpdate() override;

 private:
  engine::Ref<PlacematNpcView> view_;
  std::string m_npcTypeId, m_uniqueNpcId;
  engine::Vec2 m_direction, m_placematPosition;
  float m_earliestWalkTime = 0, m_timeTime = 0;
  bool m_pickUpAndStorageAllowed = false, m_blockedFromDropped = false, m_npcFinishedStorageAnimation = false;
  bool m_isWalking = false, m_shouldWave = false, m_isPickedUp = false, m_triggerDestroy = false;
};

}  // namespace game
