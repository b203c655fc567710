/*
 * Opens the session with the game services, as whoever the device was last or as a new anonymous
 * player. Both routines end at once if there is a player id already, and failures are logged, not
 * passed on to the caller.
 */
#include "account/login/GameServicesSignIn.h"

#include "content/constants/ConfigData.h"
#include "foundation/logging/LogIt.h"
#include "online/GameServices.h"

namespace game {

using online::GameServices;
using online::GameServicesError;

std::string GameServicesSignIn::Environment() {
  return QzScriptableObject::Get<EnvironmentSelection>()->GetCurrentEnvironment();
}

engine::Routine GameServicesSignIn::RecallLastSession() {
  GameServices& services = GameServices::Instance();
  if (!services.PlayerId().empty()) co_return;
  try {
    co_await services.Initialize(Environment());
  } catch (const GameServicesError& error) {
    LogIt::Warn("GameServicesSignIn", std::string("Nothing is known of the last session: ") + error.what());
  }
}

engine::Routine GameServicesSignIn::Run() {
  GameServices& services = GameServices::Instance();
  if (!services.PlayerId().empty()) co_return;
  // Who is refused tries once more, as a new player.
  for (int attempt = 0; attempt < 2; ++attempt) {
    try {
      co_await services.Initialize(Environment());
      co_await services.SignInAnonymously();
      co_return;
    } catch (const GameServicesError& error) {
      bool isRefused = error.kind == GameServicesError::Kind::Authentication;
      LogIt::Error("GameServicesSignIn", (isRefused ? "Authentication Error: " : "Request Failed Error: ") +
                                             std::to_string(error.code) + " - " + error.what());
      // Any other failure, such as a lost connection, keeps the session token, so the same player
      // can be tried again later.
      if (!isRefused) co_return;
      // The token is what was refused: attempt 0 clears it and attempt 1 signs in without it. A
      // second refusal clears it again and ends the loop.
      services.ClearSessionToken();
    }
  }
}

}  // namespace game
