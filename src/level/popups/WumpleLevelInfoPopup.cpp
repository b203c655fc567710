/*
 * Fills the popup that is shown before a level: its goal, the character who helps, the reward or
 * event, and one offer. UpdateLevelInfoPopupData drives it all, and its order matters, since
 * several steps write the same subtitle and the last one wins. Missions, minimap levels and
 * infinity mode change what is shown. The hint is shown once per player record, and the back
 * button takes it away before it closes anything.
 */
#include "level/popups/WumpleLevelInfoPopup.h"

#include <optional>
#include <utility>

#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/data/GameMode.h"
#include "BubbleShooterFramework/data/LevelMetaDatabase.h"
#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "content/constants/GameConstants.h"
#include "content/constants/GameConstantsKeys.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "engine/objects/Methods.h"
#include "events/minimap/MinimapEventManager.h"
#include "foundation/logging/LogIt.h"
#include "foundation/texts/Localization.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/missions/MissionService.h"
#include "rules/bosses/Boss.h"
#include "services/ads/Advertising.h"
#include "store/offers/RetryOfferBundle.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(WumpleLevelInfoPopup);

void WumpleLevelInfoPopup::Fields(engine::Fields& f) {
  BoosterChoicePopup::Fields(f);
  f("m_gameModeTitleText", m_gameModeTitleText);
  f("m_gameModeSubText", m_gameModeSubText);
  f("m_clearAllBubblesImage", m_clearAllBubblesImage);
  f("m_pombleIconParent", m_pombleIconParent);
  f("m_prowlixImage", m_prowlixImage);
  f("m_morvathImage", m_morvathImage);
  f("quibbImage", quibbImage);
  f("m_quilloImage", m_quilloImage);
  f("m_tumboImage", m_tumboImage);
  f("m_zinnetImage", m_zinnetImage);
  f("m_brunkoImage", m_brunkoImage);
  f("m_rainbowChestParent", m_rainbowChestParent);
  f("m_rainbowChestImage", m_rainbowChestImage);
  f("m_rewardTooltipButton", m_rewardTooltipButton);
  f("m_blueSwipePaintObject", m_blueSwipePaintObject);
  f("m_minimapImage", m_minimapImage);
  f("eventPrize", eventPrize);
  f("m_ftuePopup", m_ftuePopup);
  f("m_retryOfferBundle", m_retryOfferBundle);
}

void WumpleLevelInfoPopup::Methods(engine::Methods& m) {
  BoosterChoicePopup::Methods(m);
  m("OnFTUEClicked", &WumpleLevelInfoPopup::OnFTUEClicked);
  m("OpenRewardToolTip", &WumpleLevelInfoPopup::OpenRewardToolTip);
}

void WumpleLevelInfoPopup::UpdateLevelInfoPopupData(const ILevelData& lData, int streakLevel,
                                                    bool isInfinityMode, bool isMinimapLevel) {
  hasGrantedAdBooster = false;
  // Set before ShowObjective, which reads it to choose the pictures.
  m_isMinimapLevel = isMinimapLevel;
  ShowCrown(isMinimapLevel ? 0 : streakLevel);
  ShowSuperCharacter(lData);
  // Infinity and minimap levels are never missions, whatever the database says of their index.
  const bool isMission =
      !isInfinityMode && !isMinimapLevel && LevelMetaDatabase::IsMissionLevel(LevelIndex());
  ShowObjective(lData, isMission);
  // Runs after ShowObjective to replace its subtitle. A mission is never a minimap level, so this
  // and ShowEventsWords don't overwrite each other.
  if (isMission) ShowMissionReward();
  if (isMinimapLevel) ShowEventsWords();
  ShowHintOnce();
  // One at a time: what helps with this level goes first.
  const auto offers = LevelOffers();
  // CheckRetryOffer also shows or hides its bundle, so it has to be called even when there are no
  // other offers. A bundle on offer passes null to ShowOffer; otherwise the last of the level's
  // offers is taken.
  ShowOffer(CheckRetryOffer() || offers.empty() ? nullptr : offers.back());
}

bool WumpleLevelInfoPopup::CheckRetryOffer() {
  if (!m_retryOfferBundle) return false;
  const auto bundle = RetryOfferBundle::FindBundleOnOffer();
  // Hides the bundle of an earlier call when none is on offer now; data is set only from a bundle
  // that exists.
  SetShown(m_retryOfferBundle, bundle != nullptr);
  if (bundle) m_retryOfferBundle->SetData(bundle);
  return bundle != nullptr;
}

void WumpleLevelInfoPopup::ShowSuperCharacter(const ILevelData& lData) {
  using Initializer = shooter::BaseGameInitializer;
  // A super type in the configuration goes before the one in the level's own data; an empty string
  // means there is none.
  const auto custom = Initializer::GetLevelConfiguration(Initializer::customSuperType, std::string());
  const std::string& type = custom.empty() ? lData.vuvavedData.superType : custom;
  // Zinnet also keeps the player company in a level without a super.
  const std::string id =
      type.empty() || type == "None" ? "Zinnet" : FlatLevelData::GetSuperWumpleIdBySuperType(type);
  // Holds references to the members, so the images aren't copied. A new character needs its pair
  // here, or it ends in the error below.
  const std::pair<const Art&, const char*> characters[] = {{m_quilloImage, "QuilloWumple"},
                                                           {m_tumboImage, "TumboWumple"},
                                                           {m_zinnetImage, "Zinnet"},
                                                           {m_brunkoImage, "BrunkoWumple"}};
  // Every image is set in the loop, so the one of a former level goes away. For "TumboWumple" just
  // the second shows; an unknown id hides all four and is logged.
  bool isKnown = false;
  for (const auto& [image, character] : characters) {
    SetShown(image, id == character);
    isKnown |= id == character;
  }
  if (!isKnown) LogIt::Error("WumpleLevelInfoPopup", "Could not find a super wumple image for " + id);
}

