#include "engine/canvas/ImageView.h"
#include "engine/machine/Device.h"
#include "engine/objects/World.h"
#include "foundation/services/ServiceLocator.h"
#include "foundation/texts/Localization.h"
#include "online/GameServices.h"
#include "online/backend/service/Profiles.h"
#include "online/server/Server.h"
#include "online/server/boards/PlayerBoards.h"
#include "online/server/boards/Statistics.h"
#include "online/server/teams/Teams.h"
#include "playerdata/backend/PfProfile.h"
#include "playerdata/lives/HeartService.h"
#include "services/identity/FirebaseManager.h"
#include "social/friends/IFriendService.h"
#include "social/players/OwnProfile.h"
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
  EXPECT_EQ(icons.LoadSpriteData(21)->sprite, icons.Items[2].sprite);
  EXPECT_EQ(icons.LoadSpriteData(21)->color, blue);
  EXPECT_EQ(icons.LoadSpriteData(17)->color, white);
  for (const int none : {30, -3}) {
    EXPECT_FALSE(icons.LoadSpriteData(none));
    EXPECT_EQ(icons.PictureOf(none).sprite, icons.Items[0].sprite);
  }
  std::vector<int> codes;
  for (const PictureChoice& choice : icons.Choices()) codes.push_back(choice.index);
  EXPECT_THAT(codes, testing::ElementsAre(0, 1, 10, 11, 20, 21));
  std::set<int> drawn;
  for (int draw = 0; draw < 1000; ++draw) drawn.insert(icons.GetRandomProfile());
  EXPECT_EQ(*drawn.begin(), 0);
  EXPECT_EQ(*drawn.rbegin(), 20);
}

class ProfileTest : public SocialScreensTest {
 protected:
  void OpenEditor() {
    Tap("SettingsButton");
    Tap("Ways/Profile");
  }
  void Pick(std::initializer_list<const char*> buttons) {
    Tap("ChangePicture");
    for (const char* button : buttons) Play().Tap(button);
    Picture("profile-picker");
    Tap("Done");
  }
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
  bool IsEditorOpen() { return UIView::IsAnyWindowInSight(); }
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
  EXPECT_EQ(copied, "");
  EXPECT_THAT(CutOffWithTheWidestId(), testing::IsEmpty());
  Type("NameField", "Mari🦊gold");
  Pick({"Avatars4", "Frames2", "Backgrounds7"});
  Picture("profile");
  Tap("Answers/Save");
  EXPECT_FALSE(IsEditorOpen());
  Play().Wait(1);
  EXPECT_FALSE(copied.empty());

  Restart();
  ReachPlay();
  EXPECT_EQ(*PfUserDataClass::PlayerName, "Marigold");
  EXPECT_THAT(Picks(), testing::ElementsAre(4, 2, 7));
}

TEST_F(ProfileTest, AnotherPlayerSeesNameAndPictureInTheRankingsAndAsksToBeFriends) {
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
  StartToPlay();
  std::optional<GetFriendsResult> friends;
  ServiceLocator::Instance().GetService<IFriendService>().GetFriends([&](const auto& it) { friends = it; });
  Play().WaitUntil("the friends are read", [&] { return friends.has_value(); });
  EXPECT_THAT(friends->RequestedFriends, testing::SizeIs(1));
}

TEST_F(ProfileTest, TeamMatesSeeThemOnARequestForLivesFromBefore) {
  const Crowd::Team team = AddTeam({.name = "Foxes"});
  const auto openRequests = [&] {
    Tap("TeamTab");
    Tap("TeamRequestsTab");
  };
  StartIn(team);
  HeartService::Any().RemoveHeart();
  openRequests();
  Tap("AskForLives");
  Tap("ClosePane");
  OpenEditor();
  Type("NameField", "Marigold");
  Pick({"Avatars4", "Frames2", "Backgrounds7"});
  Tap("Answers/Save");

  UseDevice("a mate's");
  StartIn(team);
  openRequests();
  Picture("profile-asks-for-lives");
  EXPECT_EQ(Play().TextOf(Row(0, "Name")), "Marigold");
  ExpectPicture(Row(0));
}

