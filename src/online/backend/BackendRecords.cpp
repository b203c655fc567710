/*
 * Lists, for each record of the back-end's calls, the members that travel and the key of each.
 * Client and service share these records, so a key is a contract between them: a member may be
 * renamed freely, but a changed key is not understood by a side built with the old one. Records
 * nest by naming another record as a member.
 */
#include "online/backend/BackendRecords.h"

#include "engine/base/Fields.h"

namespace online {

void EntityKey::Fields(engine::Fields& f) {
  f("id", id);
  f("type", type);
}

// The entity's id and type lie flat here, under keys of their own, unlike in EntityKey.
void SessionContext::Fields(engine::Fields& f) {
  f("sessionTicket", sessionTicket);
  f("playerId", playerId);
  f("entityToken", entityToken);
  f("entityId", entityId);
  f("entityType", entityType);
}

void Statistic::Fields(engine::Fields& f) {
  f("name", name);
  f("value", value);
  f("version", version);
}

void AccountInfo::Fields(engine::Fields& f) {
  f("playerId", playerId);
  f("userName", userName);
  f("displayName", displayName);
  f("created", created);
}

// Uses the keys of PlayerProfile, without the player's id.
void ProfileView::Fields(engine::Fields& f) {
  f("displayName", displayName);
  f("avatarUrl", avatarUrl);
  f("statistics", statistics);
}

void PlayerProfile::Fields(engine::Fields& f) {
  f("playerId", playerId);
  f("displayName", displayName);
  f("avatarUrl", avatarUrl);
  f("statistics", statistics);
}

void Credential::Fields(engine::Fields& f) {
  f("kind", kind);
  f("value", value);
  f("identityToken", identityToken);
  f("deviceModel", deviceModel);
  f("operatingSystem", operatingSystem);
}

// Each key here returns in SignInAnswer under the same name; keep the two in step.
void SignInExtras::Fields(engine::Fields& f) {
  f("accountInfo", accountInfo);
  f("userData", userData);
  f("statistics", statistics);
  f("currencies", currencies);
  f("profile", profile);
}

void SignInRequest::Fields(engine::Fields& f) {
  f("credential", credential);
  f("createAccount", createAccount);
  f("extras", extras);
  f("formerToken", formerToken);
  f("titleId", titleId);
}

// Serves both signing in with a password and registering, so a change here touches both calls.
void PasswordRequest::Fields(engine::Fields& f) {
  f("userName", userName);
  f("password", password);
  f("extras", extras);
  f("titleId", titleId);
}

// One answer for all three calls that begin a session.
void SignInAnswer::Fields(engine::Fields& f) {
  f("playerId", playerId);
  f("newlyCreated", newlyCreated);
  f("lastLogin", lastLogin);
  f("entity", entity);
  f("context", context);
  f("accountInfo", accountInfo);
  f("profile", profile);
  f("statistics", statistics);
  f("userData", userData);
  f("currencies", currencies);
}

// The kind is enough to find the credential, as an account has one of each provider's at most.
void UnlinkRequest::Fields(engine::Fields& f) {
  f("kind", kind);
}

void AccountInfoRequest::Fields(engine::Fields& f) {
  f("playerId", playerId);
}

void ProfileRequest::Fields(engine::Fields& f) {
  f("playerId", playerId);
  f("view", view);
}

// Both the request and the answer of UpdateDisplayName.
void DisplayName::Fields(engine::Fields& f) {
  f("displayName", displayName);
}

void AvatarUrl::Fields(engine::Fields& f) {
  f("avatarUrl", avatarUrl);
}

// Sent by UpdateStatistics and returned by GetStatistics.
void StatisticList::Fields(engine::Fields& f) {
  f("statistics", statistics);
}

// Asks for statistics as well as for title data.
void KeyList::Fields(engine::Fields& f) {
  f("keys", keys);
}

void UserDataRequest::Fields(engine::Fields& f) {
  f("playerId", playerId);
  f("keys", keys);
}

// One isPublic goes with the whole update; entries that differ in it need separate calls.
void UserDataUpdate::Fields(engine::Fields& f) {
  f("data", data);
  f("isPublic", isPublic);
}

// Answers GetUserData and GetTitleData alike.
void DataAnswer::Fields(engine::Fields& f) {
  f("data", data);
}

// AddCurrency uses this in both directions.
void CurrencyAmount::Fields(engine::Fields& f) {
  f("currency", currency);
  f("amount", amount);
}

void Inventory::Fields(engine::Fields& f) {
  f("currencies", currencies);
}

void ServerTime::Fields(engine::Fields& f) {
  f("time", time);
}

void PlayerEvent::Fields(engine::Fields& f) {
  f("name", name);
  f("body", body);
}

void FunctionRequest::Fields(engine::Fields& f) {
  f("name", name);
  f("parameter", parameter);
  f("generateEvent", generateEvent);
}

void FunctionError::Fields(engine::Fields& f) {
  f("name", name);
  f("message", message);
  f("stackTrace", stackTrace);
}

// Has room for a result and an error, so the arrival of an answer does not tell by itself which
// one it brings.
void FunctionAnswer::Fields(engine::Fields& f) {
  f("result", result);
  f("error", error);
}

}  // namespace online
