/*
 * Drives what the player sees and presses on the title: the background, Play, signing in by hand,
 * notices and the consent panel. OnStart begins the start-up sequence through Init, and the ways
 * into the game meet in GoToGameplay, whether from the Play button or from a successful login.
 * Play is hidden during a Facebook login and shown again when that ends. Popups and the consent
 * panel are held in members while they are open, and are emptied on closing so that a second close
 * does nothing.
 */
#include "startup/title/TitleScreenController.h"

#include <algorithm>

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "account/backend/PfProfile.h"
#include "content/constants/GameConstants.h"
#include "content/tables/ThemeDatabase.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/Text.h"
#include "engine/device/Input.h"
#include "engine/files/Preferences.h"
#include "engine/objects/Methods.h"
#include "engine/resources/Template.h"
#include "foundation/collections/ActionExtensions.h"
#include "foundation/downloads/DownloadManager.h"
#include "foundation/services/AuxiliarTitleLoad.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/analytics/Analytics.h"
#include "services/consent/PlayerConsent.h"
#include "services/identity/apple/AppleSignInButton.h"
#include "services/identity/social/FacebookLoginFlowController.h"
#include "services/messages/IAM.h"
#include "services/settings/SettingsMenu.h"
#include "social/cards/PopupViewer.h"
#include "store/flow/MetaLogicController.h"
#include "story/cinematics/CutsceneDirector.h"
#include "ui/popups/ClosePopup.h"
#include "ui/popups/NewPopupService.h"

namespace game {
namespace {

using engine::Preferences;
using engine::Routine;
using Title = TitleScreenController;

constexpr const char* kConsentPanelTag = "AdvertisementPopup";
constexpr int kFirstLevelIndex = -1;

void RequestMessage(const std::string& trigger) {
  Dispatch([&] { IAM::Request(trigger); });
}

// The pauses add up: the first message is asked for after 0.2 seconds, the second after 0.7.
Routine CheckSegmentedStore() {
  co_await engine::Seconds(0.2);
  RequestMessage("iam.screen.shopLayout");
  co_await engine::Seconds(0.5);
  RequestMessage("iam.screen.shopGameplayLayout");
}

// Only the canvas is switched, and the object stays active. CheckOpenEditProfilePopup reads the
// same canvas to tell whether the panel is open. The panel must carry a Canvas.
void SwitchPanel(engine::GameObject& panel, bool isOn) {
  auto& canvas = *panel.Get<engine::Canvas>();
  canvas.SetEnabled(isOn);
  canvas.SetTakesTouches(isOn);
}

}  // namespace

ENGINE_COMPONENT(TitleScreenController);

void Title::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("collectionSceneName", collectionSceneName);
  f("buttonsContent", buttonsContent);
  f("m_playButton", m_playButton);
  f("m_socialButton", m_socialButton);
  f("m_appleButton", m_appleButton);
  f("m_socialPopup", m_socialPopup);
  f("m_socialPopupAnimator", m_socialPopupAnimator);
  f("m_loadingIndicator", m_loadingIndicator);
  f("m_loadingText", m_loadingText);
  f("m_background", m_background);
  f("m_themeDatabase", m_themeDatabase);
}

// Two of these names differ from their methods: OnSocialButtonClicked runs OpenSocialPopup, and
// OnFacebookButtonClicked runs StartFacebookLoginFlow. When a method is renamed, its string must
// stay, since callers by name know only that.
void Title::Methods(engine::Methods& m) {
  Component::Methods(m);
  m("Init", &Title::Init);
  m("OnPlayButtonClicked", &Title::OnPlayButtonClicked);
  m("OnSocialButtonClicked", &Title::OpenSocialPopup);
  m("CloseSocialPopup", &Title::CloseSocialPopup);
  m("OnFacebookButtonClicked", &Title::StartFacebookLoginFlow);
  m("ShowEULegalPopup", &Title::ShowEULegalPopup);
  m("ShowAdvertisementPopup", &Title::ShowAdvertisementPopup);
}

void Title::OnCreate() {
  MetaLogicController::Instance().Init();
  // The constants may arrive after OnStart has chosen a picture, so the choice is made again when
  // they do.
  GameConstants::ConstantsLoadedEvent.Add(this, &Title::ChangeBackgroundTheme);
}

