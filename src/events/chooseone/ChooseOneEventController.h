#pragma once

#include <memory>
#include <set>
#include <string>
#include <vector>

#include "engine/objects/Component.h"
#include "events/chooseone/ChooseOneEventData.h"

namespace game {

enum class ChooseOneEventState { InActive, Active, Fail, Completed };

// The rules of one run of the box game. Each outcome is drawn before the player picks a box, so the pick
// changes nothing. A run is not saved.
//
// StartEvent; then for each opened box RetryRoll after a bomb, else ThereAreMoreRolls and NextRoll; EndEvent.
class ChooseOneEventController : public engine::Component {
 public:
  // A run under way keeps its event: the new one takes over at its EndEvent, or at the next StartEvent.
  void Init(std::shared_ptr<const ChooseOneEventData> data);

  // Does nothing without an event that can be played.
  void StartEvent();
  // Draws the outcome and the decoys of the current roll.
  void NextRoll();
  // Moves on to the next roll; after the last one the run is over.
  bool ThereAreMoreRolls();
  // Takes the price of the next retry. False, with nothing taken, when the player has too little.
  bool TryPayForRetry();
  // Draws the current roll again, without a bomb.
  void RetryRoll(bool addRetry);
  void EndEvent();
  void CompleteEvent() { EndEvent(); }

  // Each is null where there is none, and is not to be kept beyond EndEvent.
  const ChooseOneEventData* GetCurrentEvent() const { return currentEvent_.get(); }
  const ChooseOneEventStageData* GetCurrentStage() const;
  const ChooseOneEventRollData* GetCurrentStageRoll() const;
  // The price of the next retry; the last of the list repeats.
  const ChooseOneEventRetryData* GetActualRetryData() const;

  bool IsWenlaRoll() const;
  // Those in the village, and those won in this run.
  std::set<std::string> GetOwnedNpcs() const;
  bool GetBombResult() const { return bombRoll; }

  int currentStageIndex = 0, currentRollIndex = 0;
  int retriesUsed = 0;
  ChooseOneEventState state = ChooseOneEventState::InActive;
  RewardElementData rollReward;                    // In the box that the player opens.
  std::vector<RewardElementData> fakeRollRewards;  // What the other boxes seem to have held.
  bool bombRoll = false;

 private:
  void GenerateRoll(bool bombDefuse);
  void GenerateRollReward(const ChooseOneEventRewardTableData& table, int multiplier);
  void GenerateFakeRoll();
  void GenerateFakeRollRewards(const ChooseOneEventRewardTableData& table, int count, int multiplier);
  bool IsBombRoll() const;

  std::shared_ptr<const ChooseOneEventData> currentEvent_, latestEvent_;
  std::vector<std::string> wonNpcs_;  // In this run. They count as owned, since nobody can be had twice.
};

}  // namespace game
