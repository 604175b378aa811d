/*
 * Reads the definitions of looks into lookup tables, records which ones the player owns and wears,
 * and writes the worn ones over the game's own definitions. LoadDef() has to come first, since the
 * other methods find looks through its tables. Changes of choice go through Cosmetics, which
 * uploads the record and raises an event; ApplyCosmetics() also asks for the settings to be read
 * again. The LoadInUsingCosmetics() overloads then copy the worn look into each definition.
 * Without a player's record nothing can be unlocked or applied.
 */
#include "online/player_cosmetics_mgr.h"

#include "core/log/log.h"
#include "defs/building_data.h"
#include "defs/defs_loader.h"
#include "defs/enums/thing_type.h"
#include "defs/equip_data.h"
#include "defs/item_data.h"
#include "defs/thing_collider_data.h"
#include "defs/thing_def.h"
#include "game/game_watch.h"
#include "mods/mods_mgr.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/race_def.h"
#include "online/dwy_event_mgr.h"
#include "online/enums/cosmetics_type.h"
#include "online/enums/ui_event.h"
#include "online/player_data_mgr.h"
#include "practice/beasts/ls_defs.h"
#include "things/item_defs.h"
#include "things/thing_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

bool CosmeticsData::get_UnLock() const {
  auto player = PlayerCosmeticsMgr::Instance()->get_PlayerCosmetics();
  // A look that is worn counts as unlocked even if the list lacks it. Without a player's record
  // only default looks are unlocked.
  return IsDefault == 1 ||
         (player && (player->UnLockCosmeticses.Contains(Name) || player->InUsing.get(Origin) == Name));
}

Dict<int, Str> CosmeticsData::get_LvModDic() const {
  if (!LvMods) return nullptr;
  auto byLevel = Dict<int, Str>::make();
  // If two shapes name the same level, the later one wins.
  for (auto& shape : LvMods) byLevel[shape->Lv] = shape->Mod;
  return byLevel;
}

// Null for an empty origin, before ThingMgr exists, and for types without a case here, such as
// Race. Horses are looked up among the items.
DefBase* CosmeticsDef::GetOriginDef() const {
  if (Origin.empty() || !ThingMgr::Instance) return nullptr;
  switch (Type) {
    case g_emCosmeticsType::Building: return ThingMgr::Instance->GetDef(g_emThingType::Building, Origin, false);
    case g_emCosmeticsType::Horse:
    case g_emCosmeticsType::Item: return itemDefOrNull(Origin);
    case g_emCosmeticsType::LsAnimal: return DefsLoader::GetDef(Origin, NpcMgr::m_mapRaceDefs);
    default: return nullptr;
  }
}

void Cosmetics::UnLockCosmetic(const Str& name) {
  UnLockCosmeticses.Add(name);
  // The record is changed before the upload and the event, so listeners that read it find the new
  // look.
  Upload(0);
  DwyEventMgr::Instance()->EventTrigger(g_emUIEvent::OnCosmeticsUpdate);
}

void Cosmetics::UseCosmetic(const Str& origin, const Str& name) {
  InUsing[origin] = name;
  Upload(0);
  DwyEventMgr::Instance()->EventTrigger(g_emUIEvent::OnCosmeticsUpdate);
}

Cosmetics* PlayerCosmeticsMgr::get_PlayerCosmetics() const { return PlayerDataMgr::Instance()->PlayerCosmetics; }

