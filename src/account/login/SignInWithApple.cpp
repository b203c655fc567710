/*
 * Runs the platform's sign-in with Apple and keeps the last credential in a JSON file on the
 * device. Both logins go through Keep, which writes the file before it reports success, and
 * SignInData reads it back for the state query and for revoking. Revoking deletes the file and
 * then raises OnCredentialsRevoked, whether the platform or the game asked for it.
 */
#include "account/login/SignInWithApple.h"

#include "engine/base/Fields.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace game {
namespace {

using engine::Files;
using engine::Log;
using online::AppleAuth;

constexpr const char* PERSISTENT_FOLDER = "SignInWithAppleInfo";
constexpr const char* PERSISTENT_LOCALDATA_JSON_FILENAME = "SignInWithAppleInfo.json";

// Shared by all callers of Init, so that the handler for revoked credentials is added once,
// however often the calls below run Init.
engine::PerRun<bool> Initilized;

engine::Bytes BytesOf(const std::string& text) {
  return {text.begin(), text.end()};
}

// Bad JSON, a field that does not fit and an empty user all count as damaged, since without a user
// the data names nobody.
std::optional<SignInWithAppleData> Parse(const std::string& text) try {
  engine::FieldReader reader(engine::FieldReader::Source::Stored);
  SignInWithAppleData data;
  engine::ReadFields(data, engine::Json::Parse(text), reader);
  if (!reader.Problems().empty() || data.user.empty()) return std::nullopt;
  return data;
} catch (const engine::JsonError&) {
  return std::nullopt;
}

// On null the error has already been reported, so callers just return and must not call onError
// again.
AppleAuth* PlatformOrFail(const SignInWithApple::OnError& onError) {
  SignInWithApple::Init();
  if (!AppleAuth::Instance()) onError({"The sign-in failed", "The platform does not offer it"});
  return AppleAuth::Instance();
}

// The call-backs are taken by value because the routine outlives the caller's frame while it waits
// for the platform.
engine::Task<> Keep(engine::Task<AppleAuth::Login> call, SignInWithApple::OnLogin onSuccess,
                    SignInWithApple::OnError onError) {
  const AppleAuth::Login login = co_await call;
  if (!login.appleId && !login.password) co_return onError(login.error);
  // An Apple id goes before a password, of which only the user name is kept, never the password
  // itself. If the file cannot be written the login counts as failed, so onSuccess can rely on
  // SignInData.
  if (!SignInWithApple::WriteJson(login.appleId ? SignInWithAppleData(*login.appleId)
                                                : SignInWithAppleData(login.password->user)))
    co_return onError({"The sign-in failed", "It cannot be kept on this device"});
  onSuccess(login);
}

engine::Task<> Tell(engine::Task<AppleAuth::StateAnswer> call,
                    std::function<void(online::AppleCredentialState)> onSuccess,
                    SignInWithApple::OnError onError) {
  const AppleAuth::StateAnswer answer = co_await call;
  if (!answer.state) co_return onError(answer.error);
  onSuccess(*answer.state);
}

}  // namespace

// A credential without a full name gets an empty one, so the name fields can be written without a
// check.
SignInWithAppleData::SignInWithAppleData(const online::AppleIdCredential& credential)
    : user(credential.user),
      identityToken(BytesOf(credential.identityToken)),
      authorizationCode(BytesOf(credential.authorizationCode)),
      state(credential.state),
      authorizedScopes(credential.authorizedScopes),
      email(credential.email),
      name(credential.fullName.value_or(online::ApplePersonName())) {}

// The same list serves reading and writing, so a renamed key would no longer be found in files
// already on devices. The parts of the name lie flat beside the other fields.
void SignInWithAppleData::Fields(engine::Fields& f) {
  f("user", user);
  f("identityToken", identityToken);
  f("authorizationCode", authorizationCode);
  f("state", state);
  f("authorizedScopes", authorizedScopes);
  f("email", email);
  f("namePrefix", name.namePrefix);
  f("givenName", name.givenName);
  f("middleName", name.middleName);
  f("familyName", name.familyName);
  f("nameSuffix", name.nameSuffix);
  f("nickname", name.nickname);
}

