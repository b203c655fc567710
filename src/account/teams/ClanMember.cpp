/*
 * Gives a role its localized name and lists the fields of a member's record. Three of its texts
 * pass through a small wrapper, so that an empty one is written as null.
 */
#include "account/teams/ClanMember.h"

#include <stdexcept>

#include "engine/base/Fields.h"
#include "foundation/texts/Localization.h"

namespace game {
namespace {

// A text that is stored as null until it is set.
struct Nullable {
  std::string* text;
};

}  // namespace
}  // namespace game

// Stands outside namespace game because a specialization has to be declared in engine or a
// namespace around it, and ahead of ClanMember::Fields, which needs it.
template <>
struct engine::FieldType<game::Nullable> {
  static void Read(game::Nullable& value, const Json& from, FieldReader& reader) {
    FieldType<std::string>::Read(*value.text, from, reader);
  }
  static Json Write(game::Nullable value) { return value.text->empty() ? Json() : Json(*value.text); }
};

namespace game {

std::string ClanRoleUtils::ToLocalizedString(ClanRole role) {
  switch (role) {
    case ClanRole::Member:
      return Localization::GetText("Team_Member");
    case ClanRole::Admin:
      return Localization::GetText("Team_Coleader");
    case ClanRole::Owner:
      return Localization::GetText("Team_Leader");
  }
  // Reached because ClanMember::Role casts a stored number unchecked: -1, for instance, matches no
  // case.
  throw std::invalid_argument(std::to_string(static_cast<int>(role)) + " is no role in a team");
}

void ClanMember::Fields(engine::Fields& f) {
  // The wrappers point at the members themselves, so reading through them fills the record.
  Nullable player{&playerId}, entity{&entityID}, name{&displayName};
  f("playerId", player);
  f("entityID", entity);
  f("displayName", name);
  f("playerRole", playerRole);
  f("playerLevel", playerLevel);
  f("playerRank", playerRank);
  f("playerScore", playerScore);
  f("backgroundIndex", backgroundIndex);
  f("frameIndex", frameIndex);
  f("profileIndex", profileIndex);
}

}  // namespace game
