#include "store/purchases/Orders.h"

#include <algorithm>
#include <set>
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
#include "store/purchases/RecordedOrders.h"
#include "story/links/CommandTools.h"

namespace game {
namespace {

using engine::DateTime;
using engine::Preferences;

// Earlier versions kept only a link's promise under this name, and apart from it the time and the player.
constexpr std::string_view kKey = "deepRewards_";
std::string KeyOf(const std::string& productId) {
  return std::string(kKey) + productId;
}
std::string EarlierTimeKeyOf(const std::string& productId) {
  return "OrderedAt/" + productId;
}
std::string EarlierPlayerKeyOf(const std::string& productId) {
  return "OrderedBy/" + productId;
}

// Two devices may ask for the money at once, and then either order may be what is paid for. They have one
// price, so the better of both comes.
constexpr engine::TimeSpan kAtOnce(engine::TimeSpan::kMinute);

// Of a candidate. Nobody reads it: it shows that the disk has room for the order before anybody pays.
std::string TrialKeyOf(const std::string& productId) {
  return "NextOrder/" + productId;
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

void DropCandidate() {
  if (*candidate) Preferences::Delete(TrialKeyOf((*candidate)->productId));
  candidate->reset();
}

bool IsPaidFor(const std::string& productId) {
  return PurchaseService::Instance().IsPaidFor(productId);
}

std::optional<ProductOrder> OrderOfEarlierVersion(const std::string& productId, const std::string& promise) {
  const int coins = Preferences::GetInt(KeyOf(productId), -1);
  const auto ticks = engine::ParseInt64(Preferences::GetText(EarlierTimeKeyOf(productId)));
  if (coins == -1 && promise.empty() && !ticks) return {};
  ProductOrder order{.goods = commands::TryParseRewards(promise).value_or(RewardData())};
  if (coins != -1) order.goods.boosters = {{BoosterType::CoinsSingle, coins, ""}};
  order.endsOffer = order.goods.boosters.empty();
  order.time = ticks ? DateTime(*ticks, engine::Zone::Utc) : ServerTime::BestGuess();
  order.player = Preferences::GetText(EarlierPlayerKeyOf(productId));
  return order;
}

void Forget(const std::string& productId) {
  for (const std::string& key :
       {KeyOf(productId), EarlierTimeKeyOf(productId), EarlierPlayerKeyOf(productId), TrialKeyOf(productId)})
    Preferences::Delete(key);
}

void Keep(const std::string& productId, const ProductOrder& order) {
  Forget(productId);
  Preferences::SetText(KeyOf(productId), engine::ToJson(order).Write());
}

std::optional<ProductOrder> FindOnDevice(const std::string& productId) {
  const std::string text = Preferences::GetText(KeyOf(productId));
  const engine::Json json = commands::ReadObject(text);
  return json.Has("goods") ? engine::FromJson<ProductOrder>(json) : OrderOfEarlierVersion(productId, text);
}

// In any sequence.
std::multiset<std::string> EachOf(const RewardData& goods) {
  std::multiset<std::string> all;
  for (const BoosterTouple& entry : goods.boosters) all.insert(engine::ToJson(entry).Write());
  return all;
}

// Whether the next run would give the same for a payment though the disk hasn't taken this order.
bool IsUnderstoodUnkept(const std::string& productId, const ProductOrder& order,
                        const std::optional<ProductOrder>& onDisk) {
  const online::Identity* identity = online::Identity::Instance();
  if (identity && identity->IsDeviceShared()) return false;
  const ProductOrder known = onDisk ? *onDisk : ProductGoods::OrderOf(productId);
  return !order.goods.boosters.empty() && EachOf(known.goods) == EachOf(order.goods);
}

// Who has left the games platform plays on with their game. Empty where nobody has had an account for games
// yet: the game, and what was paid for in it, goes along with the first who has one.
std::string CurrentPlayer() {
  const online::GamesPlatform* platform = online::GamesPlatform::Instance();
  const online::Identity* identity = online::Identity::Instance();
  const std::string account = platform ? platform->PlayerId() : "";
  return account.empty() && identity ? identity->AccountWith(online::kGamesProvider) : account;
}

bool IsByAnotherPlayer(const ProductOrder& order) {
  const std::string player = CurrentPlayer();
  return !order.player.empty() && !player.empty() && order.player != player;
}

// To the larger number of each kind.
void Improve(RewardData& goods, const RewardData& others) {
  for (const BoosterTouple& other : others.boosters) {
    const auto same = std::ranges::find_if(goods.boosters, [&](const BoosterTouple& entry) {
      return entry.booster == other.booster && entry.NPCID == other.NPCID &&
             entry.costumeId == other.costumeId;
    });
    if (same == goods.boosters.end())
      goods.boosters.push_back(other);
    else if (same->Highest() < other.Highest())
      *same = other;
  }
}

bool HasAllOf(const RewardData& goods, const RewardData& others) {
  RewardData both = goods;
  Improve(both, others);
  return EachOf(both) == EachOf(goods);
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
  const std::optional<ProductOrder> own = FindOnDevice(productId);
  if (own && IsByAnotherPlayer(*own)) return own;
  std::vector<ProductOrder> orders = RecordedOrders::AllOf(productId);
  if (own) orders.push_back(*own);
  if (orders.empty()) return {};
  ProductOrder last = *std::ranges::max_element(orders, {}, &ProductOrder::time);
  for (const ProductOrder& other : orders) {
    if (other.id == last.id || other.time + kAtOnce < last.time) continue;
    Improve(last.goods, other.goods);
    last.substitutes.insert(other.substitutes.begin(), other.substitutes.end());
  }
  // Should the store have asked another device though this one had paid, nobody gets less for it.
  return own && HasAllOf(own->goods, last.goods) ? own : last;
}

std::vector<std::string> Orders::Products() {
  std::vector<std::string> ids = RecordedOrders::Products();
  for (const std::string& key : Preferences::Keys())
    if (key.starts_with(kKey)) AddOnce(ids, key.substr(kKey.size()));
  return ids;
}

bool Orders::IsOfAnotherPlayer(const std::string& productId) {
  const std::optional<ProductOrder> order = Find(productId);
  return order && IsByAnotherPlayer(*order);
}

bool Orders::Begin(const std::string& productId, ProductOrder order) {
  if (order.goods.boosters.empty()) order = ProductGoods::OrderOf(productId);
  order.time = ServerTime::BestGuess();
  order.player = CurrentPlayer();
  order.id = RecordedOrders::NewId();
  DropCandidate();
  const std::optional<ProductOrder> earlier = Find(productId);
  *candidate = {productId, order};
  Preferences::SetText(TrialKeyOf(productId), engine::ToJson(order).Write());
  if (!Preferences::Save() && !IsUnderstoodUnkept(productId, order, earlier)) {
    DropCandidate();
    return false;
  }
  // Where nothing else can be paid for, the other devices may hear of it before the question.
  if (!earlier && !IsPaidFor(productId)) HandleQuestion(productId);
  return true;
}

void Orders::HandleQuestion(const std::string& productId) {
  if (!IsCandidate(productId)) return;
  const ProductOrder order = std::exchange(*candidate, std::nullopt)->order;
  const std::optional<ProductOrder> earlier = FindOnDevice(productId);
  Keep(productId, order);
  Preferences::Save();
  RecordedOrders::Add(productId, order, earlier ? earlier->id : "");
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
  if (IsCandidate(productId)) return DropCandidate();
  const std::optional<ProductOrder> order = FindOnDevice(productId);
  if (!order || IsPaidFor(productId)) return;
  Forget(productId);
  // What the disk can't forget counts for the next run, so it does for this one.
  if (!Preferences::Save()) return Keep(productId, *order);
  RecordedOrders::Remove(order->id);
}

void Orders::Finish(const std::string& productId) {
  Forget(productId);
  RecordedOrders::RemoveAllOf(productId);
  Preferences::SaveSoon();
}

}  // namespace game
