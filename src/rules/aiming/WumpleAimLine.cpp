/*
 * Feeds the aimed path to the beam and shows what the shot would do at its end.
 * SetWorldSpacePoints hands a shortened path to the base class and the full one to DrawPreview,
 * which picks a preview by the bubble's type and gives it an Impact. OnLateUpdate then passes
 * colours and points on to the WumpleLine. activeImpactAimline_ and lastPoint_ remember which
 * preview is in use and for which end point, so that an unchanged aim is not drawn twice.
 */
#include "rules/aiming/WumpleAimLine.h"

#include <algorithm>

#include "BubbleShooterFramework/aiming/BubbleLauncher.h"
#include "BubbleShooterFramework/board/BubbleSearch.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/resources/Template.h"
#include "foundation/logging/LogIt.h"
#include "rules/aiming/ImpactAimlines.h"
#include "rules/aiming/WumpleLine.h"
#include "rules/shooter/WumpleBoard.h"

namespace game {

using engine::Vec2;
using shooter::BubbleType;
using shooter::IBubble;
using shooter::VectorHex;

ENGINE_COMPONENT(WumpleAimLine);

namespace {

// Needs at least two points; callers check that or pass on a path already checked.
Vec2 LastDirection(std::span<const Vec2> points) {
  return (points.back() - points[points.size() - 2]).Normalized();
}

}  // namespace

void WumpleAimLine::GradientColorPair::Fields(engine::Fields& f) {
  f("m_colorMask", m_colorMask);
  f("m_gradientColor", m_gradientColor);
}

void WumpleAimLine::ImpactAimlineStructs::Fields(engine::Fields& f) {
  f("BubbleTypeIndex", BubbleTypeIndex);
  f("ImpactAimLine", ImpactAimLine);
}

void WumpleAimLine::Fields(engine::Fields& f) {
  AimLine::Fields(f);
  f("m_wumpleLine", m_wumpleLine);
  f("m_impactFilledArtwork", m_impactFilledArtwork);
  f("m_gradientcolorPairsArray", m_gradientcolorPairsArray);
  f("m_endgradientcolorPairsArray", m_endgradientcolorPairsArray);
  f("m_bubbleLauncher", m_bubbleLauncher);
  f("m_defaultImpactAimLine", m_defaultImpactAimLine);
  f("m_impactAimlineData", m_impactAimlineData);
}

// --- the line ---

void WumpleAimLine::OnLateUpdate() {
  // Without a line of its own, the base class does the drawing.
  if (!m_wumpleLine) return AimLine::OnLateUpdate();
  if (!engine::Camera::Main()) return;
  // Looks for exactly this mask; one that is not in the table leaves the gradient as it was.
  auto take = [this](engine::Gradient& gradient, const std::vector<GradientColorPair>& table) {
    auto pair = std::ranges::find(table, CurrentBubbleColorMask(), &GradientColorPair::m_colorMask);
    if (pair != table.end()) gradient = pair->m_gradientColor;
  };
  if (const engine::Color* color = ColorOf(CurrentBubbleColorMask())) m_wumpleLine->color = *color;
  take(m_wumpleLine->gradientColor, m_gradientcolorPairsArray);
  take(m_wumpleLine->endGradientColor, m_endgradientcolorPairsArray);
  m_wumpleLine->SetPoints(Points());
}

void WumpleAimLine::SetWorldSpacePoints(std::span<const Vec2> points) {
  // In basic mode, or with no real path, the line stays uncut and has no preview.
  if (points.size() < 2 || m_bubbleLauncher->GetAimLineMode() == shooter::AimLineMode::basic) {
    AimLine::SetWorldSpacePoints(points);
    return ClearImpacts();
  }
  // It stops short of the bubble that would land, but never runs back beyond its last bounce.
  std::vector<Vec2> drawn(points.begin(), points.end());
  // With a radius of 0.5, a last leg of 5 is cut by 1 to 4. One of 0.6 is cut by 0.6 and ends at
  // the bounce, where a cut of 1 would turn the leg backwards.
  const float lastLeg = (points.back() - points[points.size() - 2]).Length();
  drawn.back() -= LastDirection(points) * std::min(2 * m_bubbleLauncher->Board()->CellRadius(), lastLeg);
  AimLine::SetWorldSpacePoints(drawn);
  DrawPreview(points);
}

void WumpleAimLine::Clear() {
  AimLine::Clear();
  // An empty lastPoint_ means that there is no preview to take away, so repeated calls stop here.
  if (lastPoint_) ClearImpacts();
}

void WumpleAimLine::SetIsDisabled(bool isDisabled) {
  // The flag goes to the material of the beam's last piece, which is null until one has been made.
  if (engine::Material* beam = m_wumpleLine ? m_wumpleLine->SharedBeamMaterial() : nullptr)
    beam->SetFloat("_Disable", isDisabled ? 1 : 0);
  AimLine::SetIsDisabled(isDisabled);
  if (isDisabled) ClearImpacts();
}

// --- the preview ---

BaseImpactAimline* WumpleAimLine::ActivePreview() const {
  auto entry =
      std::ranges::find(m_impactAimlineData, activeImpactAimline_, &ImpactAimlineStructs::BubbleTypeIndex);
  return entry == m_impactAimlineData.end() ? nullptr : entry->ImpactAimLine.Get();
}

void WumpleAimLine::SetImpactAimLineBubbleIndex(int bubbleIndex) {
  // Must come before the new index is stored: ClearImpacts finds the preview by the old one, and
  // its markers would otherwise stay on the board.
  ClearImpacts();
  activeImpactAimline_ = bubbleIndex;
}

void WumpleAimLine::ClearImpacts() {
  // Forgetting the point makes the next DrawPreview draw even if the line ends where it did
  // before.
  lastPoint_.reset();
  BaseImpactAimline* preview = ActivePreview();
  if (!preview) preview = m_defaultImpactAimLine.Get();
  if (preview) preview->ClearImpactAimline();
}

void WumpleAimLine::DrawPreview(std::span<const Vec2> points) {
  constexpr std::size_t kOneBounce = 3;
  const IBubble* shot = m_bubbleLauncher->GetBubbleQueue()->ActiveBubble();
  // Start, bounce and end make three points; a fourth means a second bounce, and the preview goes.
  if (!shot || points.size() > kOneBounce) return ClearImpacts();
  const int type = static_cast<int>(shot->GetBubbleType());
  // Done before the comparison below, because it resets lastPoint_: a new kind of bubble aimed at
  // the same point still gets its own preview.
  if (type != activeImpactAimline_) SetImpactAimLineBubbleIndex(type);
  if (std::exchange(lastPoint_, points.back()) == points.back()) return;

  const auto* board = dynamic_cast<const WumpleBoard*>(m_bubbleLauncher->Board());
  if (!board) {
    ClearImpacts();
    return LogIt::Error(this, "Unable to get wumple board.");
  }
  BaseImpactAimline* preview = ActivePreview();
  if (!preview) return;
  const Impact impact = FindImpact(points, *board);
  preview->DrawImpactAimline(impact);
  // Added after the preview's own drawing, which drops the markers of the time before. The match
  // is sought from the cell of the impact.
  if (shot->GetBubbleType() == BubbleType::NormalColored) MarkMatch(*preview, impact.cell);
}

// The result holds a reference to the launcher and a span over the caller's points, so it must not
// outlive them.
Impact WumpleAimLine::FindImpact(std::span<const Vec2> points, const WumpleBoard& board) const {
  const bool goesIntoBubble =
      bubbleBeingHit && activeImpactAimline_ == static_cast<int>(BubbleType::ColorClearBooster);
  // A bucket that hits a bubble ends at that bubble's own place and cell. Other shots end one
  // radius back along the last leg, and the board finds the landing cell from there.
  const Vec2 point = goesIntoBubble ? Vec2(bubbleBeingHit->GetGameObject().transform.Position())
                                    : points.back() - LastDirection(points) * board.CellRadius();
  return {*m_bubbleLauncher, points, point,
          goesIntoBubble ? board.GetIndexFromWorldPoint(point) : board.FindLanding(point)};
}

void WumpleAimLine::MarkMatch(BaseImpactAimline& preview, VectorHex landing) {
  IBubble& shot = *m_bubbleLauncher->GetBubbleQueue()->ActiveBubble();
  // For the search alone it stands in that cell.
  const VectorHex inQueue = shot.Position();
  shot.SetPosition(landing);
  const auto cells = shooter::FindMatch(shot).cells;
  // Put back before anything else can see the bubble out of its place in the queue.
  shot.SetPosition(inQueue);
  if (!m_impactFilledArtwork) return;
  for (VectorHex cell : cells)
    preview.CreateBubbleOverlayObject(m_impactFilledArtwork, cell, *m_bubbleLauncher->Board());
}

}  // namespace game