// --- the file ---

std::string SignInWithApple::PersistedSignWithAppleDataFolder() {
  return Files::PathOf(Files::Folder::Persistent, PERSISTENT_FOLDER);
}

std::string SignInWithApple::PersistedSignWithAppleDataPath() {
  return PersistedSignWithAppleDataFolder() + "/" + PERSISTENT_LOCALDATA_JSON_FILENAME;
}

bool SignInWithApple::HasPersistedSignWithAppleData() {
  return Files::Exists(PersistedSignWithAppleDataPath());
}

// A missing file is normal and passes silently; a damaged one is logged. Callers get nullopt for
// both.
std::optional<SignInWithAppleData> SignInWithApple::SignInData() {
  const std::optional<std::string> text = Files::ReadText(PersistedSignWithAppleDataPath());
  if (!text) return std::nullopt;
  std::optional<SignInWithAppleData> data = Parse(*text);
  if (!data) Log::Error("Can't load parse json from persistent json.");
  return data;
}

bool SignInWithApple::WriteJson(const SignInWithAppleData& data) {
  return Files::WritePrivate(PersistedSignWithAppleDataPath(), engine::WriteFields(data).Write(2));
}

void SignInWithApple::DeletePersistedAppleData() {
  Files::Delete(PersistedSignWithAppleDataPath());
}

// --- the platform ---

bool SignInWithApple::IsPlatformSupported() {
  return AppleAuth::Instance() && AppleAuth::Instance()->IsSupported();
}

void SignInWithApple::Init(const std::function<void()>& onInitComplete) {
  // The exchange returns the old flag: false the first time, which adds the handler, and true from
  // then on, which skips it. onInitComplete is still called every time.
  if (!std::exchange(*Initilized, true) && AppleAuth::Instance())
    AppleAuth::Instance()->CredentialsRevoked.Add(
        [](const std::string& message) { RevokeCredentials(message); });
  if (onInitComplete) onInitComplete();
}

void SignInWithApple::RevokeCredentials(const std::string& message) {
  // The file goes before the event, so a listener that asks for SignInData finds nothing. The
  // event is raised even if there was no file.
  if (HasPersistedSignWithAppleData()) {
    Log::Info("Deleting PersistentSignWithAppleData file: " + PersistedSignWithAppleDataPath());
    DeletePersistedAppleData();
  }
  OnCredentialsRevoked(message);
}

void SignInWithApple::RevokeKeptCredentials() {
  // The message refers to the copy in data, which stays valid while the file is deleted.
  if (const auto data = SignInData()) RevokeCredentials(data->user);
}

void SignInWithApple::GetCredentialState(std::function<void(online::AppleCredentialState)> onSuccess,
                                         OnError onError, const std::function<void()>& onNeverLoggedIn) {
  AppleAuth* platform = PlatformOrFail(onError);
  if (!platform) return;
  // A damaged file is treated like none, so onNeverLoggedIn is called for it too. Without a
  // platform only onError is called, whatever the file holds.
  if (const auto data = SignInData())
    Tell(platform->GetCredentialState(data->user), std::move(onSuccess), std::move(onError));
  else if (onNeverLoggedIn)
    onNeverLoggedIn();
}

void SignInWithApple::LoginWithAppleID(online::AppleLoginArgs loginArgs, OnLogin onSuccess, OnError onError) {
  if (AppleAuth* platform = PlatformOrFail(onError))
    Keep(platform->LoginWithAppleId(std::move(loginArgs)), std::move(onSuccess), std::move(onError));
}

void SignInWithApple::QuickLoginWithAppleID(std::string nonce, OnLogin onSuccess, OnError onError) {
  Log::Info("Quick login with apple id");
  if (AppleAuth* platform = PlatformOrFail(onError))
    Keep(platform->QuickLogin(std::move(nonce)), std::move(onSuccess), std::move(onError));
}

}  // namespace game
