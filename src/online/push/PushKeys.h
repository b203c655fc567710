/*
 * Names the settings in which push keys are kept, some of them apart for Android and iOS, and
 * gathers the names in one array. The strings are names of settings, not the keys themselves.
 */
#pragma once

// The settings that hold the key of each kind of message that the push service knows.
namespace online::push_keys {

inline constexpr const char* key_sentHeart_Android = "PUSH_KEY_SENT_HEART_ANDROID";
inline constexpr const char* key_sentHeart_iOS = "PUSH_KEY_SENT_HEART_IOS";
inline constexpr const char* key_passedFriend_Android = "PUSH_KEY_PASSED_FRIEND_ANDROID";
inline constexpr const char* key_passedFriend_iOS = "PUSH_KEY_PASSED_FRIEND_IOS";
inline constexpr const char* key_newWumple_Android = "PUSH_KEY_NEW_WUMPLE_ANDROID";
inline constexpr const char* key_newWumple_iOS = "PUSH_KEY_NEW_WUMPLE_IOS";
inline constexpr const char* key_requestHeart = "PUSH_KEY_REQUEST_HEART";
inline constexpr const char* key_newFriendPlaying = "PUSH_KEY_NEW_FRIEND_PLAYING";
inline constexpr const char* key_LTEstarted = "PUSH_KEY_EVENT_STARTED";

// PushService accepts a key only if it equals the value of a setting in this list, so a new
// setting has to be added here too.
inline constexpr const char* kAll[] = {
    key_sentHeart_Android, key_sentHeart_iOS,     key_passedFriend_Android,
    key_passedFriend_iOS,  key_newWumple_Android, key_newWumple_iOS,
    key_requestHeart,      key_newFriendPlaying,  key_LTEstarted,
};

}  // namespace online::push_keys
