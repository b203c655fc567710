#pragma once

#include <string>

#include "engine/routines/Task.h"
#include "online/Replaceable.h"
#include "online/identity/ProviderIds.h"

namespace online {

// A provider's word for who the player is.
struct IdentityCredential {
  std::string provider;
  std::string token;
};

struct IdentityAnswer {
  // A sign-out cancels what is still on its way.
  enum class Outcome { Completed, Cancelled, Faulted };

  Outcome outcome = Outcome::Faulted;
  std::string userId;
  std::string error;
};

// The identity service, whose user id is who the player is for the back-end. It keeps the current user over
// a restart, and hands the back-end's client that user's token. Every task ends, and in a later frame.
class Identity : public Replaceable<Identity> {
 public:
  static std::unique_ptr<Identity> MakeOwn();

  // Empty while nobody is signed in.
  virtual std::string CurrentUserId() const = 0;

  virtual engine::Task<IdentityAnswer> SignInAnonymously() = 0;
  virtual engine::Task<IdentityAnswer> SignInWithCredential(IdentityCredential credential) = 0;
  virtual engine::Task<IdentityAnswer> SignInWithCustomToken(std::string token) = 0;
  // From now on the credential's account leads to the current user.
  virtual engine::Task<IdentityAnswer> Link(IdentityCredential credential) = 0;
  // By which the provider knows the current user; empty unless they were signed in by it last.
  virtual std::string AccountWith(const std::string& provider) const = 0;
  virtual void SignOut() = 0;

  // Whether the service's storage has something at that address.
  virtual engine::Task<bool> OpenStorage(std::string address) = 0;
};

}  // namespace online
