/*
 * Shows the boosters that can be taken into a level and turns taps on them into ToggleRequested,
 * leaving the choice itself to the listener. Refresh copies counts, locks and the current choice
 * from the save record, the booster table and StartBoosters into the buttons. The buttons,
 * kBoosters and kInputs are matched by index, so their orders must agree.
 */
#include "level/popups/LevelInfoBoosterHud.h"

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "content/tables/BoosterDatabase.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/boosters/BoosterButton.h"
#include "rules/boosters/StartBoosters.h"

namespace game {

using shooter::InputLocker;

namespace {

constexpr int kEverythingUnlocked = 9999;
// Each booster's own, which a tutorial can hold.
constexpr std::array kInputs{InputLocker::STARSHOWERPREGAME, InputLocker::SUPERFILLPREGAME,
                             InputLocker::MOREBUBBLESPREGAME};

}  // namespace

ENGINE_COMPONENT(LevelInfoBoosterHud);

void LevelInfoBoosterHud::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_starShowerButton", buttons_[0]);
  f("m_superFillButton", buttons_[1]);
  f("m_moreBubblesButton", buttons_[2]);
  f("m_boosterDatabase", m_boosterDatabase);
}

void LevelInfoBoosterHud::OnCreate() {
  for (std::size_t i = 0; i < kBoosters.size(); ++i)
    buttons_[i]->Clicked.Add(this, [this, i] {
      // A held input swallows the tap without a report, so a tutorial can block one booster and
      // leave the others usable.
      if (!InputLocker::IsLocked(kInputs[i])) ToggleRequested(kBoosters[i]);
    });
}

void LevelInfoBoosterHud::Refresh() {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  // Without a save record the buttons keep what they last showed.
  if (!record) return;
  // The index counts from 0 and the lock check gets the level after it: a highest completed index
  // of 4 gives 5. Minimap games pass a number meant to lie above the unlock levels.
  const int level = shooter::BaseGameInitializer::isMinimapGame() ? kEverythingUnlocked
                                                                  : record->highestLevelCompletedIndex + 1;
  for (std::size_t i = 0; i < kBoosters.size(); ++i) {
    BoosterButton& button = *buttons_[i];
    button.SetQuantity(record->boosterInventory.GetQuantity(kBoosters[i]));
    button.SetIsLocked(m_boosterDatabase->BoosterIsLocked(kBoosters[i], level));
    button.requiredLevelToBeatToUnlock = m_boosterDatabase->GetRequiredLevelToComplete(kBoosters[i]);
    button.SetIsBoosterActive(StartBoosters::Has(kBoosters[i]));
  }
}

void LevelInfoBoosterHud::ShowFreeBanners(bool areShown) {
  // Reads the count and lock that Refresh wrote into the button, so Refresh has to run before
  // this.
  for (const engine::Ref<BoosterButton>& button : buttons_)
    button->ToggleFreeBanner(areShown && button->Quantity() < 1 && !button->IsLocked());
}

}  // namespace game
