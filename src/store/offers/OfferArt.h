#pragma once

#include <memory>
#include <string>

#include "events/minimap/TPImageEx.h"

namespace game {

// The picture of an offer in one of its places. It fetches the offer's atlas, and shows the image as it was
// authored until that has come, and for an offer that has none.
class OfferArt : public TPImageEx {
 public:
  void ShowArt(const std::string& imageFile, const std::string& textFile, const std::string& spriteName);

 protected:
  void OnStart() override {}
  void AssignTexture(std::shared_ptr<engine::Sprite> sprite) override;

 private:
  void Load();
  void HandleDownloadResult(const std::string& fileName, bool isSuccessful);

  std::string imageFile_, textFile_;
};

}  // namespace game
