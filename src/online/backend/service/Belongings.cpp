#include "online/backend/service/Belongings.h"

#include <algorithm>
#include <limits>

#include "online/backend/service/Profiles.h"
#include "online/server/Database.h"

namespace online::belongings {

using enum BackendErrorCode;

namespace {

constexpr std::size_t kMostEntries = 100;
constexpr std::size_t kLargestEntry = 10'000;

bool IsCurrencyCode(std::string_view code) {
  return code.size() == 2 && std::ranges::all_of(code, [](char c) { return c >= 'A' && c <= 'Z'; });
}

CurrencyBalances BalancesOf(Call& call) {
  CurrencyBalances balances;
  for (auto row = call.database.Query("SELECT code, balance FROM currencies WHERE player = ?", call.playerId);
       row.Next();)
    balances[row.Text(0)] = static_cast<int>(row.Int(1));
  return balances;
}

}  // namespace

Nothing UpdateUserData(Call& call, const UserDataUpdate& request) {
  RequireSize("The number of entries", request.data.size(), kMostEntries);
  for (const auto& [key, value] : request.data) {
    RequireText("A key", key);
    RequireSize("The size of an entry", value.size(), kLargestEntry);
    call.database.Run("INSERT OR REPLACE INTO user_data VALUES (?, ?, ?, ?)", call.playerId, key, value,
                      request.isPublic ? 1 : 0);
  }
  auto count = call.database.Query("SELECT count(*) FROM user_data WHERE player = ?", call.playerId);
  count.Next();
  RequireSize("The number of entries", static_cast<std::size_t>(count.Int(0)), kMostEntries);
  return {};
}

DataAnswer GetUserData(Call& call, const UserDataRequest& request) {
  TextMap data;
  auto row = call.database.Query("SELECT key, value FROM user_data WHERE player = ? AND (is_public OR player = ?)",
                                 profiles::Named(call, request.playerId), call.playerId);
  while (row.Next())
    if (Selects(request.keys, row.Text(0))) data[row.Text(0)] = row.Text(1);
  return {std::move(data)};
}

CurrencyAmount AddCurrency(Call& call, const CurrencyAmount& request) {
  Require(IsCurrencyCode(request.currency), MalformedCall, "A currency is named by two capital letters");
  Require(request.amount > 0, MalformedCall, "The amount must be above zero");
  int balance = BalancesOf(call)[request.currency];
  Require(request.amount <= std::numeric_limits<int>::max() - balance, LimitReached, "The balance would overflow");
  balance += request.amount;
  call.database.Run("INSERT OR REPLACE INTO currencies VALUES (?, ?, ?)", call.playerId, request.currency, balance);
  return {request.currency, balance};
}

Inventory GetInventory(Call& call, const Nothing&) {
  Inventory inventory{.currencies = BalancesOf(call)};
  auto row = call.database.Query("SELECT item, count FROM inventory WHERE player = ? ORDER BY item", call.playerId);
  while (row.Next()) inventory.items.push_back({row.Text(0), static_cast<int>(row.Int(1))});
  return inventory;
}

}  // namespace online::belongings
