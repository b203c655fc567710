/*
 * Holds the names by which the game calls the back-end's functions, as single constants and once
 * more together in AllMethods. With a constant in place of typed text, a misspelt name stops the
 * build instead of failing a request at run time. For calls that go round the back-end's client,
 * GetFunctionFullURL turns such a name into an address. Nothing here keeps state or sends
 * anything.
 */
#pragma once

#include <array>
#include <string>

// The functions that the back-end runs for the game.
namespace game::AzureFunctions {

// The text is what a function is called by, so it may change only together with the function on
// the back-end, while the constant can be renamed freely. The two can differ:
// AzureInsertDataMethod stands for InsertDataToTable, and AzureUpdateDataMethod for
// UpdateTableData.
inline constexpr char AzureGetTableMethod[] = "GetDataFromTable";
inline constexpr char AzureInsertDataMethod[] = "InsertDataToTable";
inline constexpr char AzureUpdateDataMethod[] = "UpdateTableData";
inline constexpr char AzureDeleteDataMethod[] = "DeleteTableData";
// This text begins with the whole of AzureGetTableMethod's, so names have to be compared in full
// and not by their beginning.
inline constexpr char AzureGetTableExactMethod[] = "GetDataFromTableExact";
inline constexpr char SendFriendRequestMethod[] = "SendFriendRequest";
inline constexpr char GetFriendsListMethod[] = "GetFriendsList";
inline constexpr char AcceptFriendMethod[] = "AcceptFriend";
inline constexpr char BlockUserMethod[] = "BlockUser";
inline constexpr char UnblockUserMethod[] = "UnblockUser";
inline constexpr char ForceAddFriendMethod[] = "ForceAddFriend";
inline constexpr char CheckFriendStatusMethod[] = "CheckFriendStatus";
inline constexpr char RemoveFriendMethod[] = "RemoveFriend";
// Here the word Function belongs to the text itself; cutting it off to match the other names would
// ask for a different function.
inline constexpr char CreateClanFunction[] = "CreateClanFunction";
inline constexpr char RemoveClanMethod[] = "RemoveClan";
inline constexpr char AddUserToClanMethod[] = "AddUserToClan";
inline constexpr char UpdateClanMemberDataMethod[] = "UpdateClanMemberData";
inline constexpr char UpdateClanData[] = "UpdateClanData";
inline constexpr char RemoveClanMember[] = "RemoveClanMember";
inline constexpr char UpdatePlayerStatistic[] = "UpdatePlayerStatistic";
inline constexpr char GetClanMembersMethod[] = "GetClanMembers";
inline constexpr char GetRequestLivesMethod[] = "GetRequestLives";
inline constexpr char AcceptClanInviteMethod[] = "AcceptClanInvite";
inline constexpr char GetClanJoinRequestsMethod[] = "GetClanJoinRequests";
inline constexpr char AcceptGroupJoinRequestMethod[] = "AcceptGroupJoinRequest";
inline constexpr char UpdateAvatarUrlMethod[] = "UpdateAvatarUrl";
inline constexpr char UpdateStatisticListByPlayerID[] = "UpdateStatisticListByPlayerID";
inline constexpr char UpdateEntityStatistic[] = "UpdateEntityStatistic";
inline constexpr char UpdateLeaderboardEntries[] = "UpdateLeaderboardEntries";

// Repeats the 29 names above, so a new one has to be added here by hand and the size raised by
// one. Too small a size doesn't compile, but too large a one does and leaves null pointers at the
// end, which break code that reads each entry as text. The entries are pointers, and == between
// two of them compares addresses; compare them as strings.
inline constexpr std::array<const char*, 29> AllMethods = {AzureGetTableMethod,
                                                           AzureInsertDataMethod,
                                                           AzureUpdateDataMethod,
                                                           AzureDeleteDataMethod,
                                                           AzureGetTableExactMethod,
                                                           SendFriendRequestMethod,
                                                           GetFriendsListMethod,
                                                           AcceptFriendMethod,
                                                           BlockUserMethod,
                                                           UnblockUserMethod,
                                                           ForceAddFriendMethod,
                                                           CheckFriendStatusMethod,
                                                           RemoveFriendMethod,
                                                           CreateClanFunction,
                                                           RemoveClanMethod,
                                                           AddUserToClanMethod,
                                                           UpdateClanMemberDataMethod,
                                                           UpdateClanData,
                                                           RemoveClanMember,
                                                           UpdatePlayerStatistic,
                                                           GetClanMembersMethod,
                                                           GetRequestLivesMethod,
                                                           AcceptClanInviteMethod,
                                                           GetClanJoinRequestsMethod,
                                                           AcceptGroupJoinRequestMethod,
                                                           UpdateAvatarUrlMethod,
                                                           UpdateStatisticListByPlayerID,
                                                           UpdateEntityStatistic,
                                                           UpdateLeaderboardEntries};

// Where a function is reached without the back-end's client. The key is a secret, and so is the address.
inline std::string GetFunctionFullURL(const std::string& functionUrl, const std::string& functionName,
                                      const std::string& functionMasterKey) {
  // The parts are joined as they are: U, BlockUser and K give U/api/BlockUser?code=K. So
  // functionUrl has to come without a slash at its end, and the key in a form that can stand in a
  // query.
  return functionUrl + "/api/" + functionName + "?code=" + functionMasterKey;
}

}  // namespace game::AzureFunctions
