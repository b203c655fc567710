#include "playerdata/record/VuvavedPlayerData.h"

#include <algorithm>
#include <climits>

#include "content/placeables/CollectionLocationDatabase.h"
#include "engine/device/Device.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/constants/GameConstants.h"
#include "foundation/constants/GameConstantsKeys.h"
#include "foundation/services/ServerTime.h"
#include "playerdata/record/Books.h"

namespace game {
namespace {

const std::string kGiven = "given/";

using engine::DateTime;
using Ledger = VuvavedPlayerData::Ledger;

int Saturate(std::int64_t value) {
  return static_cast<int>(std::clamp<std::int64_t>(value, INT_MIN, INT_MAX));
}

int Sum(const Ledger& ledger) {
  std::int64_t sum = 0;
  for (const auto& [id, amount] : ledger) sum += amount;
  return Saturate(sum);
}

void AddToEntry(Ledger& ledger, const std::string& id, std::int64_t value) {
  int& amount = ledger[id];
  amount = Saturate(amount + value);
}

void AddTo(Ledger& ledger, int value, const std::string& entry, const std::string& pardon) {
  if (value == 0) return;
  // A debt is forgiven before it can eat what is earned.
  if (const std::int64_t sum = Sum(ledger); value > 0 && sum < 0) AddToEntry(ledger, pardon, -sum);
  AddToEntry(ledger, entry, value);
}

std::int64_t DayOf(DateTime reading) {
  return reading.Ticks() / engine::TimeSpan::kDay;
}

}  // namespace

VuvavedPlayerData::VuvavedPlayerData() = default;
VuvavedPlayerData::VuvavedPlayerData(const VuvavedPlayerData&) = default;
VuvavedPlayerData::VuvavedPlayerData(VuvavedPlayerData&&) = default;
VuvavedPlayerData& VuvavedPlayerData::operator=(const VuvavedPlayerData&) = default;
VuvavedPlayerData& VuvavedPlayerData::operator=(VuvavedPlayerData&&) = default;
VuvavedPlayerData::~VuvavedPlayerData() = default;

std::string VuvavedPlayerData::Version() const {
  return engine::Device::Instance().version;
}

std::string VuvavedPlayerData::Dump() const {
  std::string coins;
  for (const auto& [id, amount] : coinTransactions) coins += "(" + id + ", " + std::to_string(amount) + "), ";
  std::string text;
  auto line = [&](const std::string& name, const std::string& value) { text += name + ": " + value + "\n"; };
  line("playerId", playerId);
  line("facebookId", facebookId);
  line("appleId", appleId);
  line("highestLevelCompletedIndex", std::to_string(highestLevelCompletedIndex));
  line("coinTransactions", coins);
  line("hearts", std::to_string(hearts));
  line("heartReplenishStartTime", heartReplenishStartTime.Format(engine::kIsoPattern));
  if (placematPositions.npcs)
    line("Placemat positions count:", std::to_string(placematPositions.npcs->size()));
  return text;
}

// By the device too, for a record may be carried to another.
std::string VuvavedPlayerData::NameInBooks() const {
  return givenOnce_.empty() ? engine::Device::Instance().id() + "-" + copy.id : givenOnce_;
}

void VuvavedPlayerData::GiveOnce(const std::string& id, const std::function<void()>& give) {
  if (!id.empty() && WasGiven(id)) return;
  BookCounts(*this);
  givenOnce_ = id;
  give();
  BookCounts(*this);
  givenOnce_.clear();
  if (!id.empty()) book[kGiven + id] = 1;
}

bool VuvavedPlayerData::WasGiven(const std::string& id) const {
  return book.Has(kGiven + id);
}

void VuvavedPlayerData::Book(const std::string& what, int change) {
  if (change != 0) AddToEntry(book, what + "/" + EntryOf(change, {}), change);
}

std::string VuvavedPlayerData::EntryOf(int value, const std::string& transactionId) const {
  if (!transactionId.empty()) return transactionId;
  return value < 0 ? CurrencySpentKey() : CurrencyEarnedKey();
}

void VuvavedPlayerData::AddCoins(int value, const std::string& transactionId) {
  AddTo(coinTransactions, value, EntryOf(value, transactionId), kForgiven + "-NEGATIVECOINSPARDON");
}

void VuvavedPlayerData::AddWumpleBerries(int value, const std::string& transactionId) {
  AddTo(wumpleBerryTransactions, value, EntryOf(value, transactionId),
        kForgiven + "-NEGATIVEWUMPLEBERRIESPARDON");
}

int VuvavedPlayerData::GetCoins() const {
  return std::max(GetUnadjustedCoins(), 0);
}

int VuvavedPlayerData::GetWumpleBerries() const {
  return std::max(GetUnadjustedWumpleBerries(), 0);
}

int VuvavedPlayerData::GetUnadjustedCoins() const {
  return Sum(coinTransactions);
}

int VuvavedPlayerData::GetUnadjustedWumpleBerries() const {
  return Sum(wumpleBerryTransactions);
}

int VuvavedPlayerData::GetTotalBoosters() const {
  using enum BoosterType;
  std::int64_t total = 0;
  for (BoosterType kind :
       {MoreBubbles, QueueExtend, RainbowBubble, SuperFill, VerticalZap, HorizontalZap, ColorClear})
    total += boosterInventory.GetQuantity(kind);
  return Saturate(total);
}

bool VuvavedPlayerData::AddLevelScore(int levelId, int score) {
  auto [best, isFirst] = levelScores.try_emplace(levelId);
  if (!isFirst && best->second.score >= score) return false;
  best->second.score = score;
  return true;
}

void VuvavedPlayerData::StampBoosterInventory() {
  boosterInventoryUpdatedOn =
      Saturate(std::max(DateTime::UtcNow().UnixSeconds(), std::int64_t{boosterInventoryUpdatedOn} + 1));
}

void VuvavedPlayerData::AddEncounteredQuest(const std::string& questId) {
  for (QuestCountPair& quest : encounteredQuests) {
    if (quest.id != questId) continue;
    ++quest.count;
    return;
  }
  encounteredQuests.push_back({questId, 1});
}

std::optional<int> VuvavedPlayerData::GetDailyGiftDay() const {
  if (!dailyGiftLastTimeAwarded) return 0;
  const std::int64_t today = DayOf(ServerTime::BestGuess().ToLocal());
  if (DayOf(dailyGiftLastTimeAwarded.ToLocal()) >= today) return {};
  return DayOf(dailyGiftLastTimeAwarded.Reading()) == today - 1 ? dailyGiftStreak + 1 : 0;
}

int VuvavedPlayerData::DaysOfGifts() {
  return GameConstants::GetString(GameConstantsKeys::FtueAbtestGroup) == "CONTROL" ? 7 : 28;
}

int VuvavedPlayerData::GetDailyGiftActualDay() const {
  return (dailyGiftStreak + 1) % DaysOfGifts();
}

void VuvavedPlayerData::CorrectUnlockedLocations(const CollectionLocationDatabase& locationDatabase) {
  Ids unlocked = locationDatabase.GetUnlockedLocations(highestLevelCompletedIndex);
  for (const std::string& id : UnlockedCollectionLocations) AddOnce(unlocked, id);
  UnlockedCollectionLocations = std::move(unlocked);
}

void VuvavedPlayerData::CorrectRewardedDecorationLocation() {
  if (!RewardedDecorationLocations) RewardedDecorationLocations = UnlockedCollectionLocations;
}

}  // namespace game
