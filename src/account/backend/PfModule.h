#pragma once

#include <functional>

#include "account/backend/Registry.h"
#include "account/backend/SimpleError.h"
#include "engine/base/Ref.h"

namespace game {

// Told once how an operation ended. It may be empty.
template <class Result>
using OnResult = std::function<void(const Result&)>;

// The layer of the back-end that the game talks to: it keeps what is known of the signed-in player, answers
// with result records and raises events. `PfModule::Get<PfProfile>()`.
class PfModule : public engine::Trackable, public Registry<PfModule> {
 public:
  // For who only wants the module to exist.
  void Bind() {}
  // Lets every module forget the player.
  static void LogoutProcces();

 protected:
  virtual void OnLogout() {}

  // The failure call-back of a call whose result record has an `Error`.
  template <class Result>
  static auto FailureTo(OnResult<Result> result) {
    return [result = std::move(result)](const online::BackendError& error) {
      if (result) result({.Error = SimpleError::FromTemplate(error)});
    };
  }
  // The success call-back of a call whose answer tells nothing more.
  template <class Result>
  static auto SuccessTo(OnResult<Result> result) {
    return [result = std::move(result)](const auto&) {
      if (result) result({.IsSuccess = true});
    };
  }
};

}  // namespace game
