/*
 * Drives the profile editor through the running game and checks where a chosen name and picture
 * turn up: after a restart, in the rankings, in a team's requests and on another server. The two
 * tests at the top run no game and pin down the formats, which are the metadata keys of a logo and
 * the number that joins an item to its tint. The others share a fixture in which a pick counts
 * only once the editor is saved. Avatar 4, frame 2 and background 7 are three different numbers,
 * so that parts in the wrong place would show.
 */
#include "account/backend/PfProfile.h"
#include "account/friends/IFriendService.h"
#include "account/login/FirebaseManager.h"
#include "account/players/OwnProfile.h"
#include "engine/canvas/ImageView.h"
#include "engine/device/Device.h"
#include "engine/objects/World.h"
#include "foundation/services/ServiceLocator.h"
#include "foundation/texts/Localization.h"
#include "online/GameServices.h"
#include "online/server/Server.h"
#include "online/server/boards/PlayerBoards.h"
#include "online/server/boards/Statistics.h"
#include "online/server/teams/Teams.h"
#include "playerdata/lives/HeartService.h"
#include "social/profile/LogoValues.h"
#include "social/profile/PictureLists.h"
#include "support/CutOffTexts.h"
#include "support/SocialScreensTest.h"
#include "support/TestFolder.h"
#include "ui/popups/PopupWaits.h"
#include "ui/screens/UIView.h"
#include "village/hud/parts/CollectionHudFriends.h"

