#pragma once

#include "BubbleShooterFramework/aiming/BubbleLauncher.h"
#include "BubbleShooterFramework/bubbles/BaseBubble.h"
#include "BubbleShooterFramework/bubbles/BubbleDatabase.h"
#include "BubbleShooterFramework/bubbles/BubbleFactory.h"
#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "BubbleShooterFramework/turns/BubbleShooter.h"
#include "engine/render/Camera.h"
#include "foundation/pool/PoolManager.h"
#include "level/hud/VuvavedGameplayHud.h"
#include "support/WorldTest.h"
#include "tools/levels/LevelText.h"

namespace shooter {

// A test on a board with a level of its own, written as designers write them.
class LevelTest : public WorldTest {
 protected:
  static std::shared_ptr<game::FlatLevelData> Level(std::string_view text) {
    std::vector<std::string> problems;
    auto level = game::ReadLevelText(text, problems);
    if (!level) throw std::runtime_error(problems[0]);
    return level;
  }

  // A shooter with its board, loaded with the level, and a HUD for the end of it to hide.
  static BubbleShooter& Load(const std::shared_ptr<engine::Template>& prefab,
                             const BubbleShooter::Level& level) {
    engine::GameObject& camera = engine::NewObject("Camera");
    camera.SetTag("MainCamera");
    camera.Add<engine::Camera>().orthographicSize = 10;
    engine::NewObject<game::VuvavedGameplayHud>("Hud");
    auto& shooter = *engine::Instantiate(prefab).Get<BubbleShooter>();
    shooter.Board = engine::Instantiate(engine::Load<engine::Template>("Gameplay/Board")).Get<IBoard>();
    shooter.Init();
    shooter.Load(level, 0, true);
    return shooter;
  }

  static BaseBubble& At(const IBoard& board, int col, int row, int layer = 0) {
    auto* bubble = dynamic_cast<BaseBubble*>(board.GetCell(col, row, layer));
    if (!bubble) throw std::runtime_error("no bubble there");
    return *bubble;
  }

  // Lets a shot of a colour end its flight over a cell.
  static BaseBubble& Land(BubbleShooter& shooter, BubbleColorMask color, int col, int row) {
    auto& shot =
        dynamic_cast<BaseBubble&>(*MakeBubble(*shooter.GetBubbleDatabase(), BubbleType::NormalColored,
                                              {{"colorMask", color}}, shooter.Board.Get()));
    const VectorHex cell = VectorHex::FromColumnRowCoordinates(col, row);
    shot.Object().transform.SetPosition(shooter.Board->GetWorldPosition(cell));
    shooter.GetBubbleLauncher()->BubbleLandedEvent(&shot, nullptr);
    return shot;
  }

  // The colours in each row, as a level's text has them.
  static std::vector<std::string> Rows(const IBoard& board) {
    std::vector<std::string> rows;
    for (int row = 0; row <= board.LastOccupiedRow(); ++row) {
      std::string& text = rows.emplace_back();
      for (int col = 0; col < board.ColCount() - row % 2; ++col) {
        const IBubble* bubble = board.GetCell(col, row, 0);
        text += bubble ? engine::EnumName(bubble->GetBubbleColorMask())[0] : '.';
      }
      text.erase(text.find_last_not_of('.') + 1);
    }
    return rows;
  }
};

}  // namespace shooter
