/*
 * Takes the player from a setting that is looked up at each call, and has the provider service
 * issue the code for it.
 */
#include "online/identity/client/GamesPlatform.h"

#include "engine/device/Settings.h"
#include "online/identity/client/ProviderCall.h"

namespace online {
namespace {

class OwnGamesPlatform : public GamesPlatform {
 public:
  engine::Task<Status> Authenticate() override {
    co_await engine::NextFrame();
    co_return PlayerId().empty() ? Status::Cancelled : Status::Success;
  }

  engine::Task<std::string> RequestServerSideAccess() override {
    // An empty account is refused by the provider service, so without a player no code is issued.
    co_return (co_await CallProvider("GamesCode", PlayerId())).body["token"].AsText();
  }

  std::string PlayerId() const override { return engine::Settings::Get("GAMES_PLATFORM_PLAYER"); }
};

}  // namespace

std::unique_ptr<GamesPlatform> GamesPlatform::MakeOwn() {
  return std::make_unique<OwnGamesPlatform>();
}

}  // namespace online
