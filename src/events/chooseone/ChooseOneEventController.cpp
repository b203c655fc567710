/*
 * Runs the choose-one event: a run goes through stages of rolls, and each roll is either a bomb or
 * a reward, with decoys for the other boxes. StartEvent draws the first roll. After a roll,
 * ThereAreMoreRolls moves the position on and NextRoll draws for it, while RetryRoll draws again
 * at the same place after a bomb. The event's data is held twice, as the latest received and as
 * the one being played, so that new data can't change a run under way.
 */
#include "events/chooseone/ChooseOneEventController.h"

#include <algorithm>

#include "events/chooseone/DailyStarts.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/logging/LogIt.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/missions/MissionService.h"

namespace game {

ENGINE_COMPONENT(ChooseOneEventController);

namespace {

constexpr int kSafeRollsAtTheStart = 2;
constexpr int kCoinsInPlaceOfACharacter = 900;

RewardElementData DrawFrom(const ChooseOneEventRewardTableData& table, int multiplier) {
  RewardElementData reward = RandomElement(table.rewards);
  // The multiplier is for amounts only: 5 coins times 3 become 15, but a character stays as the
  // table has it.
  if (reward.npcId.empty()) reward.amount *= multiplier;
  return reward;
}

const ChooseOneEventRewardTableData& DrawTable(const ChooseOneEventData& event,
                                               const ChooseOneEventRewardData& weights) {
  // The three weights are shares of their sum, which need not be 100. With 60, 30 and 10, a draw
  // of 59 is common, 60 and 89 are uncommon and 90 is rare.
  const int upToUncommon = weights.commonPercentage + weights.uncommonPercentage;
  const int drawn = engine::Random::Shared().Int(0, upToUncommon + weights.rarePercentage);
  if (drawn < weights.commonPercentage) return event.commonRewardTable;
  return drawn < upToUncommon ? event.uncommonRewardTable : event.rareRewardTable;
}

}  // namespace

void ChooseOneEventController::Init(std::shared_ptr<const ChooseOneEventData> data) {
  latestEvent_ = std::move(data);
  // During a run only latestEvent_ changes; EndEvent takes it over.
  if (state != ChooseOneEventState::Active) {
    currentEvent_ = latestEvent_;
    fakeRollRewards.clear();
  }
  VuvavedPlayerData* record = VuvavedSaveService::Record();
  if (!record) return;
  DailyStarts(*record).ApplyDailyReset();
  VuvavedSaveService::Instance()->Save(false);
}

// --- the course of a run ---

void ChooseOneEventController::StartEvent() {
  // Ends any run still going and, more to the point, brings in the latest data before the first
  // stage is looked up.
  EndEvent();
  currentStageIndex = currentRollIndex = retriesUsed = 0;
  wonNpcs_.clear();
  // Without a playable stage the state stays InActive and nothing is drawn.
  if (!GetCurrentStage()) return;
  state = ChooseOneEventState::Active;
  NextRoll();
}

void ChooseOneEventController::NextRoll() {
  // GenerateFakeRoll only appends, so the old decoys have to go first.
  fakeRollRewards.clear();
  rollReward = {};
  GenerateRoll(false);
  GenerateFakeRoll();
  const std::string outcome =
      bombRoll ? "BOMB"
               : "Reward : " + engine::EnumName(rollReward.type) + " x" + std::to_string(rollReward.amount);
  LogIt::Log("Stage: " + std::to_string(currentStageIndex) + " - Roll: " + std::to_string(currentRollIndex) +
             " - Wenla? " + (IsWenlaRoll() ? "True" : "False") + "\n" + outcome);
}

// More than a question: it records a character just won, steps to the next roll or stage, and ends
// the run after the last. Call it once for each finished roll, before NextRoll.
bool ChooseOneEventController::ThereAreMoreRolls() {
  const ChooseOneEventStageData* stage = GetCurrentStage();
  if (!stage) return true;
  // Recorded before the next draw, which then counts this character as owned.
  if (!rollReward.npcId.empty()) wonNpcs_.push_back(rollReward.npcId);
  // In a stage of three rolls, index 2 is the last: 3 is not below 3, so the run goes on with roll
  // 0 of the next stage.
  if (currentRollIndex + 1 < std::ssize(stage->rolls)) {
    ++currentRollIndex;
    return true;
  }
  if (currentStageIndex + 1 < std::ssize(currentEvent_->stages)) {
    ++currentStageIndex;
    currentRollIndex = 0;
    return true;
  }
  state = ChooseOneEventState::InActive;
  return false;
}

bool ChooseOneEventController::TryPayForRetry() {
  // Paying doesn't count the retry; RetryRoll does. Called in the other order, this would charge
  // the following price.
  return GetActualRetryData()->TryPay();
}

// The new decoys stand behind the old ones, so the boxes go on showing those.
void ChooseOneEventController::RetryRoll(bool addRetry) {
  if (addRetry) ++retriesUsed;
  // True rules out another bomb and draws from the weighted tables, as on a roll that is free of
  // bombs.
  GenerateRoll(true);
  GenerateFakeRoll();
}

void ChooseOneEventController::EndEvent() {
  state = ChooseOneEventState::InActive;
  currentEvent_ = latestEvent_;
}

// --- where it stands ---

const ChooseOneEventStageData* ChooseOneEventController::GetCurrentStage() const {
  if (!currentEvent_ || !currentEvent_->IsPlayable()) return nullptr;
  const auto& stages = currentEvent_->stages;
  return currentStageIndex < std::ssize(stages) ? &stages[currentStageIndex] : nullptr;
}

const ChooseOneEventRollData* ChooseOneEventController::GetCurrentStageRoll() const {
  const ChooseOneEventStageData* stage = GetCurrentStage();
  return stage && currentRollIndex < std::ssize(stage->rolls) ? &stage->rolls[currentRollIndex] : nullptr;
}

const ChooseOneEventRetryData* ChooseOneEventController::GetActualRetryData() const {
  if (!currentEvent_ || currentEvent_->continueCostList.empty()) return nullptr;
  const auto& prices = currentEvent_->continueCostList;
  // The last price holds for all further retries: with three prices, the fourth retry costs as
  // much as the third.
  return &prices[std::min<std::size_t>(retriesUsed, prices.size() - 1)];
}

bool ChooseOneEventController::IsWenlaRoll() const {
  const ChooseOneEventRollData* roll = GetCurrentStageRoll();
  return roll && roll->freeBombRoll;
}

// --- drawing ---

void ChooseOneEventController::GenerateRoll(bool bombDefuse) {
  const ChooseOneEventStageData* stage = GetCurrentStage();
  if (!stage) return;
  const ChooseOneEventRewardData& rewards = stage->rewardConfiguration;
  // A safe roll can't be a bomb and may give uncommon or rare rewards; other rolls draw from the
  // common table only.
  const bool isSafe = bombDefuse || IsWenlaRoll();
  // A reward is drawn below even for a bomb, so callers must look at bombRoll before they use
  // rollReward.
  bombRoll = !isSafe && IsBombRoll();
  GenerateRollReward(isSafe ? DrawTable(*currentEvent_, rewards) : currentEvent_->commonRewardTable,
                     rewards.multiplier);
}

bool ChooseOneEventController::IsBombRoll() const {
  // Rolls 0 and 1 of the first stage are spared, whatever their percentage says.
  if (currentStageIndex == 0 && currentRollIndex < kSafeRollsAtTheStart) return false;
  const ChooseOneEventRollData* roll = GetCurrentStageRoll();
  // At 25 percent a draw of 24 is a bomb and 25 is not; at 0 none is.
  return roll && engine::Random::Shared().Int(0, 100) < roll->bombPercentage;
}

void ChooseOneEventController::GenerateRollReward(const ChooseOneEventRewardTableData& table,
                                                  int multiplier) {
  rollReward = DrawFrom(table, multiplier);
  if (rollReward.npcId.empty()) return;
  const MissionService::Ids owned = GetOwnedNpcs();
  if (!owned.contains(rollReward.npcId)) return;
  // A character the player has is exchanged for another. If the service names none, coins take its
  // place, in a fixed amount that the stage's multiplier doesn't touch.
  rollReward.npcId = MissionService::RollForRandomNpc(owned);
  if (rollReward.npcId.empty()) rollReward = {BoosterType::CoinsSingle, kCoinsInPlaceOfACharacter, {}};
}

std::set<std::string> ChooseOneEventController::GetOwnedNpcs() const {
  std::set<std::string> owned = MissionService::GetOwnedNpcs();
  // Those won earlier in this run count as well, so drawing one again leads to an exchange.
  owned.insert(wonNpcs_.begin(), wonNpcs_.end());
  return owned;
}

// Decoys skip the check for owned characters, so a box may show one the player has. Amounts of 2,
// 1 and 1 add four decoys, in the order common, uncommon, rare.
void ChooseOneEventController::GenerateFakeRoll() {
  const ChooseOneEventStageData* stage = GetCurrentStage();
  if (!stage) return;
  const int multiplier = stage->rewardConfiguration.multiplier;
  GenerateFakeRollRewards(currentEvent_->commonRewardTable, stage->commonRewardsAmount, multiplier);
  GenerateFakeRollRewards(currentEvent_->uncommonRewardTable, stage->nonCommonRewardAmount, multiplier);
  GenerateFakeRollRewards(currentEvent_->rareRewardTable, stage->rareRewardAmount, multiplier);
}

void ChooseOneEventController::GenerateFakeRollRewards(const ChooseOneEventRewardTableData& table, int count,
                                                       int multiplier) {
  for (int i = 0; i < count; ++i) fakeRollRewards.push_back(DrawFrom(table, multiplier));
}

}  // namespace game
