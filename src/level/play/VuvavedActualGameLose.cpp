/*
 * Takes an attempt from the moment it is lost or abandoned to a replay or the map. Lose offers a
 * second chance; buying it, the free one and a watched video all meet in StartSecondChance, which
 * lets the same attempt go on. Closing the offer leads to GiveUp, and so does a confirmed quit.
 * GiveUp charges for the attempt and opens a lose popup, a separate one for the event's map.
 * didTriggerGameLossPopup marks the attempt as settled and didJustQuit tells a quit from a loss,
 * so both are set before the steps that read them.
 */
#include <algorithm>

#include "BubbleShooterFramework/data/UserLevelStats.h"
#include "content/tables/BoosterDatabase.h"
#include "engine/canvas/Text.h"
#include "engine/machine/Preferences.h"
#include "events/minimap/MinimapEventManager.h"
#include "events/streak/StreakEventsManager.h"
#include "foundation/constants/GameConstants.h"
#include "foundation/logging/LogIt.h"
#include "foundation/texts/Localization.h"
#include "level/play/VuvavedActualGame.h"
#include "level/popups/QuitWarningPopups.h"
#include "level/popups/VuvavedLosePopup.h"
#include "level/popups/VuvavedSecondChancePopup.h"
#include "level/popups/WumpleMinimapLosePopup.h"
#include "level/tutorials/FtueManager.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/rewards/RewardSystemService.h"
#include "rules/boosters/StartBoosters.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "services/ads/Advertising.h"
#include "services/analytics/Analytics.h"
#include "services/messages/IAM.h"
#include "ui/popups/IPopupService.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

namespace {

using Stats = UserLevelStats;

// The number of the chance is appended to either prefix, from 1 to 4, so the constants must be
// named that way to be found.
constexpr const char* kPriceKey = "SECOND_CHANCE_COST_";
constexpr const char* kSalePriceKey = "SECOND_CHANCE_COST_SALE_";

// What comes with the first, second... second chance that is bought. The next one stays the same while the
// player hasn't met the booster that it would add.
struct Tier {
  // Slots left out of the table are zero and GrantSecondChanceBoosters skips only None, so None
  // has to be the enum's zero value.
  BoosterType boosters[2];
  BoosterType nextNeeds;
};

// The first purchase adds no booster, the second a RainbowBubble. The last row serves every
// purchase after the third row has been passed.
constexpr Tier kTiers[] = {
    {{}, BoosterType::RainbowBubble},
    {{BoosterType::RainbowBubble}, BoosterType::VerticalZap},
    {{BoosterType::RainbowBubble, BoosterType::VerticalZap}, BoosterType::HorizontalZap},
    {{BoosterType::RainbowBubble, BoosterType::HorizontalZap}, BoosterType::None},
};
constexpr int kLastTier = std::size(kTiers) - 1;

// Only to those who have had the free one, can't pay, and never have.
bool OffersVideo(const VuvavedPlayerData& record) {
  // With 999 coins the video is still offered, with 1000 it is not.
  constexpr int kEnoughCoins = 1000;
  return record.usedFreebeeSecondChance && Advertising::IsPlacementReady(AdLocation::SECONDCHANCE) &&
         record.GetCoins() < kEnoughCoins && record.iapPurchaseHistory.empty();
}

void ShowWaysToPay(VuvavedSecondChancePopup& popup, VuvavedPlayerData& record) {
  // The old flag is read and set in one go, so the hint counts as seen even if the free chance is
  // gone and it isn't drawn.
  const bool hasSeenHint = std::exchange(record.seenFTUESecondChance, true);
  if (record.usedFreebeeSecondChance) {
    popup.OnFTUEClicked();
    if (OffersVideo(record)) popup.ShowWatchAd();
    return;
  }
  popup.ShowFreebee();
  // The free chance is offered until it is used, but its hint appears only the first time.
  SetShown(popup.FTUEParent, !hasSeenHint);
  SetLabel(popup.FTUEName, Localization::GetText("CharacterTuvo"));
  SetLabel(popup.FTUEText, Localization::GetText("FTUE_second_chance_hard_level"));
}

void DropStreak(VuvavedPlayerData& record) {
  const auto event = StreakEventsManager::GetActiveEvent();
  if (!event) return;
  // OneDrop takes one step, so 5 becomes 4 and 0 stays 0. The other case clears the streak.
  record.currentStreakProgress =
      event->m_streakLoseType == StreakLoseType::OneDrop ? std::max(record.currentStreakProgress - 1, 0) : 0;
  // The progress already viewed may not exceed the real one: 5 viewed with 4 left comes down to 4,
  // while a lower value is kept.
  record.userViewedStreakProgress = std::min(record.userViewedStreakProgress, record.currentStreakProgress);
}

}  // namespace