TEST_F(ProfileTest, NameAndPictureComeAlongToAServerThatHasNoneYet) {
  engine::TestFolder folder;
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
  for (const char* device : {"phone", "tablet"}) expectAt(friends, device, "Marigold", 4);
  change("Rosemary", {"Avatars5"});
  // At home the account for games is new.
  for (const online::Server* server : {&friends, &Servers()}) expectAt(*server, "phone", "Rosemary", 5);
  // Where both have a name, the later one.
  change("Tansy", {"Avatars6"});
  for (const online::Server* server : {&friends, &Servers()}) expectAt(*server, "phone", "Tansy", 6);
  expectAt(friends, "tablet", "Tansy", 6);
  change("Zinnia", {"Avatars8"});
  for (const online::Server* server : {&friends, &Servers()}) expectAt(*server, "phone", "Zinnia", 8);
  // Friends can't be told, and the player comes back to the game there.
  change("Aster", {"Avatars9"});
  AllowErrors("");
  friends.GetFaults().Add(Fault::Refuse, {.call = "UpdateDisplayName"});
  UseDevice("phone").settings["SERVER_HOST"] = friends.Address();
  StartToPlay();
  Leave();
  Return();
  Play().Wait(2);
  expectAt(Servers(), "phone", "Aster", 9);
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
  EXPECT_EQ(Play().Find("NameField").Get<engine::InputField>()->GetText(), "Marigold");
  Device().isOnline = true;
  Play().WaitUntil("the sign-in", [] { return !PfUserDataClass::PlayerName->empty(); }, 90);
  Tap("Answers/Save");
  EXPECT_THAT(Picks(), testing::ElementsAre(4, 2, 7));
}

TEST_F(ProfileTest, WhoOpensItOnANewDeviceBeforeTheirAccountIsFoundKeepsTheirNameAndPicture) {
  AllowErrors("");
  Device().settings["GAMES_PLATFORM_PLAYER"] = "marigold";
  StartInVillage();
  OpenEditor();
  Type("NameField", "Marigold");
  Pick({"Avatars4", "Frames2", "Backgrounds7"});
  Tap("Answers/Save");

  for (const bool isSavedAtOnce : {false, true}) {
    SCOPED_TRACE(isSavedAtOnce);
    UseDevice(isSavedAtOnce ? "tablet" : "new phone").settings["GAMES_PLATFORM_PLAYER"] = "marigold";
    Device().isOnline = false;
    StartInVillage();
    OpenEditor();
    Device().isOnline = true;
    Play().WaitUntil("the account is found", [] { return *PfUserDataClass::PlayerName == "Marigold"; }, 90);
    if (isSavedAtOnce) {
      Play().Find("Answers/Save").Get<engine::Button>()->Click();
      Play().Wait(1);
    } else {
      Play().Wait(1);
      Picture("profile-found");
      EXPECT_EQ(Play().TextOf("Identity/Id"), FirebaseManager::Instance()->UserId);
      Tap("Answers/Save");
    }
    EXPECT_EQ(*PfUserDataClass::PlayerName, "Marigold");
    EXPECT_THAT(Picks(), testing::ElementsAre(4, 2, 7));
  }
}

