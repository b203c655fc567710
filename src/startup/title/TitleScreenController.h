#pragma once

#include <memory>
#include <string>

#include "engine/objects/Component.h"
#include "services/gate/EssentialCDNFilesPopupFlowController.h"

namespace engine {
class Animator;
class Button;
class ImageView;
class Text;
}  // namespace engine

namespace game {

class ClosePopup;
class FacebookLoginFlowController;
class ThemeDatabase;
class VuvavedAppleSignInButton;
struct FbLoginResult;

// The first screen. It asks what must be asked, signs the player in, fetches settings and progress, and then
// offers Play (TitleStartUp.cpp). Only the player is waited for without end: whatever the servers do, Play is
// there after about a minute, and what they answer later still counts.
//
// The back key asks the question of the SettingsMenu on the same object.
class TitleScreenController : public engine::Component {
 public:
  // Runs the start-up sequence from its beginning.
  void Init();
  void ChangeBackgroundTheme();

  // Nothing during a load, or while the player waits for essential files.
  void OnPlayButtonClicked() { GoToGameplay(); }
  void GoToGameplay();

  // --- signing in by hand ---
  void OpenSocialPopup();
  void CloseSocialPopup();
  void StartFacebookLoginFlow();
  void OnFacebookLoginFlowEnd(const FacebookLoginFlowController& controller);
  void OnAppleFinishEvent(bool success, const std::string& message);
  void OpenErrorPopUp();

  // --- consent to targeted ads ---
  void ShowEULegalPopup();
  void ShowAdvertisementPopup();
  void OnConsentAccepted() { AnswerConsent(true); }
  void OnConsentDeclined() { AnswerConsent(false); }
  // True after either answer.
  static bool HasAdvertisementConsent();

  // Offers the profile's editor once for each device, and shows Play after it.
  engine::Routine CheckOpenEditProfilePopup();
  static engine::Routine WaitForDownload(std::string file);

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnStart() override;
  void OnUpdate() override;
  void OnDisable() override;

 private:
  // --- the sequence ---
  engine::Routine StartEvent();
  engine::Routine ShowAgeGate();
  void HandleAgeReceived(int age);
  engine::Routine SignIn();
  void OnIdentityResult(const FbLoginResult& result);
  engine::Routine AskCloud();
  engine::Routine WaitForSync(double end, bool isAnswerNeeded = false);
  engine::Routine WaitUntilReadyToPlay(double start);
  void SetStatus(const std::string& textId, const std::string& otherwise);
  void ShowStatusIfSlow();
  void ShowButtons();
  void SetPlayShown(bool isShown);

  void AnswerConsent(bool response);
  void HideAdvertisementPopup();
  void OpenNeedInternetPopUp();
  void CloseNeedInternetPopUp() { Close(_needInternetPopup); }
  void CloseErrorPopUp() { Close(_logginErrorPopup); }
  void EuLegalPopupOnCloseEvent() { Close(legalPopup_); }
  // Null when there is none.
  ClosePopup* TakePopup(const std::string& key, void (TitleScreenController::*onClose)());
  void Close(engine::Ref<ClosePopup>& popup);

  std::string collectionSceneName = "Collection";
  engine::Ref<engine::GameObject> buttonsContent;
  engine::Ref<engine::Button> m_playButton;
  engine::Ref<engine::Button> m_socialButton;
  engine::Ref<VuvavedAppleSignInButton> m_appleButton;
  engine::Ref<engine::GameObject> m_socialPopup;
  engine::Ref<engine::Animator> m_socialPopupAnimator;
  engine::Ref<engine::GameObject> m_loadingIndicator;
  engine::Ref<engine::Text> m_loadingText;
  engine::Ref<engine::ImageView> m_background;
  std::shared_ptr<ThemeDatabase> m_themeDatabase;

  engine::Ref<ClosePopup> _logginErrorPopup;
  engine::Ref<ClosePopup> _needInternetPopup;
  engine::Ref<ClosePopup> legalPopup_;
  engine::Ref<engine::GameObject> _consentPopup;
  bool _ageGateShowed = false;
  bool hasIdentityFailed_ = false;
  // Since when the player has had nothing to answer.
  double waitingSince_ = 0;
  engine::RoutineHandle sequence_;
  engine::RoutineHandle asking_;
  EssentialCDNFilesPopupFlowController gate_;
};

}  // namespace game
