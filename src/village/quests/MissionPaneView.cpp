/*
 * Builds the cards of the elder's quests under m_attachPoint and keeps them in step with
 * QuestManager. LoadContent makes the cards and listens to its events, DestroyContent undoes both,
 * and the two have to alternate. Collecting takes a quest off the pane in Collect, while swapping
 * runs as a routine that waits for an answer. Since the pane can be hidden in the meantime, later
 * steps test isLoaded_ or the card again.
 */
#include "village/quests/MissionPaneView.h"

#include <algorithm>

#include "engine/resources/Template.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/quests/QuestManager.h"
#include "progression/rewards/RewardSequencePopup.h"
#include "progression/rewards/RewardSystemService.h"
#include "services/analytics/Analytics.h"
#include "ui/popups/NewPopupService.h"
#include "ui/popups/PopupWaits.h"
#include "village/quests/QuestItems.h"

namespace game {

ENGINE_COMPONENT(MissionPaneView);

namespace {

// The cards below it move up in the same frame.
void Discard(engine::GameObject& card) {
  card.SetActive(false);
  engine::Destroy(&card);
}

}  // namespace

void MissionPaneView::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_activeQuestItemPrefab", m_activeQuestItemPrefab);
  f("m_cooldownQuestItemPrefab", m_cooldownQuestItemPrefab);
  f("m_lockedQuestItemPrefab", m_lockedQuestItemPrefab);
  f("m_attachPoint", m_attachPoint);
  f("m_noQuestObject", m_noQuestObject);
}

// ShowPane may have come before the start, and then the pane has to stay open.
void MissionPaneView::OnStart() {
  if (!isLoaded_) Object().SetActive(false);
}

// However the cards have changed, one chest calls.
void MissionPaneView::OnUpdate() {
  const auto first = std::ranges::find_if(m_activeQuestItems, [](const auto& card) {
    return card->GetQuest() && card->GetQuest()->IsCompleted();
  });
  // Each card is told, so the call moves on by itself: with the second and third completed, the
  // second calls, and once it is collected the third does.
  for (auto card = m_activeQuestItems.begin(); card != m_activeQuestItems.end(); ++card)
    (*card)->SetCalling(card == first);
}

void MissionPaneView::ShowPane() {
  Object().SetActive(true);
  RefreshContent();
}

void MissionPaneView::HidePane() {
  DestroyContent();
  Object().SetActive(false);
}

void MissionPaneView::RefreshContent() {
  // Without this the cards would double, and so would the handlers of the events.
  DestroyContent();
  LoadContent();
}

// --- the cards ---

void MissionPaneView::LoadContent() {
  isLoaded_ = true;
  // This holds while the quests are off or locked; once they are unlocked, ShowWhatComes decides
  // again.
  m_noQuestObject->SetActive(!QuestManager::IsOn());
  if (QuestManager::IsUnlocked()) {
    for (const auto& quest : QuestManager::GetActiveQuests()) AddCard(*quest);
    ShowWhatComes();
  } else if (QuestManager::IsOn()) {
    // Locked cards are kept in no list. DestroyContent finds them as children of the attach point.
    for (std::size_t i = 0; i < QuestManager::kMaxQuests; ++i)
      engine::Instantiate(m_lockedQuestItemPrefab, m_attachPoint.Get());
  }
  // Also while locked, so that the first quests can replace the locked cards.
  QuestManager::RefreshEvent.Add(this, &MissionPaneView::OnNewQuest);
  QuestManager::QuestProgressChangeEvent.Add(this, &MissionPaneView::OnProgress);
}

void MissionPaneView::DestroyContent() {
  isLoaded_ = false;
  // Goes through a copy, as discarding cards may change the list of children.
  for (engine::GameObject* card : std::vector(m_attachPoint->Children())) Discard(*card);
  m_activeQuestItems.clear();
  m_cooldownQuestItem = nullptr;
  QuestManager::RefreshEvent.Remove(this, &MissionPaneView::OnNewQuest);
  QuestManager::QuestProgressChangeEvent.Remove(this, &MissionPaneView::OnProgress);
}

void MissionPaneView::AddCard(Quest& quest) {
  auto& card = *engine::Instantiate(m_activeQuestItemPrefab, m_attachPoint.Get()).Get<ActiveQuestItem>();
  m_activeQuestItems.emplace_back(&card);
  card.Init(quest);
  card.SetCanReset(QuestManager::CanChangeQuest());
  // Asked before the quest is marked as seen below, or no card would ever show as new.
  card.SetNewQuest(!QuestManager::IsQuestSeen(quest));
  card.ResetEvent.Add(this, &MissionPaneView::OnQuestResetRequested);
  card.CollectEvent.Add(this, &MissionPaneView::OnQuestCollectRequested);
  QuestManager::SetQuestAsSeen(quest);
}

