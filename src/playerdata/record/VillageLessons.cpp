/*
 * Adds a lesson's mark to completedFtues, once at most; without a record in play it does nothing.
 */
#include "playerdata/record/VillageLessons.h"

#include "foundation/collections/ListExtensions.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {

void CountAsKnown(const char* lesson) {
  if (VuvavedPlayerData* record = VuvavedSaveService::Record())
    AddOnce(record->completedFtues, std::string(lesson));
}

}  // namespace game
