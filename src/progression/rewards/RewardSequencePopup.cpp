/*
 * Fills the popup with a reward, sets the stage, and plays the reward back item by item.
 * ShowReward hands Fill to Present; OnIntroStart then resets what the last use left behind, and
 * the first tap, or StartByItself where there is no chest, starts ShowAll. Each item goes through
 * ShowItem or StowItem, which first moves the one before it to the tray, and through
 * ShowNextRewardSequence, which plays the clip and waits for it. DispatchDoneEvent reports the
 * result and ends the sequence.
 */
#include "progression/rewards/RewardSequencePopup.h"

#include <algorithm>

#include "content/characters/CollectionNpcGraphicLoader.h"
#include "content/characters/WumpleThumbnailIconDatabase.h"
#include "content/placeables/WumpleDatabase.h"
#include "content/records/GoodsText.h"
#include "content/tables/BoosterDatabase.h"
#include "content/tables/IconDatabase.h"
#include "engine/animation/AnimationClip.h"
#include "engine/animation/ParticleSystem.h"
#include "engine/animation/SkeletonRenderer.h"
#include "engine/animation/Tween.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/Text.h"
#include "engine/device/Input.h"
#include "engine/objects/Time.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "engine/sound/AudioClip.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/logging/LogIt.h"
#include "foundation/texts/Localization.h"
#include "playerdata/currency/UnseenGoods.h"
#include "playerdata/record/CostumesManager.h"
#include "services/analytics/Analytics.h"
#include "services/messages/TransactionalManager.h"
#include "ui/audio/AudioManager.h"
#include "ui/popups/HudPopups.h"