void VuvavedActualGame::Lose() {
  // GiveUp sets the flag, so an attempt that was given up gets no further offer.
  if (!didTriggerGameLossPopup) ShowSecondChancePopup(true);
  Stats::StopFPS();
  RequestLossMessage(IsBossLevel() ? "iam.game.bossLevelFail" : "iam.game.levelFail");
  // The run of losses starts again at 1 after a win, and reading sessionLastWin also clears it. A
  // win followed by two losses gives 1, then 2.
  ++*Stats::sessionLose;
  *Stats::sessionSameLevelLose =
      std::exchange(*Stats::sessionLastWin, false) ? 1 : *Stats::sessionSameLevelLose + 1;
  Analytics::UpdateLevelSession();
}

// Messages count levels from 1, so index 0 is sent as 1. With 2 attempts stored and the record
// still open, the amount is 3.
void VuvavedActualGame::RequestLossMessage(const std::string& trigger,
                                           std::function<void(bool)> onDismissed) const {
  // A closed record has counted its attempt already.
  const int attempt = engine::Preferences::GetInt(Stats::kAttemptsKey) + (*Stats::isTracking ? 1 : 0);
  IAM::Request(trigger,
               {{"levelNumber", std::to_string(levelIndex + 1)}, {"amount", std::to_string(attempt)}},
               std::move(onDismissed));
}

// --- the second chance ---

int VuvavedActualGame::SecondChanceCost(const std::string& keyPrefix) const {
  // Without a sale there is no such constant.
  const int* cost =
      GameConstants::ints.Find(keyPrefix + std::to_string(std::min(secondChancesBought, kLastTier) + 1));
  // The key's number is capped: none bought asks for 1, three or more for 4. The buy handler reads
  // a 0 from the sale key as no sale.
  return cost ? *cost : 0;
}

// True opens and false closes. Both pass through the same four listeners, so what is added on
// opening is removed on closing.
void VuvavedActualGame::ShowSecondChancePopup(bool on) {
  auto* popup = popupService->GetPopup<VuvavedSecondChancePopup>("SecondChancePopup");
  Listen(on, popup->WatchAdEvent, &VuvavedActualGame::OnSecondChancePopupWatchAdClicked);
  Listen(on, popup->ConfirmEvent, &VuvavedActualGame::OnSecondChancePopupBuyClicked);
  Listen(on, popup->FreebeeEvent, &VuvavedActualGame::OnSecondChancePopupFreebeeClicked);
  Listen(on, popup->CancelEvent, &VuvavedActualGame::OnSecondChancePopupCloseClicked);
  if (on) {
    // ShowWaysToPay only shows these buttons and never hides them, so one from an earlier offer
    // could otherwise remain.
    popup->HideFreebee();
    popup->HideWatchAd();
    popup->Init(SecondChanceCost(kPriceKey), SecondChanceCost(kSalePriceKey), secondChancesBought,
                *m_boosterDatabase, levelIndex, OffersVideo(Record()), vuvavedShooter.Get());
    ShowWaysToPay(*popup, Record());
  }
  Show(on, popup);
  if (!on && isInfinityLevel) IAM::Request("iam.brunkoLevelFailQuit");
}

