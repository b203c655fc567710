/*
 * Books what a player earns and spends as named ledger entries, and works out what follows from
 * the record, such as balances, the daily gift's day and unlocked locations. Coins and berries go
 * through Change; both they and Book take the entry's name from EntryOf, which asks NameInBooks.
 * GiveOnce swaps that name for the gift's id while the gift is given, so the same calls then book
 * under the gift instead of the device.
 */
#include "playerdata/record/VuvavedPlayerData.h"

#include <algorithm>
#include <climits>
#include <utility>

#include "content/constants/GameConstants.h"
#include "content/constants/GameConstantsKeys.h"
#include "engine/device/Device.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/services/ServerTime.h"
#include "playerdata/places/CollectionLocationDatabase.h"
#include "playerdata/record/Books.h"

namespace game {
namespace {

const std::string kGiven = "given/";

using engine::DateTime;
// With a total of -30 and a value of 50, the pardon entry gets 30 and the entry 50, so the player
// has 50 and not 20. Spending never pardons. The sum is widened before its sign is turned, since
// the lowest int has no positive counterpart.
void Change(Ledger& ledger, int value, const std::string& entry, const std::string& pardon) {
  if (value == 0) return;
  // A debt is forgiven before it can eat what is earned.
  if (const int sum = TotalOf(ledger); value > 0 && sum < 0) AddTo(ledger, pardon, -std::int64_t{sum});
  AddTo(ledger, entry, value);
}

// Numbers the calendar days, so 23:59 and 00:01 of the next day are one day apart, though only two
// minutes lie between them.
std::int64_t DayOf(DateTime reading) {
  return reading.Ticks() / engine::TimeSpan::kDay;
}

// Books what was won before under the name that was in force, and what is given meanwhile under the new one,
// also where that breaks off.
class InTheNameOf {
 public:
  InTheNameOf(VuvavedPlayerData& record, std::string& name, const std::string& id)
      : record_(record), name_(name) {
    WriteBook(record_);
    before_ = std::exchange(name_, id);
  }
  ~InTheNameOf() {
    WriteBook(record_);
    // Puts back the outer name, which isn't empty if one gift is given within another.
    name_ = before_;
  }
  // A copy would write the book and put the name back a second time.
  InTheNameOf(const InTheNameOf&) = delete;

 private:
  VuvavedPlayerData& record_;
  std::string& name_;
  std::string before_;
};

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

std::string VuvavedPlayerData::NameInBooks() const {
  return givenOnce_.empty() ? device.id : givenOnce_;
}

// An empty id gives without a note, and so each time it is called.
void VuvavedPlayerData::GiveOnce(const std::string& id, const std::function<void()>& give) {
  if (id.empty()) return give();
  if (WasGiven(id)) return;
  const InTheNameOf scope(*this, givenOnce_, id);
  give();
  // Noted only after the giving has returned: if it throws, there is no note and the gift can be
  // given again.
  book[kGiven + id] = 1;
}

bool VuvavedPlayerData::WasGiven(const std::string& id) const {
  return book.Has(kGiven + id);
}

// On a device d1, a change of -2 to x adds -2 to the entry x/d1_spent. Gains and losses thus have
// separate entries, and a change of 0 leaves none.
void VuvavedPlayerData::Book(const std::string& what, int change) {
  if (change != 0) AddTo(book, what + "/" + EntryOf(change, {}), change);
}

std::string VuvavedPlayerData::EntryOf(int value, const std::string& transactionId) const {
  if (!transactionId.empty()) return transactionId;
  return value < 0 ? CurrencySpentKey() : CurrencyEarnedKey();
}

void VuvavedPlayerData::AddCoins(int value, const std::string& transactionId) {
  Change(coinTransactions, value, EntryOf(value, transactionId), kForgiven + "-NEGATIVECOINSPARDON");
}

void VuvavedPlayerData::AddWumpleBerries(int value, const std::string& transactionId) {
  Change(wumpleBerryTransactions, value, EntryOf(value, transactionId),
         kForgiven + "-NEGATIVEWUMPLEBERRIESPARDON");
}

int VuvavedPlayerData::GetCoins() const {
  return std::max(GetUnadjustedCoins(), 0);
}

int VuvavedPlayerData::GetWumpleBerries() const {
  return std::max(GetUnadjustedWumpleBerries(), 0);
}

int VuvavedPlayerData::GetUnadjustedCoins() const {
  return TotalOf(coinTransactions);
}

int VuvavedPlayerData::GetUnadjustedWumpleBerries() const {
  return TotalOf(wumpleBerryTransactions);
}

int VuvavedPlayerData::GetTotalBoosters() const {
  using enum BoosterType;
  // Summed in 64 bits, as seven quantities together may exceed an int; the answer stops at
  // INT_MAX.
  std::int64_t total = 0;
  for (BoosterType kind :
       {MoreBubbles, QueueExtend, RainbowBubble, SuperFill, VerticalZap, HorizontalZap, ColorClear})
    total += boosterInventory.GetQuantity(kind);
  return static_cast<int>(std::min<std::int64_t>(total, INT_MAX));
}

bool VuvavedPlayerData::AddLevelScore(int levelId, int score) {
  auto [best, isFirst] = levelScores.try_emplace(levelId);
  // A level's first score counts whatever it is, even 0; later an equal score is no new best.
  if (!isFirst && best->second.score >= score) return false;
  best->second.score = score;
  return true;
}

void VuvavedPlayerData::AddEncounteredQuest(const std::string& questId) {
  for (QuestCountPair& quest : encounteredQuests) {
    if (quest.id != questId) continue;
    ++quest.count;
    return;
  }
  encounteredQuests.push_back({questId, 1});
}

// The first gift has the value 0. One dated yesterday with a streak of 3 makes today's 4, and a
// skipped day starts again at 0. If the last gift lies on a later day than now, as after a clock
// was set back, nothing is due either.
std::optional<int> VuvavedPlayerData::GetDailyGiftDay() const {
  if (!dailyGiftLastTimeAwarded) return 0;
  const std::int64_t today = DayOf(ServerTime::Now().ToLocal());
  if (DayOf(dailyGiftLastTimeAwarded.ToLocal()) >= today) return {};
  return DayOf(dailyGiftLastTimeAwarded.Reading()) == today - 1 ? dailyGiftStreak + 1 : 0;
}

int VuvavedPlayerData::DaysOfGifts() {
  return GameConstants::GetString(GameConstantsKeys::FtueAbtestGroup) == "CONTROL" ? 7 : 28;
}

// Wraps at the calendar's end: in a week, a streak of 5 opens day 6 and a streak of 6 opens day 0.
int VuvavedPlayerData::GetDailyGiftActualDay() const {
  return (dailyGiftStreak + 1) % DaysOfGifts();
}

void VuvavedPlayerData::CorrectUnlockedLocations(const CollectionLocationDatabase& locationDatabase) {
  // The level's locations come first, in the database's order; those that the player has beyond
  // them follow.
  Ids unlocked = locationDatabase.GetUnlockedLocations(highestLevelCompletedIndex);
  for (const std::string& id : UnlockedCollectionLocations) AddOnce(unlocked, id);
  UnlockedCollectionLocations = std::move(unlocked);
}

}  // namespace game
