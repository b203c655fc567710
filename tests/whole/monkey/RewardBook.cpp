/*
 * Matches gains in the player's record with the reward popups that show them. Each frame the
 * record is compared with the frame before, and gains that were neither bought nor made in a level
 * wait in unseen_. A newly opened popup takes its goods out of one such gain, or is noted as
 * unpaid. Once the village is at rest, boosters still waiting are noted as unshown.
 */
#include "whole/monkey/RewardBook.h"

#include <algorithm>
#include <cstdlib>
#include <iostream>
#include <utility>

#include "engine/base/Enum.h"
#include "engine/objects/World.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/rewards/RewardSequencePopup.h"
#include "ui/popups/NewPopupService.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/OutdatedVillage.h"

namespace game {
namespace {

// The popup tells nobody what it shows.
struct Opened : BaseRewardSequencePopup {
  // A member pointer named through the derived type reaches the table of any such popup, without
  // casting it to Opened.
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
  // Another save service brings its record anew, so its first reading is a baseline and not a
  // gain.
  if (run_ != VuvavedSaveService::Instance()) before_.clear();
  run_ = VuvavedSaveService::Instance();
  // Whoever kills the game at a gift, or leaves it there for long, has the goods without the sight of them.
  if (village_ != CollectionHudManager::Instance()) unseen_.clear();
  village_ = CollectionHudManager::Instance();
  // The record goes first, so that a chest opened in the same frame finds its payment; Close()
  // goes last, so that the chest can take it.
  WatchRecord();
  WatchPopup();
  if (IsVillageWelcomeOver() && village_->IsPlayerFree()) Close();
}

void RewardBook::WatchRecord() {
  const VuvavedPlayerData& record = *VuvavedSaveService::Record();
  Goods now(record.boosterInventory.items.begin(), record.boosterInventory.items.end());
  now[BoosterType::CoinsSingle] = record.GetUnadjustedCoins();
  now[BoosterType::WumpleberrySingle] = record.GetUnadjustedWumpleBerries();
  Goods gained;
  // An empty before_ means a first reading. Later, a kind not seen before counts from zero.
  for (const auto& [kind, amount] : now)
    if (!before_.empty() && amount > before_[kind]) gained[kind] = amount - before_[kind];
  const auto purchases = std::ssize(record.iapPurchaseHistory);
  // Fewer coins mean that something was bought: if 500 coins become 400 as a booster arrives, no
  // chest is expected for it.
  const bool isBought = std::exchange(purchases_, purchases) != purchases ||
                        now[BoosterType::CoinsSingle] < before_[BoosterType::CoinsSingle];
  // Levels hand out what their lessons use.
  const bool isInLevel = engine::World::Instance().ActiveSceneName() == "VuvavedGameplay";
  if (!gained.empty() && !isBought && !isInLevel) unseen_.push_back(gained);
  if (!gained.empty() && std::getenv("MONKEY_TRACE"))
    std::cout << "  gains" << Describe(gained) << (isBought ? ", bought" : "") << std::endl;
  before_ = std::move(now);
}

void RewardBook::WatchPopup() {
  const IPopupService* popups = NewPopupService::Instance();
  if (!popups) return;
  // One that is covered for a while is the same afterwards.
  if (open_ && !popups->IsOnStack(*open_)) open_ = nullptr;
  auto* popup = dynamic_cast<BaseRewardSequencePopup*>(popups->ActivePopup());
  // Without the comparison with open_, the same chest would ask for payment in each frame.
  if (!popup || !popup->IsOn() || open_ == popup) return;
  open_ = popup;
  const auto* chest = dynamic_cast<const RewardSequencePopup*>(popup);
  // Purchases have the receipts.
  if (chest && chest->rewardSequenceType == RewardSequenceType::IAP) return;
  ++count_;
  Goods shown;
  for (const auto& [kind, amount] : Opened::Goods(*popup))
    if (IsCounted(kind)) shown[kind] = amount;
  const std::string text =
      (chest ? engine::EnumName(chest->rewardSequenceType) : "villager") + Describe(shown);
  if (std::getenv("MONKEY_TRACE")) std::cout << "  is shown " << text << std::endl;
  if (!TakePayment(shown)) differences_ += "\nshown and not paid: " + text;
}

// One gain has to cover the whole chest: two gains of 50 coins don't pay for 100. A chest whose
// goods are all uncounted, such as lives, needs no payment.
bool RewardBook::TakePayment(const Goods& shown) {
  // Something else may have come with it.
  const auto paid = std::ranges::find_if(unseen_, [&](const Goods& gain) {
    return std::ranges::all_of(shown, [&](const auto& good) {
      const auto found = gain.find(good.first);
      return found != gain.end() && found->second >= good.second;
    });
  });
  if (paid == unseen_.end()) return shown.empty();
  // What the chest didn't show stays behind for another one. Spent kinds are erased, because
  // Close() looks at the kinds and not at the amounts.
  for (const auto& [kind, amount] : shown)
    if (((*paid)[kind] -= amount) == 0) paid->erase(kind);
  return true;
}

// Emptying the list reports each rest once. Coins and berries left alone are dropped without a
// word.
void RewardBook::Close() {
  for (const Goods& rest : std::exchange(unseen_, {}))
    if (std::ranges::any_of(rest, IsBooster, &Goods::value_type::first))
      differences_ += "\npaid and not shown:" + Describe(rest);
}

// Each entry begins with a space, so callers append the text directly to a word.
std::string RewardBook::Describe(const Goods& goods) {
  std::string text;
  for (const auto& [kind, amount] : goods)
    text += " " + std::to_string(amount) + " " + engine::EnumName(kind);
  return text;
}

}  // namespace game