void Title::OnEnable() {
  if (m_appleButton) m_appleButton->CheckButtonState();
}

void Title::OnStart() {
  Init();
  ChangeBackgroundTheme();
}

void Title::OnUpdate() {
  // The key must do nothing while a scene loads or a popup is open or moving, or the question
  // about leaving would come on top of it.
  if (!engine::Input::WasReleased(engine::Key::Escape) || shooter::LoadingScreen::IsLoading()) return;
  const IPopupService* popups = NewPopupService::Instance();
  if (!popups || popups->ActivePopup() || popups->IsTransitioning()) return;
  if (auto* menu = Object().Get<SettingsMenu>()) menu->AskToLeave();
}

void Title::OnDisable() {
  if (auto* flag = AuxiliarTitleLoad::Instance()) flag->isTitle = false;
  if (m_appleButton) m_appleButton->DisableAppleButton();
}

// A theme without a picture falls back to _Default, and so does a missing THEME constant if
// nothing is found for it. If there is no default either, the picture already shown stays.
void Title::ChangeBackgroundTheme() {
  const std::string* theme = GameConstants::strings.Find("THEME");
  auto picture = m_themeDatabase->GetSprite(theme ? *theme : "");
  if (!picture) picture = m_themeDatabase->GetSprite("_Default");
  if (picture) m_background->SetSprite(picture);
}

// --- Play ---

void Title::SetPlayShown(bool isShown) {
  m_playButton->Object().SetActive(isShown);
}

void Title::GoToGameplay() {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  if (!record || shooter::LoadingScreen::IsLoading() || gate_.isActive()) return;
  // When the flow is done it calls this method again, so the checks above are repeated with the
  // state of that moment. Nothing has been counted or started yet, so a click that has to wait
  // isn't reported twice.
  if (gate_.MustWait()) return gate_.StartFlow([this] { GoToGameplay(); });

  Analytics::Funnel_event(FunnelEvents::TITLE_PLAY_CLICKED);
  Analytics::Basic_Event("wumplestitle_playButon");
  Analytics::BeginTrackLoadTime(LoadTimeTrackType::TITLE_COLLECTION);
  Preferences::SetText("LASTTIMEPAUSE", "");
  shooter::InputLocker::Reset();
  // Both routines go on when the title is gone.
  engine::StartRoutine(CheckSegmentedStore());
  // A record at -2 has not yet begun and gets the opening story; one at -1 or higher goes on to
  // the collection scene. The story's path leaves before the special sales are checked.
  if (record->highestLevelCompletedIndex < kFirstLevelIndex) return CutsceneDirector::BeginStory();

  engine::StartRoutine(IAM::CheckSpecialSales());
  shooter::LoadingScreen::LoadLevel(collectionSceneName);
}

// The name is taken by value because the routine outlives the call: the lambda refers to the copy
// that the routine keeps. It has no time limit, so it waits for as long as the file isn't there.
Routine Title::WaitForDownload(std::string file) {
  co_await engine::Until([&] { return DownloadManager::Instance()->IsDownloaded(file); });
}

// --- signing in by hand ---

void Title::OpenSocialPopup() {
  if (m_socialPopup) m_socialPopup->SetActive(true);
  if (!m_socialPopupAnimator) return;
  m_socialPopupAnimator->SetEnabled(true);
  // A closing trigger that is still set from before could shut the popup as soon as it opens.
  m_socialPopupAnimator->ResetTrigger("closesocial");
  m_socialPopupAnimator->SetTrigger("opensocial");
}

// With an animator only the trigger is set here, and the object is not made inactive by this
// method. Without one it is switched off at once.
void Title::CloseSocialPopup() {
  if (!m_socialPopup || !m_socialPopup->IsActiveSelf()) return;
  if (m_socialPopupAnimator) return m_socialPopupAnimator->SetTrigger("closesocial");
  m_socialPopup->SetActive(false);
}

// Play stays hidden until OnFacebookLoginFlowEnd, which shows it again whether or not the login
// succeeded.
void Title::StartFacebookLoginFlow() {
  CloseSocialPopup();
  SetPlayShown(false);
}

void Title::OnFacebookLoginFlowEnd(const FacebookLoginFlowController& controller) {
  SetPlayShown(true);
  if (controller.isFacebookLoginSuccessful) GoToGameplay();
}

