#include "store/purchases/LatePayment.h"

#include <memory>
#include <utility>

#include "engine/graphs/StateGraph.h"
#include "engine/machine/Input.h"
#include "engine/objects/Time.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "store/purchases/Orders.h"
#include "store/purchases/PurchaseService.h"
#include "village/hud/CollectionHudManager.h"

namespace game {
namespace {

// In real time.
constexpr double kHearingSeconds = 60;
constexpr double kHearingPause = 10;

engine::StateGraph* Village() {
  return engine::StateGraph::FindByName("FSM");
}

// Neither the village's own steps, as on the way to another place, nor a purchase are about to open a popup,
// and no finger holds a villager or drags the village.
bool IsPlayerAtRest() {
  const CollectionHudManager* hud = CollectionHudManager::Instance();
  return hud && hud->IsPlayerFree() && Village()->CurrentState() == "Rest" &&
         engine::Input::Touches().empty() && !PurchaseService::Instance().IsBuying();
}

}  // namespace

engine::Routine AwaitExplanation(online::Product payment) {
  VuvavedSaveService* saves = VuvavedSaveService::Instance();
  if (!saves) co_return;
  const double begin = engine::Time::Real();
  // The game syncs as it starts, which may fail.
  const bool isStarting = !saves->HasMetCloud();
  double next = begin + (isStarting ? kHearingPause : 0);
  const auto hasAsked = std::make_shared<bool>(false);
  while (!*hasAsked && !Orders::Find(payment) && engine::Time::Real() < begin + kHearingSeconds) {
    if (isStarting && saves->HasMetCloud()) co_return;
    if (engine::Time::Real() >= next) {
      next += kHearingPause;
      saves->SyncPlayerData([hasAsked](bool isSynced, const std::string&) { *hasAsked |= isSynced; });
    }
    co_await engine::NextFrame();
  }
}

engine::Routine GiveInVillage() {
  // For two frames, so that what else has waited for this comes first.
  bool wasAtRest = false;
  co_await engine::Until([&] {
    if (!Village()) return true;
    const bool isAtRest = IsPlayerAtRest();
    return std::exchange(wasAtRest, isAtRest) && isAtRest;
  });
  if (Village()) Village()->SendEvent("PaymentHasCome");
}

}  // namespace game
