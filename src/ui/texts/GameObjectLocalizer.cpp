/*
 * Looks up the current language in a list and leaves only the object found there switched on.
 * RefreshText falls back to the first entry for an unknown language, and goes through the whole
 * list each time, so a call after a language change also hides the object shown before.
 */
#include <algorithm>

#include "engine/base/Log.h"
#include "engine/objects/GameObject.h"
#include "foundation/texts/Localization.h"
#include "ui/texts/BaseLocalizer.h"

namespace game {

struct LocalizedImage {
  std::string language;
  engine::Ref<engine::GameObject> gameObjectToUse;

  void Fields(engine::Fields& f) {
    f("language", language);
    f("gameObjectToUse", gameObjectToUse);
  }
};

// Shows the one of several objects that belongs to the language, where words are part of a picture.
class GameObjectLocalizer : public BaseLocalizer {
 public:
  void RefreshText() override;

  void Fields(engine::Fields& f) override {
    BaseLocalizer::Fields(f);
    f("m_localizedImages", m_localizedImages);
  }

 private:
  void Complain(const std::string& what) {
    engine::Log::Error("GameObjectLocalizer::RefreshText() - " + what + " " + Object().Name());
  }

  std::vector<LocalizedImage> m_localizedImages;
};
ENGINE_COMPONENT(GameObjectLocalizer);

void GameObjectLocalizer::RefreshText() {
  if (m_localizedImages.empty()) return Complain("Script is not setup correctly.");
  const std::string& language = Localization::GetLanguage();
  auto image = std::ranges::find(m_localizedImages, language, &LocalizedImage::language);
  if (image == m_localizedImages.end()) {
    Complain("Language not supported.  Language - " + language);
    // The empty list was turned away above, so there is a first entry to fall back to.
    image = m_localizedImages.begin();
  }
  // Languages may share an object.
  const engine::GameObject* shown = image->gameObjectToUse.Get();
  // Compares objects, not entries: with A for "en" and "de", "en" keeps A on at both.
  for (const LocalizedImage& each : m_localizedImages)
    if (each.gameObjectToUse) each.gameObjectToUse->SetActive(each.gameObjectToUse.Get() == shown);
}

}  // namespace game
