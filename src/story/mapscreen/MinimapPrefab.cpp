/*
 * Builds one look of the event map from the event's data and drives its animators. Init removes
 * the old buttons, puts a new one on each pivot, adds prize panels to the checkpoints still ahead,
 * and then sets the pictures of the prize and the avatar. It may be called again on the same map,
 * which is how lost progress gets drawn. The animators of the buttons are kept in level order, and
 * TriggerInitialButtonAnimations counts on that to find each level's state.
 */
#include "story/mapscreen/MinimapPrefab.h"

#include <algorithm>
#include <limits>

#include "content/characters/CollectionNpcGraphicLoader.h"
#include "content/characters/WumpleThumbnailIconDatabase.h"
#include "content/placeables/WumpleDatabase.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/ImageView.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "events/chests/RewardChestTooltip.h"
#include "events/minimap/MinimapEventManager.h"
#include "playerdata/record/CostumesManager.h"
#include "progression/rewards/RewardSystemService.h"
#include "story/mapscreen/MinimapPrefabButton.h"
#include "story/mapscreen/MinimapViewModel.h"
#include "story/mapscreen/MorvathMinimapNpcSpineAnimationController.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(MinimapPrefab);

namespace {

int Progress() {
  return MinimapEventManager::Instance()->GetCurrentEventProgress();
}

// A chest's ranges come from its type. For berries a negative bound is open: -1 and -1 become 0 to
// the largest int, while 5 and 10 stay as they are.
PossibleRewards RangesOf(const MinimapRewardCheckpointData& checkpoint) {
  if (checkpoint.rewardId != MinimapRewardCheckpointData::WUMPLEBERRY_REWARD) {
    return RewardSystemService::Instance()->GetPossibleRewardsForChestType(
        ChestTypeUtils::GetChestTypeByString(checkpoint.rewardId));
  }
  return {
      .minWumpleberries = std::max(checkpoint.minAmount, 0),
      .maxWumpleberries = checkpoint.maxAmount < 0 ? std::numeric_limits<int>::max() : checkpoint.maxAmount};
}

}  // namespace

void WumpleMinimapEventImageData::Fields(engine::Fields& f) {
  f("wumpleId", wumpleId);
  f("sprite", sprite);
}

void MinimapPrefab::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_buttonPivots", m_buttonPivots);
  f("normalButtonPrefab", normalButtonPrefab);
  f("rewardButtonPrefab", rewardButtonPrefab);
  f("rewardPrizePanelPrefab", rewardPrizePanelPrefab);
  f("m_avatarAnimator", m_avatarAnimator);
  f("m_bgAnimator", m_bgAnimator);
  f("m_bossAnimator", m_bossAnimator);
  f("introAnimationDelay", introAnimationDelay);
  f("buttonAnimationsDelay", buttonAnimationsDelay);
  f("decorationImage", decorationImage);
  f("wumpleReward", wumpleReward);
  f("decorationReward", decorationReward);
  f("costumeReward", costumeReward);
  f("avatarImage", avatarImage);
  f("defaultAvatarImage", defaultAvatarImage);
  f("avatarImages", avatarImages);
}

// The model is stored before the buttons are made, because each of them is given it. Without an
// event the map is only cleared.
void MinimapPrefab::Init(std::shared_ptr<const MinimapEventData> currentEvent, MinimapViewModel* model) {
  m_eventData = std::move(currentEvent);
  m_model = model;
  clearButtons();
  if (!m_eventData) return;
  instantiateButtons();
  showDecorationImage();
  changeAvatarImage();
}

// --- the buttons ---

engine::GameObject* MinimapPrefab::PivotOf(int levelNumber) const {
  // Levels count from 1 and pivots from 0, so level 3 stands on pivot 2. With 5 pivots, levels 0
  // and 6 give null.
  if (levelNumber < 1 || levelNumber > std::ssize(m_buttonPivots)) return nullptr;
  return m_buttonPivots[static_cast<std::size_t>(levelNumber - 1)].Get();
}

void MinimapPrefab::clearButtons() {
  m_buttonAnimators.clear();
  // Without this no panel would open after a rebuild, as the flag would still stand for a panel
  // that is gone.
  prizePanelShowed = false;
  for (const auto& pivot : m_buttonPivots) {
    if (!pivot) continue;
    // Walks a copy of the children, so that destroying one can't disturb the loop.
    for (engine::GameObject* button : std::vector(pivot->Children())) engine::DestroyNow(button);
  }
}

std::vector<int> MinimapPrefab::getRewardCheckpointsIndexes(
    const std::vector<MinimapRewardCheckpointData>& checkpoints) {
  std::vector<int> levels;
  for (const MinimapRewardCheckpointData& checkpoint : checkpoints) levels.push_back(checkpoint.levelIndex);
  // The binary search in instantiateButtons needs this order.
  std::ranges::sort(levels);
  return levels;
}

void MinimapPrefab::instantiateButtons() {
  const std::vector<int> checkpoints = getRewardCheckpointsIndexes(m_eventData->rewardCheckpoints);
  for (int level = 1; level <= std::ssize(m_buttonPivots); ++level) {
    const bool isCheckpoint = std::ranges::binary_search(checkpoints, level);
    engine::GameObject& object =
        engine::Instantiate(isCheckpoint ? rewardButtonPrefab : normalButtonPrefab, PivotOf(level));
    // A button without an animator still takes an entry, or the states of all later levels would
    // shift by one.
    m_buttonAnimators.emplace_back(object.GetInChildren<engine::Animator>(engine::Inactive::Include));
    MinimapPrefabButton& button = *object.Get<MinimapPrefabButton>();
    button.Init(m_model.Get(), level);
    if (isCheckpoint && Progress() < level && button.rewardPrizePanelPivot) AddPrizePanel(button, level);
  }
}