// On a new device somebody stands in for the player until their account is found.
TEST_F(ProfileTest, WhatIsChosenBeforeThePlayersAccountIsFoundIsTheirsFromThenOn) {
  AllowErrors("");
  const auto use = [this](const std::string& device) {
    UseDevice(device).settings["GAMES_PLATFORM_PLAYER"] = "marigold";
  };
  const auto expect = [](const char* name, std::vector<int> picture) {
    EXPECT_EQ(*PfUserDataClass::PlayerName, name);
    EXPECT_EQ(Picks(), picture);
  };
  use("phone");
  StartInVillage();
  OpenEditor();
  Type("NameField", "Marigold");
  Pick({"Avatars4", "Frames2", "Backgrounds7"});
  Tap("Answers/Save");
  const std::string marigold = FirebaseManager::Instance()->UserId;

  struct Choice {
    const char* typed;
    std::initializer_list<const char*> picked;
    bool isKilled;
    const char* name;
    std::vector<int> picture;
  };
  for (const Choice& choice : {Choice{"", {"Avatars9"}, false, "Marigold", {9, 0, 0}},
                               {"Rosemary", {}, false, "Rosemary", {9, 0, 0}},
                               {"Tansy", {"Avatars5", "Frames2"}, true, "Tansy", {5, 2, 0}}}) {
    SCOPED_TRACE(choice.name + std::string(choice.typed));
    use(std::string("new phone of ") + choice.name);
    Device().isOnline = false;
    StartInVillage();
    Device().isOnline = true;
    Play().WaitUntil("a player who stands in", [] { return !PfUserDataClass::PlayerName->empty(); }, 90);
    OpenEditor();
    if (*choice.typed) Type("NameField", choice.typed);
    if (choice.picked.size()) Pick(choice.picked);
    Tap("Answers/Save");
    ASSERT_FALSE(IsEditorOpen());
    ASSERT_NE(FirebaseManager::Instance()->UserId, marigold);
    if (choice.isKilled) {
      Kill();
      StartInVillage();
    }
    Play().WaitUntil("the account", [&] { return FirebaseManager::Instance()->UserId == marigold; }, 90);
    Play().Wait(2);
    expect(choice.name, choice.picture);
    if (choice.isKilled) Tap("SettingsButton");
    Tap("Ways/Profile");
    Picture(std::string("profile-theirs-") + choice.name);
    for (const char* device : {"tablet", "phone"}) {
      use(device);
      StartToPlay();
      Play().Wait(2);
      expect(choice.name, choice.picture);
    }
  }
}

TEST_F(ProfileTest, TheTeamSeesWhatItsMemberHasChosenAlsoOnANewDevice) {
  AllowErrors("");
  const Crowd::Team team = AddTeam({.name = "Foxes"});
  Device().settings["GAMES_PLATFORM_PLAYER"] = "marigold";
  StartIn(team);
  const std::string player = PfUserDataClass::PlayerId();
  const auto expectChosen = [&](const std::string& name, const char* portrait, int index) {
    OpenEditor();
    Type("NameField", name);
    Pick({portrait});
    Tap("Answers/Save");
    Play().WaitUntil("the account", [&] { return PfUserDataClass::PlayerId() == player; }, 90);
    Play().Wait(2);
    Crowd(Servers()).As(team.members[0].id, [&](online::PlayerCall& call) {
      const std::optional<online::teams::Member> member = online::teams::MemberOf(call, player);
      EXPECT_EQ(member->displayName, name);
      EXPECT_EQ(member->picture, index);
    });
  };
  Quit();
  StartInVillage(kLevel);
  expectChosen("Marigold", "Avatars4", 4);

  UseDevice("tablet").settings["GAMES_PLATFORM_PLAYER"] = "marigold";
  Device().isOnline = false;
  StartInVillage();
  Device().isOnline = true;
  Play().WaitUntil("a player who stands in", [] { return !PfUserDataClass::PlayerName->empty(); }, 90);
  expectChosen("Rosemary", "Avatars5", 5);
}

