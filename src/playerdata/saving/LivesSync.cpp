/*
 * Merges the hearts and unlimited time of two copies of a record by their books of changes, since
 * comparing the bare numbers can't tell a loss from a life not yet received. Book compares a
 * record with the lives in its copy, notes the difference and moves that starting point on. Join
 * then unites the books: a side that knows all entries gives its lives whole, otherwise the own
 * news is added to the cloud's lives. Regrowth is never booked, as each copy works it out from the
 * clock.
 */
#include "playerdata/saving/LivesSync.h"

#include <algorithm>
#include <cmath>
#include <string_view>

#include "foundation/constants/GameConstants.h"
#include "foundation/constants/GameConstantsKeys.h"
#include "foundation/services/ServerTime.h"
#include "playerdata/lives/BaseHeartReplenishTimerService.h"
#include "playerdata/lives/UnlimitedLives.h"
#include "playerdata/record/Books.h"

namespace game::LivesSync {
namespace {

using engine::DateTimeOffset;
using engine::TimeSpan;
using P = VuvavedPlayerData;

// Signed changes: below zero for what was lost or is taken back.
struct Amounts {
  int regular = 0;
  int extra = 0;
  int givenTwice = 0;  // Of both kinds.
  int unlimitedMinutes = 0;
};

// Book writes entries with these prefixes and Beyond reads them back, so records that are saved
// already depend on the spelling.
constexpr std::pair<std::string_view, int Amounts::*> kKinds[] = {{"regular/", &Amounts::regular},
                                                                  {"extra/", &Amounts::extra},
                                                                  {"twice/", &Amounts::givenTwice},
                                                                  {"unlimited/", &Amounts::unlimitedMinutes}};

DateTimeOffset Now() {
  return ServerTime::BestGuess();
}

TimeSpan GrowthTime() {
  return TimeSpan::FromMinutes(GameConstants::GetInt(GameConstantsKeys::HeartRegenTime));
}

int MostRegularLives() {
  return GameConstants::GetInt(GameConstantsKeys::MaxHeartLimit);
}

// With those that have grown back by now, for they do so on every device.
int LivesOf(const IHeart& lives) {
  const int total = lives.hearts + lives.extraHearts;
  const std::int64_t period = GrowthTime().Ticks();
  if (total >= MostRegularLives() || period <= 0) return total;
  const std::int64_t grown = (Now() - lives.heartReplenishStartTime).Ticks() / period;
  // With a limit of 5 and a period of 30 minutes, 2 lives and a start 70 minutes ago make 4. A
  // start in the future gives a negative growth, which the lower bound cuts off.
  return static_cast<int>(std::clamp<std::int64_t>(total + grown, total, MostRegularLives()));
}

int MissingIn(const IHeart& lives) {
  return std::max(MostRegularLives() - LivesOf(lives), 0);
}

// With what has run out since the last grant.
TimeSpan GrantedSince(const IHeart& lives, const IHeart& known) {
  const DateTimeOffset start = lives.unlimitedHeartsStartTime;
  if (start <= known.unlimitedHeartsStartTime)
    return UnlimitedLeft(lives) - UnlimitedLeft(known);
  // Counts from where the known time ended if the new one began before that: known until 12:00,
  // now from 11:00 until 14:00, makes two hours.
  return lives.unlimitedHeartsEndTime - std::max(start, known.unlimitedHeartsEndTime);
}

// Both sides are counted at the same moment, so lives that grew back on both cancel out. With a
// limit of 5, going from 4 to 7 is one regular and two extra.
Amounts ChangeOf(const IHeart& lives, const IHeart& known) {
  const int now = LivesOf(lives), before = LivesOf(known), most = MostRegularLives();
  return {.regular = std::min(now, most) - std::min(before, most),
          .extra = std::max(now, most) - std::max(before, most),
          .unlimitedMinutes = static_cast<int>(std::lround(GrantedSince(lives, known).TotalMinutes()))};
}

// Gains and losses have separate entries, so that each moves in one direction.
void Book(Ledger& book, const Amounts& change, const std::string& name) {
  for (const auto& [kind, amount] : kKinds)
    if (const int value = change.*amount; value != 0)
      book[std::string(kind) + name + (value > 0 ? "_earned" : "_spent")] += value;
}

// Of a book that has all of the other's.
Amounts Beyond(const Ledger& known, const Ledger& book) {
  // An entry that is missing in the known book counts whole, one at -2 there and -3 here counts
  // -1. Entries without a known prefix add nothing.
  Amounts more;
  for (const auto& [entry, amount] : book)
    for (const auto& [kind, sum] : kKinds)
      if (entry.starts_with(kind)) more.*sum += amount - (known.Has(entry) ? *known.Find(entry) : 0);
  return more;
}

bool KnowsAll(const Ledger& book, const Ledger& joined) {
  return std::ranges::all_of(joined, [&](const auto& entry) {
    const int* amount = book.Find(entry.first);
    return amount && *amount == entry.second;
  });
}

void Take(P& merged, const IHeart& lives) {
  merged.hearts = lives.hearts;
  merged.extraHearts = lives.extraHearts;
  // One that is yet to start comes from a clock that was ahead.
  merged.heartReplenishStartTime = std::min(lives.heartReplenishStartTime, Now());
}

bool LastsAsLong(const IHeart& lives, TimeSpan left) {
  return std::abs((UnlimitedLeft(lives) - left).TotalMinutes()) < 1;
}

void TakeUnlimited(P& merged, const IHeart& lives) {
  if (LastsAsLong(merged, UnlimitedLeft(lives))) return;
  merged.unlimitedHeartsStartTime = lives.unlimitedHeartsStartTime;
  merged.unlimitedHeartsEndTime = lives.unlimitedHeartsEndTime;
}

// Lives that were lost and have grown back since are not lost again, nor are those filled that are there.
IHeart Sum(const IHeart& cloud, const IHeart& own, const Amounts& ours) {
  // Gifts are booked as extra and added separately below; left in here, they would hide losses
  // that haven't grown back.
  const int withoutGifts = LivesOf(own) - std::max(ours.extra, 0);
  const int stillLost = std::max(MostRegularLives() - withoutGifts, 0);
  // Limit 5, three lost and two grown back: one is still lost, so -3 becomes -1. A gain fills no
  // more than the cloud lacks, with room for what is taken back as given twice.
  const int regular = std::clamp(ours.regular, -stillLost, std::max(MissingIn(cloud) - ours.givenTwice, 0));
  const int most = MostRegularLives() + BaseHeartReplenishTimerService::MAX_EXTRA_HEARTS;
  const int total = std::clamp(LivesOf(cloud) + regular + ours.extra + ours.givenTwice, 0, most);
  IHeart sum;
  sum.hearts = std::min(total, MostRegularLives());
  sum.extraHearts = total - sum.hearts;
  // The next life is as near as on the device that lost one last.
  const DateTimeOffset start = std::max(cloud.heartReplenishStartTime, own.heartReplenishStartTime);
  const std::int64_t period = GrowthTime().Ticks();
  // Whole periods are in the total already; keeping them in the start would let the same lives
  // grow again.
  const std::int64_t passed = period > 0 ? std::max<std::int64_t>((Now() - start).Ticks(), 0) % period : 0;
  sum.heartReplenishStartTime = Now() - TimeSpan(passed);
  return sum;
}

// Those that each was granted follow each other, but for what has run out already.
void AddUnlimited(P& merged, const IHeart& cloud, const IHeart& own, const Amounts& ours,
                  const Amounts& theirs) {
  // An event gives all devices lives until the same end, of which grants count whole hours.
  if (own.unlimitedHeartsEndTime == cloud.unlimitedHeartsEndTime && ours.unlimitedMinutes <= 30) return;
  // Of a grant, no more is added than the other side has left, so time that has run out doesn't
  // return. With 30 minutes left here and 90 there of a grant of 120, the sum is 120.
  const auto sum = [](const IHeart& one, const IHeart& other, int minutes) {
    return UnlimitedLeft(one) + std::min(TimeSpan::FromMinutes(minutes), UnlimitedLeft(other));
  };
  // What was given twice lasts as long as the later one.
  const TimeSpan left =
      std::max(sum(cloud, own, ours.unlimitedMinutes), sum(own, cloud, theirs.unlimitedMinutes));
  if (!LastsAsLong(merged, left)) SetUnlimitedLeft(merged, std::max(left, TimeSpan()));
}

}  // namespace

void Book(P& record) {
  std::optional<IHeart>& known = record.copy.lives;
  if (!known) return;
  Book(record.livesBook, ChangeOf(record, *known), record.BookName());
  // The new starting point makes a second call book nothing.
  known = record;
}

// Expects the lives to be in the record, and earlier changes to be booked: the new starting point
// swallows whatever isn't. As extra, a gift isn't cut off where the cloud's regular lives are
// full.
void BookGift(P& record, int lives) {
  if (!record.copy.lives || lives <= 0) return;
  Book(record.livesBook, {.extra = lives}, record.BookName());
  record.copy.lives = record;
}

void Join(P& merged, const P& own, const P& cloud, const IHeart* met, const Ledger& bookThen) {
  const IHeart* known = own.copy.lives ? &*own.copy.lives : met;
  if (!known && (own.livesBook.empty() || cloud.livesBook.empty())) return;
  Ledger ours = own.livesBook;
  // Changes not booked yet go into a copy of the book; the own record stays as it is.
  if (known) Book(ours, ChangeOf(own, *known), own.BookName());
  JoinBooks(merged.livesBook, ours);

  const bool isAllThere = KnowsAll(cloud.livesBook, merged.livesBook);
  if (isAllThere || KnowsAll(ours, merged.livesBook)) {
    const IHeart& latest = isAllThere ? cloud : own;
    Take(merged, latest);
    TakeUnlimited(merged, latest);
  } else if (known) {
    const Amounts news = Beyond(cloud.livesBook, merged.livesBook);
    Take(merged, Sum(cloud, own, news));
    // What was known at the last meeting is no news from the cloud.
    JoinBooks(ours, bookThen);
    AddUnlimited(merged, cloud, own, news, Beyond(ours, merged.livesBook));
  }
}

void TakeBack(P& merged, const std::string& entry, const GrantedGoods& goods) {
  const int* hours = goods.boosters.Find(BoosterType::UnlimitedHearts);
  // Assigned rather than added, so that repeating it takes nothing twice.
  if (goods.lives != 0) merged.livesBook["twice/" + entry] = -goods.lives;
  if (hours && *hours != 0) merged.livesBook["unlimited/" + entry] = -*hours * 60;
}

// Finds a starting point against which ChangeOf shows what the older side has changed. With a
// limit of 5, the cloud at 5 without news and the older side at 3 with a later start, it has 5
// regular lives, so two count as lost.
IHeart CommonOfOlder(const IHeart& older, const P& cloud, const Ledger& known) {
  const Amounts news = Beyond(known, cloud.livesBook);
  const int most = MostRegularLives(), ours = LivesOf(older), theirs = LivesOf(cloud);
  const int extraThere = std::max(theirs - most, 0) - news.extra - news.givenTwice;
  IHeart common = older;
  common.extraHearts = std::clamp(extraThere, 0, std::max(ours - most, 0));
  common.hearts = std::min(ours, most);
  // It has lost some since.
  if (older.heartReplenishStartTime > cloud.heartReplenishStartTime)
    common.hearts =
        common.extraHearts > 0 ? most : std::clamp(std::min(theirs, most) - news.regular, 0, most);
  // Growth until now is in the hearts already.
  common.heartReplenishStartTime = Now();
  if (cloud.unlimitedHeartsEndTime < older.unlimitedHeartsEndTime) {
    common.unlimitedHeartsStartTime = cloud.unlimitedHeartsStartTime;
    common.unlimitedHeartsEndTime = cloud.unlimitedHeartsEndTime;
  }
  return common;
}

// The entry adds no lives, but a book without it no longer passes KnowsAll, so that side isn't
// taken whole. The same lives and times give the same name, hence no second note.
void NoteOlderVersion(P& cloud) {
  const auto ticks = [](const DateTimeOffset& date) { return "@" + std::to_string(date.ToUtc().Ticks()); };
  cloud.livesBook["older@" + std::to_string(cloud.hearts + cloud.extraHearts) +
                  ticks(cloud.heartReplenishStartTime) + ticks(cloud.unlimitedHeartsEndTime)] = 0;
}

}  // namespace game::LivesSync
