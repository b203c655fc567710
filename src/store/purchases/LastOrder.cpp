/*
 * Keeps the time and the player of each product's last order in the preferences, and those of the
 * order before it. Begin moves the last order to the earlier place and writes the new one, and
 * Withdraw moves the earlier one back. The questions about time and player read the last order
 * alone.
 */
#include "store/purchases/LastOrder.h"

#include "engine/machine/Format.h"
#include "engine/machine/Preferences.h"
#include "foundation/services/ServerTime.h"
#include "online/identity/client/GamesPlatform.h"
#include "online/identity/client/Identity.h"

namespace game {
namespace {

using engine::DateTime;
using engine::Preferences;

constexpr const char* kTime = "At/";
constexpr const char* kPlayer = "By/";

// For a product "gems" the keys are "OrderedAt/gems" and "OrderedBy/gems". Other words here would
// lose the orders that devices have already stored.
std::string LastKeyOf(const char* what, const std::string& productId) {
  return std::string("Ordered") + what + productId;
}

std::string EarlierKeyOf(const char* what, const std::string& productId) {
  return std::string("OrderedEarlier") + what + productId;
}

void Move(const std::string& from, const std::string& to) {
  Preferences::SetText(to, Preferences::GetText(from));
  Preferences::Delete(from);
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

DateTime LastOrder::TimeOf(const std::string& productId) {
  const auto ticks = engine::ParseInt64(Preferences::GetText(LastKeyOf(kTime, productId)));
  return ticks ? DateTime(*ticks, engine::Zone::Utc) : ServerTime::BestGuess();
}

bool LastOrder::IsOfAnotherPlayer(const std::string& productId) {
  const std::string buyer = Preferences::GetText(LastKeyOf(kPlayer, productId)), player = CurrentPlayer();
  // Where the buyer or the current player is unknown, the order doesn't count as another's.
  return !buyer.empty() && !player.empty() && buyer != player;
}

bool LastOrder::Begin(const std::string& productId) {
  // Must come before the new order is written, which would otherwise replace what Withdraw has to
  // bring back.
  for (const char* what : {kTime, kPlayer}) Move(LastKeyOf(what, productId), EarlierKeyOf(what, productId));
  Preferences::SetText(LastKeyOf(kTime, productId), std::to_string(ServerTime::BestGuess().Ticks()));
  Preferences::SetText(LastKeyOf(kPlayer, productId), CurrentPlayer());
  Preferences::SaveSoon();
  const online::Identity* identity = online::Identity::Instance();
  // Only a shared device waits for the disk. If that save fails, the order is taken back and the
  // caller is told not to go on.
  if (!identity || !identity->IsDeviceShared() || Preferences::Save()) return true;
  Withdraw(productId);
  return false;
}

void LastOrder::Withdraw(const std::string& productId) {
  // Begin fills the earlier place and this method empties it, so a second call in a row changes
  // nothing.
  if (!Preferences::Has(EarlierKeyOf(kTime, productId))) return;
  for (const char* what : {kTime, kPlayer}) Move(EarlierKeyOf(what, productId), LastKeyOf(what, productId));
  Preferences::SaveSoon();
}

}  // namespace game