TEST_F(ProfileTest, WhatAnotherDeviceHasChosenMeanwhileStands) {
  const Crowd::Team team = AddTeam({.name = "Foxes"});
  StartIn(team);
  Quit();
  StartInVillage(kLevel);
  const std::string player = PfUserDataClass::PlayerId();
  const auto chooseElsewhere = [&](const char* name, int portrait) {
    Crowd(Servers()).As(player, [&](online::PlayerCall& call) {
      online::profiles::UpdateDisplayName(call, {name});
      online::statistics::Set(call, player, "PlayerBaseAvatar", portrait);
      online::teams::Member member = *online::teams::MemberOf(call, player);
      member.displayName = name;
      member.picture = portrait;
      online::teams::Update(call, member);
    });
  };
  const auto expect = [&](const std::string& name, int portrait) {
    SCOPED_TRACE(name);
    Play().Wait(1);
    EXPECT_EQ(*PfUserDataClass::PlayerName, name);
    EXPECT_EQ(Picks()[0], portrait);
    Crowd(Servers()).As(player, [&](online::PlayerCall& call) {
      const online::teams::Member member = *online::teams::MemberOf(call, player);
      EXPECT_EQ(member.displayName, name);
      EXPECT_EQ(member.picture, portrait);
      EXPECT_EQ(online::profiles::GetProfile(call, {player, {.displayName = true}}).displayName, name);
      EXPECT_EQ(online::statistics::Get(call, player, "PlayerBaseAvatar"), portrait);
    });
  };
  OpenEditor();
  Type("NameField", "Marigold");
  Pick({"Avatars4"});
  Tap("Answers/Save");
  expect("Marigold", 4);

  Tap("Ways/Profile");
  Leave();
  chooseElsewhere("Rosemary", 5);
  Return();
  PfUserDataClass::SaveUserStatistics();
  expect("Rosemary", 5);
  Picture("profile-changed-elsewhere");
  Pick({"Avatars6"});
  Tap("Answers/Save");
  expect("Rosemary", 6);

  // With both devices in play.
  chooseElsewhere("Tansy", 7);
  Tap("Ways/Profile");
  Pick({"Avatars8"});
  Tap("Answers/Save");
  expect("Tansy", 8);
  Play().Back();
  Settle();
  chooseElsewhere("Zinnia", 9);
  Tap("TeamTab");
  expect("Zinnia", 9);

  AllowErrors("");
  Tap("RankingTab");
  chooseElsewhere("Aster", 3);
  Spoil(Fault::Refuse, {.call = "GetProfile"});
  Tap("TeamTab");
  Mend();
  Crowd(Servers()).As(player, [&](online::PlayerCall& call) {
    EXPECT_EQ(online::teams::MemberOf(call, player)->displayName, "Aster");
  });
}

TEST_F(ProfileTest, WhatTheServerHearsLateGivesWayToWhatWasChosenSinceOnAnotherDevice) {
  AllowErrors("");
  const Crowd::Team team = AddTeam({.name = "Foxes"});
  StartIn(team);
  const std::string player = PfUserDataClass::PlayerId();
  const auto chooseElsewhere = [&](const std::string& name, int portrait) {
    Pass(engine::TimeSpan::FromMinutes(5));
    Crowd(Servers()).As(player, [&](online::PlayerCall& call) {
      online::profiles::UpdateDisplayName(call, {name});
      online::statistics::Set(call, player, "PlayerBaseAvatar", portrait);
    });
    Pass(engine::TimeSpan::FromMinutes(5));
  };
  struct Case {
    std::string name;
    bool isHeard;  // The server has taken it, but its answers were lost.
    bool isLast;
    double daysAhead;  // Of the phone's clock.
  };
  int portrait = 1;
  for (const auto& [name, isHeard, isLast, daysAhead] :
       {Case{"Unheard", false, false, 0}, Case{"Unanswered", true, false, 0}, Case{"Newer", false, true, 0},
        Case{"AheadOfTime", false, false, 2}, Case{"BehindTime", false, true, -2}}) {
    SCOPED_TRACE(name);
    const int other = ++portrait + 3;
    Quit();
    Device().clockAhead = engine::TimeSpan::FromDays(daysAhead);
    StartInVillage(kLevel);
    Play().Wait(1);
    Device().isOnline = isHeard;
    if (isLast) chooseElsewhere("Other" + name, other);
    for (const char* call : {"UpdateDisplayName", "UpdateStatistics"}) Spoil(Fault::Cut, {.call = call});
    OpenEditor();
    Type("NameField", name);
    Pick({("Avatars" + std::to_string(portrait)).c_str()});
    Play().Tap("Answers/Save");
    Play().Back();
    Settle();
    Quit();
    Mend();
    if (!isLast) chooseElsewhere("Other" + name, other);
    Device().isOnline = true;
    StartToPlay();
    Play().Wait(5);
    const std::string chosen = isLast ? name : "Other" + name;
    EXPECT_EQ(*PfUserDataClass::PlayerName, chosen);
    EXPECT_EQ(Picks()[0], isLast ? portrait : other);
    Crowd(Servers()).As(player, [&](online::PlayerCall& call) {
      EXPECT_EQ(online::profiles::GetProfile(call, {player, {.displayName = true}}).displayName, chosen);
      EXPECT_EQ(online::teams::MemberOf(call, player)->displayName, chosen);
    });
  }
}

