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
    record->grantMarks.push_back(open.id);
    return true;
  });
  if (settled > 0) KeepNewestMarks(record->grantMarks);
  return settled > 0;
}

}  // namespace

// Those of a day have one mark together.
std::string RecordedOrders::NewId() {
  const std::int64_t day = ServerTime::BestGuess().Ticks() / engine::TimeSpan::kDay;
  return "Order/" + std::to_string(day) + kSharedMark + engine::NewGuidDigits().substr(0, 8);
}

std::optional<ProductOrder> RecordedOrders::Find(const std::string& productId) {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  if (!record) return {};
  std::optional<ProductOrder> last;
  for (const OpenOrder& open : record->openOrders) {
    if (open.productId != productId) continue;
    auto order = engine::FromJson<ProductOrder>(commands::ReadObject(open.order));
    if (!last || last->time <= order.time) last = std::move(order);
  }
  // The record is theirs, whatever their account for games is on this device.
  if (last) last->player.clear();
  return last;
}

std::vector<std::string> RecordedOrders::Products() {
  std::vector<std::string> ids;
  if (const VuvavedPlayerData* record = VuvavedSaveService::Record())
    for (const OpenOrder& open : record->openOrders) AddOnce(ids, open.productId);
  return ids;
}

bool RecordedOrders::IsSettled(const std::string& orderId) {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  return record && !orderId.empty() && IsMarked(record->grantMarks, orderId);
}

void RecordedOrders::Replace(const std::string& productId, const ProductOrder& order) {
  VuvavedSaveService* saves = VuvavedSaveService::Instance();
  if (!saves) return;
  const bool hadOthers = RemoveAllOf(productId), isFromLink = !order.endsOffer;
  if (!isFromLink && !hadOthers) return;
  saves->playerData.openOrders.push_back({order.id, productId, engine::ToJson(order).Write()});
  saves->Save(true);
}

void RecordedOrders::Remove(const std::string& orderId) {
  if (SettleOrders([&](const OpenOrder& open) { return open.id == orderId; }))
    VuvavedSaveService::Instance()->Save(true);
}

bool RecordedOrders::RemoveAllOf(const std::string& productId) {
  return SettleOrders([&](const OpenOrder& open) { return open.productId == productId; });
}

}  // namespace game
