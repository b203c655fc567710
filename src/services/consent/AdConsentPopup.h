#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"

namespace engine {
class Button;
class Text;
}  // namespace engine

namespace game {

// The publisher's own question about personal ads, for the countries that require it. Until it is answered,
// it looks for newer texts once a day.
class AdConsentPopup : public engine::Component, public Singleton<AdConsentPopup> {
 public:
  static void CreateInstance();

  // Calls back when the question is settled: at once if it is already, or needn't be asked here, where
  // consent counts as given.
  static void Show(std::function<void()> onPopupClosed);
  static bool HasGrantedConsent();

  void OnOptIn() { Answer(true); }
  void OnOptOut() { Answer(false); }
  // For the rest of the run.
  void Dismiss();

  // With the downloaded texts, or else those that came with the game.
  void PopulateDialog();
  engine::Routine FetchUpdates();

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  void OnStart() override;

 private:
  void Answer(bool isGranted);
  void OnLearnMore();
  // Throws JsonError for an answer that makes no sense.
  void TakeUpdates(const std::string& answer);

  engine::Ref<engine::GameObject> window;
  engine::Ref<engine::Button> btnOptIn;
  engine::Ref<engine::Button> btnOptOut;
  engine::Ref<engine::Text> txtOptInBtn;
  engine::Ref<engine::Text> txtOptOutBtn;
  engine::Ref<engine::Text> txtHeader;
  engine::Ref<engine::Text> txtBody;
  engine::Ref<engine::Text> txtLearnMore;  // Its object is a button too.
  engine::Ref<engine::Text> txtConfirm;
  engine::Ref<engine::Text> txtOptOutDetails;
  std::string baseTranslations;  // A resource, with its ending.

  std::vector<std::function<void()>> onPopupClosed;
  int lastLocalUpdate = 0;
  std::string learnMoreLink_;
};

}  // namespace game
