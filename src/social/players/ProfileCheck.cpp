/*
 * Brings the name and picture of device and server together: what the server has is kept in
 * OwnProfile, and what it lacks is told to it from there. A name that can't be told that way is
 * asked of the game services.
 */
#include "social/players/ProfileCheck.h"

#include "engine/base/Log.h"
#include "online/GameServices.h"
#include "playerdata/backend/PfConstants.h"
#include "playerdata/backend/PfProfile.h"
#include "social/players/OwnProfile.h"
#include "social/players/PfUserDataClass.h"
#include "ui/screens/AnswerOf.h"

namespace game {
namespace {

constexpr int kLongestName = 25;

// Of a text in UTF-8.
std::string FirstCharacters(const std::string& text, int count) {
  // Bytes of the form 10xxxxxx continue a character, so just the others count and none is cut in
  // half: two characters of "été" are its first three bytes.
  for (std::size_t at = 0; at < text.size(); ++at)
    if ((text[at] & 0xC0) != 0x80 && count-- == 0) return text.substr(0, at);
  return text;
}

// An empty name fails without asking the server.
engine::Task<bool> TellName(std::string name) {
  if (name.empty()) co_return false;
  const auto result = co_await AnswerOf<PfUpdateDisplayNameResult>([&](auto done) {
    PfModule::Get<PfProfile>().UpdateUserName(FirstCharacters(name, kLongestName), done);
  });
  co_return result.IsSuccess;
}

}  // namespace

engine::Routine CheckProfile() {
  const auto& profile = *PfUserDataClass::PlayerProfile;
  const OwnProfile own = OwnProfile::Last();
  if (profile && !profile->displayName.empty()) {
    *PfUserDataClass::PlayerName = profile->displayName;
    OwnProfile::KeepName(profile->displayName);
  } else if (!co_await TellName(own.name)) {
    // Also reached when the server has refused the kept name.
    try {
      co_await TellName(co_await online::GameServices::Instance().GetPlayerName(true));
    } catch (const online::GameServicesError& error) {
      engine::Log::Warning(std::string("The player has no name yet: ") + error.what());
    }
  }
  // By then the statistics of this sign-in are cached, and with them the server's picture.
  co_await engine::NextFrame();
  if (PfUserDataClass::Statistics->contains(PfConstants::PlayerBaseAvatar))
    OwnProfile::KeepPicture(PfUserDataClass::GetPlayerAvatarIndexes());
  else if (own.picture)
    PfModule::Get<PfProfile>().UpdateUserPicture(*own.picture, {});
}

}  // namespace game