TEST_F(ProfileTest, WhatIsChosenBeforeThePlayersAccountIsFoundGivesWayToWhatTheyHaveChosenSince) {
  AllowErrors("");
  const auto use = [this](const char* device) {
    UseDevice(device).settings["GAMES_PLATFORM_PLAYER"] = "marigold";
  };
  use("phone");
  StartInVillage();
  const std::string player = PfUserDataClass::PlayerId();
  use("tablet");
  Device().isOnline = false;
  StartInVillage();
  Device().isOnline = true;
  Play().WaitUntil("a player who stands in", [] { return !PfUserDataClass::PlayerName->empty(); }, 90);
  OpenEditor();
  Type("NameField", "Tansy");
  Pick({"Avatars5"});
  Tap("Answers/Save");
  ASSERT_NE(PfUserDataClass::PlayerId(), player);
  Kill();
  Pass(engine::TimeSpan::FromMinutes(5));
  Crowd(Servers()).As(player, [&](online::PlayerCall& call) {
    online::profiles::UpdateDisplayName(call, {"Marigold"});
    online::statistics::Set(call, player, "PlayerBaseAvatar", 4);
  });
  Pass(engine::TimeSpan::FromMinutes(5));
  StartToPlay();
  Play().WaitUntil("the account", [&] { return PfUserDataClass::PlayerId() == player; }, 90);
  Play().Wait(5);
  EXPECT_EQ(*PfUserDataClass::PlayerName, "Marigold");
  EXPECT_EQ(Picks()[0], 4);
}

TEST_F(ProfileTest, AnAnswerThatIsLostIsAskedForAgainUnlessThePlayerHasChosenAnother) {
  AllowErrors("");
  StartInVillage();
  OpenEditor();
  Type("NameField", "Marigold");
  Pick({"Avatars4"});
  for (const char* call : {"UpdateDisplayName", "UpdateStatistics"})
    Spoil(Fault::Cut, {.call = call, .times = 1});
  Tap("Answers/Save");
  Play().WaitUntil("all is saved", [&] { return !IsEditorOpen(); }, 10);
  EXPECT_EQ(*PfUserDataClass::PlayerName, "Marigold");
  EXPECT_EQ(Picks()[0], 4);

  // Another name, and then the same one again.
  for (const std::string last : {"Tansy", "Rosemary"}) {
    Tap("Ways/Profile");
    Type("NameField", "Rosemary");
    Spoil(Fault::Stall, {.call = "UpdateDisplayName", .times = 1});
    Play().Tap("Answers/Save");
    Play().Back();
    Settle();
    Tap("Ways/Profile");
    Type("NameField", last);
    Tap("Answers/Save");
    EXPECT_FALSE(IsEditorOpen());
    Play().Wait(20);
    EXPECT_EQ(*PfUserDataClass::PlayerName, last);
    EXPECT_EQ(OwnProfile::Last().name, last) << "the next server is told";
  }
}

TEST_F(ProfileTest, WhoLeavesWhileItIsSavedFindsWhatTheyHaveChosen) {
  AllowErrors("");
  StartInVillage();
  OpenEditor();
  Type("NameField", "Marigold");
  Spoil(Fault::Cut, {.call = "UpdateDisplayName", .times = 3});
  Play().Tap("Answers/Save");
  Play().Back();
  Settle();
  Tap("Ways/Profile");
  for (int i = 0; i < 15; ++i) {
    EXPECT_EQ(Play().Find("NameField").Get<engine::InputField>()->GetText(), "Marigold");
    Play().Wait(0.1);
  }
  Pick({"Avatars4"});
  Tap("Answers/Save");
  Play().WaitUntil("all is saved", [&] { return !IsEditorOpen(); }, 10);
  EXPECT_EQ(*PfUserDataClass::PlayerName, "Marigold");
  EXPECT_EQ(Picks()[0], 4);

  Tap("Ways/Profile");
  Pick({"Avatars5"});
  Spoil(Fault::Cut, {.call = "UpdateStatistics", .times = 2});
  Play().Tap("Answers/Save");
  Leave();
  Pass(engine::TimeSpan::FromMinutes(3));
  Return();
  Play().WaitUntil("all is saved", [&] { return !IsEditorOpen(); }, 10);
  EXPECT_EQ(Picks()[0], 5);
}

