/*
 * Ties the fields of the server's team rows to their JSON keys, which must be spelled as the
 * server spells them.
 */
#include "account/teams/calls/ClanRows.h"

#include "engine/base/Fields.h"

namespace game {

// RawData is among the base's fields, so leaving out the base call would lose the request itself.
void RequestLivesTable::Fields(engine::Fields& f) {
  BaseTable::Fields(f);
  f("IsAnswered", IsAnswered);
}

void ClanApplicationCallback::Fields(engine::Fields& f) {
  f("Profiles", Profiles);
}

void ClanMembersCallback::Fields(engine::Fields& f) {
  f("Profiles", Profiles);
}

void CutClanInfo::Fields(engine::Fields& f) {
  f("PartitionKey", PartitionKey);
  f("RowKey", RowKey);
  f("Timestamp", Timestamp);
  f("ClanID", ClanID);
}

void ClanListCallback::Fields(engine::Fields& f) {
  f("value", value);
}

// Adds three keys to the four of CutClanInfo.
void CWCutClanInfo::Fields(engine::Fields& f) {
  CutClanInfo::Fields(f);
  f("ClanData", ClanData);
  f("OwnerID", OwnerID);
  f("ClanPower", ClanPower);
}

void CWClanListCallback::Fields(engine::Fields& f) {
  f("value", value);
}

}  // namespace game
