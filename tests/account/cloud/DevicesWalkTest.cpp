/*
 * Walks three simulated devices at random through wins, purchases, syncs, crashes, full disks and
 * restored backups, and keeps a ledger beside the game to say what must remain. Whatever changes
 * the goods goes through Note, which writes a Deed; Leave, NoteArrival, SetDisk and
 * PutOlderSaveBack then mark whether that deed is on the disk, in the cloud or lost. End lets the
 * devices meet, and CheckAccount compares what each owns with the sum of the deeds that aren't
 * lost. The order of calls matters: the game is quit or killed, then Leave, then perhaps
 * PutOlderSaveBack, then Take.
 */
#include <cstdlib>
#include <numeric>

#include "SyncTest.h"
#include "content/records/RewardData.h"
#include "engine/data/Random.h"
#include "engine/files/Preferences.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/services/ServerTime.h"
#include "online/server/Server.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/record/CostumesManager.h"
#include "playerdata/record/OwnedGoods.h"
#include "progression/rewards/RewardSystemService.h"
#include "store/purchases/PurchaseDelivery.h"
#include "support/TestFolder.h"

namespace game {
namespace {

using enum BoosterType;
using engine::TimeSpan;

// Three devices of one player do at random what players and devices do. In the end each has what the player
// was given and bought, without what was used.
//
// More of them: VALLEY_WALKS=1000:200:30 begins with the seed 1000 and walks 200 times, 30 steps each.
class DevicesWalkTest : public SyncTest {
 protected:
  DevicesWalkTest() {
    friends_.SetClock([this] { return Now(); });
  }

  // Through the title, as one of two players of the games platform, or as nobody yet.
  bool signsInAtTitle = false;
  // The only player there goes to and fro between two servers.
  bool travels = false;

  void Walk(std::vector<int> seeds) {
    AllowErrors("");
    int steps = 30;
    if (const char* wish = std::getenv("VALLEY_WALKS")) {
      int first = 1, walks = 1;
      // Parts left out of the wish keep their defaults: a wish of 7 walks once, with the seed 7
      // and 30 steps.
      std::sscanf(wish, "%d:%d:%d", &first, &walks, &steps);
      seeds.resize(walks);
      std::iota(seeds.begin(), seeds.end(), first);
    }
    for (int seed : seeds) WalkOnce(seed, steps);
  }

 private:
  void WalkOnce(int seed, int steps) {
    seed_ = seed;
    random_ = engine::Random(seed);
    // What an earlier walk has noted is cleared, so that none of its deeds counts in this one.
    story_.clear();
    deeds_.clear();
    hands_.clear();
    keptSignIn_.clear();
    lastPlayer_ = travels ? "ada" : "";
    Take(0, true);
    Do("gift to begin with", {.coins = 100000, .berries = 100000, .boosters = 1000});
    SyncHere();
    // Only now may Travel draw a server, so the gift is given at home.
    isUnderWay_ = travels;
    for (int step = 0; step < steps; ++step) Step();
    End();
  }

  struct Goods {
    int coins = 0;
    int berries = 0;
    int boosters = 0;
    int progress = 0;  // Towards a goal.

    Goods& operator+=(const Goods& other) {
      coins += other.coins;
      berries += other.berries;
      boosters += other.boosters;
      progress += other.progress;
      return *this;
    }
    bool operator==(const Goods&) const = default;
    friend void PrintTo(const Goods& goods, std::ostream* out) {
      *out << goods.coins << " coins, " << goods.berries << " berries, " << goods.boosters << " boosters, "
           << goods.progress << " progress";
    }
  };
  // One change of goods and where it has got to. It may be on the disk, in the cloud, both or
  // neither; it is lost once the game ends with neither, or once an older save replaces the only
  // copy.
  struct Deed {
    Goods goods;
    std::string once;  // Counts once, whoever has done it.
    int device = 0;
    std::string player;
    bool isOnDisk = false;
    bool isInCloud = false;
    bool isLost = false;
  };
  struct Hands {
    std::string player;  // Empty until the first sign-in.
    bool isFull = false;
    bool hasLeftASync = false;             // And the cloud may have got it.
    std::vector<online::Product> pending;  // Paid, not confirmed.
    std::optional<std::string> backup;
    std::size_t deedsAtBackup = 0;
    std::string playerAtBackup;
  };