TEST_F(ProfileTest, WhatIsSavedWithoutANetworkIsSaidNotToBeOrElseSavedOnceThereIsOne) {
  AllowErrors("");
  const Crowd::Team team = AddTeam({.name = "Foxes"});
  StartIn(team);
  Quit();
  StartInVillage(kLevel);
  const auto save = [&](const char* name, const char* portrait) {
    Tap("Ways/Profile");
    Type("NameField", name);
    Pick({portrait});
    Device().isOnline = false;
    Play().Tap("Answers/Save");
  };
  Tap("SettingsButton");
  save("Tansy", "Avatars3");
  Play().WaitUntil("word of it", [&] { return Play().IsShown("Body/Message"); }, 10);
  Play().Back();
  Settle();
  EXPECT_NE(OwnProfile::PresentName(), "Tansy");
  Device().isOnline = true;

  for (const bool isLeft : {false, true}) {
    const std::string name = isLeft ? "Rosemary" : "Marigold";
    const int portrait = isLeft ? 5 : 4;
    save(name.c_str(), isLeft ? "Avatars5" : "Avatars4");
    Play().Back();
    Settle();
    if (isLeft) {
      Leave();
      Pass(engine::TimeSpan::FromMinutes(3));
      Return();
    }
    Play().Wait(20);
    Tap("Ways/Profile");
    Picture("profile-unsaved-" + name);
    EXPECT_EQ(Play().Find("NameField").Get<engine::InputField>()->GetText(), name);
    Play().Back();
    Settle();
    Device().isOnline = true;
    Play().Wait(15);
    EXPECT_EQ(*PfUserDataClass::PlayerName, name);
    EXPECT_EQ(Picks()[0], portrait);
    Crowd(Servers()).As(PfUserDataClass::PlayerId(), [&](online::PlayerCall& call) {
      const online::teams::Member member = *online::teams::MemberOf(call, call.playerId);
      EXPECT_EQ(member.displayName, name);
      EXPECT_EQ(member.picture, portrait);
    });
  }
}

TEST_F(ProfileTest, TheTeamIsToldOfANewNameThoughTheServerIsSilentJustThen) {
  AllowErrors("");
  const Crowd::Team team = AddTeam({.name = "Foxes"});
  StartIn(team);
  Quit();
  StartInVillage(kLevel);
  Tap("SettingsButton");
  for (const std::string call : {"GetProfile", "UpdateClanMemberData"}) {
    const std::string name = "After" + call;
    Spoil(Fault::Refuse, {.call = call});
    Tap("Ways/Profile");
    Type("NameField", name);
    Tap("Answers/Save");
    Play().Wait(1);
    Mend();
    Play().Wait(15);
    Crowd(Servers()).As(PfUserDataClass::PlayerId(), [&](online::PlayerCall& server) {
      EXPECT_EQ(online::teams::MemberOf(server, server.playerId)->displayName, name);
    });
  }
}

