/*
 * Fills a bundle button with a block of contents instantiated for its item. SetData counts the
 * goods through TemplateFor, replaces the old block and hands the new one the item. Only then can
 * the block tell whether its data is valid; SetData merely logs a failure, and ValidateData does
 * the hiding.
 */
#include "store/buttons/CoinStoreButtonBundleV2.h"

#include "content/records/StoreItemData.h"
#include "engine/canvas/Text.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "foundation/logging/LogIt.h"
#include "foundation/texts/Localization.h"
#include "store/contents/CoinStoreButtonBundleContent.h"

namespace game {

ENGINE_COMPONENT(CoinStoreButtonBundleV2);

void CoinStoreButtonBundleV2::ContentTemplate::Fields(engine::Fields& f) {
  f("characters", characters);
  f("resources", resources);
  f("content", content);
}

void CoinStoreButtonBundleV2::Fields(engine::Fields& f) {
  CoinStoreButton::Fields(f);
  f("m_contentRoot", m_contentRoot);
  f("m_headerBox", m_headerBox);
  f("m_headerText", m_headerText);
  f("m_contentTemplates", m_contentTemplates);
  f("m_banners", m_banners);
}

CoinStoreButtonBundleContent* CoinStoreButtonBundleV2::bundleContent() const {
  return m_bundleContent.Get();
}

const CoinStoreButtonBundleV2::ContentTemplate* CoinStoreButtonBundleV2::TemplateFor(
    const StoreItemData& item) const {
  // Two characters and a costume with 500 coins and two booster entries make characters 3 and
  // resources 3: coins count as one whatever the amount, and so do berries.
  const auto characters =
      std::ssize(item.wumpleIdList) + std::ssize(item.decorationIdList) + std::ssize(item.costumesIdList);
  const auto resources =
      std::ssize(item.boosterQuantityData) + (item.coinValue > 0) + (item.wumpleberryValue > 0);
  // The first match wins, so a template for an exact number of resources has to stand before one
  // for any number with the same characters.
  for (const ContentTemplate& choice : m_contentTemplates)
    if (choice.content && choice.characters == characters &&
        (!choice.resources || *choice.resources == resources))
      return &choice;
  return nullptr;
}

void CoinStoreButtonBundleV2::SetData(const Item& item) {
  CoinStoreButton::SetData(item);
  if (!item) return;
  EvaluateBundleContentType();
  // Goes before the search for a template, so a bundle without one does not keep the last one's
  // goods.
  if (m_bundleContent) engine::DestroyNow(&m_bundleContent->Object());

  const ContentTemplate* choice = TemplateFor(*item);
  if (!choice) {
    LogIt::Error(this, "Bundle `" + item->id + "` layout not supported!");
    return Object().SetActive(false);
  }
  m_bundleContent =
      engine::Instantiate(choice->content, m_contentRoot.Get()).Get<CoinStoreButtonBundleContent>();
  if (m_headerText && !item->storeItemNameKey.empty())
    m_headerText->SetText(Localization::GetText(item->storeItemNameKey));
  m_bundleContent->rootButton = this;
  m_bundleContent->SetData(*item);
  ShowBanner(item->saleBanner);
  if (m_bundleContent->HasInvalidData()) LogIt::Error(this, "Bundle `" + item->id + "` has missing assets!");
}

void CoinStoreButtonBundleV2::ShowBanner(const std::string& saleBanner) {
  // Names are compared exactly, case included.
  for (const auto& banner : m_banners) banner->SetActive(banner->Name() == saleBanner);
}

void CoinStoreButtonBundleV2::ValidateData(bool forceActive) {
  CoinStoreButton::ValidateData(forceActive);
  // Comes after the base, which may have shown the button again: even forceActive does not show a
  // bundle without a valid block.
  if (!m_bundleContent || m_bundleContent->HasInvalidData()) Object().SetActive(false);
}

void CoinStoreButtonBundleV2::RefreshContent() {
  if (m_bundleContent) m_bundleContent->Refresh();
}

}  // namespace game
