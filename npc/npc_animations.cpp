/*
 * Reads the animation table into one static map, which GetAnimationData then searches by ID.
 */
#include "npc/npc_animations.h"

#include "defs/defs_loader.h"
#include "game/game_watch.h"

namespace Tolvaran {

void NpcAnimations::Init() {
  // A reload replaces the whole map, so pointers from GetAnimationData should be fetched again
  // after it.
  if (mapAnis && !GameWatch::Instance()->ReloadSettings) return;
  mapAnis = Dict<Str, Ref<AniData>>::make();
  for (auto row : DefsLoader::LoadTab("Settings/Display/NpcAnimations.txt", DefsLoader::FirstRow)) {
    auto flag = [&](const char* name) { return row.Get<int>(name) > 0; };
    Ref<AniData> data = new AniData;
    data->ani = row["Name"];
    data->length = row.Get<float>("Length");
    int frame = row.Get<int>("HitFrame");
    // Frames count 0.03 each, so HitFrame 10 strikes at 0.3; below 1 the blow falls at the clip's
    // end.
    data->hit = frame >= 1 ? frame * 0.03f : data->length;
    data->loop = flag("Loop");
    data->hasf = flag("HasF");
    data->eye = flag("CloseEye");
    data->san = flag("Umbrella");
    data->sound = row["Sound"];
    data->animalani = row["AnimalAni"];
    data->desc = row["Desc"];
    data->bind = List<Ref<AttachmentData>>::make();
    for (int n = 1;; ++n) {
      std::string column = "Attchment" + std::to_string(n);
      // The first missing column number ends the search, while an empty cell is only skipped.
      if (row.table().GetColumnNumber(column) <= 0) break;
      Str path = row[column];
      if (path.empty()) continue;
      Ref<AttachmentData> thing = new AttachmentData;
      thing->path = path;
      thing->bone = row["AttchmentBone" + std::to_string(n)];
      data->bind.Add(thing);
    }
    mapAnis[row["ID"]] = data;
  }
}

}  // namespace Tolvaran

#include "npc/npc_animations.inc"
