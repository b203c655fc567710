#include "whole/monkey/RewardBook.h"

#include <algorithm>
#include <cstdlib>
#include <iostream>

#include "engine/base/Enum.h"
#include "engine/objects/World.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/rewards/RewardSequencePopup.h"
#include "ui/popups/NewPopupService.h"
#include "village/hud/CollectionHudManager.h"

namespace game {
namespace {

// The popup tells nobody what it shows.
struct Opened : BaseRewardSequencePopup {
  static const auto& Goods(const BaseRewardSequencePopup& popup) { return popup.*&Opened::m_rewardTable; }
};

bool IsBooster(BoosterType kind) {
  return kind != BoosterType::CoinsSingle && kind != BoosterType::WumpleberrySingle;
}

// Lives aren't kept with the other goods.
bool IsCounted(BoosterType kind) {
  using enum BoosterType;
  return kind != None && kind != UnlimitedHearts && kind != ExtraHearts;
}

}  // namespace

void RewardBook::Watch() {
  if (!VuvavedSaveService::Record()) return;
  if (run_ != VuvavedSaveService::Instance()) BeginRun();
  WatchPopup();
  WatchRecord();
}

void RewardBook::BeginRun() {
  earlier_ += Compare(true);
  run_ = VuvavedSaveService::Instance();
  shown_.clear();
  gained_.clear();
  before_.clear();
  open_ = nullptr;
}

void RewardBook::WatchPopup() {
  const IPopupService* popups = NewPopupService::Instance();
  if (!popups) return;
  // One that is covered for a while is the same afterwards.
  if (open_ && !popups->IsOnStack(*open_)) open_ = nullptr;
  auto* popup = dynamic_cast<BaseRewardSequencePopup*>(popups->ActivePopup());
  if (!popup || !popup->IsOn() || open_ == popup) return;
  open_ = popup;
  const auto* chest = dynamic_cast<const RewardSequencePopup*>(popup);
  // Purchases have the receipts.
  if (chest && chest->rewardSequenceType == RewardSequenceType::IAP) return;
  ++count_;
  Chest& shown = shown_.emplace_back();
  shown.name = chest ? engine::EnumName(chest->rewardSequenceType) : "villager";
  shown.village = CollectionHudManager::Instance();
  for (const auto& [kind, amount] : Opened::Goods(*popup))
    if (IsCounted(kind)) shown.goods[kind] = amount;
  if (std::getenv("MONKEY_TRACE"))
    std::cout << "  is shown " << shown.name << Describe(shown.goods) << std::endl;
}

void RewardBook::WatchRecord() {
  const VuvavedPlayerData& record = *VuvavedSaveService::Record();
  Goods now(record.boosterInventory.items.begin(), record.boosterInventory.items.end());
  now[BoosterType::CoinsSingle] = record.GetUnadjustedCoins();
  now[BoosterType::WumpleberrySingle] = record.GetUnadjustedWumpleBerries();
  Goods gained;
  for (const auto& [kind, amount] : now)
    if (!before_.empty() && amount > before_[kind]) gained[kind] = amount - before_[kind];
  const auto purchases = std::ssize(record.iapPurchaseHistory);
  const bool isBought = std::exchange(purchases_, purchases) != purchases ||
                        now[BoosterType::CoinsSingle] < before_[BoosterType::CoinsSingle];
  // Levels hand out what their lessons use.
  const bool isInLevel = engine::World::Instance().ActiveSceneName() == "VuvavedGameplay";
  if (!gained.empty() && !isBought && !isInLevel) gained_.push_back(gained);
  if (!gained.empty() && std::getenv("MONKEY_TRACE"))
    std::cout << "  gains" << Describe(gained) << (isBought ? ", bought" : "") << std::endl;
  before_ = std::move(now);
}

std::string RewardBook::Describe(const Goods& goods) {
  std::string text;
  for (const auto& [kind, amount] : goods)
    text += " " + std::to_string(amount) + " " + engine::EnumName(kind);
  return text;
}

// The village may begin anew while the chest is open.
bool RewardBook::IsShownAgain(const Chest& chest) const {
  return !chest.village && std::any_of(shown_.begin() + (&chest - shown_.data()) + 1, shown_.end(),
                                       [&](const Chest& later) { return later.name == chest.name; });
}

std::string RewardBook::Compare(bool isBrokenOff) const {
  std::string text;
  std::vector<Goods> gained = gained_;
  const auto takePayment = [&](const Chest& chest) {
    auto paid = std::ranges::find(gained, chest.goods);
    // Something else may have come with it.
    if (paid == gained.end())
      paid = std::ranges::find_if(gained, [&](const Goods& gain) {
        return std::ranges::all_of(chest.goods, [&](const auto& good) {
          const auto found = gain.find(good.first);
          return found != gain.end() && found->second >= good.second;
        });
      });
    if (paid == gained.end()) return false;
    for (const auto& [kind, amount] : chest.goods)
      if (((*paid)[kind] -= amount) == 0) paid->erase(kind);
    return true;
  };
  const auto isPaidSurely = [&](const Chest& chest) {
    return !IsShownAgain(chest) && chest.name != takenElsewhere && !(isBrokenOff && &chest == &shown_.back());
  };
  // The others get what these leave.
  for (const bool isSure : {true, false})
    for (const Chest& chest : shown_)
      if (!chest.goods.empty() && isPaidSurely(chest) == isSure && !takePayment(chest) && isSure)
        text += "\nshown and not paid: " + chest.name + Describe(chest.goods);
  for (const Goods& rest : gained)
    if (std::ranges::any_of(rest, IsBooster, &Goods::value_type::first))
      text += "\npaid and not shown:" + Describe(rest);
  return text;
}

}  // namespace game
