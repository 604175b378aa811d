/*
 * Answers questions about the records that a map's maker fills in: the key of an event, the mod of
 * a dialogue, the thing behind an id, and whether an object belongs to a map being drawn.
 */
#include "world/rpg/rpg_elements.h"

#include "core/script/lua_ref.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "things/thing.h"
#include "things/thing_mgr.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

Str RPG_Event_Callback::GetEventK(const Str& eventname, const Str& eventp) {
  // Event "Enter" with parameter "gate" gives "Enter=|_|=gate", a key apart from plain "Enter".
  return eventp.empty() ? eventname : Str(formatText("{0}=|_|={1}", eventname, eventp));
}

Str RPG_Talk_ID::get_TalkFromMod() const {
  const bool isTrial = bool(RPGMapMgr::tried);  // of a map whose dialogues may belong to no mod yet
  // During a trial the placeholder itself is returned instead of the running world's mod.
  return frommod == RPGMapMgr::ModReplace && !isTrial ? RPGMapMgr::Instance->WorldFromMod : frommod;
}

void RPG_Element_InteractiveObject::MakeOptsNotNull() {
  if (!opts) opts = List<Ref<RPG_InteractiveOpt>>::make();
}

Thing* RPG_Element_InteractiveObject::GetRealThing() const { return ThingMgr::Instance->FindThingByID(thingid); }

void RPG_Element_InteractiveObject::PostProcess2Table(LuaTable* tb) const {
  for (auto& [key, value] : LuaPostProcessing) tb->Set(key, value);
}

bool isOfDrawnMap(const Object* object) {
  if (GameWatch::Instance()->Mode != g_emGameMode::EditorRPG) return false;
  const std::string_view name = object->getClass()->shortName();
  // "SL_RPG" also starts with the prefix tested below, so it has to be excluded by its full name;
  // "SL_RPGInfo" passes.
  const bool isStay = name == "SL_RPG";  // which a trial begins with, and which ends with it
  return name.starts_with("RPG_") || (name.starts_with("SL_RPG") && !isStay);
}

}  // namespace Tolvaran

#include "world/rpg/rpg_elements.inc"