  // --- what is done ---

  void Step() {
    // The upper end isn't drawn, as the index into kDays needs too, so the dice shows 0 to 99 and
    // the bounds below are chances in percent: under 10 is a win, 10 to 19 a use. From 87 up the
    // game is quit and a device is drawn anew.
    const int dice = random_.Int(0, 100);
    const std::string number = std::to_string(deeds_.size());
    if (dice < 10) return Do("wins", {.coins = 30, .berries = 7, .boosters = 2, .progress = 3});
    if (dice < 20) return Use();
    if (dice < 26) return Buy("t" + number);
    if (dice < 30) return Buy("shared");
    if (dice < 46) return PayPrize("place" + std::to_string(random_.Int(0, 3)), {1000, 200, 10});
    if (dice < 60) return SyncHere();
    if (dice < 64) return SyncSpoilt(online::Fault::Cut, "the answer to a sync is lost");
    if (dice < 67) return SyncSpoilt(online::Fault::Refuse, "a sync is refused");
    if (dice < 71) return SetDisk(!Mine().isFull);
    if (dice < 75) return KillInSync();
    // Leave comes before Take, or the new start would begin with a full disk and count on deeds
    // that only the memory held.
    if (dice < 80) return Kill(), Tell("is killed"), Leave(), Take(at_, random_.Int(0, 3) > 0);
    if (dice < 84) return SetClock();
    if (dice < 87) return Tell("time passes"), Pass(TimeSpan::FromHours(random_.Int(1, 40)));
    Quit();
    Leave();
    if (dice < 92) PutOlderSaveBack();
    Take(random_.Int(0, 3), random_.Int(0, 4) > 0);
  }

  void Do(const std::string& what, const Goods& goods) {
    Tell(what);
    if (goods.coins > 0) ++Record().highestLevelCompletedIndex;
    Change(goods);
    Service().Save(false);
    Note({.goods = goods});
  }
  // Before a device's first sync there may be nothing yet.
  void Use() {
    // The count of deeds serves as another throw: with 6 deeds it is costume2, with 9 costume1,
    // and with 7 or 8 goods are used instead.
    if (deeds_.size() % 3 == 0) return BuyCostume("costume" + std::to_string(deeds_.size() % 4));
    const Goods goods = Owned();
    if (goods.coins >= 100 && goods.berries >= 20 && goods.boosters >= 3)
      Do("uses", {.coins = -100, .berries = -20, .boosters = -3});
  }
  void BuyCostume(const std::string& id) {
    const Goods price{.coins = 100, .berries = 20};
    if (Contains(Record().ownedCostumes, id) || Owned().coins < price.coins ||
        Owned().berries < price.berries)
      return;
    Tell("buys " + id);
    WumpleInventory::RemoveCoins(price.coins, CoinEffector::BUYCOSTUME, id, PriceIdOf(id));
    WumpleInventory::RemoveBerries(price.berries, BerryEffector::BUYCOSTUME, id, PriceIdOf(id));
    CostumesManager::AddCostumeToPlayer(id);
    // The price is tied to the id, so two devices that buy the same costume apart are expected to
    // pay the 100 coins once.
    Note({.goods = {.coins = -price.coins, .berries = -price.berries}, .once = id});
  }
  void PayPrize(const std::string& id, const Goods& goods) {
    // A device that knows of the prize isn't paid again. One that doesn't know yet may be, and the
    // ledger then counts the id once.
    if (Record().WasGiven(id)) return;
    Tell("is paid for " + id);
    RewardSystemService::GrantPrize({.boosters = {{CoinsSingle, goods.coins, {}},
                                                  {WumpleberrySingle, goods.berries, {}},
                                                  {SuperFill, goods.boosters, {}}}},
                                    RewardSequenceType::OTHER, id);
    Service().Save(false);
    Note({.goods = goods, .once = id});
  }
  void Buy(const std::string& transaction) {
    online::Product product;
    product.id = "pack" + transaction;
    product.transactionId = transaction + "-" + std::to_string(seed_);
    if (Contains(Mine().pending, product)) return;
    Mine().pending.push_back(product);
    Deliver(product);
  }
  // Runs for a new purchase, and again from Take for each one still pending. The goods are noted
  // only when the delivery grants them, and the product stays pending until the delivery reports
  // that it is done, so an unfinished one is tried again at the next start.
  void Deliver(const online::Product& product) {
    Tell("buys " + product.transactionId);
    const Goods goods{500, 0, 10};
    bool isGranted = false, isDone = false;
    AwaitSync([&] {
      PurchaseDelivery::Deliver(
          product,
          [&] {
            isGranted = true;
            RewardSystemService::UpdateInventory({SuperFill, goods.boosters, {}}, RewardSequenceType::IAP);
            RewardSystemService::UpdateInventory({CoinsSingle, goods.coins, {}}, RewardSequenceType::IAP,
                                                 "coinpack", "coinpack");
            Note({.goods = goods, .once = product.transactionId});
          },
          [&] { isDone = true; });
    });
    if (isDone) std::erase(Mine().pending, product);
  }

