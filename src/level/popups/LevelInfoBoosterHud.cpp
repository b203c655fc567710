#include "level/popups/LevelInfoBoosterHud.h"

#include <algorithm>

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "content/tables/BoosterDatabase.h"
#include "playerdata/record/VuvavedPlayerData.h"
#include "rules/boosters/BoosterButton.h"

namespace game {

using shooter::BaseGameInitializer;
using shooter::InputLocker;

namespace {

constexpr int kEverythingUnlocked = 9999;

}  // namespace

ENGINE_COMPONENT(LevelInfoBoosterHud);

void LevelInfoBoosterHud::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_starShowerButton", SlotOf(BoosterType::StarShower).button);
  f("m_superFillButton", SlotOf(BoosterType::SuperFill).button);
  f("m_moreBubblesButton", SlotOf(BoosterType::MoreBubbles).button);
  f("m_boosterDatabase", m_boosterDatabase);
}

std::size_t LevelInfoBoosterHud::IndexOf(BoosterType booster) {
  return static_cast<std::size_t>(std::find(kBoosters.begin(), kBoosters.end(), booster) - kBoosters.begin());
}

void LevelInfoBoosterHud::OnEnable() {
  ButtonOf(BoosterType::StarShower).Clicked.Add(this, &LevelInfoBoosterHud::HandleStarShowerClicked);
  ButtonOf(BoosterType::SuperFill).Clicked.Add(this, &LevelInfoBoosterHud::HandleSuperFillClicked);
  ButtonOf(BoosterType::MoreBubbles).Clicked.Add(this, &LevelInfoBoosterHud::HandleMoreBubblesClicked);
}

void LevelInfoBoosterHud::OnDisable() {
  for (const Slot& slot : slots_)
    if (!slot.button) return;
  ButtonOf(BoosterType::StarShower).Clicked.Remove(this, &LevelInfoBoosterHud::HandleStarShowerClicked);
  ButtonOf(BoosterType::SuperFill).Clicked.Remove(this, &LevelInfoBoosterHud::HandleSuperFillClicked);
  ButtonOf(BoosterType::MoreBubbles).Clicked.Remove(this, &LevelInfoBoosterHud::HandleMoreBubblesClicked);
}

void LevelInfoBoosterHud::HandleStarShowerClicked() {
  if (!InputLocker::IsLocked(InputLocker::STARSHOWERPREGAME)) StarShowerToggleRequested();
}

void LevelInfoBoosterHud::HandleSuperFillClicked() {
  if (!InputLocker::IsLocked(InputLocker::SUPERFILLPREGAME)) SuperFillToggleRequested();
}

void LevelInfoBoosterHud::HandleMoreBubblesClicked() {
  if (!InputLocker::IsLocked(InputLocker::MOREBUBBLESPREGAME)) MoreBubblesRequested();
}

void LevelInfoBoosterHud::UpdateInventoryCount() {
  if (!playerData) return;
  const bool isEvent = BaseGameInitializer::GetLevelConfiguration(BaseGameInitializer::isMiniMapLevel, false);
  const int lockLevel = isEvent ? kEverythingUnlocked : playerData->highestLevelCompletedIndex + 1;
  bool isAnyKnown = false;
  for (BoosterType booster : kBoosters) {
    BoosterButton& button = ButtonOf(booster);
    button.SetQuantity(playerData->boosterInventory.GetQuantity(booster));
    button.SetIsLocked(m_boosterDatabase->BoosterIsLocked(booster, lockLevel));
    button.requiredLevelToBeatToUnlock = m_boosterDatabase->GetRequiredLevelToComplete(booster);
    isAnyKnown |= !button.IsLocked();
  }
  Object().SetActive(isAnyKnown);
}

void LevelInfoBoosterHud::ShowFreeBanners(bool areShown) {
  for (BoosterType booster : kBoosters) {
    BoosterButton& button = ButtonOf(booster);
    button.ToggleFreeBanner(areShown && button.Quantity() < 1 && !button.IsLocked());
  }
}

int LevelInfoBoosterHud::InvCount(BoosterType booster) const {
  return ButtonOf(booster).Quantity();
}

void LevelInfoBoosterHud::SetInvCount(BoosterType booster, int count) {
  ButtonOf(booster).SetQuantity(count);
}

bool LevelInfoBoosterHud::IsOn(BoosterType booster) const {
  return ButtonOf(booster).IsBoosterActive();
}

void LevelInfoBoosterHud::SetIsOn(BoosterType booster, bool on) {
  ButtonOf(booster).SetIsBoosterActive(on);
}

void LevelInfoBoosterHud::RememberToggles() {
  for (Slot& slot : slots_) slot.remembered = slot.button->IsBoosterActive();
}

void LevelInfoBoosterHud::ConsumeRememberedToggles() {
  for (Slot& slot : slots_) {
    if (std::exchange(slot.remembered, false)) slot.button->SetIsBoosterActive(true);
    if (slot.enforced) slot.button->EnforceActive();
  }
}

void LevelInfoBoosterHud::EnforceActive(BoosterType booster) {
  SlotOf(booster).enforced = true;
  ButtonOf(booster).EnforceActive();
}

void LevelInfoBoosterHud::ResetEnforcement() {
  for (Slot& slot : slots_) slot.enforced = false;
}

}  // namespace game
