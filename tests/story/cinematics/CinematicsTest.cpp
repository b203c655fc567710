/*
 * Plays dialogues and the cutscene in a running game and checks the texts, speakers and pictures
 * on screen. Say starts a dialogue as a routine and records each line index it reports, Tap moves
 * it on, and the returned handle turns false once the routine is over. The waits matter, because a
 * dialogue ignores input in its first second.
 */
#include "content/placeables/WumpleDatabase.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/RectTransform.h"
#include "foundation/texts/Localization.h"
#include "level/play/VuvavedActualGame.h"
#include "story/cinematics/CinematicDatabase.h"
#include "story/cinematics/Dialogue.h"
#include "story/cinematics/WumpleMapLocations.h"
#include "support/GameTest.h"
#include "ui/popups/ClosePopup.h"
#include "ui/popups/NewPopupService.h"
#include "ui/popups/PopupWaits.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class CinematicsTest : public GameTest {
 protected:
  static std::shared_ptr<CinematicDatabase> Table() {
    return engine::Load<CinematicDatabase>("CinematicDatabase");
  }

  // Replaces any onLine the caller has set. The half second lets the popup appear, yet stays
  // inside the first second in which taps are ignored.
  engine::RoutineHandle Say(Dialogue dialogue, std::shared_ptr<CinematicDatabase> table = nullptr) {
    if (!IsRunning()) StartToPlay();
    dialogue.onLine = [this](int line) { lines.push_back(line); };
    const auto playing = engine::StartRoutine(PlayDialogue(table ? table : Table(), std::move(dialogue)));
    Play().Wait(0.5);
    return playing;
  }
  void Tap() {
    Play().TapAt({270, 100});
    Play().Frames(2);
  }

  // Never cleared by Say, so a test that plays two dialogues finds the indices of both here, in
  // order.
  std::vector<int> lines;
};

TEST_F(CinematicsTest, EveryDialogueHasItsSpeakersAndTexts) {
  StartToPlay();
  for (const CinematicData& data : Table()->cinematicData) {
    EXPECT_FALSE(data.dialogueLines.empty()) << data.cinematicId;
    for (const DialogueData& line : data.dialogueLines) {
      EXPECT_TRUE(WumpleDatabase::Instance()->HasWumpleData(line.npcId)) << line.npcId;
      EXPECT_TRUE(Localization::HasTextId(line.dialogue)) << line.dialogue;
    }
  }
}

TEST_F(CinematicsTest, ATapShowsTheNextLineButNotInTheFirstSecond) {
  const auto playing = Say({.id = "BuyDecorationReminderFTUE_Dialog2", .firstLineData = {"3"}});
  EXPECT_THAT(Play().TextOf("Right/Words"), HasSubstr("just 3 more"));
  EXPECT_EQ(Play().TextOf("Right/Plate/Name"), "Tuvo");
  Tap();
  Play().Tap("Skip");
  EXPECT_THAT(lines, ElementsAre(0));
  Play().Wait(0.6);
  Tap();
  EXPECT_THAT(lines, ElementsAre(0, 1));
  EXPECT_EQ(Play().TextOf("Left/Plate/Name"), "Zinnet");
  EXPECT_FALSE(Play().IsShown("Right/Words"));
  Tap();
  EXPECT_FALSE(playing);

  // The next one waits until the popup is free, and shows the same speaker's picture again.
  const auto next = Say({.id = "RescueZinnetFTUEDialog"});
  Play().Wait(1.5);
  EXPECT_TRUE(Play().Find("LeftSpeaker").Get<engine::ImageView>()->IsEnabled());
  Play().Tap("Skip");
  Play().Wait(1);
  EXPECT_FALSE(next);
  // Skip ends the dialogue at once instead of running through its remaining lines, so index 2 is
  // never reported.
  EXPECT_THAT(lines, testing::Not(testing::Contains(2)));
  EXPECT_TRUE(ArePopupsAtRest());
}

TEST_F(CinematicsTest, WhatIsMissingHoldsNobodyUp) {
  EXPECT_FALSE(Say({.id = "Nonsense"}));
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("null cData for m_forcedDialogueId Nonsense")));
  EXPECT_TRUE(ArePopupsAtRest());

  const auto table = std::make_shared<CinematicDatabase>();
  table->cinematicData = {{"empty", {}}, {"broken", {{.npcId = "Nobody", .dialogue = "NoText"}}}};
  EXPECT_FALSE(Say({.id = "empty"}, table));
  // The routine can be over while its popup is still closing.
  Play().WaitUntil("it has gone", ArePopupsAtRest);
  const auto playing = Say({.id = "broken"}, table);
  EXPECT_THAT(TakeErrors(),
              ElementsAre(HasSubstr("Missing TextId for NoText"), HasSubstr("wumpleData is null")));
  // A line without a speaker or text still holds its place until a tap, which must come after the
  // first second.
  Play().Wait(1);
  Tap();
  EXPECT_FALSE(playing);
}

TEST_F(CinematicsTest, ADialogueThatIsPushedAsideBeginsAnew) {
  const auto playing = Say({.id = "WardrobeFTUE_Dialog"});
  engine::StartRoutine(ShowUntilClosed(NewPopupService::Instance()->GetPopup<ClosePopup>("AboutPopup")));
  Play().Wait(2);
  Play().Back();
  Play().Wait(3);
  EXPECT_THAT(lines, ElementsAre(0, 0));
  Tap();
  Tap();
  EXPECT_FALSE(playing);
}

TEST_F(CinematicsTest, TheCutsceneNamesItsPlacesAndEndsInTheFirstLevel) {
  Start("Cutscene");
  Play().Wait(3.5);
  Picture("cutscene-1");
  EXPECT_EQ(Play().TextOf("PlaceName"), "Orchard Village");
  WumpleMapLocations& map = *engine::FindFirst<WumpleMapLocations>();
  EXPECT_EQ(map.GetLocationTransform("Quibb's Lair")->Object().Name(), "Castle");
  // An unknown place falls back to the village instead of returning null.
  EXPECT_EQ(map.GetLocationTransform("Nowhere")->Object().Name(), "Village");
  map.DisplayLocationName("Quibb's Lair");
  EXPECT_EQ(Play().TextOf("PlaceName"), "Morvath's Castle");

  // Only one cohort may skip it.
  Tap();
  Tap();
  Play().Wait(3.5);
  Picture("cutscene-2");
  EXPECT_FALSE(Play().IsShown("SkipHint"));
  Play().Wait(6);
  Picture("cutscene-3");
  Play().WaitUntil("the level", [] { return engine::FindFirst<VuvavedActualGame>(); });
  EXPECT_EQ(engine::FindFirst<VuvavedActualGame>()->LevelIndex(), -1);
}

}  // namespace
}  // namespace game