  static Goods Owned() {
    return {Record().GetCoins(), Record().GetWumpleBerries(),
            Record().boosterInventory.GetQuantity(SuperFill), Record().activeSeasonalEventProgress};
  }
  static void Change(const Goods& goods) {
    if (goods.coins > 0) WumpleInventory::AddCoins(goods.coins, CoinEffector::MISSION);
    if (goods.coins < 0) WumpleInventory::RemoveCoins(-goods.coins, CoinEffector::BUYDECORATION);
    if (goods.berries > 0) WumpleInventory::AddBerries(goods.berries, BerryEffector::LEVELWIN);
    if (goods.berries < 0) WumpleInventory::RemoveBerries(-goods.berries, BerryEffector::DECORPURCHASE);
    if (goods.boosters > 0) Record().boosterInventory.Add(SuperFill, goods.boosters);
    if (goods.boosters < 0) Record().boosterInventory.Remove(SuperFill, -goods.boosters);
    if (goods.progress > 0) WinForGoal(goods.progress);
  }

  // --- what happens ---

  void SyncHere() {
    Tell("syncs");
    AwaitSync([] { Service().SyncPlayerData(); });
  }
  void SyncSpoilt(online::Fault fault, const std::string& what) {
    Tell(what);
    Spoil(fault, {.call = "UpdateTableData"});
    // With Cut the update has reached the server though the device hears of no success. With
    // Refuse it hasn't, and the deeds stay out of the cloud.
    AwaitSync([] { Service().SyncPlayerData(); }, fault == online::Fault::Cut);
    Mend();
  }
  void AwaitSync(const std::function<void()>& begin, bool arrivesUnseen = false) {
    *VuvavedSaveService::cloudSyncSuccessful = false;
    begin();
    Play().WaitUntil(
        "the sync ends", [] { return !Service().isSyncingPlayerData; }, 60);
    const bool arrives = *VuvavedSaveService::cloudSyncSuccessful || (arrivesUnseen && Device().isOnline);
    if (arrives) NoteArrival();
    if (!arrives) Tell("  (without success)");
  }
  // What isn't on the disk then may be in the cloud or not, so there is room.
  void KillInSync() {
    if (Mine().isFull) return;
    const int frames = random_.Int(0, 25);
    Tell("is killed in frame " + std::to_string(frames) + " of a sync");
    // From here on the ledger can't tell whether the deeds have arrived, so PutOlderSaveBack holds
    // off until a later sync does arrive.
    Mine().hasLeftASync = true;
    Service().SyncPlayerData();
    Play().Frames(frames);
    Kill();
    Leave();
    Take(at_, true);
  }
  void SetDisk(bool isFull) {
    // What the disk of a guest forgets is in the cloud under no name that anybody knows.
    if (signsInAtTitle && Mine().player.empty()) return;
    Tell(isFull ? "has a full disk" : "has room again");
    // What is still only in memory is written while there is room, so the deeds so far rightly
    // keep their isOnDisk.
    engine::Preferences::Save();
    Mine().isFull = isFull;
    Device().SetDiskFull(isFull);
    if (isFull) return;
    Service().Save(false);
    for (Deed& deed : deeds_)
      if (deed.device == at_ && !deed.isLost) deed.isOnDisk = true;
  }
  void SetClock() {
    constexpr int kDays[] = {0, 1, -1, 30, -30};
    const int days = kDays[random_.Int(0, 5)];
    Tell("has a clock that is ahead by days: " + std::to_string(days));
    // The offset is set, not added: 30 and then -1 leaves the clock one day behind.
    Device().clockAhead = TimeSpan::FromDays(days);
    Play().Frames(2);
  }

