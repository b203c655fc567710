/*
 * Settles the player's picture and name after a sign-in, the picture first. What the server has
 * wins and is kept on the device; otherwise the device sends what it kept. A name that the server
 * already has ends the routine, while a player without one keeps it running until a name is
 * accepted.
 */
#include "account/players/ProfileCheck.h"

#include "account/backend/PfConstants.h"
#include "account/backend/PfProfile.h"
#include "account/players/OwnProfile.h"
#include "account/players/PfUserDataClass.h"
#include "engine/base/Log.h"
#include "online/GameServices.h"
#include "ui/screens/AnswerOf.h"

namespace game {
namespace {

constexpr int kLongestName = 25;
constexpr double kPause = 30;

// Of a text in UTF-8.
std::string FirstCharacters(const std::string& text, int count) {
  // Bytes of the form 10xxxxxx continue a character and aren't counted, so none is cut in half.
  // With a count of 2, "aéb" ends before the "b", after three bytes.
  for (std::size_t at = 0; at < text.size(); ++at)
    if ((text[at] & 0xC0) != 0x80 && count-- == 0) return text.substr(0, at);
  return text;
}

engine::Task<bool> TellName(std::string name) {
  // Fails without a call, so GiveName goes straight on to the name from the game services.
  if (name.empty()) co_return false;
  const auto result = co_await AnswerOf<PfUpdateDisplayNameResult>([&](auto done) {
    PfModule::Get<PfProfile>().UpdateUserName(FirstCharacters(name, kLongestName), done);
  });
  co_return result.IsSuccess;
}

// The one that the player had last, or else a new one.
engine::Task<bool> GiveName(std::string last) {
  if (co_await TellName(last)) co_return true;
  try {
    co_return co_await TellName(co_await online::GameServices::Instance().GetPlayerName(true));
  } catch (const online::GameServicesError& error) {
    // Caught here, so that the loop in CheckProfile lives on and tries again after the pause.
    engine::Log::Warning(std::string("The player has no name yet: ") + error.what());
  }
  co_return false;
}

}  // namespace

engine::Routine CheckProfile() {
  // Until then the statistics of this sign-in are cached, and with them the server's picture.
  co_await engine::NextFrame();
  const OwnProfile own = OwnProfile::Last();
  if (PfUserDataClass::Statistics->contains(PfConstants::PlayerBaseAvatar))
    OwnProfile::KeepPicture(PfUserDataClass::GetPlayerAvatarIndexes());
  else if (own.picture)
    PfModule::Get<PfProfile>().UpdateUserPicture(*own.picture, {});

  const auto& profile = *PfUserDataClass::PlayerProfile;
  *PfUserDataClass::PlayerName = profile ? profile->displayName : "";
  if (!PfUserDataClass::PlayerName->empty()) co_return OwnProfile::KeepName(*PfUserDataClass::PlayerName);
  while (!co_await GiveName(own.name)) co_await engine::RealSeconds(kPause);
}

}  // namespace game
