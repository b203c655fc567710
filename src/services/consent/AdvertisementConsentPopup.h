#pragma once

#include <string>

#include "engine/canvas/Pointers.h"
#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"

namespace engine {
class Text;
}

namespace game {

// Asks whether advertisements may suit the player. What stands between two "%" in its text becomes a link to
// the list of advertising partners.
class AdvertisementConsentPopup : public engine::Component,
                                  public engine::PointerClickHandler,
                                  public Singleton<AdvertisementConsentPopup> {
 public:
  void ParseText(const std::string& text);
  void LearnMoreLinkClicked();
  void OnPointerClick(const engine::PointerEvent& event) override;

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

  // Its text is new, so its marks have to be read again.
  bool TextDownloaded = true;

 protected:
  void OnCreate() override;
  void OnUpdate() override;

 private:
  void OnLanguageChanged() { TextDownloaded = true; }

  engine::Ref<engine::Text> bodyText;
};

// Keeps the place of a platform's question about tracking, which ours doesn't ask.
class AdTrackingController : public engine::Component {};

}  // namespace game