void Title::OnAppleFinishEvent(bool success, const std::string& message) {
  CloseSocialPopup();
  // A message counts as an error whatever success says: the popup opens, and the game isn't
  // entered.
  if (!message.empty()) return OpenErrorPopUp();
  SetPlayShown(true);
  if (success) GoToGameplay();
}

Routine Title::CheckOpenEditProfilePopup() {
  constexpr const char* kOfferedKey = "ShowEditProfilePopupOnStart";
  const engine::GameObject* panel = engine::FindWithTag(kConsentPanelTag);
  if (panel && panel->Get<engine::Canvas>()->IsEnabled()) co_await engine::Seconds(1);
  // The editor may call back when the title is already gone, so the callback holds a Ref and
  // checks it instead of using this directly.
  const auto showPlay = [self = engine::Ref<Title>(this)] {
    if (self) self->SetPlayShown(true);
  };
  if (Preferences::GetInt(kOfferedKey) != 0) co_return showPlay();
  // Stored before the editor opens, so a player who quits while it is open isn't offered it again.
  Preferences::SetInt(kOfferedKey, 1);
  const auto& profile = PfModule::Get<PfProfile>().PlayerProfile;
  PopupViewer::ShowEditProfilePopup({.playerName = profile ? profile->displayName : "",
                                     .fromTitleScreen = true,
                                     .OnYesAction = showPlay,
                                     .OnNoAction = showPlay});
}

// --- popups that only tell something ---

ClosePopup* Title::TakePopup(const std::string& key, void (Title::*onClose)()) {
  auto* popup = NewPopupService::Instance()->GetPopup<ClosePopup>(key);
  // AddIfNew keeps a popup that is taken a second time from calling onClose twice.
  if (popup) popup->CloseEvent.AddIfNew(this, onClose);
  return popup;
}

void Title::Close(engine::Ref<ClosePopup>& popup) {
  // The member is emptied before the service is called. If closing raises CloseEvent, the handler
  // comes back here, finds null and stops.
  if (popup) NewPopupService::Instance()->ClosePopup(std::exchange(popup, nullptr).Get());
}

void Title::OpenErrorPopUp() {
  _logginErrorPopup = TakePopup("LogginErrorPopup", &Title::CloseErrorPopUp);
  if (_logginErrorPopup) NewPopupService::Instance()->OpenAndCloseOthers(_logginErrorPopup.Get());
}

void Title::OpenNeedInternetPopUp() {
  _needInternetPopup = TakePopup("NeedInternetPopUp", &Title::CloseNeedInternetPopUp);
  if (_needInternetPopup) NewPopupService::Instance()->OpenAndCloseOthers(_needInternetPopup.Get());
}

void Title::ShowEULegalPopup() {
  legalPopup_ = TakePopup("OptOutLegalPopup", &Title::EuLegalPopupOnCloseEvent);
  if (legalPopup_) NewPopupService::Instance()->OpenAndGoToFrontOfQueue(legalPopup_.Get());
}

// --- consent to targeted ads ---

void Title::ShowAdvertisementPopup() {
  _consentPopup = engine::FindWithTag(kConsentPanelTag);
  if (!_consentPopup) return;
  SwitchPanel(*_consentPopup, true);
  // The position of the buttons in the panel decides their meaning: the first accepts, the second
  // declines. Swapping them there would swap the answers, and with fewer than two at() throws.
  const auto buttons = _consentPopup->GetAllInChildren<engine::Button>();
  buttons.at(0)->Clicked.AddIfNew(this, &Title::OnConsentAccepted);
  buttons.at(1)->Clicked.AddIfNew(this, &Title::OnConsentDeclined);
}

void Title::AnswerConsent(bool response) {
  // The answer is recorded before the panel goes, so HasAdvertisementConsent can be asked as soon
  // as it is hidden.
  PlayerConsent::TakePanelAnswer(response);
  HideAdvertisementPopup();
}

void Title::HideAdvertisementPopup() {
  if (_consentPopup) SwitchPanel(*std::exchange(_consentPopup, nullptr), false);
}

bool Title::HasAdvertisementConsent() {
  return PlayerConsent::HasPanelAnswer();
}

}  // namespace game
