#pragma once

#include <optional>

#include "BubbleShooterFramework/aiming/AimLine.h"
#include "engine/animation/Gradient.h"

namespace shooter {
class BubbleLauncher;
}

namespace game {

class BaseImpactAimline;
class WumpleBoard;
class WumpleLine;
struct Impact;

// The game's aim line: a beam in the shot's colour and, up to one bounce, a preview of what the shot will do
// where it ends.
class WumpleAimLine : public shooter::AimLine {
 public:
  void SetWorldSpacePoints(std::span<const engine::Vec2> points) override;
  void Clear() override;
  void SetIsDisabled(bool isDisabled) override;
  // Chooses the preview by the type of the active bubble.
  void SetImpactAimLineBubbleIndex(int bubbleIndex) override;
  void ClearImpacts();

  void Fields(engine::Fields& f) override;

 protected:
  void OnLateUpdate() override;

 private:
  struct GradientColorPair {
    shooter::BubbleColorMask m_colorMask = shooter::BubbleColorMask::colorless;
    engine::Gradient m_gradientColor;

    void Fields(engine::Fields& f);
  };
  struct ImpactAimlineStructs {
    int BubbleTypeIndex = 0;
    engine::Ref<BaseImpactAimline> ImpactAimLine;

    void Fields(engine::Fields& f);
  };

  // Null for a type without one.
  BaseImpactAimline* ActivePreview() const;
  void DrawPreview(std::span<const engine::Vec2> points);
  Impact FindImpact(std::span<const engine::Vec2> points, const WumpleBoard& board) const;
  void MarkMatch(BaseImpactAimline& preview, shooter::VectorHex landing);

  engine::Ref<WumpleLine> m_wumpleLine;
  std::shared_ptr<engine::Template> m_impactFilledArtwork;
  std::vector<GradientColorPair> m_gradientcolorPairsArray;
  std::vector<GradientColorPair> m_endgradientcolorPairsArray;
  engine::Ref<shooter::BubbleLauncher> m_bubbleLauncher;
  engine::Ref<BaseImpactAimline> m_defaultImpactAimLine;
  std::vector<ImpactAimlineStructs> m_impactAimlineData;

  int activeImpactAimline_ = 0;
  std::optional<engine::Vec2> lastPoint_;  // Where the line ended when the preview was drawn.
};

}  // namespace game
