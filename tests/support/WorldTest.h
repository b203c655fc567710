#pragma once

#include <gmock/gmock.h>

#include <string>
#include <vector>

#include "engine/base/Log.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"

// A test with a world of its own. Errors in the log fail it unless it takes them.
class WorldTest : public testing::Test {
 protected:
  void SetUp() override {
    engine::World::Restart();
    before_ = engine::Log::SetSink([this](engine::LogLevel level, std::string_view text) {
      if (level == engine::LogLevel::Error) errors_.emplace_back(text);
    });
  }
  void TearDown() override {
    engine::World::Restart();
    engine::Log::SetSink(before_);
    EXPECT_THAT(errors_, testing::IsEmpty());
  }

  // Errors logged since the last call.
  std::vector<std::string> TakeErrors() { return std::exchange(errors_, {}); }

  static void Frames(int count, float seconds = 1.0f / 60) {
    for (int i = 0; i < count; ++i) engine::World::Instance().Frame(seconds);
  }

  static std::shared_ptr<engine::Template> TemplateOf(std::string_view json) {
    return engine::BuildTemplate(engine::Json::Parse(json, true), "test");
  }

 private:
  engine::Log::Sink before_;
  std::vector<std::string> errors_;
};
