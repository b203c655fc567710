/*
 * Plays the part of the game services with one JSON file for each environment and a configuration
 * fetched over the web. Initialize has to come first: it chooses the file and loads it into kept_,
 * which the getters read and Keep writes back. Signing in fills in what the account lacks, and
 * only then does SignedInAccount hand it to the leaderboards.
 */
#include "online/EmbeddedGameServices.h"

#include "engine/base/Log.h"
#include "engine/data/Random.h"
#include "engine/files/Files.h"
#include "engine/web/Web.h"
#include "online/Hosts.h"
#include "online/NewPlayerName.h"
#include "online/backend/client/Backend.h"
#include "online/identity/Secrets.h"

namespace online {

std::unique_ptr<GameServices> GameServices::MakeOwn() {
  return std::make_unique<EmbeddedGameServices>();
}

std::string EmbeddedGameServices::FilePath() const {
  return engine::Files::PathOf(engine::Files::Folder::Persistent, "GameServices/" + environment_ + ".json");
}

// Writes the whole of kept_, not just the one value. Before Initialize there is no file_, and the
// value stays in memory.
void EmbeddedGameServices::Keep(const char* name, engine::Json value) {
  kept_.Set(name, std::move(value));
  if (file_) file_->Write(kept_.Write());
}

engine::Task<> EmbeddedGameServices::Initialize(std::string environment) {
  environment_ = std::move(environment);
  file_.emplace(FilePath());
  isSignedIn_ = false;
  kept_ = {};
  try {
    // A missing file reads as an empty account. If parsing throws, kept_ is still the empty one
    // set above.
    kept_ = engine::Json::Parse(engine::Files::ReadText(FilePath()).value_or("{}"));
  } catch (const engine::JsonError&) {
    // Moved away, because the next Keep would write over it.
    bool kept = engine::Files::Move(FilePath(), FilePath() + ".broken");
    engine::Log::Error(std::string("The account's file cannot be read and is ") +
                       (kept ? "set aside" : "lost"));
  }
  co_return;
}

// Only what is missing is made, so a later run comes back to the same id and secret.
engine::Task<> EmbeddedGameServices::SignInAnonymously() {
  if (kept_["playerId"].AsText().empty()) Keep("playerId", engine::NewGuidDigits());
  // The id stands on the boards for all to see; this shows that it is ours.
  if (kept_["secret"].AsText().empty()) Keep("secret", NewSecret());
  isSignedIn_ = true;
  co_return;
}

HttpScoreBoards::Account EmbeddedGameServices::SignedInAccount() {
  if (!isSignedIn_)
    throw GameServicesError(GameServicesError::Kind::Authentication, 0, "Nobody is signed in");
  // Has to run before PlayerName is read below, or a new account would go out without a name.
  EnsureName();
  return {environment_, kept_["playerId"].AsText(), kept_["secret"].AsText(), PlayerName(),
          Backend::Instance().Session()};
}

std::string EmbeddedGameServices::PlayerId() const {
  if (!isSignedIn_) return "";
  const std::optional<SessionContext> session = Backend::Instance().Session();
  return session ? session->playerId : kept_["playerId"].AsText();
}

// The two removals change only memory; the Keep at the end writes all three changes at once. The
// configuration stays.
void EmbeddedGameServices::ClearSessionToken() {
  isSignedIn_ = false;
  kept_.Remove("playerId");
  kept_.Remove("secret");
  Keep("playerName", {});
}

void EmbeddedGameServices::EnsureName() {
  if (PlayerName().empty()) Keep("playerName", NewPlayerName());
}

engine::Task<std::string> EmbeddedGameServices::GetPlayerName(bool mayGenerate) {
  if (mayGenerate) EnsureName();
  co_return PlayerName();
}

engine::Task<GameServices::Fetched> EmbeddedGameServices::FetchConfiguration() {
  const std::string id = environmentId.empty() ? environment_ : environmentId;
  engine::WebAnswer answer = co_await engine::Web::Send(
      {.url = HostOf("GAME_SERVICES_HOST") + "RemoteConfig/" + id + ".json", .silenceLimit = 5});
  std::string failure;
  try {
    if (!answer.IsSuccess()) {
      failure = FailureOf(answer);
    } else {
      // Parse throws before Keep is entered, so a garbled answer leaves the earlier configuration
      // as it was.
      Keep("configuration", engine::Json::Parse(answer.body, true));
      co_return Fetched{.isFromServer = true};
    }
  } catch (const engine::JsonError& error) {
    failure = error.what();
  }
  // With an earlier configuration at hand a failed fetch is no failure to the caller: it gets
  // isFromServer false and an empty text.
  if (Configuration().IsObject()) failure.clear();
  co_return Fetched{.failure = failure};
}

}  // namespace online