namespace game {

ENGINE_COMPONENT(RewardSequencePopup);

namespace {

using engine::Routine;
using enum RewardSequenceType;

// Null for no title.
const char* TitleIdOf(RewardSequenceType type) {
  switch (type) {
    case DAILYGIFT:
      return "DAILYGIFT_UNLOCK_1.8";
    case TUVOQUEST:
    case WUMPLECOLLECTION:
      return "Mission Complete!";
    case BRUNKOSCHALLENGE:
      return "BrunkosReward";
    case SEASONAL:
      return "SeasonalEventHeader_Complete";
    case MISSION:
      return "MissionPopup_Header";
    case MINIMAP:
      return "MiniMap_Completed";
    case LOCATIONCOMPLETED:
      return "LocationCompletedChest";
    case FTUELOCATION:
      return "FTUEChest";
    case WEEKLYRANKING:
      return "WeeklyPrize_Title";
    case IAP:
    case VIDEO_AD:
    case OTHER:
      return nullptr;
    default:
      return "EventPrizeHeader";
  }
}

bool ShowsModels(RewardSequenceType type) {
  // For these types a character or decoration is shown as its thumbnail only, and no model is
  // loaded.
  return !Contains(std::array{CHOOSEONEEVENT, WUMPLECOLLECTION, FTUELOCATION, MISSION, DAILYGIFT}, type);
}

// Goods of equal rank count as equivalent, so their order among themselves is left to the sort.
int RankOf(BoosterType booster) {
  if (booster == BoosterType::CoinsSingle) return 0;
  if (booster == BoosterType::UnlimitedHearts) return 1;
  return booster == BoosterType::NPCUnlock ? 3 : 2;
}

// Particles that are already out are cleared before the restart, so that none from the last
// showing remain.
void Replay(engine::ParticleSystem& particles, engine::Color from, engine::Color to) {
  particles.SetStartColor(from, to);
  particles.Stop();
  particles.Clear();
  particles.Play();
}

// Takes all by value, because the routine outlives the call that started it. The owner is held as
// a Ref, so that after the wait it can be seen whether it still exists.
Routine ShowAndCall(ShownReward show, engine::Ref<engine::Trackable> owner, std::function<void()> then) {
  co_await RewardSequencePopup::ShowReward(std::move(show));
  if (owner) then();
}

}  // namespace

bool BoosterTypeSorter::operator()(BoosterType a, BoosterType b) const {
  return RankOf(a) < RankOf(b);
}

void ChestArt::Fields(engine::Fields& f) {
  f("chestType", chestType);
  f("chestSkinName", chestSkinName);
}

void BackgroundColor::Fields(engine::Fields& f) {
  f("rewardSequenceType", rewardSequenceType);
  f("backgroundColor", backgroundColor);
  f("bottomColor", bottomColor);
  f("particleSystem2StartColor", particleSystem2StartColor);
  f("particleSystem2EndColor", particleSystem2EndColor);
  f("particleSystem3StartColor", particleSystem3StartColor);
  f("particleSystem3EndColor", particleSystem3EndColor);
}

void RewardSequencePopup::Fields(engine::Fields& f) {
  BaseRewardSequencePopup::Fields(f);
  f("m_chestAnimator", m_chestAnimator);
  f("m_chestOpenAnimator", m_chestOpenAnimator);
  f("m_chest", m_chest);
  f("m_itemIcon", m_itemIcon);
  f("m_itemNameText", m_itemNameText);
  f("m_itemQantityText", m_itemQantityText);
  f("m_titleText", m_titleText);
  f("m_backgroundArt", m_backgroundArt);
  f("m_bottomArt", m_bottomArt);
  f("m_backgroundParticleSystem2", m_backgroundParticleSystem2);
  f("m_backgroundParticleSystem3", m_backgroundParticleSystem3);
  f("m_burstBottomParent", m_burstBottomParent);
  f("m_burstMinParent", m_burstMinParent);
  f("m_boosterDatabase", m_boosterDatabase);
  f("m_chestArtList", m_chestArtList);
  f("m_backgroundColors", m_backgroundColors);
  f("m_chestOpenAnimationClip", m_chestOpenAnimationClip);
  f("m_chestNewItemAnimationClip", m_chestNewItemAnimationClip);
  f("m_intervalBetweenNewItemDuration", m_intervalBetweenNewItemDuration);
  f("m_chestOpeningSfx", m_chestOpeningSfx);
  f("m_individualRewardOpenSFX", m_individualRewardOpenSFX);
  f("m_chestOpacity", m_chestOpacity);
  f("tray", tray);
  f("trayCard", trayCard);
}

// --- filling ---

Routine RewardSequencePopup::ShowReward(ShownReward show) {
  auto* popup = GetPopup<RewardSequencePopup>(kKey);
  // The lambda may refer to show, since this routine's frame keeps it until Present has ended.
  if (popup) co_await popup->Present([popup, &show] { popup->Fill(show); });
}

void RewardSequencePopup::ShowReward(ShownReward show, engine::Trackable* owner, std::function<void()> then) {
  engine::StartRoutine(ShowAndCall(std::move(show), owner, std::move(then)));
}

Routine RewardSequencePopup::Give(ShownReward show, std::function<void()> grantAndMark) {
  // Made before the popup is asked for, and kept in the routine's frame until the showing is over.
  const UnseenGoods goods(grantAndMark);
  co_await ShowReward(std::move(show));
}

CollectNpcAnimController* RewardSequencePopup::LastModel() {
  const auto* popup = GetPopup<RewardSequencePopup>(kKey);
  return popup ? popup->npcAnimationController() : nullptr;
}

void RewardSequencePopup::Fill(const ShownReward& show) {
  // OnIntroStart picks the title, colours and chest by these, so they have to be set before the
  // popup opens.
  rewardSequenceType = show.type;
  chestType = show.chest;
  rank_ = show.rank;
  SetRewards(show.reward);
}

void RewardSequencePopup::ClearRewards() {
  BaseRewardSequencePopup::ClearRewards();
  npcRewards.clear();
  npcCostumes.clear();
}

void RewardSequencePopup::SetNpcReward(const std::string& npcId) {
  // An empty id is dropped here, so ShowPlaceables never has to look one up.
  if (!npcId.empty()) AddOnce(npcRewards, npcId);
}

void RewardSequencePopup::SetNpcCostumeReward(const std::string& costumeId) {
  if (!costumeId.empty()) AddOnce(npcCostumes, costumeId);
}

// --- the stage ---

void RewardSequencePopup::OnIntroStart() {
  BaseRewardSequencePopup::OnIntroStart();
  // The same popup is used again, so the flag is still set from the last time; without this, OnTap
  // would ignore the tap that starts the sequence.
  m_isRewardSequencePlaying = false;
  const char* titleId = TitleIdOf(rewardSequenceType);
  // The rank goes where the text has a placeholder for it. A type without a title gets an empty
  // text, which also removes the one from the last use.
  m_titleText->SetText(titleId ? engine::Format(Localization::GetText(titleId), rank_) : "");
  SetBackgroundColor();
  // Has to come before ClearTray: ShowItem stows whatever icon was left from the last use, and
  // that makes a card which must go too.
  ShowItem(nullptr, "", "");
  ClearTray();
  // A trigger that was set but not yet used would otherwise fire after the reset.
  m_chestAnimator->ResetTrigger("NewItem");
  m_chestAnimator->ResetTrigger("Open");
  m_chestAnimator->SetTrigger("Reset");
  m_chestOpenAnimator->SetBool("Open", false);
  SetChest();

  const bool hasChest = chestType != ChestType::None;
  m_burstBottomParent->SetActive(hasChest);
  m_burstMinParent->SetActive(!hasChest);
  // Without a chest there is nothing to tap, so the sequence starts without the player.
  if (!hasChest) StartRoutine(StartByItself());
}

void RewardSequencePopup::OnUpdate() {
  BaseRewardSequencePopup::OnUpdate();
  // Clips animate the plain number; it is carried over to the skeleton on each update.
  m_chest->alpha = m_chestOpacity;
}

void RewardSequencePopup::SetBackgroundColor() {
  auto colors =
      std::ranges::find(m_backgroundColors, rewardSequenceType, &BackgroundColor::rewardSequenceType);
  // A type without colours of its own takes those of MISSION. If these are missing too, the stage
  // keeps the colours it has.
  if (colors == m_backgroundColors.end())
    colors = std::ranges::find(m_backgroundColors, MISSION, &BackgroundColor::rewardSequenceType);
  if (colors == m_backgroundColors.end()) return;
  m_backgroundArt->SetColor(colors->backgroundColor);
  m_bottomArt->SetColor(colors->bottomColor);
  Replay(*m_backgroundParticleSystem2, colors->particleSystem2StartColor, colors->particleSystem2EndColor);
  Replay(*m_backgroundParticleSystem3, colors->particleSystem3StartColor, colors->particleSystem3EndColor);
}

void RewardSequencePopup::SetChest() {
  // The list needs an entry for ChestType::None as well, with an empty skin name: that is what
  // hides the chest. Without an entry the error is logged and the chest stays as it was.
  const auto art = std::ranges::find(m_chestArtList, chestType, &ChestArt::chestType);
  if (art == m_chestArtList.end())
    return LogIt::Error(this, "Can't find " + engine::EnumName(chestType) + " from the art list.");
  m_chest->Object().SetActive(!art->chestSkinName.empty());
  if (!art->chestSkinName.empty()) m_chest->SetSkin(art->chestSkinName);
}

void RewardSequencePopup::ClearTray() {
  // Goes through a copy, since destroying a card changes the list of children.
  for (engine::GameObject* card : std::vector(tray->Children())) engine::DestroyNow(card);
}

// What has been shown flies to those before it, so that in the end all is seen together.
void RewardSequencePopup::StowItem() {
  constexpr float kSeconds = 0.35f, kWidth = 940, kMostForOne = 200, kSizeOnStage = 2.4f;
  // Behind a model the icon is hidden, but has its picture.
  if (!m_itemIcon->GetSprite()) return;
  // The card starts at the icon's place and at stage size, so that the item seems to fly off and
  // shrink as the tweens below take over.
  engine::GameObject& card = engine::Instantiate(trayCard, tray.Get());
  card.GetInChildren<engine::ImageView>()->SetSprite(m_itemIcon->GetSprite());
  card.GetInChildren<engine::Text>()->SetText(m_itemQantityText->GetText());
  card.transform.SetPosition(m_itemIcon->GetTransform().Position());
  card.transform.SetLocalScale(kSizeOnStage);

  // The new card is already among the children, so the count is at least 1 and can be divided by.
  const std::vector<engine::GameObject*>& cards = tray->Children();
  const auto count = static_cast<float>(cards.size());
  // Cards are 200 apart until the row would grow wider than 940, and then move together and
  // shrink. 3 cards stand at -200, 0 and 200 in full size; 8 cards have a step of 117.5, run from
  // -411.25 to 411.25 and are scaled to 0.5875.
  const float step = std::min(kMostForOne, kWidth / count);
  float x = -step * (count - 1) / 2;
  for (engine::GameObject* each : cards) {
    // A card may still be on its way from the step before; its old tweens would pull against the
    // new ones.
    engine::StopTweens(*each);
    engine::LocalMoveTo(*each, {x, 0}, kSeconds).With(engine::Ease::InOutQuad);
    engine::ScaleTo(*each, step / kMostForOne, kSeconds).With(engine::Ease::InOutQuad);
    x += step;
  }
}

void RewardSequencePopup::ShowItem(std::shared_ptr<engine::Sprite> icon, const std::string& name,
                                   const std::string& quantity) {
  // Comes first, because the card takes its picture and amount from the icon and text that are
  // overwritten below.
  StowItem();
  DropModel();
  // Has to be asked before the next line moves the icon away and leaves the pointer null.
  m_itemIcon->Object().SetActive(icon != nullptr);
  m_itemIcon->SetSprite(std::move(icon));
  m_itemNameText->SetText(name);
  m_itemQantityText->SetText(quantity);
}

// --- the sequence ---

Routine RewardSequencePopup::StartByItself() {
  // One frame later, so that OnIntroStart has finished setting the stage before the sequence
  // begins.
  co_await engine::NextFrame();
  OnTap();
}

void RewardSequencePopup::OnTap() {
  // Only the first tap starts the sequence, as the flag stays set until the next intro. Later
  // presses merely shorten the pauses in RewardDelayRoutine.
  if (std::exchange(m_isRewardSequencePlaying, true)) return;
  // Even with nothing to show the popup has to report that it is done, since Present waits for
  // that.
  if (m_rewardTable.empty() && npcRewards.empty() && npcCostumes.empty()) return DispatchDoneEvent();
  Play(ShowAll());
}

// The last pause leaves the final item in view for a moment before the popup reports that it is
// done.
Routine RewardSequencePopup::ShowAll() {
  co_await ShowGoods();
  co_await ShowCostumes();
  co_await ShowPlaceables();
  co_await RewardDelayRoutine();
  DispatchDoneEvent();
}

Routine RewardSequencePopup::ShowGoods() {
  // Sorted in a copy, as the table itself is ordered by its keys. The stable sort keeps that order
  // among goods of the same rank, so coins come first, then unlimited hearts, then the rest as in
  // the table.
  std::vector<std::pair<BoosterType, int>> goods(m_rewardTable.begin(), m_rewardTable.end());
  std::ranges::stable_sort(goods, BoosterTypeSorter(), &std::pair<BoosterType, int>::first);
  for (int step = 0; step < std::ssize(goods); ++step) {
    // Pauses before each item but the first, so that the first follows the tap at once.
    if (step > 0) co_await RewardDelayRoutine();
    const auto [booster, amount] = goods[step];
    ShowItem(m_iconDatabase->GetIcon(booster),
             booster == BoosterType::CoinsSingle ? Localization::GetText("Coins")
                                                 : m_boosterDatabase->GetLocalizedName(booster),
             QuantityText(booster, amount));
    co_await ShowNextRewardSequence(step);
  }
}

Routine RewardSequencePopup::ShowCostumes() {
  int step = 0;
  // A copy, so that the loop holds even if the list changes during one of the waits.
  for (const std::string& id : std::vector(npcCostumes)) {
    ShowItem(CostumesManager::GetCostumeThumbnail(id), CostumesManager::GetCostumeName(id), "");
    co_await ShowNextRewardSequence(step++);
  }
}

Routine RewardSequencePopup::ShowPlaceables() {
  int step = 0;
  for (const std::string& id : std::vector(npcRewards)) {
    const BasePlaceableData* placeable = WumpleDatabase::Instance()->TryGetBasePlaceableData(id);
    if (!placeable) {
      LogIt::Error(this, "There is no character or decoration " + id);
      // The step doesn't advance, so the next id that is known still counts as the first and gets
      // the opening.
      continue;
    }
    if (step > 0) co_await RewardDelayRoutine();
    const std::string name = Localization::GetText(placeable->nameLocalizationId);
    const bool isDecoration = WumpleDatabase::Instance()->GetNpcType(id) == NpcType::DECORATION;
    const bool showsModel = ShowsModels(rewardSequenceType);
    const auto thumbnail = isDecoration ? CollectionNpcGraphicLoader::GetDecorationThumbnailSprite(id)
                                        : WumpleThumbnailIconDatabase::Instance().GetSprite(id);
    // A decoration comes as its picture first, and then as it will stand in the village.
    if (isDecoration || !showsModel) {
      ShowItem(thumbnail, name, "");
      co_await ShowNextRewardSequence(step);
    } else {
      // ShowItem isn't called on this path, so the item before has to be stowed here, before its
      // picture and texts are replaced.
      StowItem();
    }
    if (showsModel) {
      co_await LoadModel(*placeable);
      // The thumbnail stands in for a model that has not been downloaded.
      m_itemIcon->SetSprite(thumbnail);
      // The picture was set above even when it stays hidden behind a model, because StowItem later
      // makes the card from it.
      m_itemIcon->Object().SetActive(thumbnail && !npcAnimationController());
      m_itemNameText->SetText(name);
      m_itemQantityText->SetText("");
      co_await ShowNextRewardSequence(step);
    }
    // Both views of a decoration share one step.
    ++step;
  }
}

// Step 0 plays the opening, with its own sound, trigger and clip; later steps play the clip for a
// new item. The routine ends after the length of the clip that was chosen, so a longer clip slows
// the sequence without a change here. A sound that isn't set is left out.
Routine RewardSequencePopup::ShowNextRewardSequence(int step) {
  const bool opens = step == 0;
  if (const auto& sound = opens ? m_chestOpeningSfx : m_individualRewardOpenSFX)
    AudioManager::Instance().PlaySoundEffect(sound);
  if (opens) {
    // Set before the trigger, so that the animator already knows which opening to take when it
    // fires.
    m_chestAnimator->SetBool("NoChestOpen", chestType == ChestType::None);
    m_chestOpenAnimator->SetBool("Open", true);
  }
  m_chestAnimator->SetTrigger(opens ? "Open" : "NewItem");
  co_await engine::Seconds((opens ? m_chestOpenAnimationClip : m_chestNewItemAnimationClip)->Length());
}

Routine RewardSequencePopup::RewardDelayRoutine() {
  // Ends at this time or on a press, whichever is first: with an interval of 0.5, a press after
  // 0.2 ends the pause there.
  const double end = engine::Time::Now() + m_intervalBetweenNewItemDuration;
  co_await engine::Until([end] { return engine::Time::Now() >= end || engine::Input::WasPressed(); });
}

void RewardSequencePopup::DispatchDoneEvent() {
  // Only chests are reported, and only with goods or a character in them: costumes alone send no
  // event. Of several characters, the first one's id is sent.
  if (chestType != ChestType::None && (!npcRewards.empty() || !m_rewardTable.empty()))
    Analytics::Chest_Event(rewardSequenceType, chestType, m_rewardTable,
                           npcRewards.empty() ? "" : npcRewards.front(), MissionRewardVisual::CHEST,
                           MissionRewardCadence::RANDOM);
  for (const std::string& id : npcRewards) {
    const WumpleData* character = WumpleDatabase::Instance()->TryGetWumpleData(id);
    // Nothing is sent for an id without character data, or while there is no manager.
    if (TransactionalManager* friends = TransactionalManager::Instance(); friends && character)
      friends->SendNotifications(TransactionalManager::NotificationType::WumpleUnlocked, {},
                                 Localization::GetText(character->nameLocalizationId));
  }
  // Comes last, since the report and the messages still read the lists of this showing.
  Finish();
}

}  // namespace game