  // The game has ended on this device.
  void Leave() {
    if (Mine().isFull) Device().SetDiskFull(false);
    Mine().isFull = false;
    for (Deed& deed : deeds_)
      if (deed.device == at_ && !deed.isOnDisk && !deed.isInCloud) deed.isLost = true;
  }
  // The first time it is kept for later.
  void PutOlderSaveBack() {
    Hands& mine = Mine();
    // A game from before the first sign-in could be taken along to each player in turn.
    if (mine.hasLeftASync || HoldsWhatAnotherPlayerHasYetToSync() || (signsInAtTitle && mine.player.empty()))
      return;
    const std::string file = Device().Path("persistent/preferences.json");
    Tell(mine.backup ? "gets its backup" : "has a backup");
    // Calls take turns: one keeps the file, the next writes it back and drops it, and the one
    // after that keeps a new one.
    if (!mine.backup) {
      mine.backup = engine::Files::ReadText(file);
      mine.deedsAtBackup = deeds_.size();
      mine.playerAtBackup = mine.player;
      return;
    }
    ASSERT_TRUE(engine::Files::Write(file, *mine.backup));
    // Deeds noted since the backup are gone unless the cloud has them. With 4 deeds at the backup
    // and 7 now, the indices 4 to 6 are looked at, and of these only the ones of this device.
    for (std::size_t i = mine.deedsAtBackup; i < deeds_.size(); ++i)
      if (deeds_[i].device == at_ && !deeds_[i].isInCloud) deeds_[i].isLost = true;
    mine.backup.reset();
    mine.player = mine.playerAtBackup;
  }
  void Take(int device, bool isOnline) {
    at_ = device;
    UseDevice("device " + std::to_string(device) + " of " + std::to_string(seed_)).isOnline = isOnline;
    if (travels) Travel();
    if (signsInAtTitle)
      StartAtTitle(isOnline);
    else
      StartSignedIn(isOnline);
    // Deliver erases from the pending list, so the loop needs a copy.
    const auto pending = Mine().pending;
    for (const online::Product& product : pending) Deliver(product);
  }

  void Travel() {
    if (isUnderWay_) isAtFriends_ = random_.Int(0, 2) == 1;
    Tell(isAtFriends_ ? "is at the friends'" : "is at home");
    Device().settings["SERVER_HOST"] = (isAtFriends_ ? friends_ : Servers()).Address();
  }

  void StartSignedIn(bool isOnline) {
    Tell(isOnline ? "starts" : "starts offline");
    const std::string signIn = Device().Path("persistent/Identity/user.json");
    // Each device gets the sign-in kept from the online start before, so that all three are one
    // user. The file has to be there before Start.
    if (isOnline && !keptSignIn_.empty()) ASSERT_TRUE(engine::Files::Write(signIn, keptSignIn_));
    Start("");
    if (isOnline) {
      Play().WaitUntil(
          "a configuration is in force", [] { return RemoteConfigController::Instance()->IsInitialized(); },
          30);
      Play().WaitUntil("the user is known", [] { return FirebaseManager::Instance()->isLoggedIn; });
      keptSignIn_ = engine::Files::ReadText(signIn).value();
      Play().WaitUntil("the back-end knows the user", [] { return Auth().IsInitialized(); });
    }
    Play().Frames(5);
  }
  // Who signs in for the first time takes along what was done before.
  void StartAtTitle(bool isOnline) {
    Hands& mine = Mine();
    // The player stays the same while a purchase is pending, so that it is delivered to the one
    // who paid.
    if (isOnline && mine.pending.empty()) {
      const std::string before = std::exchange(mine.player, ChoosePlayer());
      for (Deed& deed : deeds_)
        if (before.empty() && deed.device == at_ && deed.player.empty()) deed.player = mine.player;
    }
    Tell("starts as " + mine.player + (isOnline ? "" : ", offline"));
    Device().settings["GAMES_PLATFORM_PLAYER"] =
        mine.player.empty() ? "" : mine.player + std::to_string(seed_);
    // The start syncs by itself and its outcome isn't read here, so the deeds count as unsettled
    // until a sync through AwaitSync arrives.
    mine.hasLeftASync = true;
    StartToPlay();
    Play().WaitUntil(
        "the sync ends", [] { return !Service().isSyncingPlayerData; }, 60);
  }
  std::string ChoosePlayer() {
    if (!lastPlayer_.empty()) return lastPlayer_;
    const int dice = random_.Int(0, 10);
    if (dice < 3) return Mine().player;
    return dice < 8 ? "ada" : "bob";
  }