void PlayerCosmeticsMgr::LoadDef() {
  // All four tables start afresh, so a second reading keeps nothing of a look that has gone.
  skins_ = Dict<Str, Ref<CosmeticsData>>::make();
  origins_ = nullptr;
  parentOf_ = followerOf_ = nullptr;
  auto all = Dict<Str, Ref<CosmeticsDef>>::make();
  ModsMgr::Instance->LoadXmlDefs<CosmeticsDefs>("Settings/Cosmetics", [&](CosmeticsDefs* file, const Str& flag) {
    for (auto& def : file->Defs) {
      if (def->Type == g_emCosmeticsType::None) continue;
      def->FromMod = flag;
      // A later file replaces an earlier definition of the same type and origin. The table named
      // all goes by origin alone, so with two types for one origin it holds the last, while
      // origins_ keeps both.
      origins_[def->Type][def->Origin] = all[def->Origin] = def;
      if (!def->ParentOrigin.empty()) parentOf_[def->Origin] = def->ParentOrigin;
      for (auto& skin : def->CosmeticsDatas) {
        if (!skin) continue;
        // The look takes origin and type from its definition; get_UnLock() and
        // GetUnLockCosmetics() depend on both.
        skin->Origin = def->Origin;
        skin->Type = def->Type;
        skins_[skin->Name] = skin;
        // The key is the parent's look, the value the look that goes with it. There is room for
        // one follower per parent look; the last one read stays.
        if (!skin->ParentCosmetic.empty()) followerOf_[skin->ParentCosmetic] = skin->Name;
      }
    }
  });
  // Waits until the files have been read, because a later one may still replace an entry.
  ModsMgr::Instance->DoXmlDefsLanguage("Settings/Cosmetics", all);
}

// An unknown name is logged as an error. Where a look may rightly be absent, as when its mod is
// off, the code asks skins_ directly.
CosmeticsData* PlayerCosmeticsMgr::GetConsmeticsData(const Str& name) const {
  CosmeticsData* skin = skins_.get(name);
  if (!skin) KLog::Err("查找name为{0}的装扮失败", name);
  return skin;
}

int PlayerCosmeticsMgr::GetUnLockConsmeticsCount() const {
  return get_PlayerCosmetics() ? get_PlayerCosmetics()->UnLockCosmeticses.Count() : 0;
}

CosmeticsDef* PlayerCosmeticsMgr::GetOriginCosmeticsDef(g_emCosmeticsType type, const Str& name) const {
  return origins_.get(type).get(name);
}

// The origin's own choice comes first; if there is none, or its look isn't loaded, the parent's
// choice decides. Say origin B has parent A, the player wears a1 on A, and look b1 names a1 as its
// ParentCosmetic: then B is shown as b1, though InUsing holds nothing for B.
CosmeticsData* PlayerCosmeticsMgr::GetInUsingCosmetics(const Str& name) const {
  auto player = get_PlayerCosmetics();
  if (!player) return nullptr;
  if (CosmeticsData* skin = skins_.get(player->InUsing.get(name))) return skin->get_UnLock() ? skin : nullptr;
  Str parent = parentOf_.get(name);
  Str* followed = parent.empty() ? nullptr : player->InUsing.find(parent);
  Str* follower = followed ? followerOf_.find(*followed) : nullptr;
  return follower ? GetConsmeticsData(*follower) : nullptr;
}

List<Str> PlayerCosmeticsMgr::GetUnLockCosmetics(bool checkDlc) const {
  auto names = List<Str>::make();
  if (!get_PlayerCosmetics()) return names;
  for (auto& name : get_PlayerCosmetics()->UnLockCosmeticses) {
    auto skin = GetConsmeticsData(name);
    // Names whose look isn't loaded are left out even without checkDlc. With it, the origin's
    // definition must also be found and installed.
    if (!skin) continue;
    auto origin = checkDlc ? GetOriginCosmeticsDef(skin->Type, skin->Origin) : nullptr;
    auto def = origin ? origin->GetOriginDef() : nullptr;
    if (!checkDlc || (def && def->IsInstalled())) names.Add(name);
  }
  return names;
}

List<Ref<CosmeticsDef>> PlayerCosmeticsMgr::GetAllOriginDefByType(g_emCosmeticsType type) const {
  return origins_.get(type).Values();
}

void PlayerCosmeticsMgr::ForeachCos(const Action<Str, CosmeticsData*>& act) const {
  for (auto& [name, skin] : skins_)
    if (act) act(name, skin);
}

