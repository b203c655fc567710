#pragma once

#include <string>

namespace game {

// Enters an atlas of two downloaded files, a picture and its description, in the SpriteLibrary under the
// picture's name for the rest of the run. It fetches nothing; a file that is missing or damaged is logged in
// the reporter's name.
void LoadDownloadedAtlas(const std::string& pictureFile, const std::string& textFile, const char* reporter);

}  // namespace game
