/*
 * Fills the popup that shows what was bought, and runs its opening. For a bundle, SetData picks a
 * layout by the kinds of things for the village, puts the first decoration and the first figure
 * into the large images, and leaves the rest to the cells of a grid. A single item, or a bare
 * amount of coins or berries, goes through ShowCurrency to m_singleItemController. Either path
 * switches off the parts that only the other needs, so the same popup can be filled again with
 * something else.
 */
#include "store/popups/PurchaseCompletePopup.h"

#include <algorithm>

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "content/characters/CollectionNpcGraphicLoader.h"
#include "content/characters/WumpleThumbnailIconDatabase.h"
#include "content/records/GoodsText.h"
#include "content/records/StoreItemData.h"
#include "content/tables/IconDatabase.h"
#include "engine/base/Log.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/Layout.h"
#include "engine/canvas/Text.h"
#include "engine/objects/World.h"
#include "engine/render/Sprite.h"
#include "engine/resources/Template.h"
#include "engine/sound/AudioClip.h"
#include "foundation/collections/ActionExtensions.h"
#include "foundation/texts/Localization.h"
#include "playerdata/record/CostumesManager.h"
#include "services/messages/IAM.h"
#include "store/contents/CoinStoreButtonBundleItem.h"
#include "store/contents/CoinStoreCurrencyImage.h"
#include "ui/audio/AudioManager.h"
#include "ui/popups/NewPopupService.h"

namespace game {
namespace {

// Null hides them.
void ShowInAll(const std::vector<engine::Ref<engine::ImageView>>& images,
               const std::shared_ptr<engine::Sprite>& sprite) {
  for (const auto& image : images) {
    image->Object().SetActive(sprite != nullptr);
    image->SetSprite(sprite);
    image->SetKeepAspect(true);
  }
}

// Walks over a copy of the children, because destroying a cell changes the list itself. The cells
// must be gone at once, as ShowGoods counts the children of a room to find the size of its cells.
void ClearGoods(std::initializer_list<engine::Ref<engine::GridLayout>> rooms) {
  for (const auto& room : rooms)
    for (engine::GameObject* cell : std::vector(room->Object().Children())) engine::DestroyNow(cell);
}

}  // namespace

ENGINE_COMPONENT(PurchaseCompletePopup);
ENGINE_COMPONENT(SalePurchaseCompletePopup);

void PurchaseCompletePopup::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("m_iconDb", m_iconDb);
  f("m_vuvavedThumbnailDatabase", m_vuvavedThumbnailDatabase);
  f("m_layoutGroups", m_layoutGroups);
  f("m_decorationImages", m_decorationImages);
  f("m_wumpleImages", m_wumpleImages);
  f("m_extraCloseButton", m_extraCloseButton);
  f("m_purchaseSFX", m_purchaseSFX);
  f("m_quantityText", m_quantityText);
  f("m_singlesImage", m_singlesImage);
  f("m_singleItemController", m_singleItemController);
  f("m_bundleName", m_bundleName);
  f("m_goodsBelow", m_goodsBelow);
  f("m_goodsAlone", m_goodsAlone);
  f("m_goodsTemplate", m_goodsTemplate);
}

void PurchaseCompletePopup::SetData(const StoreItemData& item) {
  if (!item.IsBundle()) {
    ShowCurrency();
    return m_singleItemController->SetData(item);
  }
  for (const std::string& id : item.wumpleIdList)
    engine::Log::Info(id + (StoreItemData::IsDecoration(id) ? " is a Decor\n" : " is not a Decor\n"));
  m_quantityText->Object().SetActive(false);
  m_singleItemController->Reset();
  m_singlesImage->SetSprite(m_iconDb->GetIcon("PileOfCoinsBerriesAndBoosters"));
  // Each list that isn't empty adds one, so this is 0 to 3. Layout 0 serves both none and one
  // kind, layout 1 two and layout 2 three: a decoration with two costumes makes 2 kinds and gets
  // layout 1.
  const int kinds =
      !item.DecorationIds().empty() + !item.CharacterIds().empty() + !item.costumesIdList.empty();
  ShowLayout(static_cast<std::size_t>(std::max(kinds - 1, 0)));
  // What a link or an offer sells may have no name.
  m_bundleName->Object().SetActive(!item.storeItemNameKey.empty());
  if (!item.storeItemNameKey.empty()) m_bundleName->SetText(Localization::GetText(item.storeItemNameKey));
  SetBundleLayout(item);
  const bool isForVillage = kinds > 0;
  // Both rooms are emptied, though one is filled, so that the other keeps no cells of an earlier
  // item.
  ClearGoods({m_goodsBelow, m_goodsAlone});
  const bool hasGoods = isForVillage ? ShowGoods(item, *m_goodsBelow, 1) : ShowGoods(item, *m_goodsAlone, 2);
  // The pile stands in for a bundle that has nothing else to show: no things for the village, and
  // not a single cell.
  m_singlesImage->Object().SetActive(!isForVillage && !hasGoods);
}