void WumpleLevelInfoPopup::ShowObjective(const ILevelData& lData, bool isMission) {
  GameMode mode{};
  engine::ParseEnum(lData.gameMode, mode);
  // Stays empty in a level without a boss. An empty optional equals no Boss, so the comparisons
  // below need no check of their own.
  const auto boss = IsBossGameMode(mode) ? std::optional(BossOf(mode, isMission)) : std::nullopt;
  // In a mission the reward stands for the goal, so neither the rescue nor the bubble art may
  // show.
  const bool isRescue = mode == GameMode::RescueWumple && !isMission;
  const bool clearsAll = mode == GameMode::PopBubbles && !isMission;

  const auto say = [this](const std::string& title, const std::string& subtitle) {
    SetLabel(m_gameModeTitleText, Localization::GetText(title));
    SetLabel(m_gameModeSubText, Localization::GetText(subtitle));
  };
  // Hidden just for a mission without a boss, for which no title is written below. A mission with
  // a boss keeps the boss's title, while its subtitle is replaced by ShowMissionReward.
  SetShown(m_gameModeTitleText, boss || !isMission);
  if (boss) {
    // The text ids are built from the enum's name, so renaming a boss breaks them. Morvath outside
    // a mission gives "Morvath_Level_Title" with "Morvath_Alone_Subtext"; in a mission the latter
    // is "Morvath_Level_Subtext".
    const bool isAlone = boss == Boss::Morvath && !isMission;
    const std::string name = engine::EnumName(*boss);
    say(name + "_Level_Title", name + (isAlone ? "_Alone_Subtext" : "_Level_Subtext"));
  }
  if (clearsAll) say("Clear_All_Bubbles_Title", "Clear_All_Bubbles_Subtext");
  if (isRescue) say("Rescue_Pombles_Title", "Rescue_Pombles_Subtext");

  SetShown(m_clearAllBubblesImage, clearsAll && !m_isMinimapLevel);
  SetShown(m_pombleIconParent, isRescue);
  SetShown(m_prowlixImage, boss == Boss::Prowlix && !isMission);
  SetShown(m_morvathImage, boss == Boss::Morvath && !isMission);
  SetShown(quibbImage, boss == Boss::Quibb && !isMission);
  SetShown(m_rainbowChestParent, isMission);
  SetShown(m_blueSwipePaintObject, !m_isMinimapLevel);
  SetShown(m_minimapImage, m_isMinimapLevel);
  // It stands where bosses and Pombles do.
  SetShown(eventPrize, !boss && !isRescue);
}

void WumpleLevelInfoPopup::ShowEventsWords() {
  MinimapEventManager* events = MinimapEventManager::Instance();
  const auto event = events ? events->GetActiveOrUpcomingEvent() : nullptr;
  // Without a manager or an event, the subtitle of ShowObjective stays.
  if (event) SetLabel(m_gameModeSubText, Localization::GetText(event->eventPreLevelBlurb_id));
}

void WumpleLevelInfoPopup::ShowMissionReward() {
  // Some villagers come in a chest, as a surprise.
  bool isInChest = true;
  if (MissionService* missions = MissionService::Instance()) {
    // Without an icon the chest keeps the sprite it has.
    if (auto icon = missions->GetMissionRewardIcon()) m_rainbowChestImage->SetSprite(std::move(icon));
    isInChest = missions->GetMissionRewardIconId() == "RainbowChest";
  }
  // The tooltip belongs to the chest, so a reward shown openly switches its button off. Without a
  // mission service the chest is assumed.
  m_rewardTooltipButton->SetEnabled(isInChest);
  SetLabel(m_gameModeSubText,
           Localization::GetText(isInChest ? "Collect_Chest_Text" : "Wumple_Collect_Title2"));
}

void WumpleLevelInfoPopup::OpenRewardToolTip() {
  OpenToolTip("ToolTip_Mission_Chest", m_rewardTooltipButton->Object());
}

void WumpleLevelInfoPopup::ShowHintOnce() {
  VuvavedPlayerData* record = VuvavedSaveService::Record();
  // A popup without the hint leaves the flag alone, so the one showing isn't used up unseen.
  if (!m_ftuePopup || !record) return;
  // Sets the flag and gives its old value in one step. The first time that is false, so the hint
  // shows and the record is saved; from then on it is true, and the hint is hidden without saving.
  const bool isNew = !std::exchange(record->hardDifficultyFTUEShown, true);
  SetShown(m_ftuePopup, isNew);
  if (isNew) VuvavedSaveService::Instance()->Save(false);
}

void WumpleLevelInfoPopup::OnFTUEClicked() {
  SetShown(m_ftuePopup, false);
}

bool WumpleLevelInfoPopup::AllowsVideo() const {
  // The constant works the other way round: 0 or less allows the video here, 1 or more forbids it.
  return GameConstants::GetInt(GameConstantsKeys::AdBoosterPopupInGame) <= 0;
}

void WumpleLevelInfoPopup::OnCloseClicked() {
  // The banner goes first, before the base class closes the popup.
  Advertising::DestroyAdBanner();
  BoosterChoicePopup::OnCloseClicked();
}

void WumpleLevelInfoPopup::OnBackButton() {
  // A ready popup with the hint up loses just the hint. Otherwise the press reaches the base
  // class, unless a loading screen is up, when it is ignored.
  if (m_ftuePopup && m_ftuePopup->IsActiveSelf() && IsReady()) return OnFTUEClicked();
  if (!shooter::LoadingScreen::IsLoading()) BoosterChoicePopup::OnBackButton();
}

}  // namespace game
