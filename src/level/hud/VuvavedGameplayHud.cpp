/*
 * Connects the parts of the HUD to the shooter, its board and launcher, the super manager and the
 * buttons. Setup fills the parts and decides what is shown or locked, then Bind and UnBind walk
 * one shared list of events, so that whatever is added can be removed the same way. After that the
 * handlers pass changes on to the parts, while OnLateUpdate polls the shooter for the state of the
 * booster buttons. Setup sets shooter_, which is null for a shooter of another class; the shared
 * list is then skipped, so Bind has to come after Setup.
 */
#include "level/hud/VuvavedGameplayHud.h"

#include <algorithm>

#include "BubbleShooterFramework/aiming/BubbleLauncher.h"
#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "content/constants/GameConstants.h"
#include "content/tables/BoosterDatabase.h"
#include "content/tables/IconDatabase.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/Button.h"
#include "engine/resources/Template.h"
#include "engine/sound/AudioClip.h"
#include "foundation/logging/LogIt.h"
#include "level/hud/BossHud.h"
#include "level/hud/GameplayBubbleObjectiveHud.h"
#include "level/hud/GameplayHudSlide.h"
#include "level/hud/GameplayItemObjectiveHud.h"
#include "level/hud/HudToolTip.h"
#include "level/hud/InGameBoosterHud.h"
#include "level/hud/MoreBubblesInGameBoosterButton.h"
#include "level/hud/SuperMeterHud.h"
#include "level/tutorials/FtueManager.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/boosters/BoosterButton.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "rules/supers/SuperManager.h"
#include "services/ads/Advertising.h"
#include "services/analytics/UserLevelStats.h"
#include "ui/audio/AudioManager.h"

