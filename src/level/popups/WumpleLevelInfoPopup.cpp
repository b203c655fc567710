#include "level/popups/WumpleLevelInfoPopup.h"

#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/data/GameMode.h"
#include "BubbleShooterFramework/data/LevelMetaDatabase.h"
#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "engine/data/Format.h"
#include "engine/objects/Methods.h"
#include "events/minimap/MinimapEventManager.h"
#include "foundation/constants/GameConstants.h"
#include "foundation/constants/GameConstantsKeys.h"
#include "foundation/logging/LogIt.h"
#include "foundation/texts/Localization.h"
#include "level/hud/LevelTitle.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/missions/MissionService.h"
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
                                                    bool isInfinityMode, bool isMinimapLevel,
                                                    float /*targetWinRate*/) {
  hasGrantedAdBooster = false;
  GameMode mode{};
  engine::ParseEnum(lData.gameMode, mode);
  m_isMinimapLevel = isMinimapLevel;
  m_isMissionLevel = !isInfinityMode && !isMinimapLevel && LevelMetaDatabase::IsMissionLevel(LevelIndex());
  m_isPombleLevel = mode == GameMode::RescueWumple && !m_isMissionLevel;
  boss_ = IsBossGameMode(mode) ? std::optional(BossOf(mode, m_isMissionLevel)) : std::nullopt;
  LogIt::Log(engine::Format("isBoss:{0} isBossOnly:{1} isMission:{2}", boss_.has_value(),
                            mode == GameMode::BossOnly, m_isMissionLevel));

  ShowCrown(isMinimapLevel ? 0 : streakLevel);
  ShowSuperCharacter(lData);
  SetShown(m_minimapImage, isMinimapLevel);
  SetShown(m_blueSwipePaintObject, !isMinimapLevel);
  ShowObjective(mode);
  if (isInfinityMode) UpdateLevelHeaderText(Localization::GetText("BrunkosChallenge"));
  if (isMinimapLevel) ShowEventHeader();
  ShowCharacterArt();
  if (m_isMissionLevel) ShowMissionReward();
  ShowHintOnce();
  // One at a time: what helps with this level goes first.
  const auto offers = LevelOffers();
  ShowOffer(CheckRetryOffer() || offers.empty() ? nullptr : offers.back());
}

bool WumpleLevelInfoPopup::CheckRetryOffer() {
  if (!m_retryOfferBundle) return false;
  const auto bundle = RetryOfferBundle::FindBundleOnOffer();
  SetShown(m_retryOfferBundle, bundle != nullptr);
  if (bundle) m_retryOfferBundle->SetData(bundle);
  return bundle != nullptr;
}

void WumpleLevelInfoPopup::ShowSuperCharacter(const ILevelData& lData) {
  using Initializer = shooter::BaseGameInitializer;
  const auto custom = Initializer::GetLevelConfiguration(Initializer::customSuperType, std::string());
  const std::string& type = custom.empty() ? lData.vuvavedData.superType : custom;
  // Zinnet also keeps the player company in a level without a super.
  const std::string id =
      type.empty() || type == "None" ? "Zinnet" : FlatLevelData::GetSuperWumpleIdBySuperType(type);
  const std::pair<const Art&, const char*> characters[] = {{m_quilloImage, "QuilloWumple"},
                                                           {m_tumboImage, "TumboWumple"},
                                                           {m_zinnetImage, "Zinnet"},
                                                           {m_brunkoImage, "BrunkoWumple"}};
  bool isKnown = false;
  for (const auto& [image, character] : characters) {
    SetShown(image, id == character);
    isKnown |= id == character;
  }
  if (!isKnown) LogIt::Error("WumpleLevelInfoPopup", "Could not find a super wumple image for " + id);
}

