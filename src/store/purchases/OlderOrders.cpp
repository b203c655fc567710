/*
 * Reads the orders that lie in the preferences under one key per product, in either of two
 * layouts, and answers both as a ProductOrder. Text with "goods" is a whole order; anything else
 * is pieced together from up to three keys. NameGuests writes an order back whole, so that Find
 * takes the short way from then on.
 */
#include "store/purchases/OlderOrders.h"

#include "engine/machine/Format.h"
#include "engine/machine/Preferences.h"
#include "foundation/services/ServerTime.h"
#include "store/purchases/Orders.h"
#include "story/links/CommandTools.h"

namespace game {
namespace {

using engine::Preferences;

// The whole order. The oldest versions kept only a link's promise there, and apart from it the time and the
// player.
const std::string kOrder = "deepRewards_", kTime = "OrderedAt/", kPlayer = "OrderedBy/";

}  // namespace

std::optional<ProductOrder> OlderOrders::Find(const std::string& productId) {
  const std::string text = Preferences::GetText(kOrder + productId);
  const engine::Json json = commands::ReadObject(text);
  if (json.Has("goods")) return engine::FromJson<ProductOrder>(json);

  // -1 means that no number is there, so a stored 0 still makes an order.
  const int coins = Preferences::GetInt(kOrder + productId, -1);
  const auto ticks = engine::ParseInt64(Preferences::GetText(kTime + productId));
  // A time alone is enough for an order, then without goods.
  if (coins == -1 && text.empty() && !ticks) return {};
  ProductOrder order{.goods = commands::TryParseRewards(text).value_or(RewardData())};
  if (coins != -1) order.goods.boosters = {{BoosterType::CoinsSingle, coins, ""}};
  // A stored 500 gives one CoinsSingle entry of 500, and endsOffer becomes false.
  order.endsOffer = order.goods.boosters.empty();
  order.time = ticks ? engine::DateTime(*ticks, engine::Zone::Utc) : ServerTime::BestGuess();
  order.player = Preferences::GetText(kPlayer + productId);
  return order;
}

std::vector<std::string> OlderOrders::Products() {
  std::vector<std::string> ids;
  for (const std::string& key : Preferences::Keys())
    if (key.starts_with(kOrder)) ids.push_back(key.substr(kOrder.size()));
  // "deepRewards_abc" gives "abc"; a product that has left only a time isn't listed.
  return ids;
}

void OlderOrders::NameGuests(const std::string& player) {
  for (const std::string& productId : Products()) {
    std::optional<ProductOrder> order = Find(productId);
    if (!order || !order->player.empty()) continue;
    order->player = player;
    Preferences::SetText(kOrder + productId, engine::ToJson(*order).Write());
  }
}

void OlderOrders::Forget(const std::string& productId) {
  for (const std::string& key : {kOrder, kTime, kPlayer}) Preferences::Delete(key + productId);
}

}  // namespace game
