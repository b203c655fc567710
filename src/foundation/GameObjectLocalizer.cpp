/*
 * Switches on the object listed for the current language and switches off the others whenever
 * BaseLocalizer asks for a refresh. An empty list, or a language without an entry, is logged as an
 * error.
 */
#include "engine/base/Log.h"
#include "engine/objects/GameObject.h"
#include "foundation/BaseLocalizer.h"
#include "foundation/Localization.h"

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

  // The first entry is also the fallback. An object belongs in one entry only, as a later entry
  // for another language would switch it off again.
  std::vector<LocalizedImage> m_localizedImages;
};
ENGINE_COMPONENT(GameObjectLocalizer);

void GameObjectLocalizer::RefreshText() {
  if (m_localizedImages.empty()) return Complain("Script is not setup correctly.");
  const std::string& language = Localization::GetLanguage();
  const LocalizedImage* shown = nullptr;
  for (const LocalizedImage& image : m_localizedImages) {
    if (image.language == language) shown = &image;
    if (image.gameObjectToUse) image.gameObjectToUse->SetActive(image.language == language);
  }
  if (shown) return;
  Complain("Language not supported.  Language - " + language);
  // The loop has switched the listed objects off by now, so without this nothing would be shown.
  if (m_localizedImages[0].gameObjectToUse) m_localizedImages[0].gameObjectToUse->SetActive(true);
}

}  // namespace game
