#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/base/Fields.h"
#include "online/Replaceable.h"
#include "online/backend/BackendCalls.h"
#include "online/backend/BackendError.h"

namespace online {

// The client of the game's back-end: accounts, what is kept for each player, and the server's functions.
//
//   Backend::Instance().Call(calls::kGetTitleData, {.keys = {"News"}}, [](const DataAnswer& answer) { ... },
//   onError);
//
// Every call ends in exactly one of its two call-backs, on the main thread, never before it has returned and
// by its time limit at the latest. Either may be empty. A sign-in that succeeds begins the session of later
// calls. A hosted service would take the place of ours by a class derived from this one.
class Backend : public Replaceable<Backend> {
 public:
  template <class Answer>
  using OnResult = std::function<void(const Answer&)>;
  using OnError = std::function<void(const BackendError&)>;

  // The client of the server in the settings, or what a test put in its place. Main thread only.
  static Backend& Instance() { return *Replaceable::Instance(); }
  static std::unique_ptr<Backend> MakeOwn();

  // With a context the call is made in that session instead of the current one.
  template <class Kind>
  void Call(Kind call, const typename Kind::Request& request, OnResult<typename Kind::Answer> onResult = {},
            OnError onError = {}, const std::optional<SessionContext>& context = {}) {
    auto read = [onResult = std::move(onResult), onError](const engine::Json& json) {
      engine::FieldReader reader(engine::FieldReader::Source::Stored);
      typename Kind::Answer answer;
      engine::ReadFields(answer, json, reader);
      if (reader.Problems().empty()) {
        if (onResult) onResult(answer);
      } else if (onError) {
        onError({BackendErrorCode::UnreadableAnswer, "The answer cannot be read"});
      }
    };
    Send(
        call.name, engine::WriteFields(request), context, std::move(read),
        onError ? onError : [](const BackendError&) {});
  }

  // Nothing while nobody is signed in.
  virtual std::optional<SessionContext> Session() const = 0;
  bool IsLoggedIn() const { return Session().has_value(); }
  // Ends the session on this device. A sign-in that is still on its way then fails.
  virtual void ForgetAllCredentials() = 0;

  // Who is signed in to the identity service. That id counts as a custom id only together with the token.
  virtual void SetIdentityUser(std::string userId, std::string token) = 0;

 protected:
  // Both call-backs are there.
  virtual void Send(const std::string& call, engine::Json request,
                    const std::optional<SessionContext>& context, OnResult<engine::Json> onResult,
                    OnError onError) = 0;
};

}  // namespace online
