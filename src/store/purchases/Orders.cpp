#include "store/purchases/Orders.h"

#include <algorithm>
#include <cstdint>
#include <utility>

#include "engine/machine/Crypto.h"
#include "engine/machine/Preferences.h"
#include "engine/machine/Random.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/services/ServerTime.h"
#include "online/identity/client/GamesPlatform.h"
#include "online/identity/client/Identity.h"
#include "online/store/PlatformStore.h"
#include "playerdata/record/OneGrant.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "store/catalogue/ProductGoods.h"
#include "store/purchases/OlderOrders.h"
#include "story/links/CommandTools.h"

namespace game {
namespace {

using engine::Preferences;
using OpenOrders = std::vector<OpenOrder>;

// Those that nobody has paid for stay until so many have come after them. A hundred would make the longest
// frame of a sync longer by a quarter.
constexpr std::size_t kMostOpen = 50;

// Of everybody who plays on it.
constexpr const char* kOnDevice = "OpenOrders";
OpenOrders OnDevice() {
  return engine::FromJson<OpenOrders>(commands::ReadObject(Preferences::GetText(kOnDevice))["orders"]);
}
void KeepOnDevice(const OpenOrders& orders) {
  Preferences::SetText(kOnDevice, engine::Json::MakeObject({{"orders", engine::ToJson(orders)}}).Write());
}

ProductOrder Read(const OpenOrder& open) {
  return engine::FromJson<ProductOrder>(commands::ReadObject(open.order));
}

OpenOrders InRecord() {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  return record ? record->openOrders : OpenOrders();
}

// The mark tells the other devices, whose records may still have it.
void RemoveFromRecord(VuvavedPlayerData& record, std::string id) {
  std::erase_if(record.openOrders, [&](const OpenOrder& open) { return open.id == id; });
  if (IsMarked(record.grantMarks, id)) return;
  record.grantMarks.push_back(std::move(id));
  KeepNewestMarks(record.grantMarks);
}

// Tells the other devices at once, for this one may break.
void AddToRecord(const OpenOrder& order) {
  VuvavedSaveService* saves = VuvavedSaveService::Instance();
  if (!saves) return;
  OpenOrders& orders = saves->playerData.openOrders;
  while (orders.size() >= kMostOpen) RemoveFromRecord(saves->playerData, orders.front().id);
  orders.push_back(order);
  saves->Save(true);
}

// In each id, and in none of an earlier version's. After it is who has an account for games, so that a device
// which doesn't know the order knows whose it is.
constexpr char kOwnerMark = '@';
std::string EndingFor(const std::string& player) {
  return kOwnerMark + (player.empty() ? "" : engine::ToHex(engine::Sha256(player)).substr(0, 8));
}

// Those of a day have one mark together.
std::string NewId(const std::string& player) {
  const std::int64_t day = ServerTime::BestGuess().Ticks() / engine::TimeSpan::kDay;
  return "Order/" + std::to_string(day) + kSharedMark + engine::NewGuidDigits().substr(0, 8) +
         EndingFor(player);
}

// A payment that names no order is for the last of the product that an earlier version has ordered.
bool IsFor(const online::Product& payment, const OpenOrder& open) {
  if (!payment.orderId.empty()) return open.id == payment.orderId;
  return open.productId == payment.id && open.id.find(kOwnerMark) == std::string::npos;
}

std::optional<ProductOrder> FindIn(const OpenOrders& orders, const online::Product& payment) {
  const auto last = std::find_if(orders.rbegin(), orders.rend(),
                                 [&](const OpenOrder& open) { return IsFor(payment, open); });
  if (last == orders.rend()) return {};
  return Read(*last);
}

// Who has left the games platform plays on with their game. Empty where nobody has had an account for games
// yet: the game, and what was paid for in it, goes along with the first who has one.
std::string CurrentPlayer() {
  const online::GamesPlatform* platform = online::GamesPlatform::Instance();
  const online::Identity* identity = online::Identity::Instance();
  const std::string account = platform ? platform->PlayerId() : "";
  return account.empty() && identity ? identity->AccountWith(online::kGamesProvider) : account;
}

}  // namespace

RewardData ProductOrder::GoodsFor(const std::vector<std::string>& ownedNpcs) const {
  RewardData given = goods;
  for (BoosterTouple& entry : given.boosters) {
    const auto others = substitutes.find(entry.NPCID);
    if (others == substitutes.end() || !Contains(ownedNpcs, entry.NPCID)) continue;
    for (const std::string& id : others->second) {
      entry.NPCID = id;
      if (!Contains(ownedNpcs, id)) break;
    }
  }
  return given;
}

void Orders::NameGuests() {
  const online::Identity* identity = online::Identity::Instance();
  const std::string player = identity ? identity->AccountWith(online::kGamesProvider) : "";
  if (player.empty()) return;
  OpenOrders orders = OnDevice();
  for (OpenOrder& open : orders) {
    ProductOrder order = Read(open);
    if (!order.player.empty()) continue;
    order.player = player;
    open.order = engine::ToJson(order).Write();
  }
  if (!orders.empty()) KeepOnDevice(orders);
  OlderOrders::NameGuests(player);
  Preferences::Save();
}

std::string Orders::Begin(const std::string& productId, ProductOrder order) {
  if (order.goods.boosters.empty()) order = ProductGoods::OrderOf(productId);
  order.time = ServerTime::BestGuess();
  order.player = CurrentPlayer();
  order.id = NewId(order.player);
  const OpenOrder open{order.id, productId, engine::ToJson(order).Write()};

  const OpenOrders earlier = OnDevice();
  OpenOrders orders = earlier;
  if (orders.size() >= kMostOpen) orders.erase(orders.begin());
  orders.push_back(open);
  KeepOnDevice(orders);
  if (!Preferences::Save()) {
    KeepOnDevice(earlier);
    return "";
  }
  AddToRecord(open);
  return order.id;
}

void Orders::End(const online::Product& payment) {
  const std::optional<ProductOrder> order = Find(payment);
  const std::string id = order ? order->id : payment.orderId;
  if (payment.orderId.empty()) OlderOrders::Forget(payment.id);
  if (id.empty()) return;
  OpenOrders orders = OnDevice();
  if (std::erase_if(orders, [&](const OpenOrder& open) { return open.id == id; })) KeepOnDevice(orders);
  if (VuvavedPlayerData* record = VuvavedSaveService::Record()) RemoveFromRecord(*record, id);
}

std::optional<ProductOrder> Orders::Find(const online::Product& payment) {
  std::optional<ProductOrder> order =
      payment.orderId.empty() ? OlderOrders::Find(payment.id) : FindIn(OnDevice(), payment);
  if (order) return order;
  order = FindIn(InRecord(), payment);
  // The record is theirs, whatever their account for games is on this device.
  if (order) order->player.clear();
  return order;
}

bool Orders::IsOfAnotherPlayer(const online::Product& payment) {
  const std::string player = CurrentPlayer();
  // With a social account a game goes on under another account for games, and its orders go along.
  if (player.empty() || std::ranges::count(InRecord(), payment.orderId, &OpenOrder::id) > 0) return false;
  if (const auto order = Find(payment)) return !order->player.empty() && order->player != player;
  const std::size_t mark = payment.orderId.find(kOwnerMark);
  return mark != std::string::npos && !payment.orderId.ends_with(kOwnerMark) &&
         payment.orderId.substr(mark) != EndingFor(player);
}

std::vector<std::string> Orders::Products() {
  std::vector<std::string> ids = OlderOrders::Products();
  for (const OpenOrders& orders : {OnDevice(), InRecord()})
    for (const OpenOrder& open : orders) AddOnce(ids, open.productId);
  return ids;
}

}  // namespace game
