#include "store/purchases/OrderTime.h"

#include "engine/machine/Format.h"
#include "engine/machine/Preferences.h"
#include "foundation/services/ServerTime.h"

namespace game {
namespace {

using engine::DateTime;
using engine::Preferences;

std::string LastKeyOf(const std::string& productId) {
  return "OrderedAt/" + productId;
}

std::string EarlierKeyOf(const std::string& productId) {
  return "OrderedEarlierAt/" + productId;
}

void Move(const std::string& from, const std::string& to) {
  Preferences::SetText(to, Preferences::GetText(from));
  Preferences::Delete(from);
}

}  // namespace

DateTime OrderTime::Of(const std::string& productId) {
  const auto ticks = engine::ParseInt64(Preferences::GetText(LastKeyOf(productId)));
  return ticks ? DateTime(*ticks, engine::Zone::Utc) : ServerTime::BestGuess();
}

void OrderTime::Begin(const std::string& productId) {
  Move(LastKeyOf(productId), EarlierKeyOf(productId));
  Preferences::SetText(LastKeyOf(productId), std::to_string(ServerTime::BestGuess().Ticks()));
  Preferences::SaveSoon();
}

void OrderTime::Withdraw(const std::string& productId) {
  if (!Preferences::Has(EarlierKeyOf(productId))) return;
  Move(EarlierKeyOf(productId), LastKeyOf(productId));
  Preferences::SaveSoon();
}

}  // namespace game
