// Magic: its definitions, the scripts that do it, and what people think of it.
#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/script/given_names.h"
#include "game/load_defs.h"
#include "lua/lua_mgr.h"
#include "npc/enums/relation_level.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc.h"
#include "npc/population/npc_mgr.h"
#include "practice/enums/magic_kind.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"

namespace Tolvaran {

// Unlike loadBodies and loadGods it does not check whether loading is needed, so each call reads
// the definitions.
void PracticeMgr::loadMagic() {
  KLog::Dbg("Load MagicDefs");
  DefsLoader::LoadXmlInheritDefs<MagicDefs>("Settings/Practice/Magic", m_mapMagicDefs, {.list = &MagicDefs::Magics});
  KLog::Dbg("Load MagicDefs Count:{0}", m_mapMagicDefs.Count());
}

MagicDef* PracticeMgr::GetMagicDef(const Str& name) {
  MagicDef* def = DefsLoader::GetDef(name, m_mapMagicDefs);
  // The result is null either way; the error is logged only if GivenNames::deny returns false.
  if (!def && !GivenNames::deny(name, m_mapMagicDefs)) KLog::Err("cant find magic:{0}", name);
  return def;
}

void PracticeMgr::UnLockAllMagic(Npc* npc) {
  for (auto& [name, magic] : m_mapMagicDefs) {
    // Magic that is not installed is passed over and stays unknown to the npc.
    if (magic->IsInstalled()) npc->get_Practice()->AddMagic(name);
  }
}

MagicBase* PracticeMgr::GetMagicClass(const Str& name) {
  MagicDef* def = GetMagicDef(name);
  if (!def) return nullptr;
  // A reference, so the next line fills the entry in place. The object is initialised with the
  // name of the magic that asked first and then serves the others of its class.
  auto& shared = MagicClasses[def->ClassName];
  if (!shared) shared = NewMagicClass(name);
  return shared;
}

Ref<MagicBase> PracticeMgr::NewMagicClass(const Str& name) {
  if (!GetMagicDef(name)) return nullptr;
  auto magic = make<MagicBase>();
  magic->Init(name);
  return magic;
}

// Sets mood and dissatisfaction by kind, then the favour towards the caster. Kind None skips the
// first two but still reaches the favour. Dissatisfaction grows by 10 for VeryBad and by 4 for
// other harmful kinds.
void PracticeMgr::AddMagicMood(MagicDef* magic, Npc* target, Npc* caster) {
  bool good = magic->Kind == g_emMagicKind::Good;
  if (good) {
    target->AddMood(magic->TargetMood.empty() ? Str("NiceThing1") : magic->TargetMood);
  } else if (magic->Kind != g_emMagicKind::None) {
    target->AddMood("TerribleThing1");
    target->AddDissatisfaction(magic->Kind == g_emMagicKind::VeryBad ? 10 : 4);
  }
  if (!magic->CastFavour.empty()) {
    target->AddFavour(caster, magic->CastFavour);
  } else {
    target->AddFavour(caster, good ? "BeMagicBood" : "BeMagicBad");
  }
}

// What an onlooker feels depends on how close he is to npc, the one the magic was done to. The
// caster does not judge his own magic.
void PracticeMgr::AddMagicLookMood(const Str& magicname, Npc* npc, Npc* looker, Npc* caster) {
  MagicDef* magic = GetMagicDef(magicname);
  if (!magic || looker == caster) return;
  bool good = magic->Kind == g_emMagicKind::Good;
  // There is no relation to weigh here. Magic without a target moves the looker either way; on a
  // creature that is not of a smart race, good magic leaves him cold.
  if (!npc || !npc->get_IsSmartRace()) {
    if (!npc || !good) looker->AddMood(good ? "NiceThing2_1" : "TerribleThing6");
    return;
  }
  // row is the ending of the mood's name: 2 for those without a close tie, 3 for friends, 4 for
  // lovers, 5 for family.
  Str relation, row = "2";
  int grudge = 1;
  // The call also fills relation, which is put before the name further down.
  switch (looker->get_RelationData()->GetMaxRelationLevel(npc, relation)) {
    case g_emRelationLevel::Family1:
    case g_emRelationLevel::Family2: row = "5", grudge = 4; break;
    case g_emRelationLevel::Friend: row = "3", grudge = 3; break;
    case g_emRelationLevel::Fancy:
    case g_emRelationLevel::Lover: row = "4", grudge = 5; break;
    default: break;
  }
  Str name = npc->GetName();
  if (!relation.empty())
    name = NpcMgr::Instance->GetRelationDef(relation)->GetRelationName(looker, npc) +
           TFMgr::Instance->get_SpaceConnectStr() + name;
  // grudge is the full amount for Bad and is doubled for VeryBad, so very bad magic on a friend
  // costs 6.
  if (magic->Kind == g_emMagicKind::Bad) looker->AddDissatisfaction(grudge);
  if (magic->Kind == g_emMagicKind::VeryBad) looker->AddDissatisfaction(grudge * 2);
  // Row 2 means no close tie to npc, and such a looker keeps his opinion of the caster.
  if (row != "2" && caster) looker->AddFavour(caster, good ? "MagicGood" : "MagicBad", name);
  looker->AddMood((good ? "NiceThing" : "TerribleThing") + row, name);
}

}  // namespace Tolvaran
