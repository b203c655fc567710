#pragma once

#include <gtest/gtest.h>

#include <chrono>
#include <functional>
#include <thread>

#include "engine/objects/World.h"

// Runs the game, ten frames a second of its own time, until something holds that comes from a server.
inline void RunUntil(const std::function<bool()>& condition) {
  auto start = std::chrono::steady_clock::now();
  while (!condition()) {
    ASSERT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(20)) << "it never came";
    engine::World::Instance().Frame(0.1f);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
}
