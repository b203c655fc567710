/*
 * Saves a chosen name and picture in such a way that the choice outlives a lost answer. KeepChoice
 * first records it on the device; then the name and, if that went well, the picture are sent
 * through AskUntil, which repeats a request until it is settled, no longer awaited or out of time.
 * A failure that is still awaited takes the record back, and what stays untold goes to
 * CheckProfile. If the signed-in player changes on the way, AwaitSignIn finds the answer instead.
 */
#include "social/profile/ProfileSaving.h"

#include "engine/objects/Time.h"
#include "online/backend/BackendError.h"
#include "playerdata/backend/PfProfile.h"
#include "playerdata/login/BackendLogin.h"
#include "social/players/OwnProfile.h"
#include "social/players/PfUserDataClass.h"
#include "social/players/ProfileCheck.h"
#include "social/teams/PfClan.h"
#include "ui/screens/AnswerOf.h"

namespace game {

using engine::Task;

namespace {

constexpr char kNotSaved[] = "Profile_NotSaved";
constexpr double kPatience = 5, kPause = 1;  // Seconds.

using IsAwaited = std::function<bool()>;

bool IsSignInUnderWay() {
  return BackendLogin::Instance() && BackendLogin::Instance()->IsUnderWay();
}

// Only what the player has changed: the rest may have been changed on another device meanwhile.
OwnProfile KeepChoice(const std::string& name, const AvatarIndexes& picture) {
  OwnProfile own = OwnProfile::Last();
  // An empty name counts as no choice. A part that isn't chosen here stays as recorded, along with
  // any untold mark from before.
  if (!name.empty() && name != OwnProfile::PresentName()) own.ChooseName(name);
  if (picture != OwnProfile::PresentPicture()) own.ChoosePicture(picture);
  own.Keep();
  return own;
}

bool IsNameToTell(const std::string& name, const OwnProfile& chosen) {
  // Who has no name yet may still choose a picture.
  if (PfUserDataClass::PlayerName->empty()) return !name.empty() && chosen.isNameUntold;
  const auto& profile = *PfUserDataClass::PlayerProfile;
  // Even a name that isn't newly chosen is told if the loaded profile shows another. Without a
  // profile there is nothing to compare, and the mark alone decides.
  return chosen.isNameUntold || (profile && profile->displayName != name);
}

// Who has closed the editor may have chosen again since: that stands.
bool IsNameDue(const std::string& name) {
  const OwnProfile own = OwnProfile::Last();
  return own.isNameUntold && own.name == name;
}

bool IsPictureDue(const AvatarIndexes& picture) {
  const OwnProfile own = OwnProfile::Last();
  return own.isPictureUntold && own.picture == picture;
}

void TakeBackName(const std::string& name, const OwnProfile& before) {
  if (!IsNameDue(name)) return;
  // Puts the old name and its marks back into the record as it is now, not the whole of before, so
  // a picture chosen in the meantime isn't lost.
  OwnProfile own = OwnProfile::Last();
  own.name = before.name;
  own.isNameUntold = before.isNameUntold;
  own.nameSince = before.nameSince;
  own.Keep();
}

void TakeBackPicture(const AvatarIndexes& picture, const OwnProfile& before) {
  if (!IsPictureDue(picture)) return;
  OwnProfile own = OwnProfile::Last();
  own.picture = before.picture;
  own.isPictureUntold = before.isPictureUntold;
  own.pictureSince = before.pictureSince;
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
  // A part that had nothing to tell counts as done. For the others the record must still hold the
  // choice: if it now has another name than the chosen one, the answer is false.
  co_return (!chosen.isNameUntold || own.name == chosen.name) &&
      (!chosen.isPictureUntold || own.picture == chosen.picture);
}

// An answer that is lost leaves open whether the server has done it, so it's asked again: for a few seconds
// while the player waits. The game may have been left meanwhile, which doesn't count.
template <class Result, class Ask, class IsSettled>
Task<Result> AskUntil(Ask ask, IsSettled isSettled, IsAwaited isAwaited) {
  const double start = engine::Time::Now();
  while (true) {
    const Result result = co_await AnswerOf<Result>(ask);
    // Time is checked only after an answer, so there is at least one request and the last may end
    // late. With answers that take 2 seconds they come at about 2, 5 and 8: at 5 the limit isn't
    // exceeded yet, so a third request follows.
    if (isSettled(result) || !isAwaited() || engine::Time::Now() - start > kPatience) co_return result;
    co_await engine::RealSeconds(kPause);
  }
}

Task<std::string> SaveName(std::string name, std::string player, IsAwaited isAwaited) {
  const auto isRefused = [](const PfUpdateDisplayNameResult& result) {
    return result.Error.ErrorCode == static_cast<int>(online::BackendErrorCode::NameRefused);
  };
  const auto result = co_await AskUntil<PfUpdateDisplayNameResult>(
      [name](auto done) { PfModule::Get<PfProfile>().UpdateUserName(name, done); },
      [=](const PfUpdateDisplayNameResult& answer) {
        // A refusal is final, so asking again is pointless. Once somebody else is signed in or
        // another name is chosen, repeating the request would send the wrong name or send it for
        // the wrong player.
        return answer.IsSuccess || isRefused(answer) || PfProfile::SignedInPlayer() != player ||
               !IsNameDue(name);
      },
      isAwaited);
  if (result.IsSuccess) co_return "";
  co_return isRefused(result) ? "Profile_NameRefused" : kNotSaved;
}

Task<bool> SavePicture(AvatarIndexes picture, std::string player, IsAwaited isAwaited) {
  // This isn't a coroutine itself: it returns the task and its parameters end with it. The lambdas
  // therefore have to capture by value.
  return AskUntil<bool>([picture](auto done) { PfModule::Get<PfProfile>().UpdateUserPicture(picture, done); },
                        [=](bool isTaken) {
                          return isTaken || PfProfile::SignedInPlayer() != player || !IsPictureDue(picture);
                        },
                        isAwaited);
}

}  // namespace

Task<std::string> SaveNameAndPicture(std::string name, AvatarIndexes picture, IsAwaited isAwaited) {
  const std::string player = PfProfile::SignedInPlayer();
  if (player.empty() && !IsSignInUnderWay()) co_return kNotSaved;
  // Must be read before KeepChoice changes the record, as the take-backs below restore from it.
  const OwnProfile before = OwnProfile::Last();
  const OwnProfile chosen = KeepChoice(name, picture);
  // Asked anew after each wait. If the save began during a sign-in, player is empty and this stays
  // false, so both requests are skipped and AwaitSignIn answers.
  const auto isStillIn = [&] { return !player.empty() && PfProfile::SignedInPlayer() == player; };

  std::string failure;
  if (isStillIn() && IsNameToTell(name, chosen)) failure = co_await SaveName(name, player, isAwaited);
  if (isStillIn() && failure.empty() && chosen.isPictureUntold &&
      !co_await SavePicture(picture, player, isAwaited))
    failure = "Profile_PictureNotSaved";
  if (!isStillIn()) co_return co_await AwaitSignIn(chosen) ? "" : kNotSaved;

  // If nobody awaits the answer any more, the choice stays recorded as untold. Each take-back also
  // leaves its part alone if it is no longer untold or has been chosen anew.
  if (!failure.empty() && isAwaited()) {
    TakeBackName(name, before);
    TakeBackPicture(picture, before);
  }
  // Read again, since the waits and the take-backs may have changed the record. CheckProfile is
  // started without being awaited, so it doesn't hold up the answer.
  const OwnProfile own = OwnProfile::Last();
  if (own.isNameUntold || own.isPictureUntold)
    engine::StartRoutine(CheckProfile());
  else
    PfModule::Get<PfClan>().TellProfile();
  co_return failure;
}

}  // namespace game
