#pragma once

#include <string_view>

#include "BubbleShooterFramework/board/Board.h"
#include "BubbleShooterFramework/bubbles/BaseBubble.h"
#include "engine/objects/World.h"
#include "engine/render/Camera.h"
#include "foundation/pool/PoolManager.h"
#include "rules/shooter/WumpleBoard.h"
#include "support/ScreenTest.h"

namespace shooter {

// A board whose upper left corner is in the middle of a screen that shows 10 units up and down.
class BoardTest : public ScreenTest {
 protected:
  void SetUp() override {
    ScreenTest::SetUp();
    auto& camera = engine::NewObject<engine::Camera>("Camera");
    camera.Object().SetTag("MainCamera");
    camera.orthographicSize = 10;
    board = &engine::NewObject<game::WumpleBoard>("Board");
    board->Init();
  }

  // A bubble with the given components that stands nowhere yet.
  template <class T = BaseBubble>
  T& Make(const BaseBubble::Prefab& prefab) {
    auto& bubble = *PoolManager::GetInstance(prefab)->Get<T>();
    bubble.SetBoard(board);
    return bubble;
  }
  template <class T = BaseBubble>
  T& Make(std::string_view components = R"("BaseBubble":{})") {
    return Make<T>(TemplateOf("{\"name\":\"Bubble\"," + std::string(components) + "}"));
  }
  template <class T>
  T& Put(int col, int row, T& bubble) {
    board->SetCell(col, row, &bubble, bubble.Layer());
    return bubble;
  }
  BaseBubble& Put(int col, int row, BubbleColorMask color = BubbleColorMask::colorless) {
    auto& bubble = Make(plain);
    bubble.SetBubbleColorMask(color);
    return Put(col, row, bubble);
  }

  Board* board = nullptr;
  BaseBubble::Prefab plain = TemplateOf(R"({"name":"Plain","ColoredBubble":{},"CircleCollider":{}})");
};

}  // namespace shooter
