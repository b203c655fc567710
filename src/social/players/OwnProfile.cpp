/*
 * Keeps the player's own name and picture on the device as one JSON text per user id. KeepName and
 * KeepPicture read the kept profile, change one field and write the whole back, so the other field
 * survives.
 */
#include "social/players/OwnProfile.h"

#include "engine/base/Fields.h"
#include "engine/files/Preferences.h"
#include "online/identity/client/Identity.h"

namespace game {

using engine::Preferences;

namespace {

std::string KeyOf(const std::string& userId) {
  return "OwnProfile_" + userId;
}

std::string CurrentKey() {
  const online::Identity* identity = online::Identity::Instance();
  return KeyOf(identity ? identity->CurrentUserId() : "");
}

void Keep(const OwnProfile& profile) {
  Preferences::SetText(CurrentKey(), engine::ToJson(profile).Write());
  Preferences::SaveSoon();
}

}  // namespace

OwnProfile OwnProfile::Last() try {
  // A user with nothing kept reads as an empty object, and a text that can't be parsed gives a
  // default profile, so callers needn't handle either case.
  return engine::FromJson<OwnProfile>(engine::Json::Parse(Preferences::GetText(CurrentKey(), "{}")));
} catch (const engine::JsonError&) {
  return {};
}

void OwnProfile::KeepName(const std::string& name) {
  OwnProfile profile = Last();
  profile.name = name;
  Keep(profile);
}

void OwnProfile::KeepPicture(const AvatarIndexes& picture) {
  OwnProfile profile = Last();
  profile.picture = picture;
  Keep(profile);
}

void OwnProfile::BringAlong(const std::string& userBefore, const std::string& userId) {
  // A copy: the entry of userBefore stays, and what userId had is replaced, even by an empty
  // object.
  Preferences::SetText(KeyOf(userId), Preferences::GetText(KeyOf(userBefore), "{}"));
}

void OwnProfile::Fields(engine::Fields& f) {
  f("name", name);
  f("picture", picture);
}

}  // namespace game