void VuvavedActualGame::OnSecondChancePopupBuyClicked() {
  LogIt::Log("OnSecondChanecPopupBuyClicked");
  const int sale = SecondChanceCost(kSalePriceKey);
  // Both prices depend on secondChancesBought, so they are worked out before
  // GrantSecondChanceBoosters can raise it.
  const int price = sale > 0 ? sale : SecondChanceCost(kPriceKey);
  if (Record().GetCoins() < price) {
    LogIt::Log(
        "OnSecondChanecPopupBuyClicked is opening the coin store because we do not have enough coins.");
    IAM::Request("iam.shop.noCoinsPopup");
    // The second chance popup isn't closed here, so the player can try again after buying coins.
    return OpenCoinStorePopup();
  }
  LogIt::Log("OnSecondChanecPopupBuyClicked is awarding a second chance and should not open the coin store.");
  WumpleInventory::RemoveCoins(price, CoinEffector::BUYSECONDCHANCE);
  Analytics::VirtualPurchase_Event("SecondChance", price, -1);
  // Coins and boosters change before StartSecondChance, so that its Save covers both.
  GrantSecondChanceBoosters();
  StartSecondChance();
  Advertising::DestroyAdBanner();
}

void VuvavedActualGame::GrantSecondChanceBoosters() {
  const Tier& tier = kTiers[std::min(secondChancesBought, kLastTier)];
  for (BoosterType booster : tier.boosters)
    if (booster != BoosterType::None)
      RewardSystemService::UpdateInventory({booster, 1, {}}, RewardSequenceType::SECONDCHANCE);
  // With 1 bought and VerticalZap still locked, the count stays 1, and the next purchase has the
  // same boosters and price. Past the last row the count goes on rising, but min holds the row.
  if (tier.nextNeeds == BoosterType::None ||
      !m_boosterDatabase->BoosterIsLocked(tier.nextNeeds, Record().highestLevelCompletedIndex + 1))
    ++secondChancesBought;
}

void VuvavedActualGame::OnSecondChancePopupWatchAdClicked() {
  Advertising::PlayRewardedVideo(
      AdLocation::SECONDCHANCE, "SECONDCHANCE", [game = engine::Ref(this)](bool didWatch) {
        // The video may end after the game object is gone or the loss is settled. The Ref is
        // tested before anything is read through it, and the chance is given only while the
        // shooter still stands at game over.
        if (!didWatch || !game || game->didTriggerGameLossPopup || !game->vuvavedShooter->GameIsOver) return;
        game->StartSecondChance();
        Advertising::DestroyAdBanner();
      });
}

void VuvavedActualGame::OnSecondChancePopupFreebeeClicked() {
  LogIt::Log("OnSecondChanecPopupFreebeeClicked");
  // Set before StartSecondChance, so that its Save records the free chance as used.
  Record().usedFreebeeSecondChance = true;
  StartSecondChance();
}

// Resumes the attempt, however the chance was come by. The statistic rises for the free one and
// the video too, not just for purchases.
void VuvavedActualGame::StartSecondChance() {
  ShowSecondChancePopup(false);
  Save(true);
  vuvavedShooter->SecondChance();
  ++*Stats::secondChancesPurchased;
}

void VuvavedActualGame::OnSecondChancePopupCloseClicked() {
  ShowSecondChancePopup(false);
  GiveUp(LifeEffector::LEVELLOST);
}

// --- the loss ---

