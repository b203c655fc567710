/*
 * Runs the booster bar from parallel arrays, in which one index means the same booster for the
 * type, button, field name, request event and input lock. OnCreate ties each button's click to its
 * event, Setup locks buttons by the player's progress, and OnUpdate keeps the quantities in step
 * with the inventory. What a request leads to is up to those who listen.
 */
#include "level/hud/InGameBoosterHud.h"

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "content/tables/BoosterDatabase.h"
#include "engine/canvas/RectTransform.h"
#include "engine/objects/GameObject.h"
#include "foundation/logging/LogIt.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/boosters/BoosterButton.h"

namespace game {

ENGINE_COMPONENT(InGameBoosterHud);

namespace {

using shooter::InputLocker;

// In the order of the boosters.
constexpr const char* kFields[] = {"m_rainbowBubbleButton", "m_verticalZapButton", "m_horizontalZapButton",
                                   "m_colorClearButton"};
// Pointers to members let one loop raise the right event. The order must stay that of kBoosters:
// index 1 is the vertical zap in each array.
constexpr engine::Event<> InGameBoosterHud::*kRequests[] = {
    &InGameBoosterHud::RainbowBubbleRequested, &InGameBoosterHud::VerticalZapRequested,
    &InGameBoosterHud::HorizontalZapRequested, &InGameBoosterHud::ColorClearRequested};
constexpr int kInputs[] = {InputLocker::RAINBOWINGAME, InputLocker::VERTICALZAPINGAME,
                           InputLocker::HORIZONTALZAPINGAME, InputLocker::COLORCLEARINGAME};

}  // namespace

void InGameBoosterHud::Fields(engine::Fields& f) {
  Component::Fields(f);
  for (size_t i = 0; i < buttons_.size(); ++i) f(kFields[i], buttons_[i]);
  f("m_boosterDatabase", m_boosterDatabase);
}

// Also null for a booster whose button isn't set, so callers have to check.
BoosterButton* InGameBoosterHud::ButtonOf(BoosterType booster) const {
  for (size_t i = 0; i < buttons_.size(); ++i)
    if (kBoosters[i] == booster) return buttons_[i].Get();
  return nullptr;
}

void InGameBoosterHud::OnCreate() {
  for (size_t i = 0; i < buttons_.size(); ++i) {
    if (!buttons_[i]) {
      LogIt::Error(this, std::string("null ") + kFields[i]);
      // The other buttons still get their clicks.
      continue;
    }
    // The lock is asked for at the press and not here, so one that is set later counts too. The
    // index is captured by value because the loop is over by then.
    buttons_[i]->Clicked.Add(this, [this, i] {
      if (!InputLocker::IsLocked(kInputs[i])) (this->*kRequests[i])();
    });
  }
}

void InGameBoosterHud::Setup() {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  // Turns an index from 0 into a number of levels: index 11 means 12 completed. Without a record
  // it is 0, as for a new player.
  const int levelsCompleted = record ? record->highestLevelCompletedIndex + 1 : 0;
  for (BoosterType booster : kBoosters) {
    BoosterButton* button = ButtonOf(booster);
    if (!button) continue;
    button->SetIsBoosterActive(false);
    button->SetIsLocked(m_boosterDatabase->BoosterIsLocked(booster, levelsCompleted));
    button->requiredLevelToBeatToUnlock = m_boosterDatabase->GetRequiredLevelToComplete(booster);
  }
}

void InGameBoosterHud::MoveToMiddle() {
  if (auto* rect = Object().Get<engine::RectTransform>())
    rect->SetAnchoredPosition({0, rect->AnchoredPosition().y});
}

void InGameBoosterHud::OnUpdate() {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  // Without a record the buttons keep the quantities they had.
  if (!record) return;
  for (size_t i = 0; i < buttons_.size(); ++i) {
    BoosterButton* button = buttons_[i].Get();
    if (!button) continue;
    const int owned = record->boosterInventory.GetQuantity(kBoosters[i]);
    // Compared every frame, but set only after a change, for instance when a booster was used or
    // bought.
    if (button->Quantity() != owned) button->SetQuantity(owned);
  }
}

}  // namespace game
