/*
 * Runs a cauldron that lays markers over the cells around it while it is active. Turn start lists
 * the cells within its radius, and turn end flips the active flag. UpdateAnimator passes flag and
 * radius to the art and builds the markers anew from that list. The markers come from a pool and
 * return to it when the cloud is redrawn or stops, or when the cauldron despawns. The art class
 * shows one sprite object for each radius.
 */
#include "rules/bubbles/VuvavedMagicCauldronBubble.h"

#include <utility>

#include "BubbleShooterFramework/board/IBoard.h"
#include "engine/animation/Animator.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "foundation/logging/LogIt.h"
#include "foundation/pool/PoolManager.h"

namespace game {

using shooter::BubbleType;
using shooter::IBubble;
using shooter::PoolManager;
using shooter::VectorHex;
using CauldronArt = VuvavedMagicCauldronBubbleArtPoolable;

ENGINE_COMPONENT(VuvavedMagicCauldronBubble);
ENGINE_COMPONENT(VuvavedMagicCauldronBubbleArtPoolable);

namespace {

bool HoldsOnly(const std::vector<IBubble*>& cell, BubbleType type) {
  // A plain bubble that shares its cell with anything else fails this test, and so is marked as an
  // obstacle.
  return cell.size() == 1 && cell.front()->GetBubbleType() == type;
}

}  // namespace

void VuvavedMagicCauldronBubble::Fields(engine::Fields& f) {
  BaseBubble::Fields(f);
  f("m_obstacleMarkerPrefab", m_obstacleMarkerPrefab);
  f("m_regularMarkerPrefab", m_regularMarkerPrefab);
}

// --- its life ---

void VuvavedMagicCauldronBubble::KeyAndPropertyNameMapping(shooter::BubbleProperties& p) {
  BaseBubble::KeyAndPropertyNameMapping(p);
  p(saveDataCauldronActiveKey, m_isActive);
  p(saveDataCauldronRadiusKey, m_radius);
}

void VuvavedMagicCauldronBubble::Load(const shooter::SaveData& saveData) {
  BaseBubble::Load(saveData);
  // Must follow the base load, since art and animator are set from the loaded radius and flag.
  UpdateArt();
  UpdateAnimator();
}

void VuvavedMagicCauldronBubble::OnSpawn() {
  BaseBubble::OnSpawn();
  m_isActive = false;
  m_radius = 1;
  m_neighbors.clear();
  m_bubbleArtAnimator = BubbleArt() ? BubbleArt()->Get<engine::Animator>() : nullptr;
  // Only logged: UpdateAnimator skips a missing animator and still handles the markers.
  if (!m_bubbleArtAnimator)
    LogIt::Error(this, "VuvavedMagicCauldronBubble was expecting an animator on it's art!");
  if (!BubbleArt() || !BubbleArt()->Get<CauldronArt>())
    LogIt::Error(
        this, "VuvavedMagicCauldronBubble was expecting a VuvavedMagicCauldronBubbleArtPoolable on its art!");
  constexpr int kPreloadedMarkers = 10;
  PoolManager::PreloadObjects(m_regularMarkerPrefab, kPreloadedMarkers);
}

void VuvavedMagicCauldronBubble::OnDespawn() {
  RemoveMarkers();
  BaseBubble::OnDespawn();
}

void VuvavedMagicCauldronBubble::OnDestroy() {
  // Markers hang under the board's bubble container, not under the cauldron, so they wouldn't be
  // destroyed with it.
  for (const auto& marker : m_objectsBehindCloud) engine::Destroy(marker.Get());
}

void VuvavedMagicCauldronBubble::OnTurnStart() {
  // The list has to be fresh before UpdateAnimator reads it. It is empty from spawn until the
  // first turn start, so no markers show before that.
  FindNeighbors();
  UpdateAnimator();
}

void VuvavedMagicCauldronBubble::OnTurnEnd() {
  if (!IsOnBoard()) return;
  // Spawned inactive, the cauldron steams through its second turn, rests in the third and steams
  // again in the fourth.
  m_isActive = !m_isActive;
  UpdateAnimator();
}

void VuvavedMagicCauldronBubble::OnBubbleTouchBeforeActivation(IBubble* bubble) {
  if (!IsLeaving() && IsNeighbor(*bubble)) Pop();
}

void VuvavedMagicCauldronBubble::Pop() {
  // Clears the cloud first, so that no markers stay over the board while the cauldron pops.
  StopSteaming();
  BaseBubble::Pop();
}

void VuvavedMagicCauldronBubble::Drop() {
  StopSteaming();
  BaseBubble::Drop();
}

// --- the cloud ---

void VuvavedMagicCauldronBubble::UpdateAttributes(int radius, bool isActive) {
  m_radius = radius;
  m_isActive = isActive;
  UpdateArt();
  UpdateAnimator();
}

void VuvavedMagicCauldronBubble::StopSteaming() {
  // Redraws only if it was active, so stopping twice does no more work.
  if (std::exchange(m_isActive, false)) UpdateAnimator();
}

void VuvavedMagicCauldronBubble::FindNeighbors() {
  // A radius other than 2 counts as 1. Without its own cell that leaves up to 6 cells for 1 and up
  // to 18 for 2.
  m_neighbors = Position().GetInRange(m_radius == 2 ? 2 : 1);
  std::erase(m_neighbors, Position());
}

void VuvavedMagicCauldronBubble::UpdateArt() {
  if (auto* art = BubbleArt() ? BubbleArt()->Get<CauldronArt>() : nullptr) art->UpdateSprites(m_radius);
}

void VuvavedMagicCauldronBubble::UpdateAnimator() {
  if (m_bubbleArtAnimator) {
    m_bubbleArtAnimator->SetBool("IsCauldronActive", m_isActive);
    m_bubbleArtAnimator->SetInt("CaulronType", m_radius);
  }
  LogIt::Log(this, std::string("UpdateAnimator IsActive:") + (m_isActive ? "True" : "False") +
                       " Radius:" + std::to_string(m_radius));
  // Taken away even if the cauldron stays active, because what the cells hold may have changed.
  RemoveMarkers();
  if (!m_isActive) return;
  for (VectorHex cell : m_neighbors) ShowMarker(cell);
}

void VuvavedMagicCauldronBubble::ShowMarker(VectorHex cell) {
  const std::vector<IBubble*> bubbles = Board()->GetCells(cell);
  // An empty cell, or one with nothing but an NPC, gets no marker and so gives nothing away.
  if (bubbles.empty() || HoldsOnly(bubbles, BubbleType::NpcBubble)) return;
  engine::GameObject* marker = PoolManager::GetInstance(
      HoldsOnly(bubbles, BubbleType::NormalColored) ? m_regularMarkerPrefab : m_obstacleMarkerPrefab);
  if (!marker) return;
  marker->SetParent(&Board()->BubbleContainer(), false);
  marker->transform.SetLocalPosition(Board()->GetLocalPosition(cell));
  m_objectsBehindCloud.emplace_back(marker);
}

void VuvavedMagicCauldronBubble::RemoveMarkers() {
  // The list is emptied before the loop, so no marker can go back to the pool twice.
  for (const auto& marker : std::exchange(m_objectsBehindCloud, {}))
    if (marker) PoolManager::PoolObject(marker.Get());
}

// --- its art ---

void VuvavedMagicCauldronBubbleArtPoolable::Fields(engine::Fields& f) {
  BubbleArtPoolable::Fields(f);
  f("spritesPerRadius", spritesPerRadius);
}

void VuvavedMagicCauldronBubbleArtPoolable::UpdateSprites(int radius) {
  // Radius 1 uses entry 0. Checked before the sprites are disabled, so a bad radius leaves the
  // cloud that is showing.
  if (radius < 1 || radius > std::ssize(spritesPerRadius) || !spritesPerRadius[radius - 1])
    return LogIt::Warn(this, "Invalid radius and or sprite.");
  DisableSprites();
  spritesPerRadius[radius - 1]->SetActive(true);
}

void VuvavedMagicCauldronBubbleArtPoolable::DisableSprites() {
  for (const auto& sprite : spritesPerRadius)
    if (sprite) sprite->SetActive(false);
}

}  // namespace game