void VuvavedActualGame::GiveUp(LifeEffector reason) {
  // Time away may have booked a loss already. Handing that back first keeps the life from being
  // taken twice and gives DropStreak the real streak: 5, set to 0 while away, is 5 again before
  // anything is taken off.
  EndAbsence();
  // From here on Lose, a late video and ApplicationPause treat the attempt as decided.
  didTriggerGameLossPopup = true;
  if (!heartService->IsUnlimitedHeartsActive()) {
    // Lives_Event reports only a life that RemoveHeart really took.
    if (heartService->HeartsRemaining() >= 1 && heartService->RemoveHeart()) {
      Analytics::Lives_Event(reason, -1);
    } else {
      LogIt::Warn(this, "Why are we trying to remove a heart the player doesn't have?");
    }
  }
  // Saved with the life, or closing the game now would spare the player the way back to the event's start.
  if (!isMinimapLevel)
    DropStreak(Record());
  else if (auto* events = MinimapEventManager::Instance())
    events->RecordLevelLoss();
  Save(!didJustQuit);
  isMinimapLevel ? OpenMinimapLosePopup() : ShowLosePopup(true);
}

void VuvavedActualGame::FinishLostAttempt(bool retried) {
  // After a confirmed quit the outcome stays QUIT, even if the player then chooses to replay.
  HandleEndLevelTracking(didJustQuit ? LevelOutcome::QUIT : LevelOutcome::LOST, retried);
}

void VuvavedActualGame::ReplayLostLevel() {
  // Without a life the attempt isn't finished yet. The no-hearts popup calls this again once a
  // life has been bought or earned.
  if (!heartService->HasHearts()) return ShowNoHeartsPopup(true);
  FinishLostAttempt(true);
  Replay();
}

void VuvavedActualGame::LeaveLostLevel() {
  Advertising::PlayInterstitial(1);
  Advertising::DestroyAdBanner();
  FinishLostAttempt(false);
  GoToWorldMap();
}

void VuvavedActualGame::ShowLosePopup(bool on) {
  auto* popup = popupService->GetPopup<VuvavedLosePopup>("VuvavedLosePopup");
  Listen(on, popup->PlayEvent, &VuvavedActualGame::OnLosePopupReplayClicked);
  Listen(on, popup->CancelEvent, &VuvavedActualGame::OnLosePopupQuitClicked);
  Listen(on, popup->HeartCounterClickedEvent, &VuvavedActualGame::OnLosePopupHeartCounterClicked);
  if (on) {
    popup->SetLevelIndex(levelIndex);
    popup->UpdateLevelInfoPopupData(StreakLevel(), IsStreakRunning(), heartService.Get());
    // Opening binds the boosters to this popup and closing unbinds them, so calls with true and
    // false belong in pairs.
    m_boosterHelper.BindTo(*popup, *popupService, m_iconDatabase);
    IAM::Request("iam.game.levelEnd");
  } else {
    m_boosterHelper.UnbindFrom(*popup);
  }
  Show(on, popup);
}

void VuvavedActualGame::OnLosePopupReplayClicked(int) {
  Advertising::PlayInterstitial(1);
  // Closed first, since ReplayLostLevel may open the no-hearts popup, whose Cancel brings this one
  // back.
  ShowLosePopup(false);
  ReplayLostLevel();
}

void VuvavedActualGame::OnLosePopupQuitClicked() {
  ShowLosePopup(false);
  LeaveLostLevel();
}

void VuvavedActualGame::OnLosePopupHeartCounterClicked() {
  ShowLosePopup(false);
  ShowNoHeartsPopup(true);
}

void VuvavedActualGame::OpenMinimapLosePopup() {
  vuvavedShooter->SetInputEnabled(false);
  // This popup has no choice of boosters, and the old ones are spent.
  StartBoosters::Clear();
  // The lose popup waits until the message is dismissed. The game object may be gone by then,
  // hence the Ref.
  RequestLossMessage(didJustQuit ? "iam.game.levelQuit" : "iam.game.levelFail_retry",
                     [game = engine::Ref(this)](bool) {
                       if (game) game->ShowMinimapLosePopup(true);
                     });
}

