/*
 * Holds the dialogues as data and finds one by its id for the code that plays or checks it.
 */
#include "story/cinematics/CinematicDatabase.h"

#include "engine/base/Log.h"
#include "engine/render/Sprite.h"

namespace game {

ENGINE_DATA_ASSET(CinematicDatabase);

void DialogueData::Fields(engine::Fields& f) {
  f("npcId", npcId);
  f("portraitSide", portraitSide);
  f("dialogue", dialogue);
  f("data", data);
}

void CinematicData::Fields(engine::Fields& f) {
  f("cinematicId", cinematicId);
  f("dialogueLines", dialogueLines);
  f("subject", subject);
}

void CinematicDatabase::Fields(engine::Fields& f) {
  f("cinematicData", cinematicData);
}

// With duplicate ids the first one wins. The pointer leads into cinematicData, so it holds only
// while that list is unchanged; CinematicPopup therefore keeps a copy.
const CinematicData* CinematicDatabase::GetCinematicData(const std::string& cinematicId) const {
  if (cinematicData.empty()) engine::Log::Error("CinematicDatabase is missing CinematicData.");
  for (const CinematicData& data : cinematicData)
    if (data.cinematicId == cinematicId) return &data;
  return nullptr;
}

}  // namespace game
