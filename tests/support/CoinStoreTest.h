#pragma once

#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "content/constants/GameConstants.h"
#include "content/records/StoreItemData.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "store/flow/CoinStoreFlowController.h"
#include "store/flow/MetaLogicController.h"
#include "store/purchases/PurchaseService.h"
#include "support/GameTest.h"
#include "ui/popups/NewPopupService.h"

namespace game {

// The whole game with the platform's store ready, in an empty scene that has the name of a real one.
class CoinStoreTest : public GameTest {
 protected:
  using ViewLocation = CoinStorePopupV2::ViewLocation;

  void StartIn(const std::string& scene = "Collection") {
    StartToPlay();
    Play().WaitUntil("the store is ready",
                     [] { return MetaLogicController::Instance().IsReadyToShowShop(); });
    // Who asks first makes it, and its tip is saved: not while a test counts the saves.
    shooter::LoadingScreen::IsLoading();
    Enter(scene);
  }
  void Enter(const std::string& scene) {
    engine::World::Instance().OpenScene(*engine::Load<engine::Template>("Scenes/EmptyScene"), scene);
    Play().Frames(2);
  }
  void Settle() {
    Play().Frames(3);
    Play().WaitUntil("the popups are at rest",
                     [] { return !NewPopupService::Instance()->IsTransitioning(); });
    Play().Wait(1.5);
  }

  void TapAndSettle(const std::string& name) {
    Play().Tap(name);
    Settle();
  }
  void GoBack() {
    Play().Back();
    Settle();
  }

  // The flow is dropped at once; `ends` gets a letter for each of its events.
  void OpenStore(ViewLocation location = ViewLocation::Normal, const std::string& bundleId = {}) {
    const auto flow = std::make_shared<CoinStoreFlowController>();
    flow->FinishEvent.Add([this] { ends += "F"; });
    flow->FailEvent.Add([this] { ends += "X"; });
    flow->StartFlow(nullptr, location, bundleId);
    Settle();
  }
  // By the item's id without "STORE_ITEM_".
  static std::string ButtonOf(const std::string& item) { return "CoinStoreButton STORE_ITEM_" + item; }
  void TapPrice(const std::string& item) {
    std::string card = ButtonOf(item);
    if (item.starts_with("COIN_CONVERSION")) card += Play().IsShown(card + "/Big") ? "/Big" : "/Small";
    Play().ScrollTo(card + "/Card/Buy");
    Play().Tap(card + "/Card/Buy");
  }
  void AnswerSheet(const std::string& button) {
    Play().WaitUntil("the platform asks", [&] { return Play().IsShown("StoreSheet"); });
    Play().Wait(0.5);
    for (engine::Component* part : Play().Find("StoreSheet").GetAllInChildren<engine::Component>())
      if (part->Object().Name() == button) return Play().Tap(PathOf(part->Object(), "StoreSheet"));
  }
  // To the price of the first.
  static void ReduceBundle2() {
    for (const auto& item : GameConstants::StoreItemDataInfos)
      if (item->id == "STORE_ITEM_BUNDLE_PACK2") item->saleSkuSuffix = "bundlepack1";
  }
  void Buy(const std::string& item) {
    TapPrice(item);
    AnswerSheet("Buy");
    Play().WaitUntil("it is granted", [&] { return Play().IsShown("PurchaseCompletePopup(Clone)"); });
    Settle();
  }
  void Collect() {
    Play().Tap("PurchaseCompletePopup(Clone)/Frame/Answers/Take");
    Settle();
  }

  static VuvavedPlayerData& Record() { return *VuvavedSaveService::Record(); }
  static int Coins() { return WumpleInventory::CoinCount(); }

  std::string ends;

 private:
  static std::string PathOf(const engine::GameObject& object, const std::string& from) {
    return object.Name() == from ? from : PathOf(*object.Parent(), from) + "/" + object.Name();
  }
};

}  // namespace game
