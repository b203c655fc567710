#pragma once

#include "tools/editor/paint/BubblePaintable.h"

namespace game {

// The tools of kinds that take a whole cell, whatever it holds. Painted over its own kind, a tool gives that
// its settings.

// Its button shows the item.
class ItemBubblePaintable : public BubblePaintable {
 public:
  std::string itemId;

  std::string IconKey() const override { return itemId; }
  void OnClick(LevelEditor& levelEditor, shooter::VectorHex gridPosition) override;
  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
};

class MagicCauldronBubblePaintable : public BubblePaintable {
 public:
  int m_cauldronRadius = 1;
  bool m_isActive = false;

  void OnClick(LevelEditor& levelEditor, shooter::VectorHex gridPosition) override;
  void Fields(engine::Fields& f) override;
};

class PrimeExplodeBubblePaintable : public BubblePaintable {
 public:
  bool primed = false;

  void OnClick(LevelEditor& levelEditor, shooter::VectorHex gridPosition) override;
  void Fields(engine::Fields& f) override;
};

class ThreeWayBlastBubblePaintable : public BubblePaintable {
 public:
  int m_blastIndex = 0;
  int m_rotationDirection = 0;

  void OnClick(LevelEditor& levelEditor, shooter::VectorHex gridPosition) override;
  void Fields(engine::Fields& f) override;
};

// The pod stands on layer 1, as if it were open, but is saved with its own layer.
class VuvavedDuplicatorBubblePaintable : public BubblePaintable {
 protected:
  void SetCell(shooter::IBoard& board, shooter::VectorHex gridPosition, shooter::IBubble& bubble) override;
};

}  // namespace game