// Adds a cell for each further picture and for each amount above 0, then fits the cells to the
// room. The room must be empty before, since its children are what is counted. The rows are an
// upper limit, as a few goods make do with one.
bool PurchaseCompletePopup::ShowGoods(const StoreItemData& item, engine::GridLayout& room, int rows) {
  // The first of these stands above.
  for (const Pictures& pictures : {DecorationsOf(item), FiguresOf(item)})
    for (std::size_t i = 1; i < pictures.size(); ++i)
      CoinStoreButtonBundleItem::Add(m_goodsTemplate, room.Object(), pictures[i], "x1");
  const auto add = [&](std::shared_ptr<engine::Sprite> picture, BoosterType kind, int amount) {
    CoinStoreButtonBundleItem::Add(m_goodsTemplate, room.Object(), std::move(picture),
                                   QuantityText(kind, amount));
  };
  if (item.coinValue > 0)
    add(m_iconDb->GetCoinIcon(item.coinValue), BoosterType::CoinsSingle, item.coinValue);
  if (item.wumpleberryValue > 0)
    add(m_iconDb->GetIcon(BoosterType::WumpleberrySingle), BoosterType::WumpleberrySingle,
        item.wumpleberryValue);
  for (const auto& [kind, amount] : item.boosterQuantityData)
    if (amount > 0) add(m_iconDb->GetIcon(kind), kind, amount);

  const int count = static_cast<int>(room.Object().Children().size());
  // Leaves before the sizes are worked out, where no goods would mean a division by 0 columns.
  if (count == 0) return false;
  constexpr int kMostInOneRow = 5;
  constexpr float kHighest = 1.2f;  // For the width, so that an amount stays close to its picture.
  if (count <= kMostInOneRow) rows = 1;
  // Rounds up, so that the last row may be shorter: 7 goods in 2 rows give (7 + 2 - 1) / 2 = 4
  // columns.
  const int columns = (count + rows - 1) / rows;
  auto& rect = engine::RectTransform::Of(room.Object());
  // The columns share the whole width, while the height is limited by both the room and the width.
  // A room of 400 by 300 with 4 columns in 1 row has cells 100 wide and 120 high, not 300.
  const float width = rect.Width() / static_cast<float>(columns);
  room.SetCellSize({width, std::min(rect.Height() / static_cast<float>(rows), width * kHighest)});
  return true;
}

void PurchaseCompletePopup::SetCoinValue(int quantity) {
  // This resets m_singleItemController, so it has to come before the amount is drawn.
  ShowCurrency();
  m_singleItemController->DrawCoins(quantity);
}

void PurchaseCompletePopup::SetWumpleberryValue(int quantity) {
  ShowCurrency();
  m_singleItemController->DrawBerries(quantity);
}

// An index beyond the last group hides them all.
void PurchaseCompletePopup::ShowLayout(std::size_t index) {
  for (std::size_t i = 0; i < m_layoutGroups.size(); ++i) m_layoutGroups[i]->SetActive(i == index);
}

void PurchaseCompletePopup::ShowCurrency() {
  ShowLayout(0);
  ClearGoods({m_goodsBelow, m_goodsAlone});
  m_singlesImage->Object().SetActive(true);
  m_bundleName->Object().SetActive(false);
  m_quantityText->Object().SetActive(true);
  m_singleItemController->Reset();
  ShowInAll(m_decorationImages, nullptr);
  ShowInAll(m_wumpleImages, nullptr);
}

PurchaseCompletePopup::Pictures PurchaseCompletePopup::DecorationsOf(const StoreItemData& item) {
  Pictures pictures;
  for (const std::string& id : item.DecorationIds())
    pictures.push_back(CollectionNpcGraphicLoader::GetDecorationThumbnailSprite(id));
  return pictures;
}

// Costumes come first, so in a bundle with both, a costume gets the large image and the villagers
// go into the cells.
PurchaseCompletePopup::Pictures PurchaseCompletePopup::FiguresOf(const StoreItemData& item) const {
  Pictures pictures;
  for (const std::string& id : item.costumesIdList)
    pictures.push_back(CostumesManager::GetCostumeThumbnail(id));
  for (const std::string& id : item.CharacterIds())
    pictures.push_back(m_vuvavedThumbnailDatabase->GetSprite(id));
  return pictures;
}

void PurchaseCompletePopup::SetBundleLayout(const StoreItemData& item) {
  const Pictures decorations = DecorationsOf(item), figures = FiguresOf(item);
  const std::shared_ptr<engine::Sprite> decoration = decorations.empty() ? nullptr : decorations.front();
  ShowInAll(m_decorationImages, decoration);
  ShowInAll(m_wumpleImages, figures.empty() ? nullptr : figures.front());
  // Without a decoration the images are hidden, and there is no pivot to take over from its
  // sprite.
  if (!decoration) return;
  for (const auto& image : m_decorationImages)
    engine::RectTransform::Of(image->Object()).SetPivot(decoration->pivot);
}

void PurchaseCompletePopup::OnEnable() {
  // The extra button is optional. OnDisable removes the handler again, so that a popup enabled
  // several times doesn't answer one click several times.
  if (m_extraCloseButton) m_extraCloseButton->Clicked.Add(this, &PurchaseCompletePopup::DispatchCloseEvent);
  ClosePopup::OnEnable();
}

void PurchaseCompletePopup::OnDisable() {
  if (m_extraCloseButton)
    m_extraCloseButton->Clicked.Remove(this, &PurchaseCompletePopup::DispatchCloseEvent);
  ClosePopup::OnDisable();
}

void PurchaseCompletePopup::OnIntroStart() {
  ClosePopup::OnIntroStart();
  if (m_purchaseSFX) AudioManager::Instance().PlaySoundEffect(m_purchaseSFX);
  StartRoutine(RequestMessages());
}

// The second request follows half a second after the first, and the input lock is reset only after
// both.
engine::Routine PurchaseCompletePopup::RequestMessages() {
  Dispatch([] { IAM::Request("iam.screen.shopLayout"); });
  co_await engine::Seconds(0.5f);
  Dispatch([] { IAM::Request("iam.screen.shopGameplayLayout"); });
  shooter::InputLocker::Reset();
}

void SalePurchaseCompletePopup::OnCloseClicked() {
  PurchaseCompletePopup::OnCloseClicked();
  NewPopupService::Instance()->ClosePopup(this);
}

}  // namespace game
