/*
 * Passes states to a UI state manager and reads what its subscribers were told. A pane notes the
 * name of the wanted screen, or "none", with " over it" added for a popup, and Take() empties the
 * notes. A screen can be made current without being subscribed, as Logos is here.
 */
#include "support/WorldTest.h"
#include "ui/views/UIStateManager.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class Pane : public game::BasicContainer {
 public:
  void OnGameStateChange(const game::CurrentUIState& state) override {
    told.push_back((state.viewGameState ? state.viewGameState->Object().Name() : "none") +
                   (state.isPopup ? " over it" : ""));
  }
  std::vector<std::string> Take() { return std::exchange(told, {}); }
  std::vector<std::string> told;
};

class UIStateManagerTest : public WorldTest {};

}  // namespace

TEST_F(UIStateManagerTest, TellsWhichScreenIsWanted) {
  game::UIStateManagerImpl states;
  auto& team = engine::NewObject<Pane>("Team");
  auto& search = engine::NewObject<Pane>("Search");
  auto& logos = engine::NewObject<Pane>("Logos");
  states.Subscribe(&team);
  // Subscribing twice must not bring the news twice.
  states.Subscribe(&team);
  states.Subscribe(&search);
  EXPECT_FALSE(states.CurrentState());

  states.SetCurrentState(&team, false);
  states.SetCurrentState(&team, false);
  EXPECT_THAT(team.Take(), ElementsAre("Team"));
  states.SetCurrentState(nullptr, false);
  states.SetCurrentState(&logos, true);
  EXPECT_THAT(team.Take(), ElementsAre("none", "Logos over it"));

  // From here on the popup's state stays.
  states.SetCurrentState(&search, false);
  // Nobody is told, since the state that was kept already names Logos.
  states.SetCurrentState(&logos, false);
  EXPECT_THAT(team.Take(), ElementsAre("Search"));
  EXPECT_EQ(states.CurrentState()->viewGameState, &logos);

  // Search is still subscribed when it is destroyed, so the next change has to pass over it.
  engine::DestroyNow(&search.Object());
  states.Unsubscribe(&team);
  states.SetCurrentState(&team, false);
  EXPECT_THAT(team.Take(), IsEmpty());
}