void PlayerCosmeticsMgr::UnLockCosmetics(const Str& name) {
  auto skin = GetConsmeticsData(name);
  // Looks that are already unlocked, default ones included, stop here, so they cause no upload and
  // no event.
  if (!get_PlayerCosmetics() || !skin || skin->get_UnLock()) return;
  get_PlayerCosmetics()->UnLockCosmetic(name);
  auto shown = GetInUsingCosmetics(skin->Origin);
  // Comes after the unlocking, because ApplyCosmetics() refuses a look that is still locked. A
  // look the player has chosen is kept; only an empty place or a default look gives way.
  if (AutoApplyCosmetics && (!shown || shown->IsDefault == 1)) ApplyCosmetics(name);
}

// The new look comes with the next reading of the definitions.
void PlayerCosmeticsMgr::ApplyCosmetics(const Str& name) {
  auto player = get_PlayerCosmetics();
  auto skin = GetConsmeticsData(name);
  // Choosing the worn look again does nothing, which saves an upload and a reading of all
  // settings.
  if (!player || !skin || !skin->get_UnLock() || player->InUsing.get(skin->Origin) == name) return;
  player->UseCosmetic(skin->Origin, name);
  GameWatch::Instance()->ReloadSettings = true;
}

// Uploads once for all types, and does so even if no choice was removed, as long as one of the
// types has a definition. The result tells whether a choice went; unlike ApplyCosmetics(), this
// doesn't ask for the settings to be read again.
bool PlayerCosmeticsMgr::ResetByTypes(const List<g_emCosmeticsType>& types) {
  auto player = get_PlayerCosmetics();
  if (!player) return false;
  bool any = false, removed = false;
  for (auto type : types) {
    for (auto& def : GetAllOriginDefByType(type)) {
      any = true;
      removed |= player->InUsing.Remove(def->Origin);
    }
  }
  if (any) player->Upload(0);
  return removed;
}

// A look that isn't there stays chosen: its mod may be on again another evening.
void PlayerCosmeticsMgr::AlignInUsingCosmetic() {
  auto player = get_PlayerCosmetics();
  if (!player) return;
  for (auto& origin : player->InUsing.Keys()) {
    CosmeticsData* skin = skins_.get(player->InUsing[origin]);
    if (skin && !skin->get_UnLock()) player->InUsing.Remove(origin);
  }
}

void PlayerCosmeticsMgr::CheckOriginBuildingAutoUnLock(int level) {
  auto player = get_PlayerCosmetics();
  if (!player) return;
  for (auto& [origin, name] : player->InUsing) {
    CosmeticsData* skin = skins_.get(name);
    // An UnLockOriginLevel of 0 means that the look doesn't unlock its building. With 3, level 2
    // is passed over and level 3 unlocks. Only looks in InUsing count, not those that follow a
    // parent's.
    if (!skin || !skin->get_UnLock() || skin->UnLockOriginLevel == 0 || level < skin->UnLockOriginLevel) continue;
    ThingDef* def = ThingMgr::Instance->GetDef(g_emThingType::Building, skin->Origin);
    // Buildings with an AutoUnLock of 1 or more aren't unlocked here, and those already in the
    // school's list aren't unlocked again.
    if (def && def->Building && def->Building->AutoUnLock < 1 &&
        !SchoolMgr::Instance->IsBuildingInUnLockList(skin->Origin))
      SchoolMgr::Instance->UnLockBuilding(skin->Origin);
  }
}

bool PlayerCosmeticsMgr::IsOriginBuildingUnLockByCostume(const Str& origin) const {
  auto player = get_PlayerCosmetics();
  Str name = player ? player->InUsing.get(origin) : Str();
  CosmeticsData* skin = skins_.get(name);
  // The same level rule as above, measured by the school's present level; this only answers and
  // unlocks nothing.
  return skin && skin->UnLockOriginLevel != 0 && int(SchoolMgr::Instance->Level) >= skin->UnLockOriginLevel;
}

