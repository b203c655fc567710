/*
 * Keeps the open orders as one JSON text in the preferences; a change reads the whole list and
 * writes it back. Begin gives each order a fresh id, and the other methods match a payment's
 * orderId against it. An order leaves the list through End, or when newer ones push it out.
 */
#include "store/purchases/Orders.h"

#include <algorithm>

#include "engine/data/Random.h"
#include "engine/files/Preferences.h"
#include "foundation/services/ServerTime.h"
#include "foundation/texts/Strings.h"
#include "online/identity/client/GamesPlatform.h"
#include "online/identity/client/Identity.h"
#include "online/store/PlatformStore.h"
#include "store/catalogue/ProductGoods.h"

namespace game {
namespace {

using engine::Preferences;

constexpr const char* kOpenOrders = "OpenOrders";
// Those that nobody has paid for stay until so many have come after them.
constexpr std::size_t kMostOpen = 50;

void Keep(const std::vector<ProductOrder>& orders) {
  Preferences::SetText(kOpenOrders, engine::Json::MakeObject({{"orders", engine::ToJson(orders)}}).Write());
}

// Who has left the games platform plays on with their game.
std::string CurrentPlayer() {
  const online::GamesPlatform* platform = online::GamesPlatform::Instance();
  const online::Identity* identity = online::Identity::Instance();
  const std::string account = platform ? platform->PlayerId() : "";
  return account.empty() && identity ? identity->AccountWith(online::kGamesProvider) : account;
}

}  // namespace

std::vector<ProductOrder> Orders::Open() {
  return engine::FromJson<std::vector<ProductOrder>>(ReadObject(Preferences::GetText(kOpenOrders))["orders"]);
}

std::string Orders::Begin(const std::string& productId, ProductOrder order) {
  // Replaces the whole order, offerId and endsOffer included, so the four fields below must be set
  // after it.
  if (order.goods.boosters.empty()) order = ProductGoods::OrderOf(productId);
  order.id = engine::NewGuidDigits();
  order.productId = productId;
  order.time = ServerTime::Now();
  order.player = CurrentPlayer();

  std::vector<ProductOrder> orders = Open();
  // New orders go to the end, so the first is the oldest. With 50 in the list, the next one drops
  // it and 50 remain.
  if (orders.size() >= kMostOpen) orders.erase(orders.begin());
  orders.push_back(order);
  Keep(orders);
  // Saved before the id goes to the store, so that a payment after a restart still finds its
  // order.
  Preferences::Save();
  return order.id;
}

void Orders::End(const online::Product& payment) {
  std::vector<ProductOrder> orders = Open();
  if (std::erase_if(orders, [&](const ProductOrder& order) { return order.id == payment.orderId; }))
    Keep(orders);
}

std::optional<ProductOrder> Orders::Find(const online::Product& payment) {
  const std::vector<ProductOrder> orders = Open();
  const auto order = std::ranges::find(orders, payment.orderId, &ProductOrder::id);
  return order == orders.end() ? std::nullopt : std::optional(*order);
}

bool Orders::IsOfAnotherPlayer(const online::Product& payment) {
  const std::optional<ProductOrder> order = Find(payment);
  // A payment with no order here, or whose order names no player, counts as the current player's.
  return order && !order->player.empty() && order->player != CurrentPlayer();
}

}  // namespace game
