#pragma once

#include "online/backend/BackendRecords.h"

namespace online {

// A call of the back-end, with what it is asked and what it answers. The client makes it by this and the
// service answers it by this, so the compiler holds both to the same records.
template <class RequestType, class AnswerType>
struct BackendCall {
  using Request = RequestType;
  using Answer = AnswerType;

  const char* name;
};

// Over HTTP a call is "POST /backend/<name>" with its request as JSON, and the session's ticket as bearer
// token.
inline constexpr char kBackendService[] = "backend";

namespace calls {

// These need no session, and begin one.
inline constexpr BackendCall<SignInRequest, SignInAnswer> kSignIn{"SignIn"};
inline constexpr BackendCall<PasswordRequest, SignInAnswer> kSignInWithPassword{"SignInWithPassword"};
inline constexpr BackendCall<PasswordRequest, SignInAnswer> kRegister{"Register"};

// A credential that leads to another account is refused. An account has one of each provider's at most.
inline constexpr BackendCall<Credential, Nothing> kLink{"Link"};
// Only for a provider's credential, and not for the last way into the account.
inline constexpr BackendCall<UnlinkRequest, Nothing> kUnlink{"Unlink"};

inline constexpr BackendCall<AccountInfoRequest, AccountInfo> kGetAccountInfo{"GetAccountInfo"};
inline constexpr BackendCall<ProfileRequest, PlayerProfile> kGetProfile{"GetProfile"};
// Of 3 to 25 characters.
inline constexpr BackendCall<DisplayName, DisplayName> kUpdateDisplayName{"UpdateDisplayName"};
// The avatar URL and the statistics "IsOnGroup" and "ClanRole" follow the player's team, and the server alone
// writes them. The game repeats what the server did, so its writes succeed, and change nothing.
inline constexpr BackendCall<AvatarUrl, Nothing> kUpdateAvatarUrl{"UpdateAvatarUrl"};
inline constexpr BackendCall<StatisticList, Nothing> kUpdateStatistics{"UpdateStatistics"};
inline constexpr BackendCall<KeyList, StatisticList> kGetStatistics{"GetStatistics"};

inline constexpr BackendCall<UserDataUpdate, Nothing> kUpdateUserData{"UpdateUserData"};
inline constexpr BackendCall<UserDataRequest, DataAnswer> kGetUserData{"GetUserData"};
inline constexpr BackendCall<CurrencyAmount, CurrencyAmount> kAddCurrency{"AddCurrency"};
inline constexpr BackendCall<Nothing, Inventory> kGetInventory{"GetInventory"};

inline constexpr BackendCall<KeyList, DataAnswer> kGetTitleData{"GetTitleData"};
inline constexpr BackendCall<Nothing, ServerTime> kGetTime{"GetTime"};
inline constexpr BackendCall<PlayerEvent, Nothing> kWriteEvent{"WriteEvent"};
inline constexpr BackendCall<FunctionRequest, FunctionAnswer> kRunFunction{"RunFunction"};

}  // namespace calls
}  // namespace online