namespace game {
namespace {

// Key "1" holds the background, "2" the frame and "3" the profile picture, so 2, 5, 7 in the text
// become background 2, frame 5 and profile 7. Text that lacks a key or has a word for a number
// gives no logo at all, rather than one that is half filled.
TEST(LogoTest, MetadataIsReadWholeOrNotAtAll) {
  const LogoValues logo{.ProfileIndex = 7, .BackgroundIndex = 2, .FrameIndex = 5};
  EXPECT_EQ(LogoValues::FromMetadata(R"({"1": 2, "2": 5, "3": 7})"), logo);
  EXPECT_EQ(LogoValues::FromMetadata(logo.ToMetadata()), logo);
  for (const char* broken : {"", "{", "[1,2,3]", R"({"1": 2, "2": 5})", R"({"1": 2, "2": 5, "3": "x"})"})
    EXPECT_FALSE(LogoValues::FromMetadata(broken)) << broken;
}

TEST(LogoTest, ACodeIsTenTimesTheItemPlusItsTint) {
  const engine::Color red{1, 0, 0, 1}, blue{0, 0, 1, 1}, white{1, 1, 1, 1};
  ProfileList icons;
  icons.colorsToSet.resize(7);
  for (const char* name : {"a", "b", "c"}) {
    ProfileAvatarData& item = icons.Items.emplace_back();
    item.dataName = name;
    item.sprite = std::make_shared<engine::Sprite>();
    item.availableColors = {red, blue};
  }
  // With three items of two tints, 21 is item 2 with tint 1, which is blue. 17 is item 1 with tint
  // 7, which that item lacks, so the color falls back to white.
  EXPECT_EQ(icons.LoadSpriteData(21)->sprite, icons.Items[2].sprite);
  EXPECT_EQ(icons.LoadSpriteData(21)->color, blue);
  EXPECT_EQ(icons.LoadSpriteData(17)->color, white);
  // 30 would be item 3 of a list that ends at 2, and -3 lies before its start. Loading gives
  // nothing for either, while PictureOf still has something to draw, namely the first item.
  for (const int none : {30, -3}) {
    EXPECT_FALSE(icons.LoadSpriteData(none));
    EXPECT_EQ(icons.PictureOf(none).sprite, icons.Items[0].sprite);
  }
  std::vector<int> codes;
  for (const PictureChoice& choice : icons.Choices()) codes.push_back(choice.index);
  EXPECT_THAT(codes, testing::ElementsAre(0, 1, 10, 11, 20, 21));
  // The highest code drawn is 20 although 21 exists, so the second tint of the last item is never
  // handed out by chance. A thousand draws among so few codes make it practically certain that
  // both ends come up.
  std::set<int> drawn;
  for (int draw = 0; draw < 1000; ++draw) drawn.insert(icons.GetRandomProfile());
  EXPECT_EQ(*drawn.begin(), 0);
  EXPECT_EQ(*drawn.rbegin(), 20);
}

class ProfileTest : public SocialScreensTest {
 protected:
  // Leaves the settings open beneath the editor, so a test that closes the editor can tap
  // "Ways/Profile" again directly.
  void OpenEditor() {
    Tap("SettingsButton");
    Tap("Ways/Profile");
  }
  // A button's name is its list followed by the picture's code, as in "Avatars4". "Done" closes
  // the picker alone; the choice stays in the open editor until "Answers/Save".
  void Pick(std::initializer_list<const char*> buttons) {
    Tap("ChangePicture");
    for (const char* button : buttons) Play().Tap(button);
    Picture("profile-picker");
    Tap("Done");
  }
  // Writes 28 wide letters straight into the label and returns the texts that no longer fit. The
  // true id is gone from the screen afterwards, so anything that needs it has to come first.
  std::set<std::string> CutOffWithTheWidestId() {
    constexpr int kLetters = 28;
    std::set<std::string> found;
    engine::GameObject& id = Play().Find("Identity/Id");
    id.Get<engine::Text>()->SetText(std::string(kLetters, 'd'));
    FindCutOffTexts(id, "profile", found);
    return found;
  }
  // Avatar 4, frame 2 and background 7.
  void ExpectPicture(const std::string& place) {
    // Gathers the sprites of all images below the place and asks that the three be among them, in
    // whatever order. Other images may be there too, and tints aren't compared.
    std::vector<std::shared_ptr<engine::Sprite>> shown;
    for (auto* image : Play().Find(place).GetAllInChildren<engine::ImageView>())
      shown.push_back(image->GetSprite());
    using Lists = QzScriptableObject;
    EXPECT_THAT(shown,
                testing::IsSupersetOf({Lists::Get<PlayerProfileAvatarList>()->PictureOf(4).sprite,
                                       Lists::Get<PlayerProfileFrameList>()->PictureOf(2).sprite,
                                       Lists::Get<PlayerProfileBackgroundList>()->PictureOf(7).sprite}))
        << place;
  }
  // The settings don't count as such a window: the first test finds this false and then taps a
  // button in them.
  bool IsEditorOpen() { return UIView::IsAnyWindowInSight(); }
  // The order is avatar, frame, background, so the usual picks read 4, 2, 7.
  static std::vector<int> Picks() {
    const AvatarIndexes picks = PfUserDataClass::GetPlayerAvatarIndexes();
    return {picks.profile, picks.frame, picks.background};
  }
};

TEST_F(ProfileTest, NameAndPictureAreChosenInTheSettingsAndKeptByTheServer) {
  std::string copied;
  StartInVillage();
  engine::Device::Instance().copy = [&](const std::string& text) { copied = text; };
  OpenEditor();
  EXPECT_FALSE(Play().IsShown("Answers/Cancel"));
  // Picked but not saved. Going back must drop it, which is why the picker shows code 0 checked
  // when it is opened again.
  Pick({"Avatars9"});
  // The back key is the editor's, not that of the settings below it.
  Play().Back();
  Settle();
  EXPECT_FALSE(IsEditorOpen());
  Tap("Ways/Profile");
  Tap("ChangePicture");
  EXPECT_TRUE(Play().IsShown("Avatars0/Checker") && !Play().IsShown("Avatars9/Checker"));
  Tap("Done");

  Tap("CopyId");
  EXPECT_FALSE(copied.empty());
  EXPECT_THAT(CutOffWithTheWidestId(), testing::IsEmpty());
  // The fox is left out of the name that is kept, so after the restart it reads "Marigold".
  Type("NameField", "Mari🦊gold");
  Pick({"Avatars4", "Frames2", "Backgrounds7"});
  Picture("profile");
  Tap("Answers/Save");
  EXPECT_FALSE(IsEditorOpen());
  Play().Wait(1);

  Restart();
  ReachPlay();
  EXPECT_EQ(*PfUserDataClass::PlayerName, "Marigold");
  EXPECT_THAT(Picks(), testing::ElementsAre(4, 2, 7));
}

TEST_F(ProfileTest, AnotherPlayerSeesNameAndPictureInTheRankingsAndAsksToBeFriends) {
  // Saving the statistics brings the level to the server, by which the rankings are ordered. The
  // frames leave time for the call to go out.
  const auto enter = [&](int level) {
    StartInVillage(level);
    PfUserDataClass::SaveUserStatistics();
    Play().Frames(3);
  };
  enter(kLevel + 1);
  const std::string marigold = PfUserDataClass::PlayerId();
  OpenEditor();
  Type("NameField", "Marigold");
  Pick({"Avatars4", "Frames2", "Backgrounds7"});
  Tap("Answers/Save");

  // Another device is another player here, as the assertion on the two ids below makes sure. This
  // one is a level lower, so Marigold stands in row 0 and the asker in row 1.
  UseDevice("tablet");
  enter(kLevel);
  Tap("RankingTab");
  Settle();
  EXPECT_EQ(Play().TextOf(Row(0, "Name")), "Marigold");
  ExpectPicture(Row(0));
  Picture("profile-ranked");
  Tap(Row(0));
  ExpectPicture("SelectedPlayerPopup(Clone)");
  Picture("profile-card");
  Tap("AddFriend");
  EXPECT_FALSE(CanTap("AddFriend"));
  const std::string asker = PfUserDataClass::PlayerId();
  ASSERT_NE(asker, marigold);

  UseDevice("phone");
  enter(kLevel + 1);
  // The answer arrives through a callback some frames later, so the test waits until it is set
  // before reading from it.
  std::optional<GetFriendsResult> friends;
  ServiceLocator::Instance().GetService<IFriendService>().GetFriends([&](const auto& it) { friends = it; });
  Play().WaitUntil("the friends are read", [&] { return friends.has_value(); });
  EXPECT_THAT(friends->RequestedFriends, testing::SizeIs(1));
  Tap("RankingTab");
  Settle();
  Tap(Row(1));
  Tap("AddFriend");
  EXPECT_EQ(Play().TextOf("AddFriend/Label"), "Request sent") << "it waits for its answer, like the other";
}

TEST_F(ProfileTest, TeamMatesSeeThemAtOnceAlsoOnARequestForLivesFromBefore) {
  const Crowd::Team team = AddTeam({.name = "Foxes"});
  const auto openRequests = [&] {
    Tap("TeamTab");
    Tap("TeamRequestsTab");
  };
  StartIn(team);
  HeartService::Any().RemoveHeart();
  // The request is sent under the old name and picture. The mate must nevertheless see the new
  // ones on it, so they can't be a copy from the time of asking.
  openRequests();
  Tap("AskForLives");
  Tap("ClosePane");
  OpenEditor();
  Type("NameField", "Marigold");
  Pick({"Avatars4", "Frames2", "Backgrounds7"});
  Tap("Answers/Save");

  UseDevice("a mate's");
  StartIn(team);
  Tap("TeamTab");
  const auto& members = PfUserDataClass::ClanMembers->value();
  const auto renamed = std::ranges::find(members, "Marigold", &ClanMember::displayName);
  // Stops the test here if the name isn't found, as the next line reads through the iterator.
  ASSERT_NE(renamed, members.end());
  EXPECT_EQ(renamed->profileIndex, 4);
  Tap("TeamRequestsTab");
  Picture("profile-asks-for-lives");
  EXPECT_EQ(Play().TextOf(Row(0, "Name")), "Marigold");
  ExpectPicture(Row(0));
}

TEST_F(ProfileTest, NameAndPictureComeAlongToAServerThatHasNoneYet) {
  engine::TestFolder folder;
  // A second server with a folder of its own, so it starts without players. It follows the test's
  // clock, to agree with the first on the time.
  online::Server friends{{.folder = folder.Path(""), .services = online::AllServicesWithTestAccounts()}};
  friends.SetClock([this] { return Now(); });
  const auto change = [&](const char* name, std::initializer_list<const char*> picture) {
    StartInVillage();
    OpenEditor();
    Type("NameField", name);
    Pick(picture);
    Tap("Answers/Save");
    Kill();
  };
  // As a player who is known by an account for games from then on.
  const auto expectAt = [&](const online::Server& server, const char* device, const char* name,
                            int portrait) {
    SCOPED_TRACE(std::string(name) + " on the " + device);
    UseDevice(device).settings["GAMES_PLATFORM_PLAYER"] = "pia";
    Device().settings["SERVER_HOST"] = server.Address();
    StartToPlay();
    Play().Wait(2);
    EXPECT_EQ(*PfUserDataClass::PlayerName, name);
    EXPECT_THAT(Picks(), testing::ElementsAre(portrait, 2, 7));
    Quit();
  };
  change("Marigold", {"Avatars4", "Frames2", "Backgrounds7"});
  // The order matters. The phone brings the name and picture it has kept to the new server; the
  // tablet has kept none, so it can only get them from there through the shared account.
  for (const char* device : {"phone", "tablet"}) expectAt(friends, device, "Marigold", 4);
}

TEST_F(ProfileTest, WhoOpensItBeforeTheServerAnswersSeesAndKeepsTheirNameAndPicture) {
  StartInVillage();
  OpenEditor();
  Type("NameField", "Marigold");
  Pick({"Avatars4", "Frames2", "Backgrounds7"});
  Tap("Answers/Save");
  Quit();
  Device().isOnline = false;
  AllowErrors("");
  StartInVillage();
  OpenEditor();
  // PlayerName is still empty at this point, as the wait below shows, so the field must be filled
  // from what the device has kept.
  EXPECT_EQ(Play().Find("NameField").Get<engine::InputField>()->GetText(), "Marigold");
  Device().isOnline = true;
  Play().WaitUntil("the sign-in", [] { return !PfUserDataClass::PlayerName->empty(); }, 90);
  // The editor was opened before the sign-in. Saving it now must not overwrite the picture with
  // the default 0, 0, 0.
  Tap("Answers/Save");
  EXPECT_THAT(Picks(), testing::ElementsAre(4, 2, 7));
}

TEST_F(ProfileTest, AServerThatRefusesTheNameOfAnotherGivesOneOfItsOwn) {
  StartToPlay();
  OwnProfile::KeepName("Mo");
  Quit();
  engine::TestFolder folder;
  online::Server friends{{.folder = folder.Path("")}};
  friends.SetClock([this] { return Now(); });
  Device().settings["SERVER_HOST"] = friends.Address();
  // The second start checks that the name given at the first one lasts.
  for (int i = 0; i < 2; ++i) {
    StartToPlay();
    Play().Wait(1);
    EXPECT_EQ(*PfUserDataClass::PlayerName, online::GameServices::Instance().PlayerName());
    Quit();
  }
}

TEST_F(ProfileTest, WhoCouldNotBeNamedAtTheSignInIsNamedSoonAfter) {
  Spoil(Fault::Refuse, {.call = "UpdateDisplayName"});
  StartToPlay();
  Play().Wait(1);
  EXPECT_EQ(*PfUserDataClass::PlayerName, "");
  Mend();
  // Nothing is tapped in between: the game itself asks again within these 31 seconds.
  Play().Wait(31);
  EXPECT_EQ(*PfUserDataClass::PlayerName, online::GameServices::Instance().PlayerName());
}

TEST_F(ProfileTest, WhatIsNotSavedIsSaidAndChangesNothing) {
  StartInVillage();
  const std::string name = *PfUserDataClass::PlayerName;
  OpenEditor();
  Pick({"Avatars4"});
  // Expects the picture to be unchanged after the failure and then mends the server, so a fault
  // has to be set anew before each call that needs one.
  const auto saveFails = [&](const std::string& typed, const std::string& textId) {
    Type("NameField", typed);
    Tap("Answers/Save");
    Play().WaitUntil("word of it", [&] { return Play().IsShown("Body/Message"); }, 10);
    EXPECT_EQ(Play().TextOf("Body/Message"), Localization::GetText(textId));
    EXPECT_THAT(Picks(), testing::ElementsAre(0, 0, 0));
    Mend();
  };
  saveFails("Al", "Profile_NameRefused");
  saveFails("", "Profile_NameRefused");
  Picture("profile-refused");
  Spoil(Fault::Refuse);
  saveFails("Marigold", "Profile_NotSaved");
  EXPECT_EQ(*PfUserDataClass::PlayerName, name);
  // Lets one call through before refusing. The name is thus saved and the picture is not, which
  // has a message of its own; the check that the name is unchanged must therefore come before
  // this.
  Spoil(Fault::Refuse, {.after = 1});
  saveFails("Marigold", "Profile_PictureNotSaved");
  // Avatar 4 was picked once at the start and has stayed in the editor through the four failures,
  // so saving again is enough.
  Tap("Answers/Save");
  EXPECT_THAT(Picks(), testing::ElementsAre(4, 0, 0));
}

TEST_F(ProfileTest, ThePopupServiceLearnsThatTheTutorialsEditorHasClosed) {
  StartInVillage();
  for (const char* way : {"Answers/Cancel", "Answers/Save"}) {
    engine::FindFirst<CollectionHudFriends>()->OpenSocialPopup();
    Settle();
    // Without a close button the editor can be left by its two answers, and the loop takes both.
    // After either one the popups must be at rest, or later ones would be held up.
    EXPECT_FALSE(Play().IsShown("EditProfilePopup(Clone)/Frame/CloseButton"));
    Picture("profile-tutorial");
    Tap(way);
    EXPECT_TRUE(ArePopupsAtRest()) << way;
  }
  Tap("SettingsButton");
  EXPECT_TRUE(Play().IsShown("Ways/Profile"));
}

}  // namespace
}  // namespace game
