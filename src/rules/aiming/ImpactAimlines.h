#pragma once

#include <memory>
#include <span>
#include <vector>

#include "BubbleShooterFramework/board/IBoard.h"
#include "engine/objects/Component.h"
#include "rules/supers/SuperShapes.h"

namespace shooter {
class BubbleLauncher;
}

namespace game {

// Where a shot would end.
struct Impact {
  shooter::BubbleLauncher& launcher;
  std::span<const engine::Vec2> aimLinePoints;
  engine::Vec2 worldPoint;
  shooter::VectorHex cell;
};

// The preview for one kind of shot: marks the cells that it would take. Its markers are pooled, and last
// until it draws again or is cleared.
class BaseImpactAimline : public engine::Component {
 public:
  using Prefab = std::shared_ptr<engine::Template>;

  void DrawImpactAimline(const Impact& impact);
  void ClearImpactAimline();
  void CreateBubbleOverlayObject(const Prefab& sourcePrefab, shooter::VectorHex boardPosition,
                                 const shooter::IBoard& board);

  void Fields(engine::Fields& f) override;

 protected:
  virtual void DoDrawImpactAimline(const Impact& impact) = 0;

  // Marks a cell of the board as empty or as filled.
  void CheckAndCreateBubbleOverlay(shooter::VectorHex cell, const shooter::IBoard& board);
  // The landing, and each of the cells.
  void MarkArea(const Impact& impact, const StruckCells& cells);

  Prefab m_landingOnBoardArtwork;
  Prefab m_impactEmptyArtwork;
  Prefab m_impactFilledArtwork;

 private:
  std::vector<engine::Ref<engine::GameObject>> activeImpacts_;
};

class SingleBubbleImpactAimline : public BaseImpactAimline {
  void DoDrawImpactAimline(const Impact& impact) override;
};

class RainbowImpactAimline : public BaseImpactAimline {
  void DoDrawImpactAimline(const Impact& impact) override;
};

// The bomb super.
class BrunkoSuperImpactAimline : public BaseImpactAimline {
  void DoDrawImpactAimline(const Impact& impact) override;
};

// The bounce super, which pops what is marked here.
class TumboSuperImpactAimline : public BaseImpactAimline {
  void DoDrawImpactAimline(const Impact& impact) override;
};

// The north super.
class ZinnetSuperImpactAimline : public BaseImpactAimline {
  void DoDrawImpactAimline(const Impact& impact) override;
};

// The V-split super.
class QuilloSuperImpactAimline : public BaseImpactAimline {
  void DoDrawImpactAimline(const Impact& impact) override;
};

// Asks the zap in the sling how far it reaches.
class ZapImpactAimline : public BaseImpactAimline {
  void DoDrawImpactAimline(const Impact& impact) override;
};

class HorizontalZapImpactAimline : public ZapImpactAimline {};
class VerticalZapImpactAimline : public ZapImpactAimline {};

// Gives nothing away that is under fog.
class ColorClearBoosterImpactAimline : public BaseImpactAimline {
  void DoDrawImpactAimline(const Impact& impact) override;
};

}  // namespace game
