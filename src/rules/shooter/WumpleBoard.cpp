/*
 * Extends the board with the super's character, a fit to tall screens and searches for the cell
 * where a shot lands. Showing a character starts from the super's type: the matching entry
 * supplies the sounds at once, while its model is loaded in a routine and put under the animated
 * parent later. Until then wumpleAnim may be empty, so its users have to check it. The screen is
 * checked at the start and again on each late update.
 */
#include "rules/shooter/WumpleBoard.h"

#include <algorithm>
#include <utility>

#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "content/characters/BaseNpcAnimationController.h"
#include "content/constants/GameConstants.h"
#include "content/constants/GameConstantsKeys.h"
#include "engine/animation/Animator.h"
#include "engine/animation/SkeletonData.h"
#include "engine/objects/World.h"
#include "engine/resources/LoadAsync.h"
#include "engine/resources/Template.h"
#include "engine/sound/AudioClip.h"
#include "foundation/logging/LogIt.h"
#include "foundation/objects/ByModelUtility.h"
#include "playerdata/record/CostumesManager.h"
#include "rules/supers/SuperManager.h"

namespace game {

ENGINE_COMPONENT(WumpleBoard);

void WumpleBoard::SuperWumple::Fields(engine::Fields& f) {
  f("superType", superType);
  f("npcId", npcId);
  f("animResourcePath", animResourcePath);
  f("sfxWin", sfxWin);
  f("sfxSuper", sfxSuper);
}

void WumpleBoard::Fields(engine::Fields& f) {
  Board::Fields(f);
  f("m_vuvaved", m_vuvaved);
  f("m_wumpleAnimParent", m_wumpleAnimParent);
}

void WumpleBoard::Init() {
  // Comes before the base class starts up, so that it finds the offset already adjusted.
  FitToScreen();
  Board::Init();
}

void WumpleBoard::OnLateUpdate() {
  FitToScreen();
  Board::OnLateUpdate();
}

void WumpleBoard::FitToScreen() {
  constexpr float kLowerOnTallScreens = 1;
  const bool isTall = ByModelUtility::IsDeviceNeedsAdjustment();
  // The offset moves only when the shape changes; without the remembered flag it would sink
  // further on each update. An offset of 5 becomes 4 on a tall screen, stays 4, and returns to 5
  // when the screen is no longer tall.
  if (std::exchange(isLowered_, isTall) != isTall)
    topOfScreenOffset += isTall ? -kLowerOnTallScreens : kLowerOnTallScreens;
}

engine::GameObject* WumpleBoard::MeterFilledBy(const shooter::IBubble& bubble) const {
  using How = SuperManager::PopOrDrop;
  const SuperManager* supers = SuperManager::Current();
  // The drop is tested first, so a bubble that is both dropped and popped counts as dropped.
  const How how = bubble.IsDropped() ? How::Drop : bubble.IsPopped() ? How::Pop : How::Unknown;
  return supers && supers->CanFillSuperMeter(bubble, how) ? supers->meterOrb.Get() : nullptr;
}

// A null bubble is logged, but the event still goes out with it, so listeners must expect null.
void WumpleBoard::AnnounceSuperActivated(shooter::IBubble* superBubble) {
  if (!superBubble) LogIt::Error(this, "How is a null bubble activating a super?");
  SuperActivated(superBubble);
}

bool WumpleBoard::GetNearestAvailableIndexFromLocalPoint(engine::Vec2 localPosition,
                                                         OptionalTypes ignoredBubbleTypes,
                                                         shooter::VectorHex& cell) const {
  // Only the container's position is added; rotation and scale play no part.
  const engine::Vec2 origin = BubbleContainer().transform.Position();
  return FindNearestCell(origin + localPosition, ignoredBubbleTypes, cell);
}

shooter::VectorHex WumpleBoard::FindLanding(engine::Vec2 end) const {
  static constexpr shooter::BubbleType kGivesWay[] = {shooter::BubbleType::FoamBubble};
  shooter::VectorHex cell = GetIndexFromWorldPoint(end);
  // A shot that ends in a foam cell stays in that very cell. Otherwise the nearest cell is
  // searched for, with foam counting as free.
  const std::vector<shooter::IBubble*> there = GetCells(cell);
  if (std::ranges::find(there, kGivesWay[0], &shooter::IBubble::GetBubbleType) == there.end())
    FindNearestCell(end, kGivesWay, cell);
  return cell;
}

// --- the character ---

void WumpleBoard::ShowSuperWumpleAnim(const std::string& superType) {
  const auto chosen = std::ranges::find(m_vuvaved, superType, &SuperWumple::superType);
  // For an unknown type the sounds and the character stay as they were.
  if (chosen == m_vuvaved.end()) return LogIt::Warn("Missing superType :" + superType + " in m_vuvaved");
  // The sounds come from the chosen entry even when another character is loaded below, or none
  // because its path is empty.
  vuvavedSfxSuper = chosen->sfxSuper.audio();
  vuvavedSfxWin = chosen->sfxWin.audio();
  // In a new player's first level Zinnet is the one in the bubble, so Tuvo stands by the sling.
  using Initializer = shooter::BaseGameInitializer;
  if (Initializer::LevelIndex() == -1 && !Initializer::isTestGame())
    StartRoutine(LoadSuperWumpleAnimFromResources("SuperWumples/Tuvo", "TuvoWumple"));
  else if (!chosen->animResourcePath.empty())
    StartRoutine(LoadSuperWumpleAnimFromResources(chosen->animResourcePath, chosen->npcId));
}

// The strings are taken by value because the routine goes on after its caller has returned, when
// temporaries made from the literals are gone.
engine::Routine WumpleBoard::LoadSuperWumpleAnimFromResources(std::string animResourcePath,
                                                              std::string npcId) {
  const auto prefab = co_await engine::LoadAsync<engine::Template>(animResourcePath);
  engine::GameObject* object = prefab ? &engine::Instantiate(prefab, m_wumpleAnimParent.Get()) : nullptr;
  auto* character = object ? object->Get<BaseNpcAnimationController>() : nullptr;
  // Covers a failed load as well as a template without the controller. In the second case the new
  // object already exists and must be removed again.
  if (!character) {
    if (object) engine::Destroy(object);
    LogIt::Error(this, "null animPrefab");
    co_return;
  }
  // Checked after the wait, since another load may have finished in the meantime. The newcomer
  // replaces the one that is there.
  if (wumpleAnim) {
    LogIt::Error(this, "wumpleAnim already exists.");
    engine::Destroy(&wumpleAnim->Object());
  }
  wumpleAnim = character;
  character->SetSkin(GetVuvavedSkin(npcId));
  object->transform.Reset();
  // The parent slides in, not the character itself, so the character has to be in place under it
  // first.
  if (auto* animator = m_wumpleAnimParent ? m_wumpleAnimParent->Get<engine::Animator>() : nullptr)
    animator->SetTrigger("SlideIn");
}

// A skin set in the game constants applies to all characters and goes before the player's costume.
// If it is missing or the default, the costume selected for this character is used.
std::string WumpleBoard::GetVuvavedSkin(const std::string& npcId) {
  const std::string skin =
      GameConstants::TryGetString(GameConstants::Keys::GameplayVuvavedSkin).value_or(engine::kDefaultSkin);
  return skin == engine::kDefaultSkin ? CostumesManager::GetSelectedCostumeSkin(npcId) : skin;
}

void WumpleBoard::DoWumpleZoom() {
  if (auto* animator = m_wumpleAnimParent ? m_wumpleAnimParent->Get<engine::Animator>() : nullptr)
    animator->SetBool("Zoom", true);
}

}  // namespace game
