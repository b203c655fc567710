/*
 * Keeps one time for each product in the preferences, so a later order replaces the earlier one.
 * Where no number can be read, the best guess of the server's time is answered.
 */
#include "store/purchases/OrderTime.h"

#include "engine/machine/Format.h"
#include "engine/machine/Preferences.h"
#include "foundation/services/ServerTime.h"

namespace game {
namespace {

using engine::DateTime;
using engine::Preferences;

std::string OrderKeyOf(const std::string& productId) {
  return "OrderedAt/" + productId;
}

}  // namespace

DateTime OrderTime::Of(const std::string& productId) {
  const auto ticks = engine::ParseInt64(Preferences::GetText(OrderKeyOf(productId)));
  return ticks ? DateTime(*ticks, engine::Zone::Utc) : ServerTime::BestGuess();
}

void OrderTime::Set(const std::string& productId, DateTime time) {
  // Converted first, because Of takes the ticks for UTC.
  Preferences::SetText(OrderKeyOf(productId), std::to_string(time.ToUtc().Ticks()));
  Preferences::SaveSoon();
}

}  // namespace game
