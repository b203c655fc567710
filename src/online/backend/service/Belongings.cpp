/*
 * Reads and writes two tables by player, user_data for texts by key and currencies for balances by
 * code. The writes go to the caller, call.playerId, alone, while GetUserData can also read another
 * player's public entries. Limits are held by throwing, which leaves the undoing of earlier writes
 * to the transaction around the call.
 */
#include "online/backend/service/Belongings.h"

#include <algorithm>
#include <limits>

#include "online/backend/service/Profiles.h"

namespace online::belongings {

using enum BackendErrorCode;

namespace {

constexpr std::size_t kMostEntries = 100;
constexpr std::size_t kLargestEntry = 10'000;

bool IsCurrencyCode(std::string_view code) {
  return code.size() == 2 && std::ranges::all_of(code, [](char c) { return c >= 'A' && c <= 'Z'; });
}

CurrencyBalances BalancesOf(PlayerCall& call) {
  CurrencyBalances balances;
  for (const Row& row : call.db.All("SELECT code, balance FROM currencies WHERE player = ?", call.playerId))
    balances[row.Text(0)] = static_cast<int>(row.Int(1));
  return balances;
}

}  // namespace

Nothing UpdateUserData(PlayerCall& call, const UserDataUpdate& request) {
  RequireSize("The number of entries", request.data.size(), kMostEntries);
  for (const auto& [key, value] : request.data) {
    RequireText("A key", key);
    RequireSize("The size of an entry", value.size(), kLargestEntry);
    call.db.Run("INSERT OR REPLACE INTO user_data VALUES (?, ?, ?, ?)", call.playerId, key, value,
                request.isPublic);
  }
  // Replaced keys add no entry, so only a count after the writes tells the total: from 95 entries,
  // ten keys of which six are new make 101, and the refusal undoes them all.
  Row count = call.db.One("SELECT count(*) FROM user_data WHERE player = ?", call.playerId).value();
  RequireSize("The number of entries", static_cast<std::size_t>(count.Int(0)), kMostEntries);
  return {};
}

DataAnswer GetUserData(PlayerCall& call, const UserDataRequest& request) {
  TextMap data;

  for (const Row& row :
       call.db.All("SELECT key, value FROM user_data WHERE player = ? AND (is_public OR player = ?)",
                   profiles::Named(call, request.playerId), call.playerId))
    if (Selects(request.keys, row.Text(0))) data[row.Text(0)] = row.Text(1);
  return {std::move(data)};
}

CurrencyAmount AddCurrency(PlayerCall& call, const CurrencyAmount& request) {
  Require(IsCurrencyCode(request.currency), MalformedCall, "A currency is named by two capital letters");
  Require(request.amount > 0, MalformedCall, "The amount must be above zero");
  // A currency not yet held counts as 0. The check below subtracts, since adding first could
  // overflow: at 2,147,483,600 there is room for 47, and 48 is refused.
  int balance = BalancesOf(call)[request.currency];
  Require(request.amount <= std::numeric_limits<int>::max() - balance, LimitReached,
          "The balance would overflow");
  balance += request.amount;
  call.db.Run("INSERT OR REPLACE INTO currencies VALUES (?, ?, ?)", call.playerId, request.currency, balance);
  return {request.currency, balance};
}

Inventory GetInventory(PlayerCall& call, const Nothing&) {
  return {BalancesOf(call)};
}

}  // namespace online::belongings