void VuvavedActualGame::ShowMinimapLosePopup(bool on) {
  auto* popup = popupService->GetPopup<WumpleMinimapLosePopup>("WumpleMinimapLosePopup");
  Listen(on, popup->ConfirmEvent, &VuvavedActualGame::OnMinimapLosePopupReplayClicked);
  Listen(on, popup->CancelEvent, &VuvavedActualGame::OnMinimapLosePopupQuitClicked);
  Show(on, popup);
}

void VuvavedActualGame::OnMinimapLosePopupReplayClicked() {
  // Once a scene change has begun, another click must not finish the attempt again.
  if (isLeaving_) return;
  Advertising::DestroyAdBanner();
  ShowMinimapLosePopup(false);
  // In a roguelike event a retry leads to the map instead of into the level, so lives aren't
  // checked, but the attempt still counts as retried.
  if (!IsRoguelikeEvent()) return ReplayLostLevel();
  Advertising::PlayInterstitial(1);
  FinishLostAttempt(true);
  GoToWorldMap();
}

void VuvavedActualGame::OnMinimapLosePopupQuitClicked() {
  ShowMinimapLosePopup(false);
  LeaveLostLevel();
}

// --- quitting ---

void VuvavedActualGame::OpenQuitConfirmationPopup() {
  // The shooter is held while the question is open. Cancel leads to the pause popup, which pauses
  // it again.
  vuvavedShooter->Pause();
  if (const auto event = MinimapEventManager::ShownEvent(); event && isMinimapLevel && IsRoguelikeEvent()) {
    auto* popup = popupService->GetPopup<MinimapLoseProgressWarningPopup>("MinimapLoseProgressWarningPopup");
    // Counts the levels after this one: with 10 in the event and index 3, 6 are left.
    popup->SetNumberOfLevelsToGo(event->numberOfLevels() - levelIndex - 1);
    m_quitConfirmationPopup = popup;
  } else {
    const bool losesStreak = !isMinimapLevel && Record().currentStreakProgress > 0 &&
                             StreakEventsManager::GetActiveEvent() &&
                             !FtueManager::IsSuperOrBoosterFtueAtLevelNumber(*m_boosterDatabase, levelIndex);
    auto* popup = popupService->GetPopup<LoseHeartWarningPopup>("LoseHeartWarningPopup");
    popup->UpdateData(heartService->IsUnlimitedHeartsActive(), losesStreak);
    m_quitConfirmationPopup = popup;
  }
  ShowQuitConfirmationPopup(true);
}

// Works on whichever warning OpenQuitConfirmationPopup has stored, so the member must be set
// before the first call.
void VuvavedActualGame::ShowQuitConfirmationPopup(bool on) {
  Listen(on, m_quitConfirmationPopup->ConfirmEvent, &VuvavedActualGame::OnQuitConfirmationConfirmClicked);
  Listen(on, m_quitConfirmationPopup->CancelEvent, &VuvavedActualGame::OnQuitConfirmationCancelClicked);
  ShowInFront(on, m_quitConfirmationPopup.Get());
}

void VuvavedActualGame::OnQuitConfirmationConfirmClicked() {
  // FinishLostAttempt and GiveUp both read this, so it comes first.
  didJustQuit = true;
  FinishLostAttempt(false);
  StopLoopingSFX();
  ShowQuitConfirmationPopup(false);
  GiveUp(LifeEffector::LEVELQUIT);
}

void VuvavedActualGame::OnQuitConfirmationCancelClicked() {
  ShowQuitConfirmationPopup(false);
  ShowPausePopup(true);
}

// Returns what it added, so that EndAbsence can take it out again. usedBoosters isn't cleared, so
// a second call without that removal would turn 2 used into 4 returned.
std::map<BoosterType, int> VuvavedActualGame::RefundBoosters() {
  const std::map<BoosterType, int> used = vuvavedShooter->usedBoosters;
  for (const auto& [booster, count] : used) Record().boosterInventory.Add(booster, count);
  return used;
}

}  // namespace game
