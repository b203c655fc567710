#pragma once

#include "BubbleShooterFramework/data/LillyPadOrientation.h"
#include "rules/bubbles/BubbleSpawner.h"
#include "tools/editor/paint/BubblePaintable.h"

namespace game {

// Paints a kind that sits on a coloured bubble, in place of whatever sat there.
class OverlayPaintable : public BubblePaintable {
 public:
  void OnClick(LevelEditor& levelEditor, shooter::VectorHex gridPosition) override;

 protected:
  static constexpr int kOverlayLayer = 1;

  virtual bool GoesOn(const shooter::ColoredBubble&) const { return true; }
  // On a cell that it goes on.
  virtual void Paint(LevelEditor& levelEditor, shooter::VectorHex gridPosition);
  void SetCell(shooter::IBoard& board, shooter::VectorHex gridPosition, shooter::IBubble& bubble) override;

  // Null if the tool's template is of another class.
  template <class Kind>
  Kind* PlaceNew(LevelEditor& levelEditor, shooter::VectorHex gridPosition);
  // The same, but one that is there stays.
  template <class Kind>
  Kind* KeepOrPlace(LevelEditor& levelEditor, shooter::VectorHex gridPosition);
};

class FogBubblePaintable : public OverlayPaintable {};

class VuvavedMagicMirrorPaintable : public OverlayPaintable {};

// Only on a plain bubble.
class CoverBubblePaintable : public OverlayPaintable {
 protected:
  bool GoesOn(const shooter::ColoredBubble& bubble) const override;
};

class FreezeBallPaintable : public OverlayPaintable {
 protected:
  void Paint(LevelEditor& levelEditor, shooter::VectorHex gridPosition) override;
};

class ButterflyBubblePaintable : public OverlayPaintable {
 public:
  shooter::BubbleColorMask color = shooter::BubbleColorMask::colorless;
  void Fields(engine::Fields& f) override;

 protected:
  void Paint(LevelEditor& levelEditor, shooter::VectorHex gridPosition) override;
};

class DragonflyBubblePaintable : public OverlayPaintable {
 public:
  shooter::BubbleColorMask color = shooter::BubbleColorMask::colorless;
  void Fields(engine::Fields& f) override;

 protected:
  void Paint(LevelEditor& levelEditor, shooter::VectorHex gridPosition) override;
};

// Only on a random bubble.
class BubbleSpawnerPaintable : public OverlayPaintable {
 public:
  BubbleSpawner::SpawnDirection m_spawnDirection = BubbleSpawner::SpawnDirection::Left;
  void Fields(engine::Fields& f) override;

 protected:
  bool GoesOn(const shooter::ColoredBubble& bubble) const override;
  void Paint(LevelEditor& levelEditor, shooter::VectorHex gridPosition) override;
};

// An amount below zero drains the meter.
class SuperFillBubblePaintable : public OverlayPaintable {
 public:
  int m_fillAmount = 0;
  void Fields(engine::Fields& f) override;

 protected:
  void Paint(LevelEditor& levelEditor, shooter::VectorHex gridPosition) override;
};

class GhostBubblePaintable : public OverlayPaintable {
 public:
  bool m_startInvisible = false;

  void OnClick(LevelEditor& levelEditor, shooter::VectorHex gridPosition) override;
  void Fields(engine::Fields& f) override;
};

// Lays a pad under the clicked cell and its neighbour, where both are empty or hold only a plain bubble.
class LillypadBubblePaintable : public BubblePaintable {
 public:
  LillyPadOrientation m_orientation = LillyPadOrientation::upRight;
  shooter::BubbleType m_lillyPadDummyBubbleType = shooter::BubbleType::LillyPadBubbleDummy;

  void OnClick(LevelEditor& levelEditor, shooter::VectorHex gridPosition) override;
  void Fields(engine::Fields& f) override;
};

}  // namespace game
