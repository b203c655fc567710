#include "social/profile/ProfileSaving.h"

#include "online/backend/BackendError.h"
#include "playerdata/backend/PfProfile.h"
#include "playerdata/login/BackendLogin.h"
#include "social/players/OwnProfile.h"
#include "social/players/PfUserDataClass.h"
#include "social/teams/PfClan.h"
#include "ui/screens/AnswerOf.h"

namespace game {

using engine::Task;

namespace {

constexpr char kNotSaved[] = "Profile_NotSaved";

bool IsSignInUnderWay() {
  return BackendLogin::Instance() && BackendLogin::Instance()->IsUnderWay();
}

OwnProfile KeepChoice(const std::string& name, const AvatarIndexes& picture) {
  OwnProfile own = OwnProfile::Last();
  if (!name.empty() && name != *PfUserDataClass::PlayerName) {
    own.name = name;
    own.isNameUntold = true;
  }
  if (picture != PfUserDataClass::GetPlayerAvatarIndexes()) {
    own.picture = picture;
    own.isPictureUntold = true;
  }
  own.Keep();
  return own;
}

void TakeBackPicture(const OwnProfile& before) {
  OwnProfile own = OwnProfile::Last();
  own.picture = before.picture;
  own.isPictureUntold = before.isPictureUntold;
  own.Keep();
}

// Whether the server has taken what was chosen, or will hear of it from whoever plays on.
Task<bool> AwaitSignIn(OwnProfile chosen) {
  co_await engine::Until([] {
    const OwnProfile own = OwnProfile::Last();
    const bool isTold = !own.isNameUntold && !own.isPictureUntold;
    return !IsSignInUnderWay() && (isTold || PfProfile::SignedInPlayer().empty());
  });
  const OwnProfile own = OwnProfile::Last();
  co_return (!chosen.isNameUntold || own.name == chosen.name) &&
      (!chosen.isPictureUntold || own.picture == chosen.picture);
}

Task<std::string> SaveName(std::string name) {
  // Who has no name yet may still choose a picture.
  if (name.empty() && PfUserDataClass::PlayerName->empty()) co_return "";
  const PfUpdateDisplayNameResult result = co_await AnswerOf<PfUpdateDisplayNameResult>(
      [&](auto done) { PfModule::Get<PfProfile>().UpdateUserName(name, done); });
  if (result.IsSuccess) co_return "";
  const bool isRefused = result.Error.ErrorCode == static_cast<int>(online::BackendErrorCode::NameRefused);
  co_return isRefused ? "Profile_NameRefused" : kNotSaved;
}

}  // namespace

Task<std::string> SaveNameAndPicture(std::string name, AvatarIndexes picture) {
  const std::string player = PfProfile::SignedInPlayer();
  if (player.empty() && !IsSignInUnderWay()) co_return kNotSaved;
  const OwnProfile before = OwnProfile::Last();
  const OwnProfile chosen = KeepChoice(name, picture);
  const auto isStillIn = [&] { return !player.empty() && PfProfile::SignedInPlayer() == player; };

  const std::string nameFailure = player.empty() ? "" : co_await SaveName(name);
  if (isStillIn() && !nameFailure.empty()) {
    before.Keep();
    co_return nameFailure;
  }
  const bool isPictureSaved = isStillIn() && co_await AnswerOf<bool>([&](auto done) {
                                PfModule::Get<PfProfile>().UpdateUserPicture(picture, done);
                              });
  if (isStillIn()) PfModule::Get<PfClan>().TellProfile();
  if (isPictureSaved) co_return "";
  if (!isStillIn()) co_return co_await AwaitSignIn(chosen) ? "" : kNotSaved;
  TakeBackPicture(before);
  co_return "Profile_PictureNotSaved";
}

}  // namespace game
