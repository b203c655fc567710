/*
 * Going off has the same steps for every super here: it announces itself, shakes the screen,
 * schedules the pops of the cells that its CellsStruckFrom gives and ends with Spend, which pops
 * the super itself. The base class holds the shared steps, and the subclasses bring their shape,
 * delays and shaking. The bomb takes its cells all at once, while the other two turn the row of a
 * struck cell into its delay.
 */
#include "rules/supers/SuperBubbles.h"

#include "BubbleShooterFramework/board/BubbleSearch.h"
#include "engine/base/Log.h"
#include "engine/objects/GameObject.h"
#include "engine/resources/Template.h"
#include "rules/shooter/WumpleBoard.h"
#include "ui/screen/ScreenShake.h"

namespace game {

using shooter::VectorHex;

ENGINE_COMPONENT(SuperBombBubble);
ENGINE_COMPONENT(NorthSuperBubble);
ENGINE_COMPONENT(VeeSuperBubble);

void BaseSuperBubble::Fields(engine::Fields& f) {
  BaseBubble::Fields(f);
  f("m_artPrefab", m_artPrefab);
  f("m_perBubblePopVFXPrefab", m_perBubblePopVFXPrefab);
  f("m_effectDelay", m_effectDelay);
}

void BaseSuperBubble::OnSpawn() {
  SetArt(m_artPrefab, ArtPlacement());
  BaseBubble::OnSpawn();
}

void BaseSuperBubble::AnnounceSuperActivated() {
  // With no board, or one of another type, only the announcement is lost: the caller goes on with
  // its pops.
  if (auto* board = dynamic_cast<WumpleBoard*>(Board())) return board->AnnounceSuperActivated(this);
  engine::Log::Error("Missing a WumpleBoard. BombBubble cannot announce that a super has been activated.");
}

int BaseSuperBubble::SchedulePopAt(VectorHex position, float delay) {
  // The shapes are not cut to the board, so a cell outside it ends here and counts 0.
  if (!Board() || !Board()->IsValidGridPosition(position)) return 0;
  int count = 0;
  for (IBubble* bubble : Board()->GetCells(position)) {
    // The super itself is left to Spend. Bubbles that have already popped or dropped are passed
    // over, so that they are neither popped again nor counted.
    if (bubble == this || bubble->IsDropped() || bubble->IsPopped() || !bubble->IsPoppable()) continue;
    bubble->OverridePopEffectPrefab = m_perBubblePopVFXPrefab;
    shooter::PopByBlast(*bubble, delay);
    ++count;
  }
  return count;
}

void BaseSuperBubble::Spend() {
  // The subclasses override Activate without calling the base's, so it is called from here, once
  // their pops are scheduled.
  SchedulePop(0, false);
  BaseBubble::Activate();
}

// --- the bomb ---

void SuperBombBubble::Fields(engine::Fields& f) {
  BaseSuperBubble::Fields(f);
  f("m_rotateSpeed", m_rotateSpeed);
  f("m_screenshakeIntensity", m_screenshakeIntensity);
}

void SuperBombBubble::OnSpawn() {
  shouldRotate_ = false;
  // Undoes the turning of an earlier flight, so that a bubble that spawns again starts straight
  // and stays still until NotifyShot.
  if (ArtPlacement()) ArtPlacement()->transform.SetLocalRotation(0);
  BaseSuperBubble::OnSpawn();
}

void SuperBombBubble::OnUpdate() {
  if (!shouldRotate_ || !ArtPlacement()) return;
  engine::Transform& art = ArtPlacement()->transform;
  art.SetLocalRotation(art.LocalRotation() + m_rotateSpeed);
}

void SuperBombBubble::Activate() {
  shouldRotate_ = false;
  AnnounceSuperActivated();
  ScreenShake::Screenshake(m_screenshakeIntensity);
  // The shape leaves out the landing cell, so whatever shares that cell with the bomb needs a call
  // of its own.
  SchedulePopAt(Position(), m_effectDelay);
  for (const StruckCell& struck : CellsStruckFrom(Position())) SchedulePopAt(struck.cell, m_effectDelay);
  Spend();
}

// --- north ---

void NorthSuperBubble::Fields(engine::Fields& f) {
  BaseSuperBubble::Fields(f);
  f("m_screenshakePerPop", m_screenshakePerPop);
  f("m_initialScreenshake", m_initialScreenshake);
}

void NorthSuperBubble::Activate() {
  constexpr float kRowDelay = 0.09f;
  // With an m_effectDelay of 0.2, row 1 pops at 0.29 and row 7 at 0.83.
  auto delayOf = [this](int row) { return static_cast<float>(row) * kRowDelay + m_effectDelay; };
  AnnounceSuperActivated();
  ScreenShake::Screenshake(m_initialScreenshake);
  // Shakes for all 7 rows, even where nothing pops. The factors 2 and 3 match the cells that a
  // wide band has in its odd and even rows.
  for (int row = 1; row <= SUPER_HEIGHT; ++row)
    ScreenShake::Screenshake(m_screenshakePerPop * (row % 2 == 1 ? 2.f : 3.f), delayOf(row));
  for (const auto [cell, row] : CellsStruckFrom(Position())) SchedulePopAt(cell, delayOf(row));
  Spend();
}

// --- the V ---

void VeeSuperBubble::Fields(engine::Fields& f) {
  BaseSuperBubble::Fields(f);
  f("m_startScreenshake", m_startScreenshake);
  f("m_perPopScreenshake", m_perPopScreenshake);
}

void VeeSuperBubble::Activate() {
  constexpr float kRowDelay = 0.2f;
  AnnounceSuperActivated();
  for (const auto [cell, row] : CellsStruckFrom(Position())) {
    const float delay = static_cast<float>(row) * kRowDelay + m_effectDelay;
    // Shakes by what really pops: a cell with two poppable layers shakes twice as hard as one with
    // a single layer, and an empty cell not at all.
    if (const int count = SchedulePopAt(cell, delay))
      ScreenShake::Screenshake(m_perPopScreenshake * static_cast<float>(count), delay);
  }
  ScreenShake::Screenshake(m_startScreenshake);
  Spend();
}

}  // namespace game
