#include "social/players/OwnProfile.h"

#include "engine/machine/Preferences.h"
#include "online/GameServices.h"
#include "online/identity/client/Identity.h"

namespace game {

using engine::Preferences;

namespace {

std::string ProfileKeyOf(const std::string& userId) {
  return "OwnProfile_" + userId;
}

// Whose name it is that the device has made up.
constexpr const char* kMadeUpNameOf = "MadeUpNameOf";

std::string CurrentUser() {
  const online::Identity* identity = online::Identity::Instance();
  return identity ? identity->CurrentUserId() : "";
}

std::string CurrentKey() {
  return ProfileKeyOf(CurrentUser());
}

void Keep(const OwnProfile& profile) {
  Preferences::SetText(CurrentKey(), engine::ToJson(profile).Write());
  Preferences::SaveSoon();
}

}  // namespace

OwnProfile OwnProfile::Last() {
  const std::string kept = Preferences::GetText(CurrentKey());
  try {
    return kept.empty() ? OwnProfile() : engine::FromJson<OwnProfile>(engine::Json::Parse(kept));
  } catch (const engine::JsonError&) {
    return {};
  }
}

void OwnProfile::KeepName(const std::string& name) {
  if (name == online::GameServices::Instance().PlayerName())
    return Preferences::SetText(kMadeUpNameOf, CurrentUser());
  OwnProfile profile = Last();
  profile.name = name;
  Keep(profile);
}

bool OwnProfile::IsMadeUpNameTaken() {
  const online::Identity* identity = online::Identity::Instance();
  return identity && identity->HasLeft(Preferences::GetText(kMadeUpNameOf));
}

void OwnProfile::KeepPicture(const AvatarIndexes& picture) {
  OwnProfile profile = Last();
  profile.picture = picture;
  Keep(profile);
}

void OwnProfile::BringAlong(const std::string& userBefore, const std::string& userId) {
  const std::string before = Preferences::GetText(ProfileKeyOf(userBefore));
  const std::string key = ProfileKeyOf(userId);
  if (!before.empty() && !Preferences::Has(key)) Preferences::SetText(key, before);
}

void OwnProfile::Fields(engine::Fields& f) {
  f("name", name);
  f("picture", picture);
}

}  // namespace game
