#pragma once

#include <optional>
#include <vector>

#include "store/buttons/CoinStoreButton.h"

namespace engine {
class Template;
}

namespace game {

class CoinStoreButtonBundleContent;

// A bundle, with a block of contents that is made for the number of its goods. Templates build on
// "Store/Buttons/Bundle"; a button that has no block for a bundle logs that and hides.
class CoinStoreButtonBundleV2 : public CoinStoreButton {
 public:
  struct ContentTemplate {
    // Decorations and costumes count as characters.
    int characters = 0;
    // None for any number.
    std::optional<int> resources;
    std::shared_ptr<engine::Template> content;

    void Fields(engine::Fields& f);
  };

  void SetData(const Item& item) override;
  void ValidateData(bool forceActive) override;
  // Null while there is none.
  CoinStoreButtonBundleContent* bundleContent() const;
  void RefreshContent();

  void Fields(engine::Fields& f) override;

 protected:
  engine::Ref<engine::GameObject> m_contentRoot;
  engine::Ref<engine::GameObject> m_headerBox;
  engine::Ref<engine::Text> m_headerText;

 private:
  const ContentTemplate* TemplateFor(const StoreItemData& item) const;
  void ShowBanner(const std::string& saleBanner);

  std::vector<ContentTemplate> m_contentTemplates;
  // Each is named like the `saleBanner` that shows it.
  std::vector<engine::Ref<engine::GameObject>> m_banners;
  engine::Ref<CoinStoreButtonBundleContent> m_bundleContent;
};

}  // namespace game
