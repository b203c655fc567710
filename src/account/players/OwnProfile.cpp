/*
 * Keeps the player's last name and picture as one JSON text in the preferences. Each change reads
 * the whole profile, replaces one part and writes it back.
 */
#include "account/players/OwnProfile.h"

#include "engine/base/Fields.h"
#include "engine/files/Preferences.h"

namespace game {

using engine::Preferences;

namespace {

constexpr const char* kKey = "OwnProfile";

void Keep(const OwnProfile& profile) {
  Preferences::SetText(kKey, engine::ToJson(profile).Write());
  Preferences::SaveSoon();
}

}  // namespace

OwnProfile OwnProfile::Last() try {
  // Without a stored text, "{}" gives an empty name and no picture, the same as damaged JSON does
  // below.
  return engine::FromJson<OwnProfile>(engine::Json::Parse(Preferences::GetText(kKey, "{}")));
} catch (const engine::JsonError&) {
  return {};
}

void OwnProfile::KeepName(const std::string& name) {
  // Starting from the stored profile keeps the picture when only the name changes.
  OwnProfile profile = Last();
  profile.name = name;
  Keep(profile);
}

void OwnProfile::KeepPicture(const AvatarIndexes& picture) {
  OwnProfile profile = Last();
  profile.picture = picture;
  Keep(profile);
}

void OwnProfile::Forget() {
  Preferences::Delete(kKey);
}

void OwnProfile::Fields(engine::Fields& f) {
  f("name", name);
  f("picture", picture);
}

}  // namespace game
