#pragma once

#include "BubbleShooterFramework/bubbles/BaseBubble.h"
#include "rules/supers/SuperShapes.h"

namespace game {

// What a full super meter gives. None of them matches by colour.
class BaseSuperBubble : public shooter::BaseBubble {
 public:
  // What it takes when it lands in a cell; nothing for one that doesn't land.
  virtual StruckCells CellsStruckFrom(shooter::VectorHex) const { return {}; }

  void OnSpawn() override;
  void Fields(engine::Fields& f) override;

 protected:
  // So that the level's character cheers.
  void AnnounceSuperActivated();
  // All layers of the cell; answers how many of them will pop.
  int SchedulePopAt(shooter::VectorHex position, float delay);
  // The end of going off: it pops itself.
  void Spend();

  float m_effectDelay = 0.2f;

 private:
  Prefab m_artPrefab;
  Prefab m_perBubblePopVFXPrefab;
};

// The bomb among the supers: spins as it flies, and takes two rings around its cell.
class SuperBombBubble : public BaseSuperBubble, public shooter::INotifyWhenShot {
 public:
  static constexpr int ExplosionRange = 2;

  StruckCells CellsStruckFrom(shooter::VectorHex cell) const override {
    return CellsAround(cell, ExplosionRange);
  }
  void NotifyShot() override { shouldRotate_ = true; }
  void Activate() override;
  void OnSpawn() override;
  void Fields(engine::Fields& f) override;

 protected:
  void OnUpdate() override;

 private:
  float m_rotateSpeed = 50;  // Degrees a frame.
  float m_screenshakeIntensity = 0;

  bool shouldRotate_ = false;
};

// Takes a band straight up, row after row.
class NorthSuperBubble : public BaseSuperBubble {
 public:
  static constexpr int SUPER_HEIGHT = 7;

  StruckCells CellsStruckFrom(shooter::VectorHex cell) const override {
    return CellsAbove(cell, SUPER_HEIGHT, true);
  }
  void Activate() override;
  void Fields(engine::Fields& f) override;

 private:
  float m_screenshakePerPop = 0;
  float m_initialScreenshake = 0;
};

// Takes a V that opens upwards, row after row.
class VeeSuperBubble : public BaseSuperBubble {
 public:
  static constexpr int kHeight = 4;

  StruckCells CellsStruckFrom(shooter::VectorHex cell) const override { return CellsOfVee(cell, kHeight); }
  void Activate() override;
  void Fields(engine::Fields& f) override;

 private:
  float m_startScreenshake = 0;
  float m_perPopScreenshake = 0;
};

}  // namespace game