bool MinimapPrefab::showButtonPrizePanel(int levelNumber) const {
  return !prizePanelShowed && Progress() < levelNumber;
}

// With 3 levels won and checkpoints at 3, 5 and 8, level 3 gets no panel, 5 gets an open one, and
// 8 gets one that is made but hidden. This works because the buttons are made in ascending order:
// the first panel shown sets `prizePanelShowed`, and that keeps the later ones shut.
void MinimapPrefab::AddPrizePanel(const MinimapPrefabButton& button, int levelNumber) {
  // Always finds one, since the caller took the level number from this same list.
  const auto checkpoint = std::ranges::find(m_eventData->rewardCheckpoints, levelNumber,
                                            &MinimapRewardCheckpointData::levelIndex);
  auto& panel = *engine::Instantiate(rewardPrizePanelPrefab, button.rewardPrizePanelPivot.Get())
                     .Get<RewardChestTooltip>();
  panel.SetContent(RangesOf(*checkpoint));
  const bool isShown = showButtonPrizePanel(levelNumber);
  panel.Object().SetActive(isShown);
  panel.SetIsOn(isShown);
  prizePanelShowed |= isShown;
}

// With 3 levels won, an empty outcome and checkAll, levels 1 to 3 are won, 4 is current and the
// rest are locked. With an outcome, 3 is current as well. Without checkAll the outcome counts as
// shown even if the text is empty: 3 and 4 become current and no other button changes.
void MinimapPrefab::TriggerInitialButtonAnimations(const std::string& lastLevelOutcome,
                                                   int levelNumberCompleted, bool checkAll) {
  const bool isOutcomeShown = !lastLevelOutcome.empty() || !checkAll;
  int level = 0;
  for (const auto& animator : m_buttonAnimators) {
    ++level;
    if (!animator) continue;
    if (level == levelNumberCompleted + 1 || (level == levelNumberCompleted && isOutcomeShown))
      animator->SetInt(ANIMATOR_INT_NODESTATE, kCurrent);
    else if (checkAll)
      animator->SetInt(ANIMATOR_INT_NODESTATE, level <= levelNumberCompleted ? kWon : kLocked);
  }
}

// --- the prize and the avatar ---

MinimapPrefab::Prize MinimapPrefab::PrizeOf(const std::string& id) const {
  // Costumes are asked first, so an id known there is never looked up among the placeables. An
  // unknown id, or one of another type, gives neither picture nor frame.
  if (CostumesManager::GetCostumeData(id))
    return {CostumesManager::GetCostumeThumbnail(id), costumeReward.Get()};
  const WumpleDatabase* placeables = WumpleDatabase::Instance();
  if (!placeables || !placeables->TryGetBasePlaceableData(id)) return {};
  switch (placeables->GetNpcType(id)) {
    case NpcType::WUMPLE:
      return {WumpleThumbnailIconDatabase::Instance().GetSprite(id), wumpleReward.Get()};
    case NpcType::DECORATION:
      return {CollectionNpcGraphicLoader::GetDecorationThumbnailSprite(id), decorationReward.Get()};
    default:
      return {};
  }
}

void MinimapPrefab::showDecorationImage() {
  if (m_eventData->rewardPool.empty() || !m_eventData->showReward || !decorationImage) return;
  // A prize that has a frame but no picture loses that frame too, and is shown in the
  // decoration's.
  Prize shown = PrizeOf(MinimapEventManager::Instance()->GetMissingPrize(*m_eventData));
  // Without any picture, the image's own stands for a surprise.
  if (!shown.sprite) shown = {nullptr, decorationReward.Get()};
  for (const auto& frame : {wumpleReward, decorationReward, costumeReward})
    SetShown(frame, frame == shown.frame);
  decorationImage->Object().SetActive(true);
  decorationImage->SetOverrideSprite(shown.sprite);
}

// An empty id, or one that `avatarImages` doesn't list, leaves the picture as it is.
void MinimapPrefab::changeAvatarImage() {
  const std::string& id = m_eventData->playableWumpleId;
  if (!avatarImage || id.empty()) return;
  if (id == MinimapEventData::DEFAULT_PLAYABLE_WUMPLE_ID)
    return avatarImage->SetOverrideSprite(defaultAvatarImage);
  const auto entry = std::ranges::find(avatarImages, id, &WumpleMinimapEventImageData::wumpleId);
  if (entry != avatarImages.end()) avatarImage->SetOverrideSprite(entry->sprite);
}

// --- the animators ---

void MinimapPrefab::SetTriggerBgAnimator(const std::string& trigger) {
  // A look without this animator ignores the call, and so do the setters below. The view-model can
  // therefore drive every look in the same way.
  if (m_bgAnimator) m_bgAnimator->SetTrigger(trigger);
}

void MinimapPrefab::SetIntBgAnimator(const std::string& name, int value) {
  if (m_bgAnimator) m_bgAnimator->SetInt(name, value);
}

void MinimapPrefab::SetTriggerAvatarAnimator(const std::string& trigger) {
  if (m_avatarAnimator) m_avatarAnimator->SetTrigger(trigger);
}

void MinimapPrefab::SetIntAvatarAnimator(const std::string& name, int value) {
  if (m_avatarAnimator) m_avatarAnimator->SetInt(name, value);
}

void MinimapPrefab::SetTriggerLoseToMorvath() {
  if (m_bossAnimator) m_bossAnimator->SetLose();
}

}  // namespace game
