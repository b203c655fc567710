#pragma once

#include "BubbleShooterFramework/LevelTest.h"

namespace shooter {

// A test of special bubbles on boards that are drawn in the letters of a legend. It plays the turns itself.
class KindsTest : public LevelTest {
 protected:
  using Picture = std::vector<std::string>;

  // A level's text up to its board.
  explicit KindsTest(const char* legend) : legend_(legend) {}

  // From the pool, the second time.
  void Begin(const Picture& rows) {
    std::string text = legend_;
    for (std::size_t row = 0; row < rows.size(); ++row) {
      text += row % 2 ? " " : "";
      for (int col = 0; col < 11 - static_cast<int>(row % 2); ++col)
        text += {col < std::ssize(rows[row]) ? rows[row][col] : '.', ' '};
      text += '\n';
    }
    if (shooter) {
      shooter->Load(Level(text), 0, true);
    } else {
      shooter = &Load(engine::Load<engine::Template>("Gameplay/Shooter"), Level(text));
    }
    Tell(&IHandlePreScrollInitialisation::OnPreScroll);
    Tell(&IHandleTurnStart::OnTurnStart);
    Frames(2);
  }
  template <class Capability>
  void Tell(void (Capability::*moment)()) {
    for (IBubble* bubble : shooter->Board->Cells())
      if (auto* capable = dynamic_cast<Capability*>(bubble)) (capable->*moment)();
  }
  void NextTurn() {
    Tell(&IHandleTurnEnd::OnTurnEnd);
    Tell(&IHandleTurnStart::OnTurnStart);
  }
  // The paint bucket hits what is in the cell; others land in it.
  void Shoot(BubbleType type, int col, int row) {
    IBubble* shot = MakeBubble(*shooter->GetBubbleDatabase(), type, {{"colorMask", BubbleColorMask::red}},
                               shooter->Board.Get());
    const VectorHex cell = VectorHex::FromColumnRowCoordinates(col, row);
    shot->GetGameObject().transform.SetPosition(shooter->Board->GetWorldPosition(cell));
    shooter->GetBubbleLauncher()->BubbleLandedEvent(shot, shooter->Board->GetCell(cell, 0));
  }
  void Settle() {
    for (int frame = 0; frame < 300 && (shooter->BubblesArePopping() || shooter->BubblesAreDropping());
         ++frame)
      Frames(1);
    EXPECT_FALSE(shooter->BubblesArePopping() || shooter->BubblesAreDropping());
  }
  // Kinds without a colour show as "c".
  Picture Board() const { return Rows(*shooter->Board); }
  static int BubblesOutOfThePool() { return static_cast<int>(engine::FindAll<BaseBubble>().size()); }

  BubbleShooter* shooter = nullptr;

 private:
  const char* legend_;
};

}  // namespace shooter
