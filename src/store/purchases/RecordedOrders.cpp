/*
 * Keeps the open orders as a list in the player's record, each with its id, its product's id and
 * the order itself written as JSON. Orders are closed through SettleOrders, which erases the entry
 * and leaves its id behind as a grant mark. Add and Remove save by themselves, RemoveAllOf leaves
 * that to its caller. Without a record the reads give empty lists.
 */
#include "store/purchases/RecordedOrders.h"

#include <cstdint>
#include <functional>

#include "engine/machine/Random.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/services/ServerTime.h"
#include "playerdata/record/OneGrant.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "store/purchases/Orders.h"
#include "story/links/CommandTools.h"

namespace game {
namespace {

// The marks tell the other devices, whose records still have them.
bool SettleOrders(const std::function<bool(const OpenOrder&)>& isSettled) {
  VuvavedPlayerData* record = VuvavedSaveService::Record();
  if (!record) return false;
  const auto settled = std::erase_if(record->openOrders, [&](const OpenOrder& open) {
    if (!isSettled(open)) return false;
    // Done inside the erasing, so that no order leaves the list without its mark.
    record->grantMarks.push_back(open.id);
    return true;
  });
  if (settled > 0) KeepNewestMarks(record->grantMarks);
  return settled > 0;
}

}  // namespace

// Those of a day have one mark together.
std::string RecordedOrders::NewId() {
  // Integer division gives whole days: ids made on day 20000 all begin with "Order/20000" and
  // kSharedMark, and the eight digits after it tell them apart.
  const std::int64_t day = ServerTime::BestGuess().Ticks() / engine::TimeSpan::kDay;
  return "Order/" + std::to_string(day) + kSharedMark + engine::NewGuidDigits().substr(0, 8);
}

std::vector<ProductOrder> RecordedOrders::AllOf(const std::string& productId) {
  std::vector<ProductOrder> orders;
  if (const VuvavedPlayerData* record = VuvavedSaveService::Record())
    for (const OpenOrder& open : record->openOrders)
      if (open.productId == productId)
        orders.push_back(engine::FromJson<ProductOrder>(commands::ReadObject(open.order)));
  // The record is theirs, whatever their account for games is on this device.
  for (ProductOrder& order : orders) order.player.clear();
  return orders;
}

std::vector<std::string> RecordedOrders::Products() {
  std::vector<std::string> ids;
  if (const VuvavedPlayerData* record = VuvavedSaveService::Record())
    for (const OpenOrder& open : record->openOrders) AddOnce(ids, open.productId);
  return ids;
}

void RecordedOrders::Add(const std::string& productId, const ProductOrder& order,
                         const std::string& replacedId) {
  VuvavedSaveService* saves = VuvavedSaveService::Instance();
  if (!saves) return;
  // If no open order has replacedId, nothing is settled and the new order is added all the same.
  // The result can be ignored, as the save below follows in both cases.
  SettleOrders([&](const OpenOrder& open) { return open.id == replacedId; });
  saves->playerData.openOrders.push_back({order.id, productId, engine::ToJson(order).Write()});
  saves->Save(true);
}

void RecordedOrders::Remove(const std::string& orderId) {
  // An id that isn't in the list costs no save.
  if (SettleOrders([&](const OpenOrder& open) { return open.id == orderId; }))
    VuvavedSaveService::Instance()->Save(true);
}

void RecordedOrders::RemoveAllOf(const std::string& productId) {
  SettleOrders([&](const OpenOrder& open) { return open.productId == productId; });
}

}  // namespace game
