/*
 * Marks on the board which cells a shot would affect where it is aimed now. Drawing first clears
 * the old markers and then lets the kind of aimline add its own, mostly through MarkArea, which
 * marks the landing cell and then the struck ones. The markers are borrowed from a pool, kept in
 * activeImpacts_ and handed back at the next clearing.
 */
#include "rules/aiming/ImpactAimlines.h"

#include "BubbleShooterFramework/aiming/BubbleLauncher.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "foundation/pool/PoolManager.h"
#include "rules/blasts/ColorClearBoosterBubbleManager.h"
#include "rules/blasts/ZapBubbles.h"
#include "rules/supers/BounceSuperBubble.h"

namespace game {

using engine::Vec2;
using shooter::IBoard;
using shooter::IBubble;
using shooter::PoolManager;
using shooter::VectorHex;

ENGINE_COMPONENT(SingleBubbleImpactAimline);
ENGINE_COMPONENT(RainbowImpactAimline);
ENGINE_COMPONENT(BrunkoSuperImpactAimline);
ENGINE_COMPONENT(TumboSuperImpactAimline);
ENGINE_COMPONENT(ZinnetSuperImpactAimline);
ENGINE_COMPONENT(QuilloSuperImpactAimline);
ENGINE_COMPONENT(HorizontalZapImpactAimline);
ENGINE_COMPONENT(VerticalZapImpactAimline);
ENGINE_COMPONENT(ColorClearBoosterImpactAimline);

void BaseImpactAimline::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_landingOnBoardArtwork", m_landingOnBoardArtwork);
  f("m_impactEmptyArtwork", m_impactEmptyArtwork);
  f("m_impactFilledArtwork", m_impactFilledArtwork);
}

// The kinds only add markers, so without the clearing those of the previous aim would stay.
void BaseImpactAimline::DrawImpactAimline(const Impact& impact) {
  ClearImpactAimline();
  DoDrawImpactAimline(impact);
}

void BaseImpactAimline::ClearImpactAimline() {
  for (const auto& marker : activeImpacts_)
    if (marker) PoolManager::PoolObject(marker.Get());
  // Emptied so that the next clearing does not hand the same markers back a second time.
  activeImpacts_.clear();
}

void BaseImpactAimline::CreateBubbleOverlayObject(const Prefab& sourcePrefab, VectorHex boardPosition,
                                                  const IBoard& board) {
  // Without an instance from the pool the cell simply goes unmarked.
  engine::GameObject* marker = PoolManager::GetInstance(sourcePrefab);
  if (!marker) return;
  marker->SetParent(&Object(), false);
  // Placed after the change of parent, so that the position set last is the cell's place in the
  // world.
  marker->transform.SetPosition(board.GetWorldPosition(boardPosition));
  activeImpacts_.emplace_back(marker);
}

// Cells off the grid are dropped here, so the kinds may pass whole shapes that reach over the
// edge. A cell counts as filled when it holds anything at all.
void BaseImpactAimline::CheckAndCreateBubbleOverlay(VectorHex cell, const IBoard& board) {
  if (!board.IsValidGridPosition(cell)) return;
  const bool isFilled = !board.GetCells(cell).empty();
  CreateBubbleOverlayObject(isFilled ? m_impactFilledArtwork : m_impactEmptyArtwork, cell, board);
}

void BaseImpactAimline::MarkArea(const Impact& impact, const StruckCells& cells) {
  const IBoard& board = *impact.launcher.Board();
  CreateBubbleOverlayObject(m_landingOnBoardArtwork, impact.cell, board);
  for (const StruckCell& struck : cells) CheckAndCreateBubbleOverlay(struck.cell, board);
}

// --- the kinds ---

void SingleBubbleImpactAimline::DoDrawImpactAimline(const Impact& impact) {
  CreateBubbleOverlayObject(m_impactEmptyArtwork, impact.cell, *impact.launcher.Board());
}

void RainbowImpactAimline::DoDrawImpactAimline(const Impact& impact) {
  MarkArea(impact, CellsAround(impact.cell, 1));
}

void BrunkoSuperImpactAimline::DoDrawImpactAimline(const Impact& impact) {
  // The range comes from the bubble's own constant, so the preview follows when that changes.
  MarkArea(impact, CellsAround(impact.cell, SuperBombBubble::ExplosionRange));
}

void ZinnetSuperImpactAimline::DoDrawImpactAimline(const Impact& impact) {
  MarkArea(impact, CellsAbove(impact.cell, NorthSuperBubble::SUPER_HEIGHT, true));
}

void QuilloSuperImpactAimline::DoDrawImpactAimline(const Impact& impact) {
  MarkArea(impact, CellsOfVee(impact.cell, VeeSuperBubble::kHeight));
}

void ZapImpactAimline::DoDrawImpactAimline(const Impact& impact) {
  // The empty list marks just the landing cell; the zap's cells follow from the active bubble's
  // own Reach. If the active bubble is no zap, this marker is all there is.
  MarkArea(impact, {});
  const IBoard& board = *impact.launcher.Board();
  if (const auto* zap = dynamic_cast<const ZapBubble*>(impact.launcher.GetBubbleQueue()->ActiveBubble()))
    for (const ZapBubble::Step& step : zap->Reach(board, impact.cell))
      CheckAndCreateBubbleOverlay(step.cell, board);
}

// Does more than draw: it also hands the targets found to the active shot, so each redraw replaces
// the shot's list.
void TumboSuperImpactAimline::DoDrawImpactAimline(const Impact& impact) {
  const IBoard& board = *impact.launcher.Board();
  CreateBubbleOverlayObject(m_impactEmptyArtwork, impact.cell, board);
  // Needs at least two points in the aim line. With points A, B and C, last(2)[0] is B, where the
  // final stretch before the impact begins.
  auto affected = BounceSuperBubble::FindTargets(impact.aimLinePoints.last(2)[0], impact.worldPoint, board);
  // Objects without a bubble get no marker, but they stay in the list.
  for (const auto& object : affected)
    if (const auto* bubble = object->Get<IBubble>()) CheckAndCreateBubbleOverlay(bubble->Position(), board);
  // Has to follow the loop, because the list is moved away here.
  if (auto* shot = dynamic_cast<BounceSuperBubble*>(impact.launcher.GetBubbleQueue()->ActiveBubble()))
    shot->BubblesToPop = std::move(affected);
}

void ColorClearBoosterImpactAimline::DoDrawImpactAimline(const Impact& impact) {
  MarkArea(impact, {});
  const IBoard& board = *impact.launcher.Board();
  const IBubble* hit = board.GetCell(impact.cell, 0);
  // With nothing in layer 0 of the impact cell there is no bubble to work from, and only the
  // landing marker is shown.
  if (!hit) return;
  for (const auto& cleared : ColorClearBoosterBubbleManager::CalculateBubblesToPop(*hit, board)) {
    const VectorHex cell = cleared.bubble->Position();
    const IBubble* above = board.GetCell(cell, 1);
    // A bubble with fog in the layer above it gets no marker, though it is among those to be
    // popped.
    if (!above || above->GetBubbleType() != shooter::BubbleType::FogBubble)
      CreateBubbleOverlayObject(m_impactFilledArtwork, cell, board);
  }
}

}  // namespace game
