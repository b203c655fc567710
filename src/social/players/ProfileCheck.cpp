#include "social/players/ProfileCheck.h"

#include "engine/base/Log.h"
#include "engine/base/PerRun.h"
#include "online/GameServices.h"
#include "online/NewPlayerName.h"
#include "online/backend/BackendError.h"
#include "playerdata/backend/PfConstants.h"
#include "playerdata/backend/PfProfile.h"
#include "social/players/OwnProfile.h"
#include "social/players/PfUserDataClass.h"
#include "social/teams/PfClan.h"
#include "ui/screens/AnswerOf.h"

namespace game {

using engine::Routine;
using online::GameServices;

namespace {

constexpr int kLongestName = 25;
constexpr double kPause = 10;  // Seconds.

// Of a text in UTF-8.
std::string FirstCharacters(const std::string& text, int count) {
  for (std::size_t at = 0; at < text.size(); ++at)
    if ((text[at] & 0xC0) != 0x80 && count-- == 0) return text.substr(0, at);
  return text;
}

enum class NameAnswer { Taken, Refused, None };

engine::Task<NameAnswer> TellName(std::string name) {
  *PfUserDataClass::PlayerName = name;
  const auto result = co_await AnswerOf<PfUpdateDisplayNameResult>(
      [&](auto done) { PfModule::Get<PfProfile>().UpdateUserName(name, done); });
  if (result.IsSuccess) co_return NameAnswer::Taken;
  const bool isRefused = result.Error.ErrorCode == static_cast<int>(online::BackendErrorCode::NameRefused);
  co_return isRefused ? NameAnswer::Refused : NameAnswer::None;
}

// Answers whether the server did. Where it refuses the name, the player keeps the one that it has.
engine::Task<bool> TellChosenName() {
  const OwnProfile chosen = OwnProfile::Last();
  if (!chosen.isNameUntold) co_return true;
  const NameAnswer answer = co_await TellName(chosen.name);
  OwnProfile own = OwnProfile::Last();
  if (answer == NameAnswer::Refused && own.name == chosen.name) {
    own.name.clear();
    own.isNameUntold = false;
    own.Keep();
  }
  co_return !own.isNameUntold;
}

engine::Task<bool> TellChosenPicture() {
  const OwnProfile own = OwnProfile::Last();
  if (!own.isPictureUntold) co_return true;
  co_return co_await AnswerOf<bool>(
      [&](auto done) { PfModule::Get<PfProfile>().UpdateUserPicture(*own.picture, done); });
}

std::string MadeUpName() {
  const std::string given = OwnProfile::Last().madeUpName;
  if (!given.empty()) return given;
  if (!OwnProfile::IsMadeUpNameTaken()) return GameServices::Instance().PlayerName();
  OwnProfile own = OwnProfile::Last();
  own.madeUpName = online::NewPlayerName();
  own.Keep();
  return own.madeUpName;
}

// Answers whether the server has the player's name now, or has refused it.
engine::Task<bool> CheckName() {
  const auto& profile = *PfUserDataClass::PlayerProfile;
  std::string name = profile ? profile->displayName : "";
  const OwnProfile own = OwnProfile::Last();
  if (own.IsNameNewTo(name)) {
    const NameAnswer answer = co_await TellName(FirstCharacters(own.name, kLongestName));
    if (answer != NameAnswer::Refused) co_return answer == NameAnswer::Taken;
  }
  if (!name.empty()) {
    *PfUserDataClass::PlayerName = name;
    OwnProfile::KeepName(name);
    co_return true;
  }
  name = MadeUpName();
  try {
    if (name.empty()) name = co_await GameServices::Instance().GetPlayerName(true);
  } catch (const online::GameServicesError& error) {
    engine::Log::Warning(std::string("The player has no name yet: ") + error.what());
    co_return false;
  }
  co_return co_await TellName(FirstCharacters(name, kLongestName)) != NameAnswer::None;
}

void FollowPicture(const std::vector<online::Statistic>& theirs) {
  using namespace PfConstants;
  auto& own = *PfUserDataClass::Statistics;
  for (const online::Statistic& pick : theirs)
    if (pick.name == PlayerBaseAvatar || pick.name == PlayerFrameShield || pick.name == PlayerBaseShield)
      own[pick.name] = pick;
  if (own.contains(PlayerBaseAvatar)) OwnProfile::KeepPicture(PfUserDataClass::GetPlayerAvatarIndexes());
}

}  // namespace

Routine CheckProfile() {
  static engine::PerRun<int> checks;
  const int check = ++*checks;
  const OwnProfile own = OwnProfile::Last();
  const bool isToldLate = own.isNameUntold || own.isPictureUntold;
  while (true) {
    const bool isNameKnown = co_await TellChosenName() && co_await CheckName();
    // By then the statistics of this sign-in are cached, and with them the server's picture.
    co_await engine::NextFrame();
    bool isPictureKnown = co_await TellChosenPicture();
    // Another device may have chosen since, which stands.
    if (isToldLate && isNameKnown && isPictureKnown) isPictureKnown = co_await FollowOtherDevices();
    // Else the team is told once it's found.
    PfModule::Get<PfClan>().TellProfile();
    if (isNameKnown && isPictureKnown) co_return;
    co_await engine::RealSeconds(kPause);
    if (check != *checks || PfProfile::SignedInPlayer().empty()) co_return;
  }
}

engine::Task<bool> FollowOtherDevices() {
  const std::string player = PfProfile::SignedInPlayer();
  if (player.empty()) co_return false;
  const OwnProfile before = OwnProfile::Last();
  const auto theirs = co_await AnswerOf<std::optional<online::PlayerProfile>>(
      [](auto done) { PfModule::Get<PfProfile>().GetPlayerProfile(done); });
  if (!theirs || PfProfile::SignedInPlayer() != player) co_return false;
  const OwnProfile own = OwnProfile::Last();
  // What was chosen here meanwhile is newer than the answer, and so may be what this server hasn't heard of.
  if (own.isNameUntold || own.isPictureUntold || own.name != before.name || own.picture != before.picture ||
      own.IsNameNewTo(theirs->displayName))
    co_return true;
  if (auto& profile = *PfUserDataClass::PlayerProfile; profile && !theirs->displayName.empty()) {
    profile->displayName = *PfUserDataClass::PlayerName = theirs->displayName;
    OwnProfile::KeepName(theirs->displayName);
  }
  FollowPicture(theirs->statistics);
  co_return true;
}

}  // namespace game
