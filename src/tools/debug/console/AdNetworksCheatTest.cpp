/*
 * Builds a menu with a button for each ad network and asks the ad service for a rewarded video
 * when one is tapped. OnStart finds the service, connects the buttons that open and close the
 * menu, and makes the others from a template. The result arrives later in a callback, which logs
 * it and hides the loading indicator.
 */
#include "engine/base/Enum.h"
#include "engine/base/Log.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Text.h"
#include "engine/data/Format.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "services/ads/AdService.h"
#include "ui/popups/NewPopupService.h"

namespace game {

enum class AdNet { Acornads, Brambleview, Cloverclip, Dewreel, Fernspot, Mossmedia, Thistlecast };
ENGINE_ENUM(AdNet, Acornads, Brambleview, Cloverclip, Dewreel, Fernspot, Mossmedia, Thistlecast)

// A menu that asks for rewarded videos. The chosen network only shows in the log.
class AdNetworksCheatTest : public engine::Component {
 public:
  void ToggleDebugMenu(bool enabled) { menu->SetActive(enabled); }

  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("openMenuButton", openMenuButton);
    f("closeMenuButton", closeMenuButton);
    f("menu", menu);
    f("buttonParent", buttonParent);
    f("buttonPrefab", buttonPrefab);
  }

 protected:
  void OnStart() override {
    // Looked up once, at the start. If there is none, Request logs an error instead of calling it.
    adService = engine::FindFirst<AdService>();
    openMenuButton->Clicked.Add(this, [this] { ToggleDebugMenu(true); });
    closeMenuButton->Clicked.Add(this, [this] { ToggleDebugMenu(false); });
    // Counts from 0 up to Thistlecast, so that one must stay last in the enum: a network added
    // behind it would get no button.
    for (int network = 0; network <= int(AdNet::Thistlecast); ++network)
      AddButton(engine::EnumName(AdNet(network)));
  }

 private:
  void AddButton(const std::string& network) {
    engine::GameObject& button = engine::Instantiate(buttonPrefab, buttonParent.Get());
    button.SetName(network);
    button.SetActive(true);
    button.GetInChildren<engine::Text>()->SetText(network);
    // The handler keeps its own copy of the name, because the parameter is gone by the time of a
    // tap.
    button.Get<engine::Button>()->Clicked.Add(this, [this, network] { Request(network); });
  }

  void Request(const std::string& network) {
    engine::Log::Info("\n\n\nAd Network to play: " + network);
    if (!adService) return engine::Log::Error("There is no ad service.");
    // The callback captures the name but not the component, so an answer that comes after the menu
    // is gone touches nothing of it.
    adService->RequestRewardedVideo([network](const std::string& result, bool) {
      engine::Log::Error(engine::Format("Result of Ad {0}: {1}", network, result));
      if (IPopupService* popups = NewPopupService::Instance()) popups->SetLoadingIndicatorVisible(false);
    });
  }

  engine::Ref<engine::Button> openMenuButton, closeMenuButton;
  engine::Ref<engine::GameObject> menu, buttonParent;
  std::shared_ptr<engine::Template> buttonPrefab;
  engine::Ref<AdService> adService;
};
ENGINE_COMPONENT(AdNetworksCheatTest);

}  // namespace game