void WumpleLevelInfoPopup::ShowObjective(GameMode mode) {
  const auto say = [this](const std::string& title, const std::string& subtitle) {
    SetLabel(m_gameModeTitleText, Localization::GetText(title));
    SetLabel(m_gameModeSubText, Localization::GetText(subtitle));
  };
  const bool clearsAll = mode == GameMode::PopBubbles && !m_isMissionLevel;
  SetShown(m_gameModeTitleText, boss_ || !m_isMissionLevel);
  SetShown(m_clearAllBubblesImage, clearsAll && !m_isMinimapLevel);
  if (boss_) {
    const bool isAlone = boss_ == Boss::Morvath && !m_isMissionLevel;
    const std::string name = engine::EnumName(*boss_);
    say(name + "_Level_Title", name + (isAlone ? "_Alone_Subtext" : "_Level_Subtext"));
  }
  if (clearsAll) say("Clear_All_Bubbles_Title", "Clear_All_Bubbles_Subtext");
  if (m_isPombleLevel) say("Rescue_Pombles_Title", "Rescue_Pombles_Subtext");
}

void WumpleLevelInfoPopup::ShowEventHeader() {
  MinimapEventManager* events = MinimapEventManager::Instance();
  const auto event = events ? events->GetActiveOrUpcomingEvent() : nullptr;
  UpdateLevelHeaderText(EventLevelTitle());
  if (event) SetLabel(m_gameModeSubText, Localization::GetText(event->eventPreLevelBlurb_id));
}

void WumpleLevelInfoPopup::ShowCharacterArt() {
  const auto showBoss = [this](const Art& art, Boss boss) {
    SetShown(art, !m_isMissionLevel && boss_ == boss);
  };
  showBoss(m_prowlixImage, Boss::Prowlix);
  showBoss(m_morvathImage, Boss::Morvath);
  showBoss(quibbImage, Boss::Quibb);
  SetShown(m_pombleIconParent, m_isPombleLevel);
  // It stands where these do.
  SetShown(eventPrize, !boss_ && !m_isPombleLevel);
  SetShown(m_rainbowChestParent, m_isMissionLevel);
}

void WumpleLevelInfoPopup::ShowMissionReward() {
  // Some villagers come in a chest, as a surprise.
  bool isInChest = true;
  if (MissionService* missions = MissionService::Instance()) {
    if (auto icon = missions->GetMissionRewardIcon()) m_rainbowChestImage->SetSprite(std::move(icon));
    isInChest = missions->GetMissionRewardIconId() == "RainbowChest";
  }
  m_rewardTooltipButton->SetEnabled(isInChest);
  SetLabel(m_gameModeSubText,
           Localization::GetText(isInChest ? "Collect_Chest_Text" : "Wumple_Collect_Title2"));
}

void WumpleLevelInfoPopup::OpenRewardToolTip() {
  OpenToolTip("ToolTip_Mission_Chest", m_rewardTooltipButton->Object());
}

void WumpleLevelInfoPopup::ShowHintOnce() {
  VuvavedPlayerData* record = VuvavedSaveService::Record();
  if (!m_ftuePopup || !record) return;
  if (record->hardDifficultyFTUEShown) return OnFTUEClicked();
  ShowFTUE();
  record->hardDifficultyFTUEShown = true;
  VuvavedSaveService::Instance()->Save(false);
}

void WumpleLevelInfoPopup::ShowFTUE() {
  SetShown(m_ftuePopup, true);
}

void WumpleLevelInfoPopup::OnFTUEClicked() {
  SetShown(m_ftuePopup, false);
}

bool WumpleLevelInfoPopup::AllowsVideo() const {
  return GameConstants::GetInt(GameConstantsKeys::AdBoosterPopupInGame) <= 0;
}

void WumpleLevelInfoPopup::OnIntroStart() {
  BoosterChoicePopup::OnIntroStart();
  ShowCharacterArt();
}

void WumpleLevelInfoPopup::OnOutroEnd() {
  SetShown(m_prowlixImage, false);
  SetShown(m_morvathImage, false);
  BoosterChoicePopup::OnOutroEnd();
}

void WumpleLevelInfoPopup::OnCloseClicked() {
  Advertising::DestroyAdBanner();
  BoosterChoicePopup::OnCloseClicked();
}

void WumpleLevelInfoPopup::OnBackButton() {
  if (m_ftuePopup && m_ftuePopup->IsActiveSelf() && IsReady()) return OnFTUEClicked();
  if (!shooter::LoadingScreen::IsLoading()) BoosterChoicePopup::OnBackButton();
}

}  // namespace game