TEST_F(ProfileTest, AServerThatIsSilentWhenItIsJoinedHearsTheNameWithoutARestart) {
  AllowErrors("");
  for (const std::string chosen : {"Marigold", ""}) {
    SCOPED_TRACE(chosen);
    UseDevice("phone of " + chosen);
    StartToPlay();
    if (!chosen.empty()) PfModule::Get<PfProfile>().UpdateUserName(chosen);
    Play().Wait(1);
    Quit();
    engine::TestFolder folder;
    online::Server friends{{.folder = folder.Path("")}};
    friends.SetClock([this] { return Now(); });
    friends.GetFaults().Add(Fault::Refuse, {.call = "UpdateDisplayName"});
    Device().settings["SERVER_HOST"] = friends.Address();
    StartToPlay();
    Play().Wait(5);
    friends.GetFaults().Clear();
    Play().Wait(35);
    Crowd(friends).As(PfUserDataClass::PlayerId(), [&](online::PlayerCall& call) {
      EXPECT_EQ(online::profiles::GetProfile(call, {call.playerId, {.displayName = true}}).displayName,
                chosen.empty() ? online::GameServices::Instance().PlayerName() : chosen);
    });
    Quit();
  }
}

TEST_F(ProfileTest, ANewcomerWhoOpensItWithoutANetworkSeesTheNameThatTheServerThenGives) {
  AllowErrors("");
  for (const char* typed : {"", "Marigold"}) {
    SCOPED_TRACE(typed);
    UseDevice(std::string("phone") + typed).isOnline = false;
    StartInVillage();
    OpenEditor();
    const auto textOf = [&](const char* field) {
      return Play().Find(field).Get<engine::InputField>()->GetText();
    };
    EXPECT_EQ(textOf("NameField"), "");
    if (*typed) Type("NameField", typed);
    Device().isOnline = true;
    Play().WaitUntil("the sign-in", [] { return !PfUserDataClass::PlayerName->empty(); }, 90);
    Play().Wait(1);
    Picture(std::string("profile-named") + typed);
    EXPECT_EQ(textOf("NameField"), *typed ? typed : *PfUserDataClass::PlayerName);
    EXPECT_EQ(Play().TextOf("Identity/Id"), FirebaseManager::Instance()->UserId);
    Tap("Answers/Save");
    EXPECT_FALSE(IsEditorOpen());
  }
}

TEST_F(ProfileTest, AServerThatRefusesTheNameOfAnotherGivesOneOfItsOwn) {
  StartToPlay();
  OwnProfile::KeepName("Mo");
  Quit();
  engine::TestFolder folder;
  online::Server friends{{.folder = folder.Path("")}};
  friends.SetClock([this] { return Now(); });
  Device().settings["SERVER_HOST"] = friends.Address();
  for (int i = 0; i < 2; ++i) {
    StartToPlay();
    Play().Wait(1);
    EXPECT_EQ(*PfUserDataClass::PlayerName, online::GameServices::Instance().PlayerName());
    EXPECT_EQ(OwnProfile::Last().name, "Mo") << "the next server may take it";
    Quit();
  }
}

TEST_F(ProfileTest, WhatIsNotSavedIsSaidAndChangesNothing) {
  StartInVillage();
  const std::string name = *PfUserDataClass::PlayerName;
  OpenEditor();
  Pick({"Avatars4"});
  const auto saveFails = [&](const std::string& typed, const std::string& textId) {
    Type("NameField", typed);
    Tap("Answers/Save");
    Play().WaitUntil("word of it", [&] { return Play().IsShown("Body/Message"); }, 10);
    EXPECT_EQ(Play().TextOf("Body/Message"), Localization::GetText(textId));
    EXPECT_THAT(Picks(), testing::ElementsAre(0, 0, 0));
    Mend();
  };
  saveFails("Al", "Profile_NameRefused");
  Picture("profile-refused");
  Spoil(Fault::Refuse);
  saveFails("Marigold", "Profile_NotSaved");
  EXPECT_EQ(*PfUserDataClass::PlayerName, name);
  Spoil(Fault::Refuse, {.after = 1});
  saveFails("Marigold", "Profile_PictureNotSaved");
  Tap("Answers/Save");
  EXPECT_THAT(Picks(), testing::ElementsAre(4, 0, 0));
}

TEST_F(ProfileTest, ThePopupServiceLearnsThatTheTutorialsEditorHasClosed) {
  StartInVillage();
  for (const char* way : {"Answers/Cancel", "Answers/Save"}) {
    engine::FindFirst<CollectionHudFriends>()->OpenSocialPopup();
    Settle();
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
