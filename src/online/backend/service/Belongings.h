#pragma once

#include "online/backend/BackendRecords.h"
#include "online/backend/service/PlayerCall.h"

// What the back-end keeps for a player: texts by key, and currencies.
namespace online::belongings {

Nothing UpdateUserData(PlayerCall& call, const UserDataUpdate& request);
// Of another player, only what is public.
DataAnswer GetUserData(PlayerCall& call, const UserDataRequest& request);

CurrencyAmount AddCurrency(PlayerCall& call, const CurrencyAmount& request);
Inventory GetInventory(PlayerCall& call, const Nothing&);

}  // namespace online::belongings
