#pragma once

#include <string>

#include "engine/routines/Routine.h"

namespace game {

// Reads an atlas from two downloaded files, a picture and its description, and enters it in the SpriteLibrary
// under the picture's name for the rest of the run. It fetches nothing; a file that is missing or damaged is
// logged in the reporter's name.
engine::Routine LoadDownloadedAtlas(std::string pictureFile, std::string textFile, std::string reporter);

}  // namespace game
