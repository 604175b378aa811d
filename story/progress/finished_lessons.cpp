/*
 * Keeps one integer flag per lesson in the player's misc data, and saves the global data as soon
 * as a lesson is marked.
 */
#include "story/progress/finished_lessons.h"

#include "online/player_data_mgr.h"
#include "save/globle_data_mgr.h"

namespace Tolvaran {

static Str recordOf(const Str& name) { return "TEACHING_" + name; }

bool isLessonFinished(const Str& name) {
  return PlayerDataMgr::Instance()->PlayerMiscData->GetInt(recordOf(name)) != 0;
}

void markLessonFinished(const Str& name) {
  PlayerDataMgr::Instance()->PlayerMiscData->SetInt(recordOf(name), 1);
  GlobleDataMgr::SaveData();
}

}  // namespace Tolvaran
