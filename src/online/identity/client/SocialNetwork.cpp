/*
 * Lets the player choose an account on a sheet and has the provider service issue a token for it.
 * Turning the sheet down gives Cancelled, while a missing connection, sheet or token leaves the
 * outcome at its default, Failed.
 */
#include "online/identity/client/SocialNetwork.h"

#include "engine/device/Device.h"
#include "online/identity/client/ProviderCall.h"
#include "online/platform/PlatformSheet.h"

namespace online {
namespace {

class OwnSocialNetwork : public SocialNetwork {
 public:
  engine::Task<Answer> Login(std::vector<std::string>) override {
    PlatformSheet* sheet =
        engine::Device::Instance().isOnline() ? PlatformSheet::Show("Platform/SocialSheet") : nullptr;
    if (!sheet) {
      co_await engine::NextFrame();
      co_return Answer{.error = "The social network cannot be reached"};
    }
    const std::string choice = co_await sheet->Answer();
    if (choice.empty() || choice == "Cancel") co_return Answer{.outcome = Answer::Outcome::Cancelled};
    // The sheet answers with the name of the object that was tapped, so one named "A" becomes the
    // account "social-A".
    const std::string userId = "social-" + choice;
    const ServiceAnswer answer = co_await CallProvider("SocialLogin", userId);
    if (!answer.IsSuccess()) co_return Answer{.error = answer.message};
    co_return Answer{Answer::Outcome::Success, userId, answer.body["token"].AsText()};
  }
};

}  // namespace

std::unique_ptr<SocialNetwork> SocialNetwork::MakeOwn() {
  return std::make_unique<OwnSocialNetwork>();
}

}  // namespace online