// After the active quests: the countdown to the next one, or word that there is none.
void MissionPaneView::ShowWhatComes() {
  const bool isOneComing =
      QuestManager::GetActiveQuests().size() < QuestManager::kMaxQuests && QuestManager::HasNextQuest();
  m_noQuestObject->SetActive(m_activeQuestItems.empty() && !isOneComing);
  // Made anew each time, since a card added after the old countdown would stand behind it.
  if (m_cooldownQuestItem) Discard(std::exchange(m_cooldownQuestItem, nullptr)->Object());
  if (!isOneComing) return;
  m_cooldownQuestItem =
      engine::Instantiate(m_cooldownQuestItemPrefab, m_attachPoint.Get()).Get<CooldownQuestItem>();
  m_cooldownQuestItem->Init(QuestManager::GetNextRefreshTime());
}

void MissionPaneView::OnNewQuest() {
  // The first quests come together, and may take the place of locked cards.
  if (m_activeQuestItems.empty()) return RefreshContent();
  // The event does not say which quest is new, so it is taken to be the last one.
  AddCard(*QuestManager::GetActiveQuests().back());
  ShowWhatComes();
}

// The chest of one quest counts for another that asks for chests.
void MissionPaneView::OnProgress(const Quest& quest, int, int) {
  // Init lets the meter run on from the progress last seen. Quests are told apart by address, so a
  // card has to hold the manager's own object.
  for (const auto& card : m_activeQuestItems)
    if (card->GetQuest() == &quest) card->Init(*card->GetQuest());
}

// A second tap, before the popup of the first covers the pane.
bool MissionPaneView::IsBusy() const {
  return swap_ || NewPopupService::Instance()->IsTransitioning();
}

// --- collecting ---

void MissionPaneView::OnQuestCollectRequested(ActiveQuestItem& card) {
  const engine::Ref<Quest> quest = card.GetQuest();
  if (!quest || IsBusy()) return;
  Analytics::TuvosQuest_Event(TuvosQuestEffector::REWARDED, quest->questData.id);
  const ChestType chest = quest->questData.RewardType();
  const RewardData reward = RewardSystemService::Instance()->GetRewardForChestType(
      VuvavedSaveService::Record()->highestLevelCompletedIndex + 1, chest);
  engine::StartRoutine(RewardSequencePopup::Give({RewardSequenceType::TUVOQUEST, chest, reward},
                                                 [&] { Collect(*quest, reward); }));
}

void MissionPaneView::Collect(Quest& quest, const RewardData& reward) {
  // Looked up by quest, as the cards may have been rebuilt or removed since the tap. If none is
  // found, the quest is completed all the same.
  std::erase_if(m_activeQuestItems, [&](const auto& card) {
    if (card->GetQuest() != &quest) return false;
    Discard(card->Object());
    return true;
  });
  QuestManager::CompleteQuest(quest);
  RewardSystemService::Instance()->UpdateRewardDataInInventory(reward, RewardSequenceType::TUVOQUEST);
  // A hidden pane gets no countdown; the next LoadContent makes it. On an open one, the place just
  // freed may start one.
  if (isLoaded_) ShowWhatComes();
}

// --- swapping ---

void MissionPaneView::OnQuestResetRequested(ActiveQuestItem& card) {
  // Owned by nobody, so that the question is closed even if the pane is hidden meanwhile.
  if (!IsBusy()) swap_ = engine::StartRoutine(Swap(&card));
}

// The card is a Ref taken by value, so the routine has its own, and it is tested after each wait.
engine::Routine MissionPaneView::Swap(engine::Ref<ActiveQuestItem> card) {
  if (!co_await IsConfirmed("ChangeQuestPopup") || !card) co_return;

  card->Close();
  co_await engine::Seconds(0.2);
  if (!card || !card->GetQuest()) co_return;
  // Asked again, as the right to change may have gone while the popup was open. With no
  // replacement the closed card is filled with its old quest.
  Quest* replacement =
      QuestManager::CanChangeQuest() ? QuestManager::ChangeQuest(*card->GetQuest()) : nullptr;
  // On all cards, since this swap may have been the last one allowed.
  for (const auto& each : m_activeQuestItems) each->SetCanReset(QuestManager::CanChangeQuest());
  card->Init(*(replacement ? replacement : card->GetQuest()));
  // Init itself sees to the animation of a completed quest.
  if (!card->GetQuest()->IsCompleted()) card->ResetAnimation();
  if (!replacement) co_return;
  card->SetNewQuest(true);
  QuestManager::SetQuestAsSeen(*replacement);
  // Reached after a real swap alone; a refusal leaves nothing to save.
  VuvavedSaveService::Instance()->Save(false);
}

}  // namespace game
