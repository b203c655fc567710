#include "support/WorldTest.h"

namespace engine {
namespace {

class AuthoredFilesTest : public WorldTest {};

// Errors in the log, each with its file, object and field, fail it.
TEST_F(AuthoredFilesTest, AreAllSound) {
  ASSERT_FALSE(ListResources("Scenes").empty());
  LoadEveryAsset();
}

}  // namespace
}  // namespace engine
