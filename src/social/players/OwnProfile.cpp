#include "social/players/OwnProfile.h"

#include <algorithm>
#include <limits>

#include "engine/machine/Preferences.h"
#include "foundation/services/ServerTime.h"
#include "online/GameServices.h"
#include "online/identity/client/Identity.h"
#include "playerdata/record/GuessedTime.h"
#include "social/players/PfUserDataClass.h"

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

OwnProfile ProfileOf(const std::string& userId) {
  const std::string kept = Preferences::GetText(ProfileKeyOf(userId));
  try {
    return kept.empty() ? OwnProfile() : engine::FromJson<OwnProfile>(engine::Json::Parse(kept));
  } catch (const engine::JsonError&) {
    return {};
  }
}

void KeepAs(const std::string& userId, const OwnProfile& profile) {
  Preferences::SetText(ProfileKeyOf(userId), engine::ToJson(profile).Write());
  Preferences::SaveSoon();
}

}  // namespace

OwnProfile OwnProfile::Last() {
  return ProfileOf(CurrentUser());
}

void OwnProfile::Keep() const {
  KeepAs(CurrentUser(), *this);
}

void OwnProfile::ChooseName(const std::string& chosen) {
  name = chosen;
  isNameUntold = true;
  nameSince = ServerTime::BestGuess();
}

void OwnProfile::ChoosePicture(const AvatarIndexes& chosen) {
  picture = chosen;
  isPictureUntold = true;
  pictureSince = ServerTime::BestGuess();
}

bool OwnProfile::IsNameNewTo(const std::string& theirs) const {
  const Heard* last = heard.Find(PfUserDataClass::PlayerId());
  return !name.empty() && name != theirs && (theirs.empty() || (last && last->name == theirs));
}

bool OwnProfile::IsPictureNewTo(const std::optional<AvatarIndexes>& theirs) const {
  const Heard* last = heard.Find(PfUserDataClass::PlayerId());
  return picture && picture != theirs && (!theirs || isPictureUntold || (last && last->picture == theirs));
}

std::string OwnProfile::PresentName() {
  const OwnProfile own = Last();
  const std::string& theirs = *PfUserDataClass::PlayerName;
  return own.isNameUntold || theirs.empty() ? own.name : theirs;
}

AvatarIndexes OwnProfile::PresentPicture() {
  const OwnProfile own = Last();
  return own.isPictureUntold ? *own.picture : PfUserDataClass::GetPlayerAvatarIndexes();
}

void OwnProfile::KeepName(const std::string& name) {
  OwnProfile profile = Last();
  if (profile.isNameUntold && profile.name != name) return;
  if (name == online::GameServices::Instance().PlayerName()) {
    profile.madeUpName = name;
    Preferences::SetText(kMadeUpNameOf, CurrentUser());
  }
  // The player may have chosen the name that was made up.
  if (name != profile.madeUpName && name != profile.name) {
    profile.name = name;
    profile.nameSince = ServerTime::BestGuess();
  }
  profile.isNameUntold = false;
  profile.heard[PfUserDataClass::PlayerId()].name = name;
  profile.Keep();
}

bool OwnProfile::IsMadeUpNameTaken() {
  const online::Identity* identity = online::Identity::Instance();
  return identity && identity->HasLeft(Preferences::GetText(kMadeUpNameOf));
}

void OwnProfile::KeepPicture(const AvatarIndexes& picture) {
  OwnProfile profile = Last();
  if (profile.isPictureUntold && profile.picture != picture) return;
  if (picture != profile.picture) profile.pictureSince = ServerTime::BestGuess();
  profile.picture = picture;
  profile.isPictureUntold = false;
  profile.heard[PfUserDataClass::PlayerId()].picture = picture;
  profile.Keep();
}

void OwnProfile::BringAlong(const std::string& userBefore, const std::string& userId) {
  const OwnProfile before = ProfileOf(userBefore);
  OwnProfile profile = ProfileOf(userId);
  if (!before.name.empty()) {
    profile.ChooseName(before.name);
    profile.nameSince = before.nameSince;
  }
  // Who saves only a name saves everybody's first picture with it.
  if (before.picture && *before.picture != AvatarIndexes()) {
    profile.ChoosePicture(*before.picture);
    profile.pictureSince = before.pictureSince;
  }
  if (profile.madeUpName.empty()) profile.madeUpName = before.madeUpName;
  // Once: the player may choose again before the game is known to be theirs.
  Preferences::Delete(ProfileKeyOf(userBefore));
  KeepAs(userId, profile);
}

void OwnProfile::Fields(engine::Fields& f) {
  f("name", name);
  f("picture", picture);
  f("isNameUntold", isNameUntold);
  f("isPictureUntold", isPictureUntold);
  f("nameSince", nameSince);
  f("pictureSince", pictureSince);
  f("madeUpName", madeUpName);
  f("heard", heard);
}

void OwnProfile::Heard::Fields(engine::Fields& f) {
  f("name", name);
  f("picture", picture);
}

}  // namespace game