namespace game {

ENGINE_COMPONENT(VuvavedGameplayHud);

namespace {

// An index as LevelIndex() gives it. Setup takes the title and the pause button away on this
// level.
constexpr int kFirstTimerLevel = -1;
constexpr int kLevelsBeforeSuperSale = 2;  // The next one teaches it.

// The stored index counts from 0, so a highest index of 4 means 5 completed levels and -1 means
// none. Anything lower is held at 0, which is also the answer without a record.
int LevelsCompleted() {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  // Not even the prologue is, when a level is tried out with a new record.
  return record ? std::max(0, record->highestLevelCompletedIndex + 1) : 0;
}

}  // namespace

void VuvavedGameplayHud::Fields(engine::Fields& f) {
  BaseGameplayHUD::Fields(f);
  f("m_superMeter", m_superMeter);
  f("m_inGameBoosterHud", m_inGameBoosterHud);
  f("m_moreBubblesInGameButton", m_moreBubblesInGameButton);
  f("m_bossHud", m_bossHud);
  f("m_itemObjectiveHud", m_itemObjectiveHud);
  f("m_bubbleObjectiveHud", m_bubbleObjectiveHud);
  f("m_boosterDatabase", m_boosterDatabase);
  f("m_iconDatabase", m_iconDatabase);
  f("m_superActivatedSFX", m_superActivatedSFX);
  f("m_superChargingSFX", m_superChargingSFX);
  f("m_pauseButtonBgObject", m_pauseButtonBgObject);
  f("m_activateBoosterEffectPrefab", m_activateBoosterEffectPrefab);
  f("m_superParticleAnimator", m_superParticleAnimator);
  f("levelTitle", levelTitle);
}

// --- setting up ---

void VuvavedGameplayHud::Init(shooter::BubbleShooter* bubbleShooter) {
  // The event bound later only tells of changes, so the state at the start is read here.
  SetInteractable(bubbleShooter->InputEnabled());
  BaseGameplayHUD::Init(bubbleShooter);
}

void VuvavedGameplayHud::Setup() {
  // Null if the shooter is of another class. SetUpSuperMeter and ForEachSource check for that.
  shooter_ = dynamic_cast<VuvavedBubbleShooter*>(GetBubbleShooter());
  m_itemObjectiveHud->Setup(GetBubbleShooter());
  m_bubbleObjectiveHud->Setup(GetBubbleShooter());
  // Needs shooter_ from above, and has to run before the orb is handed over below, which depends
  // on whether the meter was left active.
  SetUpSuperMeter();
  m_bossHud->SetUp(GetBubbleShooter());
  m_inGameBoosterHud->Setup();
  BaseGameplayHUD::Setup();
  if (shooter::BaseGameInitializer::LevelIndex() == kFirstTimerLevel) {
    if (levelTitle) levelTitle->SetActive(false);
    pauseButton->Object().SetActive(false);
    if (m_pauseButtonBgObject) m_pauseButtonBgObject->SetActive(false);
  }
  // The manager gets the orb's place only while the meter is shown; with supers off it has just
  // been hidden.
  if (SuperManager* supers = SuperManager::Current();
      supers && m_superMeter && m_superMeter->Object().IsActiveSelf())
    supers->meterOrb = m_superMeter->MeterOrbLocationTransform();
  // Locked first, so that the call below can unlock it at once if the queue is already short
  // enough.
  if (m_moreBubblesInGameButton) m_moreBubblesInGameButton->SetIsLocked(true);
  ShowMoreBubbleInGameBooster();
}

void VuvavedGameplayHud::SetUpSuperMeter() {
  if (!m_superMeter)
    return LogIt::Warn(
        "VuvavedGameplayHud expected to have a SuperMeterHud assigned to m_superMeter in the inspector!");
  // Without this game's shooter the manager isn't asked, and the meter is hidden as if supers were
  // off.
  const SuperManager* supers = shooter_ ? SuperManager::Current() : nullptr;
  const bool hasSuper = supers && supers->supersAreEnabled;
  m_superMeter->Object().SetActive(hasSuper);
  if (!hasSuper) m_inGameBoosterHud->MoveToMiddle();
  if (supers) m_superMeter->SetColor(supers->superColor);
  if (hasSuper) m_superMeter->SetSuperType(supers->superType);
  m_superMeter->requiredLevelToBeatToUnlock =
      m_boosterDatabase->GetRequiredLevelToComplete(BoosterType::SuperFillInLevel);
  m_superMeter->SetIsLocked(
      m_boosterDatabase->BoosterIsLocked(BoosterType::SuperFillInLevel, LevelsCompleted()));
  // With a highest completed index of 1, two levels are done and a fill can be bought. With only
  // one done, HandleSuperButtonClicked ignores a tap on a meter that isn't full. A test game sells
  // from the start.
  m_superMeter->isForSale =
      LevelsCompleted() >= kLevelsBeforeSuperSale || shooter::BaseGameInitializer::isTestGame();
}

// The one list of events and their handlers: Bind visits it to add, UnBind to remove, so a new
// event belongs here and not in either of them. The visitor is generic because the events carry
// different arguments. Sources are looked up anew on each call, so removal reaches a handler only
// if the same manager, board and launcher are still in place.
template <class Visit>
void VuvavedGameplayHud::ForEachSource(Visit visit) {
  using Hud = VuvavedGameplayHud;
  // Not even the buttons are bound then, as handlers such as HandleSuperButtonClicked use shooter_
  // unchecked.
  if (!shooter_) return;
  visit(shooter_->InputEnabledChangeEvent, &Hud::SetInteractable);
  visit(shooter_->WinEventStart, &Hud::OnWinStart);
  visit(shooter_->CollectionCountUpdated, &Hud::OnItemCollected);
  visit(shooter_->IncreasedSuperFillActivationEvent, &Hud::OnIncreasedSuperFill);
  if (SuperManager* supers = SuperManager::Current())
    visit(supers->SuperValueUpdated, &Hud::OnSuperValueUpdated);
  if (shooter::IBoard* board = shooter_->Board.Get()) {
    visit(board->BubbleAddedEvent, &Hud::OnBubbleAdded);
    visit(board->BubbleRemovedEvent, &Hud::OnBubbleRemoved);
  }
  if (auto* launcher = shooter_->GetBubbleLauncher()) {
    visit(launcher->BubbleThrownEvent, &Hud::OnBubbleThrown);
    visit(launcher->ShotKeptEvent, &Hud::OnShotKept);
  }
  if (m_superMeter) visit(m_superMeter->Clicked, &Hud::HandleSuperButtonClicked);
  if (m_inGameBoosterHud) {
    visit(m_inGameBoosterHud->RainbowBubbleRequested, &Hud::HandleRainbowBubbleRequested);
    visit(m_inGameBoosterHud->VerticalZapRequested, &Hud::HandleVerticalZapRequested);
    visit(m_inGameBoosterHud->HorizontalZapRequested, &Hud::HandleHorizontalZapRequested);
    visit(m_inGameBoosterHud->ColorClearRequested, &Hud::HandleColorClearRequested);
  }
  if (m_moreBubblesInGameButton) visit(m_moreBubblesInGameButton->Clicked, &Hud::HandleMoreBubblesClicked);
}

void VuvavedGameplayHud::Bind() {
  BaseGameplayHUD::Bind();
  ForEachSource([this](auto& event, auto handler) { event.Add(this, handler); });
}

void VuvavedGameplayHud::UnBind() {
  BaseGameplayHUD::UnBind();
  ForEachSource([this](auto& event, auto handler) { event.Remove(this, handler); });
}

void VuvavedGameplayHud::Begin() {
  SetIsOn(true);
  m_bossHud->Begin();
  if (m_superMeter) m_superMeter->Begin();
}

void VuvavedGameplayHud::Finish() {
  SetIsOn(false);
  m_bossHud->Finish();
  if (m_superMeter) m_superMeter->Finish();
}

// --- following the level ---

// The booster that waits in the sling has its button lit, however it came or went.
void VuvavedGameplayHud::OnLateUpdate() {
  if (!shooter_) return;
  for (BoosterType booster : InGameBoosterHud::kBoosters) {
    BoosterButton* button = m_inGameBoosterHud->ButtonOf(booster);
    if (!button) continue;
    // A streak's booster counts as active too, but it can't be put back by a tap, so no button is
    // lit for it.
    const bool isActive = shooter_->IsBoosterActive(booster) && !HoldsStreakBooster();
    if (button->IsBoosterActive() != isActive) button->SetIsBoosterActive(isActive);
    // The answer depends on the inventory, the sling and the ad service, so it is worked out anew
    // each time instead of on an event.
    button->ToggleFreeBanner(Advertising::UseInGameBanners() && OffersVideo(booster));
  }
}

// The offer of more bubbles is checked again here, since the queue may have become short enough
// since the last time. A removed bubble only changes the objective.
void VuvavedGameplayHud::OnBubbleAdded(shooter::IBubble*) {
  m_bubbleObjectiveHud->RefreshBubbleQuantity();
  ShowMoreBubbleInGameBooster();
}

void VuvavedGameplayHud::OnBubbleRemoved(shooter::IBubble*) {
  m_bubbleObjectiveHud->RefreshBubbleQuantity();
}

// Any throw ends the particles that HandleSuperButtonClicked switched on.
void VuvavedGameplayHud::OnBubbleThrown(shooter::IBubble*) {
  SetSuperParticles(false);
}

// Said at the button, where a booster can be put back.
void VuvavedGameplayHud::OnShotKept() {
  // Where the booster has no button the meter's place is used, and with neither there is nowhere
  // to show the text.
  const BoosterButton* button = m_inGameBoosterHud->ButtonOf(shooter_->BoosterInSling());
  if (!button && !m_superMeter) return;
  const auto where = button ? engine::Vec2(button->TooltipPosition()) : m_superMeter->TooltipPosition();
  OpenHudToolTip("MaxWumpleText", "Booster_Kept_Text", where);
}

void VuvavedGameplayHud::OnItemCollected() {
  m_itemObjectiveHud->IncrementProgress();
}

void VuvavedGameplayHud::OnWinStart() {
  SetInteractable(false);
  // A booster still in the sling goes back to the inventory, so the win doesn't use it up.
  DeactivateActiveBoosterIfAny();
  GameplayHudSlide::SlideOut();
}

void VuvavedGameplayHud::ShowMoreBubbleInGameBooster() {
  using Keys = GameConstantsKeys;
  if (!m_moreBubblesInGameButton || !shooter_ || !GameConstants::ConstantsLoaded()) return;
  if (GameConstants::GetInt(Keys::MoreBubblesInGameIsEnabled) == 0) return;
  // This goes by the player's progress, not by the level being played: with 9 levels completed and
  // an unlock level of 10, 9 + 1 is enough.
  if (LevelsCompleted() + 1 < GameConstants::GetInt(Keys::MoreBubblesInGameLevelUnlock)) return;
  // If the limit were 5, a queue of 6 would end here and a queue of 5 would unlock the button.
  // Nothing in this method locks it again; Setup and Deliver do that.
  if (shooter_->GetBubbleQueue()->BubbleCount() >
      GameConstants::GetInt(Keys::MoreBubblesInGameBubblesLeftToActivate))
    return;
  m_moreBubblesInGameButton->SetIsLocked(false);
  m_moreBubblesInGameButton->SetDisplayedQuantity(GameConstants::GetInt(Keys::MoreBubblesInGameQuantity));
}

// --- the super ---

void VuvavedGameplayHud::HandleSuperButtonClicked() {
  if (!shooter_->InputEnabled() || shooter_->GetBubbleQueue()->IsAnimating()) return;
  // A meter that isn't full sells a fill instead of firing the super.
  if (m_superMeter->superValue() < 1) {
    if (!m_superMeter->isForSale) return;
    const int levelIndex = shooter::BaseGameInitializer::LevelIndex();
    // On a level whose tutorial teaches a super or booster the store stays shut, unless the
    // tutorial is the one about buying a fill.
    const bool isTaught =
        FtueManager::IsFtueShown() && m_boosterDatabase->IsSuperOrBoosterFtueAtLevelNumber(levelIndex);
    if (!isTaught || FtueManager::IsSuperBuyFTUE()) OpenBoosterStorePopup(BoosterType::SuperFillInLevel);
    return;
  }
  if (shooter_->BoosterOrSuperIsActiveInLauncher())
    return ShowUseActiveBoosterToolTip(m_superMeter->TooltipPosition());
  if (m_superActivatedSFX) AudioManager::Instance().PlaySoundEffect(m_superActivatedSFX);
  shooter_->ActivateSuper();
  // Asked after the activation, so the particles stay off if nothing came into the launcher.
  SetSuperParticles(shooter_->BoosterOrSuperIsActiveInLauncher());
}

void VuvavedGameplayHud::OnSuperValueUpdated(float value) {
  if (!m_superMeter) return;
  // Counts only the step to full: 0.8 to 1 counts, a repeated 1 doesn't. The old value is read
  // from the meter, so this has to come before SetSuperValue.
  if (value == 1 && m_superMeter->superValue() < 1) ++*UserLevelStats::superFillAmount;
  m_superMeter->SetSuperValue(value);
  // Neither an emptied nor a full meter makes the charging sound, only the values between.
  if (value > 0 && value < 1 && m_superChargingSFX)
    AudioManager::Instance().PlaySFXOnceWithinOneSecond(m_superChargingSFX);
}

void VuvavedGameplayHud::OnIncreasedSuperFill() {
  if (m_superMeter) m_superMeter->ActivateExtraSuperFill();
}

void VuvavedGameplayHud::SetSuperParticles(bool isActive) {
  if (m_superParticleAnimator) m_superParticleAnimator->SetBool("Active", isActive);
}

}  // namespace game
