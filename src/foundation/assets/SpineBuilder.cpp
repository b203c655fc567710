/*
 * Builds skeleton data from texts and textures in memory, then puts it on a new object that can be
 * animated. The skeleton is read first and the atlas only if that succeeded. Failures end as a
 * null that the second step passes on, so the two can be chained without a check between them. The
 * data is held by shared pointer, which lets several figures use the same one.
 */
#include "foundation/assets/SpineBuilder.h"

#include "engine/animation/Animator.h"
#include "engine/animation/SkeletonRenderer.h"
#include "engine/data/DataError.h"
#include "engine/objects/World.h"
#include "engine/render/Atlas.h"
#include "foundation/logging/LogIt.h"

namespace game {
namespace {

constexpr float kScale = 0.01f;

std::shared_ptr<engine::Atlas> ReadAtlas(std::string_view text, const SpineBuilder::Textures& textures) {
  // Counts across the calls of the lambda, one for each page. Textures are matched by position and
  // the page's name serves only the error message: the first page gets textures[0], the second
  // textures[1]. Too few textures, or a null one, is an error; surplus ones are ignored.
  std::size_t next = 0;
  return engine::Atlas::Read("the atlas", text, [&](const std::string& page) {
    if (next == textures.size() || !textures[next])
      throw engine::DataError("the page " + page + " is missing");
    return textures[next++];
  });
}

}  // namespace

engine::GameObject* SpineBuilder::CreateInstance(std::string_view atlasText, std::string_view skeletonData,
                                                 const Textures& textures) {
  return CreateInstance(CreateSkeletonData(atlasText, skeletonData, textures));
}

std::shared_ptr<engine::SkeletonData> SpineBuilder::CreateSkeletonData(std::string_view atlasText,
                                                                       std::string_view skeletonData,
                                                                       const Textures& textures) {
  try {
    auto data = std::make_shared<engine::SkeletonData>();
    engine::FieldReader reader(engine::FieldReader::Source::Authored, "the skeleton");
    const bool isUsable = data->Read(engine::Json::Parse(skeletonData, true), reader);
    engine::LogProblems(reader);
    // The problems are logged before this return, so a rejected skeleton still leaves its reasons
    // in the log.
    if (!isUsable) return nullptr;
    data->scale = kScale;
    data->atlas = ReadAtlas(atlasText, textures);
    return data;
  } catch (const std::runtime_error& error) {
    LogIt::Error("SpineBuilder", Describe(error));
    return nullptr;
  }
}

engine::GameObject* SpineBuilder::CreateInstance(std::shared_ptr<engine::SkeletonData> data) {
  if (!data) return nullptr;
  engine::GameObject& figure = engine::NewObject("Skeleton");
  figure.Add<engine::SkeletonRenderer>().SetData(std::move(data));
  figure.Add<engine::Animator>();
  return &figure;
}

}  // namespace game
