/*
 * Shows the cards of the quest pane: an active quest, the countdown to the next and a locked
 * place. Init of an active card fills in everything and decides from the progress now and that
 * last seen whether the chest opens at once, after the meter has run, or not yet. LetCollect then
 * hands the taps to the chest. The clicks to swap or collect are handled by the pane, not here.
 */
#include "village/quests/QuestItems.h"

#include <algorithm>

#include "content/placeables/WumpleDatabase.h"
#include "content/tables/IconDatabase.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "engine/data/Format.h"
#include "engine/files/Preferences.h"
#include "engine/sound/AudioClip.h"
#include "events/chests/RewardChestTooltipButton.h"
#include "foundation/services/ServerTime.h"
#include "foundation/texts/Localization.h"
#include "foundation/texts/Strings.h"
#include "progression/quests/QuestManager.h"
#include "ui/audio/AudioManager.h"
#include "ui/meters/UIImageFillMeter.h"
#include "ui/texts/TextWithFieldLocalizer.h"
#include "ui/tooltips/ToolTipService.h"
#include "ui/tooltips/ToolTipText.h"
#include "ui/widgets/CallToAction.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(ActiveQuestItem);
ENGINE_COMPONENT(CooldownQuestItem);
ENGINE_COMPONENT(LockedQuestItem);

// Puts the goal in place of the first number of two or more characters and leaves single digits
// alone. With the goal "75", "Win 1 of 50 races" becomes "Win 1 of 75 races".
std::string WithGoal(std::string description, const std::string& goal) {
  constexpr const char* kDigits = "0123456789";
  const auto endOfDigits = [&](std::size_t from) {
    return std::min(description.find_first_not_of(kDigits, from), description.size());
  };
  for (std::size_t begin = 0; (begin = description.find_first_of(kDigits, begin)) != description.npos;
       ++begin) {
    std::size_t end = endOfDigits(begin);
    // A space between digits groups thousands, so "5 000" is one number and is replaced whole. At
    // the end of the text this reads the closing null, which a string allows.
    if (description[end] == ' ' && endOfDigits(end + 1) > end + 1) end = endOfDigits(end + 1);
    if (end - begin > 1) return description.replace(begin, end - begin, goal);
  }
  return description;
}

// --- an active quest ---

void ActiveQuestItem::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_animator", m_animator);
  f("m_titleText", m_titleText);
  f("m_descriptionText", m_descriptionText);
  f("m_progressText", m_progressText);
  f("m_fillImage", m_fillImage);
  f("m_rewardImage", m_rewardImage);
  f("m_rewardImageOpen", m_rewardImageOpen);
  f("m_iconDatabase", m_iconDatabase);
  f("m_resetButton", m_resetButton);
  f("m_toolTipButton", m_toolTipButton);
  f("m_collectButton", m_collectButton);
  f("m_newQuestSfx", m_newQuestSfx);
}

void ActiveQuestItem::OnStart() {
  m_resetButton->Clicked.Add(this, &ActiveQuestItem::OnResetClicked);
  m_collectButton->Clicked.Add(this, &ActiveQuestItem::OnCollectClicked);
}

Quest* ActiveQuestItem::GetQuest() const {
  return quest_.Get();
}

void ActiveQuestItem::Init(Quest& quest) {
  // A wait begun by an earlier Init would otherwise open the chest for the quest or progress shown
  // now.
  StopAllRoutines();
  quest_ = &quest;
  const QuestData& data = quest.questData;
  const int progress = quest.Progress(), goal = data.goalAmount;
  m_titleText->SetText(Localization::GetText(data.titleLocalizationId));
  ShowDescription();
  m_progressText->SetText(Localization::ConvertInt(progress) + "/" + Localization::ConvertInt(goal));
  SetRewardIcon(data.RewardType());
  m_toolTipButton->SetChestType(data.RewardType());

  const std::string key = "lastSeenProgress_" + data.id;
  // Capped, so the meter starts at full at most. With 3 seen, 7 now and a goal of 10 it runs from
  // 0.3 to 0.7. The goal must not be zero, as it divides below.
  const int last = std::min(engine::Preferences::GetInt(key), goal);
  m_fillImage->SetInitialValue(float(last) / goal);
  m_fillImage->SetFillAmount(float(progress) / goal);
  // After the old value is read, so that the next Init starts from here.
  engine::Preferences::SetInt(key, progress);

  // Back to the closed chest first, since a card can be filled again. LetCollect turns both
  // settings round.
  m_collectButton->SetInteractable(false);
  m_rewardImage->SetCatchesTouches(true);
  // Comes first: with 10 of 10 seen but 2 now, the chest must not open. Full already when last
  // seen, it opens at once; full since then, it waits for the meter. Otherwise no trigger is
  // fired.
  if (progress < last) {
    ResetAnimation();
  } else if (last >= goal) {
    InstantComplete();
  } else if (progress >= goal) {
    StartRoutine(CompleteWhenFilled());
  }
}