namespace {
// An empty value leaves the target alone, so a look need only give what it changes.
void put(Str& target, const Str& value) {
  if (!value.empty()) target = value;
}
}  // namespace

void PlayerCosmeticsMgr::LoadInUsingCosmetics(g_emCosmeticsType type, ThingDef* def) {
  // No looks are applied while InTeach is set; the definitions then keep their own values. The
  // other overloads do the same.
  auto skin = def && !GameWatch::Instance()->InTeach ? GetInUsingCosmetics(def->Name) : nullptr;
  if (!skin) return;
  // Done for each type; what comes after the test for Building below is for buildings alone.
  put(def->TexPath, skin->TexPath);
  if (type == g_emCosmeticsType::Horse && def->Item && def->Item->Equip && def->Item->Equip->HorseData)
    put(def->Item->Equip->HorseData->CosmeticsMod, skin->Mod);
  if (type != g_emCosmeticsType::Building) return;
  if (auto building = def->Building.get()) {
    put(building->WoodTexPath, skin->WoodTexPath);
    put(building->WorkTexPath, skin->WorkTexPath);
    if (building->Drive) put(building->Drive->DrivingTexPath, skin->DrivingTexPath);
    if (auto snow = skin->SnowRenderData.get()) building->SnowRenderData = {snow->x, snow->y, snow->z};
  }
  // Zero or less means that the look gives no scale.
  if (skin->TexScale > 0) def->TexScale = skin->TexScale;
  // Offsets are written only into a collider that the definition already has; none is made for a
  // look.
  if (auto collider = def->Collider.get()) {
    if (skin->Offset) collider->Offset = {skin->Offset->x, skin->Offset->y};
    if (!skin->OffsetGroup.empty()) {
      // A new list takes the place of the old one, so the building's own offsets don't mix with
      // the look's.
      collider->OffsetGroup = List<Vec2>::make();
      for (auto& offset : skin->OffsetGroup) collider->OffsetGroup.Add({offset->x, offset->y});
    }
  }
}

void PlayerCosmeticsMgr::LoadInUsingCosmetics(g_emCosmeticsType type, RaceDef* def) {
  auto skin = def && !GameWatch::Instance()->InTeach ? GetInUsingCosmetics(def->Name) : nullptr;
  if (!skin) return;
  // A beast takes its model from the look itself, a race from the look's RaceData. Other types
  // change nothing here.
  if (type == g_emCosmeticsType::LsAnimal) {
    put(def->Mod, skin->Mod);
    put(def->Rolepaint, skin->RaceRolepaint);
  } else if (type == g_emCosmeticsType::Race) {
    put(def->TexPath, skin->TexPath);
    if (skin->RaceData) put(def->Mod, skin->RaceData->Mod);
  }
}

// Spirit beasts change their shape as they grow.
void PlayerCosmeticsMgr::LoadInUsingCosmetics(g_emCosmeticsType, LsPropertyExtraDef* def) {
  constexpr int SpiritBeast = 2;
  // Only the definition named GrowPercent holds the shapes by level.
  if (!def || def->Name != "GrowPercent" || GameWatch::Instance()->InTeach) return;
  for (auto& ofRace : def->RaceExtra) {
    // Races are found by name, so they have to be loaded before this definition; one that isn't
    // found is passed over.
    RaceDef* race = DefsLoader::GetDef(ofRace->Race, NpcMgr::m_mapRaceDefs);
    auto skin = race && race->AnimalType == SpiritBeast ? GetInUsingCosmetics(race->Name) : nullptr;
    if (!skin) continue;
    const Dict<int, Str> shapes = skin->get_LvModDic();
    // A shape belongs to the level whose MaxV equals its Lv: a shape for 50 replaces NpcMod where
    // MaxV is 50, while a level ending at 60 keeps its own unless the look has a shape for 60.
    for (auto& level : ofRace->Lv)
      if (Str* shape = shapes.find(level->MaxV)) put(level->NpcMod, *shape);
  }
}

}  // namespace Tolvaran

#include "online/player_cosmetics_mgr.inc"
