#include "store/purchases/Orders.h"

#include <algorithm>
#include <utility>

#include "engine/base/PerRun.h"
#include "engine/machine/Format.h"
#include "engine/machine/Preferences.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/services/ServerTime.h"
#include "online/identity/client/GamesPlatform.h"
#include "online/identity/client/Identity.h"
#include "store/catalogue/ProductGoods.h"
#include "store/purchases/PurchaseService.h"
#include "story/links/CommandTools.h"

namespace game {
namespace {

using engine::DateTime;
using engine::Preferences;

// Earlier versions kept only a link's promise under this name, and apart from it the time and the player.
std::string KeyOf(const std::string& productId) {
  return "deepRewards_" + productId;
}
std::string EarlierTimeKeyOf(const std::string& productId) {
  return "OrderedAt/" + productId;
}
std::string EarlierPlayerKeyOf(const std::string& productId) {
  return "OrderedBy/" + productId;
}

// The store hasn't said yet whether it sells this while another order may be paid for. It is gone with the
// run: nobody pays before they are asked.
struct Candidate {
  std::string productId;
  ProductOrder order;
};
engine::PerRun<std::optional<Candidate>> candidate;

bool IsCandidate(const std::string& productId) {
  return *candidate && (*candidate)->productId == productId;
}

bool IsPaidFor(const std::string& productId) {
  const std::vector<online::Product> paid = PurchaseService::Instance().GetUnfulfilledProducts();
  return std::ranges::count(paid, productId, &online::Product::id) > 0;
}

std::optional<ProductOrder> OrderOfEarlierVersion(const std::string& productId, const std::string& promise) {
  const int coins = Preferences::GetInt(KeyOf(productId), -1);
  const auto ticks = engine::ParseInt64(Preferences::GetText(EarlierTimeKeyOf(productId)));
  if (coins == -1 && promise.empty() && !ticks) return {};
  ProductOrder order{.goods = commands::TryParseRewards(promise).value_or(RewardData())};
  if (coins != -1) order.goods.boosters = {{BoosterType::CoinsSingle, coins, ""}};
  order.time = ticks ? DateTime(*ticks, engine::Zone::Utc) : ServerTime::BestGuess();
  order.player = Preferences::GetText(EarlierPlayerKeyOf(productId));
  return order;
}

void Forget(const std::string& productId) {
  for (const std::string& key :
       {KeyOf(productId), EarlierTimeKeyOf(productId), EarlierPlayerKeyOf(productId)})
    Preferences::Delete(key);
}

void Keep(const std::string& productId, const ProductOrder& order) {
  Forget(productId);
  Preferences::SetText(KeyOf(productId), engine::ToJson(order).Write());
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

std::optional<ProductOrder> Orders::Find(const std::string& productId) {
  const std::string text = Preferences::GetText(KeyOf(productId));
  const engine::Json json = commands::ReadObject(text);
  return json.Has("goods") ? engine::FromJson<ProductOrder>(json) : OrderOfEarlierVersion(productId, text);
}

bool Orders::IsOfAnotherPlayer(const std::string& productId) {
  const std::optional<ProductOrder> order = Find(productId);
  const std::string player = CurrentPlayer();
  return order && !order->player.empty() && !player.empty() && order->player != player;
}

bool Orders::Begin(const std::string& productId, ProductOrder order) {
  if (order.goods.boosters.empty()) order = ProductGoods::OrderOf(productId);
  order.time = ServerTime::BestGuess();
  order.player = CurrentPlayer();
  candidate->reset();
  if (Find(productId) || IsPaidFor(productId))
    *candidate = {productId, std::move(order)};
  else
    Keep(productId, order);
  const online::Identity* identity = online::Identity::Instance();
  if (Preferences::Save() || !identity || !identity->IsDeviceShared()) return true;
  Refuse(productId);
  return false;
}

void Orders::HandleQuestion(const std::string& productId) {
  if (!IsCandidate(productId)) return;
  Keep(productId, std::exchange(*candidate, std::nullopt)->order);
  Preferences::Save();
}

bool Orders::IsPaymentForEarlier(const std::string& productId) {
  if (!IsCandidate(productId)) return false;
  const auto what = [](const ProductOrder& order) {
    return engine::ToJson(order.goods).Write() + order.offerId + "/" + order.player;
  };
  const std::optional<ProductOrder> earlier = Find(productId);
  return !earlier || what(*earlier) != what((*candidate)->order);
}

void Orders::Refuse(const std::string& productId) {
  if (IsCandidate(productId)) return candidate->reset();
  if (!IsPaidFor(productId)) Finish(productId);
}

void Orders::Finish(const std::string& productId) {
  Forget(productId);
  Preferences::SaveSoon();
}

}  // namespace game