void ActiveQuestItem::ShowDescription() {
  const QuestData& data = quest_->questData;
  const std::string text = Localization::GetText(data.descriptionLocalizationId);
  // Texts about placing a decoration have marks to fill in; the others carry a number that
  // WithGoal swaps. For an unknown decoration the old text stays.
  if (data.questType != QuestType::placeDecoration) {
    m_descriptionText->SetText(WithGoal(text, Localization::ConvertInt(data.goalAmount)));
  } else if (const auto* decoration = WumpleDatabase::Instance()->TryGetDecorationData(data.decorationId)) {
    m_descriptionText->SetText(Replace(Replace(text, "[x]", std::to_string(data.goalAmount)), "[itemName]",
                                       Localization::GetText(decoration->nameLocalizationId)));
  }
}

void ActiveQuestItem::SetRewardIcon(ChestType chestType) {
  using enum ChestType;
  // Other types leave both pictures as they were. The ids are built by name, such as "EventChest"
  // and "EventChest_Open" for Jeweled.
  if (chestType != Wood && chestType != Silver && chestType != Gold && chestType != Jeweled) return;
  const std::string id = (chestType == Jeweled ? "Event" : engine::EnumName(chestType)) + "Chest";
  m_rewardImage->SetSprite(m_iconDatabase->GetIcon(id));
  m_rewardImageOpen->SetSprite(m_iconDatabase->GetIcon(id + "_Open"));
}

void ActiveQuestItem::SetCanReset(bool canReset) {
  SetShown(m_resetButton, canReset);
}

void ActiveQuestItem::SetNewQuest(bool isNew) {
  // Set for false as well, which clears the mark of an earlier quest; the sound is for new ones
  // alone.
  m_animator->SetBool("NewQuest", isNew);
  if (isNew) AudioManager::Instance().PlaySoundEffect(m_newQuestSfx);
}

void ActiveQuestItem::SetCalling(bool isCalling) {
  m_collectButton->Object().Get<CallToAction>()->SetCalling(isCalling);
}

void ActiveQuestItem::ResetAnimation() {
  m_animator->SetTrigger("Reset");
}

void ActiveQuestItem::Close() {
  m_animator->SetTrigger("Close");
}

engine::Routine ActiveQuestItem::CompleteWhenFilled() {
  // Gives the meter time to fill before the chest opens.
  co_await engine::Seconds(0.5);
  Complete();
}

void ActiveQuestItem::LetCollect(const char* trigger) {
  m_animator->SetTrigger(trigger);
  m_collectButton->SetInteractable(true);
  // The picture stops taking touches, so that they can reach the button.
  m_rewardImage->SetCatchesTouches(false);
}

// --- the next one ---

void CooldownQuestItem::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_cooldownText", m_cooldownText);
}

void CooldownQuestItem::Init(engine::DateTimeOffset nextQuestTime) {
  m_nextQuestTime = nextQuestTime;
  // Writes the time at once rather than showing the prefab's text until the next update.
  OnUpdate();
}

void CooldownQuestItem::OnUpdate() {
  // Held at zero once the time has passed. Days count as hours: 1 day, 2 hours, 3 minutes and 4
  // seconds read 26:03:04.
  const engine::TimeSpan left = std::max(m_nextQuestTime - ServerTime::Now(), engine::TimeSpan());
  m_cooldownText->SetText(engine::Format("{0}:{1:00}:{2:00}", static_cast<int>(left.TotalHours()),
                                         left.Minutes(), left.Seconds()));
}

// --- locked ---

void LockedQuestItem::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_button", m_button);
  f("m_text", m_text);
}

void LockedQuestItem::OnStart() {
  m_button->Clicked.Add(this, &LockedQuestItem::OnClicked);
  m_text->SetText(Localization::GetText("Level") + " " +
                  std::to_string(QuestManager::GetRequiredLevelToUnlock()));
}

void LockedQuestItem::OnClicked() {
  ToolTipService& toolTips = *ToolTipService::Instance();
  auto* tip = toolTips.GetToolTip<ToolTipText>("QuestLockedToolTip");
  if (!tip) return;
  tip->toolTipText->fields = {std::to_string(QuestManager::GetRequiredLevelToUnlock())};
  tip->toolTipText->SetId("DecorationSubTabLocked_Text");
  // Opens 50 units above the card's own origin, wherever the card stands in the pane.
  toolTips.OpenAt(tip, GetTransform().ToWorld({0, 50}));
}

}  // namespace game
