/*
 * Turns each mailbox operation into a call of a named server function. A method builds a small
 * JSON object, and Run sends it through the shared back-end client. Nothing is kept here: the
 * methods return nothing, and the outcome comes through the call-backs, which are moved along the
 * way.
 */
#include "social/mailbox/FabInbox.h"

#include "online/backend/client/Backend.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {
namespace {

using engine::Json;

void Run(const char* function, Json parameter, FabInbox::OnFunction onAnswer, OnFailed onFailed) {
  online::Backend::Instance().Call(online::calls::kRunFunction, {function, std::move(parameter)},
                                   std::move(onAnswer), std::move(onFailed));
}

// The hashed device id goes along when messages are read or claimed. Deleting a message and
// sending a life do without it.
Json::Member ThisDevice() {
  return {"device", VuvavedSaveService::GetHashedDeviceId()};
}

}  // namespace

void FabInbox::GetMessages(OnFunction onAnswer, OnFailed onFailed) {
  Run("GetInboxMessages", Json::MakeObject({ThisDevice()}), std::move(onAnswer), std::move(onFailed));
}

void FabInbox::ClaimMessage(const std::string& id, OnFunction onAnswer, OnFailed onFailed) {
  Run("ClaimInboxMessage", Json::MakeObject({{"id", id}, ThisDevice()}), std::move(onAnswer),
      std::move(onFailed));
}

void FabInbox::DeleteMessage(const std::string& id, OnFunction onAnswer, OnFailed onFailed) {
  Run("DeleteInboxMessage", Json::MakeObject({{"id", id}}), std::move(onAnswer), std::move(onFailed));
}

void FabInbox::SendLife(const std::string& friendId, OnFunction onAnswer, OnFailed onFailed) {
  Run("SendLifeToFriend", Json::MakeObject({{"friendID", friendId}}), std::move(onAnswer),
      std::move(onFailed));
}

}  // namespace game
