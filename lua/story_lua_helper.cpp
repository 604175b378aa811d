/*
 * Fills the "story" object of scripts and answers their questions about the place, the secret and
 * whoever is bound to it. takeLists and takePlace copy from the definitions; the other methods
 * read School and Secret, which may be unset, and then give null, 0 or do nothing.
 */
#include "lua/story_lua_helper.h"

#include "game/world.h"
#include "lua/npc_lua_helper.h"
#include "lua/scripting.h"
#include "npc/npc.h"
#include "story/events/map_story_mgr.h"
#include "story/progress/lesson_ids.h"
#include "things/player_news.h"
#include "things/thing_by_id.h"
#include "things/thing_mgr.h"
#include "world/outer/places_mgr.h"

namespace Tolvaran {

static NpcLuaHelper* helperOf(Thing* thing) {
  Npc* npc = as<Npc>(thing);
  return npc ? npc->get_LuaHelper() : nullptr;
}

void StoryLuaHelper::takeLists(MapStoryDef* def) {
  // Goes by field names: "ItemCache2" here takes "ItemCache2" of the definition. A new field with
  // "Cache" in its name therefore needs one of the same name and type in MapStoryDef, as the
  // result of find is used untested.
  for (auto& list : classInfo()->fields)
    if (std::string_view(list.name).find("Cache") != std::string_view::npos)
      list.set(this, MapStoryDef::classInfo()->find(list.name)->get(def));
}

void StoryLuaHelper::takePlace(const Str& name) {
  Place = name;
  if (name.empty() || !PlacesMgr::Instance) return;
  // A negative sect number becomes 0, which stands for no sect here.
  if (PlaceData* place = PlacesMgr::Instance->GetPlaceData(name)) School = std::max(place->School, 0);
  PlaceDef* def = PlacesMgr::Instance->GetPlaceDef(name);
  PlaceProduce = def->Produce;
  PlaceHighProduce = def->HighProduce;
  PlaceSecrets = def->Secrets;
  PlaceChildren = def->Children;
}

void StoryLuaHelper::FinishSecret() {
  if (!Secret) return;
  // The Ref keeps this helper alive until the step is carried out. Secret is tested again inside,
  // because a script may call this twice and the first step to run clears it.
  MapStoryMgr::TryRecordWait([self = Ref(this)] {
    constexpr int StoneChest = 39;
    if (!self->Secret) return;
    MapStoryMgr::Instance->RemoveSecret(self->Secret);
    if (self->Secret->ID == StoneChest) PlayerNews::learn(LessonId::IntoTheWorld);
    self->Secret = nullptr;
  });
}

// 0 is answered here and not passed on as a sect's number.
int StoryLuaHelper::GetPlaceSchoolRank() const { return School < 1 ? 0 : Scripting::schoolRank(School); }

Thing* StoryLuaHelper::GetBindThing() const { return Secret ? thingOf<Thing>(Secret->Bind) : nullptr; }
NpcLuaHelper* StoryLuaHelper::GetBindNpc() const { return helperOf(GetBindThing()); }
NpcLuaHelper* StoryLuaHelper::GetDoingNpc() const {
  return Secret ? helperOf(thingOf<Thing>(Secret->DoBind)) : nullptr;
}
void StoryLuaHelper::RemoveBindItem() {
  // Takes away whatever thing is bound, not just items, and leaves Secret as it is.
  if (Thing* thing = GetBindThing()) ThingMgr::Instance->RemoveThing(thing);
}

}  // namespace Tolvaran

#include "lua/story_lua_helper.inc"
