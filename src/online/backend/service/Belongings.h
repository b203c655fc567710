#pragma once

#include "online/backend/BackendRecords.h"
#include "online/backend/service/Call.h"

// What the back-end keeps for a player: texts by key, currencies and items.
namespace online::belongings {

Nothing UpdateUserData(Call& call, const UserDataUpdate& request);
// Of another player, only what is public.
DataAnswer GetUserData(Call& call, const UserDataRequest& request);

CurrencyAmount AddCurrency(Call& call, const CurrencyAmount& request);
Inventory GetInventory(Call& call, const Nothing&);

}  // namespace online::belongings