  // --- the end ---

  void End() {
    Quit();
    Leave();
    isUnderWay_ = isAtFriends_ = false;
    for (const char* player : {"ada", "bob"}) {
      lastPlayer_ = player;
      CheckAccount();
      if (!signsInAtTitle || travels) break;
    }
    lastPlayer_.clear();
  }
  // Each device visits each server three times, and only the last round is compared, because in
  // the first a device can't know yet what the later ones will bring. With two servers that makes
  // 18 visits, of which 12 to 14 are at home and 15 to 17 at the friends', and all six must agree.
  void CheckAccount() {
    std::vector<Goods> owned;
    // In the first round a device may still have to deliver what another player has bought.
    const int servers = travels ? 2 : 1;
    for (int visit = 0; visit < 9 * servers; ++visit) {
      isAtFriends_ = visit / 3 % servers == 1;
      Take(visit % 3, true);
      Device().clockAhead = {};
      SyncHere();
      owned.push_back(Owned());
      Quit();
      Leave();
    }
    Goods expected;
    std::vector<std::string> counted;
    // The check for lost deeds comes before AddOnce, so a lost one doesn't use up its id: if
    // device 0 loses the prize place1 and device 2 keeps it, the one of device 2 counts.
    for (const Deed& deed : deeds_)
      if (!deed.isLost && (!signsInAtTitle || deed.player == lastPlayer_) &&
          (deed.once.empty() || AddOnce(counted, deed.once)))
        expected += deed.goods;
    EXPECT_THAT(std::vector(owned.end() - 3 * servers, owned.end()), testing::Each(expected))
        << "seed " << seed_ << " " << lastPlayer_ << "\n"
        << story_;
  }

  void Note(Deed deed) {
    deed.device = at_;
    deed.player = Mine().player;
    deed.isOnDisk = !Mine().isFull;
    deeds_.push_back(std::move(deed));
  }
  void NoteArrival() {
    Mine().hasLeftASync = false;
    // One arrival covers all that this player has done on the device, not just the latest deed.
    // What another player did here waits until that player syncs.
    for (Deed& deed : deeds_)
      if (deed.device == at_ && deed.player == Mine().player && !deed.isLost) deed.isInCloud = true;
  }
  // The cloud may have got that or not.
  bool HoldsWhatAnotherPlayerHasYetToSync() {
    return std::ranges::any_of(deeds_, [&](const Deed& deed) {
      return deed.device == at_ && deed.player != Mine().player && !deed.isInCloud && !deed.isLost;
    });
  }
  void Tell(const std::string& what) { story_ += std::to_string(at_) + " " + what + "\n"; }
  Hands& Mine() { return hands_[at_]; }

  int seed_ = 0;
  engine::Random random_{0};
  std::string story_;
  std::vector<Deed> deeds_;
  std::map<int, Hands> hands_;
  int at_ = 0;
  std::string keptSignIn_;
  std::string lastPlayer_;  // For the check at the end.
  bool isUnderWay_ = false, isAtFriends_ = false;
  // Declared before friends_, which takes its path from this folder when it is made.
  engine::TestFolder folder_;
  online::Server friends_{
      {.folder = folder_.Path("friends"), .services = online::AllServicesWithTestAccounts()}};
};

TEST_F(DevicesWalkTest, NothingIsLostOrDoubled) {
  Walk({201, 204, 2120});
}

TEST_F(DevicesWalkTest, TheSameOnTwoServers) {
  signsInAtTitle = true;
  // With this set lastPlayer_ is ada from the start, so ChoosePlayer draws nobody else.
  travels = true;
  Walk({6, 9, 14});
}

TEST_F(DevicesWalkTest, EachPlayerHasTheirOwn) {
  signsInAtTitle = true;
  Walk({1, 2, 3});
}

}  // namespace
}  // namespace game
