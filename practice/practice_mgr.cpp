/*
 * Loads the definitions of practice, such as gongs, spells and formulas, into shared maps, then
 * looks them up, draws from them at random and offers them to the handbook. InitConfig() has to
 * fill the maps before Init() runs, since Init() passes their contents to the handbook. Gongs made
 * up during play live in RGongMgr, which GetGongDef() asks before the loaded ones and which takes
 * part in saving and loading. Random choices share one helper that walks a list of names from a
 * random place.
 */
#include "practice/practice_mgr.h"

#include <set>

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "core/log/log.h"
#include "core/text/string_util.h"
#include "defs/enums/thing_type.h"
#include "defs/stand_ins.h"
#include "defs/thing_def.h"
#include "fight/fabao_he_lian_mgr.h"
#include "game/game_watch.h"
#include "game/load_defs.h"
#include "game/world.h"
#include "mods/mod_faults.h"
#include "npc/npc.h"
#include "npc/population/noted_lists.h"
#include "practice/npc_practice.h"
#include "practice/random_gongs/random_gong_mgr.h"
#include "practice/taught.h"
#include "save/records/sl_game.h"
#include "save/records/sl_taught.h"
#include "story/handbook/all_illustrated_hand_mgr.h"
#include "things/item_defs.h"
#include "things/thing_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

namespace {

// The callback's type is wrapped in type_identity_t so that it takes no part in template
// deduction. Without that, neither a lambda nor the empty default could be turned into the
// std::function.
template <class Defs, class Def>
void load(const char* what, std::string_view folder, Dict<Str, Ref<Def>>& defs,
          const std::type_identity_t<std::function<void(Def* def, Def* former)>>& each = {}) {
  KLog::Dbg("Load {0}", what);
  DefsLoader::LoadXmlInheritDefs<Defs>(folder, defs, {.each = each});
  KLog::Dbg("Load {0} Count:{1}", what, defs.Count());
}

// Goes round the definitions from a random one on.
template <class Def, class Fits>
Str randomName(const Dict<Str, Ref<Def>>& defs, Fits fits, const List<Str>& names) {
  int n = names.Count();
  if (!n) return nullptr;
  // The start lies between 0 and n - 1, and the walk wraps round, so a fitting name is found if
  // there is one. With few fitting names, one that follows a long run of unfitting ones comes up
  // more often.
  int start = World::RandomRange(1, n + 1) - 1;
  for (int i = 0; i < n; ++i) {
    const Str& name = names[(start + i) % n];
    // The list may hold names that the map doesn't; those are passed over.
    if (Def* def = defs.get(name); def && fits(def)) return name;
  }
  return nullptr;
}
template <class Def, class Fits>
Str randomName(const Dict<Str, Ref<Def>>& defs, Fits fits) {
  return randomName(defs, fits, defs.Keys());
}

std::set<std::string> withTemplate;  // spells that have one of their own, and not from their parent

// Whether a method can come up by chance. It may have that from its parent.
bool mayBeDrawn(GongDef* gong) { return PracticeMgr::Instance->GetGongDef(gong->Name)->Hide <= 1; }

}  // namespace

// Made in the constructor because InitConfig() uses it at once.
PracticeMgr::PracticeMgr() : RGongMgr(new RandomGongMgr) {}

Str PracticeMgr::get_Desc() const { return TFMgr::Get("修行运转之法"); }

// The maps that pass through needsLoading() are skipped when they need no loading, while the
// settings of RGongMgr, the gods and the bodies are gone through on every call.
void PracticeMgr::InitConfig() {
  RGongMgr->LoadSetting();
  if (needsLoading(m_mapMagicDefs)) loadMagic();
  if (needsLoading(m_mapGongDefs)) loadGongs();
  if (needsLoading(sDanFormulaDefs))
    load<DanFormulaDefs>("DanFormulaDefs", "Settings/Practice/DanFormula", sDanFormulaDefs);
  if (needsLoading(sFabaoFormulaDefs))
    load<FabaoFormulaDefs>("FabaoFormulaDefs", "Settings/Practice/FabaoFormula", sFabaoFormulaDefs);
  if (needsLoading(s_mapSpellDefs)) loadSpells();
  FabaoHeLianMgr::InitFabaoHelianDef();
  loadGods();
  loadBodies();
}

void PracticeMgr::loadGongs() {
  // Translations name the necks by their place.
  auto inOrder = [](GongDef* gong, auto) {
    const Str& mod = gong->FromMod;
    // Sorting by Location makes a neck's place independent of the order in which a definition
    // lists them.
    for (auto& stage : gong->Stages) stage->Necks.Sort([](auto& a, auto& b) { return a->Location < b->Location; });
    // A gong with a Parent isn't reported, since it may get its stages from there. Only mods are
    // told.
    if (!mod.empty() && gong->Parent.empty() && gong->Stages.empty())
      ModFaults::tellOf(mod, "nobody can practise " + gong->Name.str() + ": it has neither a Parent nor <Stages>",
                        "Practice/Gong", gong->Name);
  };
  load<GongDefs>("GongDefs", "Settings/Practice/Gong", m_mapGongDefs, inOrder);
  // Comes after the loading, when the map holds the gongs from the whole folder and a parent can
  // be looked for among them.
  mendParents(m_mapGongDefs, StandIn::Gong);
}

void PracticeMgr::loadSpells() {
  // Both records are rebuilt by the callback below. Without clearing them, names from an earlier
  // loading would stay.
  illhanditem = List<Str>::make();
  withTemplate.clear();
  KLog::Dbg("Load SpellDefs");
  auto note = [](SpellDef* spell, SpellDef*) {
    const Str& mod = spell->FromMod;
    withTemplate.erase(spell->Name.str());  // a mod may have defined it anew, without one
    if (!spell->Template.empty()) withTemplate.insert(spell->Name.str());
    // The handbook's list takes only spells that don't come from a mod, and a name that turns up
    // again isn't added twice.
    if (mod.empty() && !illhanditem.Contains(spell->Name)) illhanditem.Add(spell->Name);
    // An UnLock that was left out counts as offered; one of zero or less doesn't. Spells without a
    // display name aren't reported either.
    const bool isOffered = !spell->DisplayName.empty() && (spell->UnLock == UNSET || spell->UnLock > 0);
    if (!mod.empty() && isOffered && spell->Parent.empty() && spell->Template.empty())
      ModFaults::tellOf(mod, "nobody can trace " + spell->Name.str() + ": it has neither a Parent nor a <Template>",
                        "Practice/Spell", spell->Name);
  };
  DefsLoader::LoadXmlInheritDefs<SpellDefs>("Settings/Practice/Spell", s_mapSpellDefs, {.each = note});
  mendParents(s_mapSpellDefs, "Spell_SYSLOST");
  KLog::Dbg("Load SpellDefs Count:{0}", s_mapSpellDefs.Count());
  // Descriptions write a line break as a backslash and an n; here the pair becomes a real one.
  for (auto& [name, spell] : s_mapSpellDefs)
    if (!spell->Desc.empty()) spell->Desc = replaceAll(spell->Desc.str(), "\\n", "\n");
}

void PracticeMgr::Init() {
  Instance = this;
  SkillTree = new NpcSkillTree;
  InitAllIllustratedHand();
}

void PracticeMgr::Destroy() {
  // The magic classes end while Instance still points here, and the pointer is dropped last.
  for (auto& [name, magic] : MagicClasses) magic->Destory();
  MagicClasses.Clear();
  Instance = nullptr;
}

void PracticeMgr::Save(SL_GAME* data) {
  RGongMgr->Save(data);
  // The updated record goes both into the save and back into taught_, so the next save starts from
  // it.
  data->Taught = taught_ = Taught::now(taught_);
}
void PracticeMgr::Load(SL_GAME* data) {
  RGongMgr->Load(data);
  taught_ = data->Taught;
  // Works on the record just read, so it must follow the assignment.
  Taught::catchUp(taught_);
}
void PracticeMgr::AfterLoad(SL_GAME*) { RGongMgr->AfterLoad(); }
// A new game has no more gongs to wait for, either.
void PracticeMgr::OnBeginRun() {
  RGongMgr->AfterLoad();
  // People without a practice are passed over; the rest check their stage against the definitions
  // as they now are.
  for (auto& thing : ThingMgr::Instance->GetThingList(g_emThingType::Npc))
    if (NpcPractice* practice = as<Npc>(thing.get())->get_Practice()) practice->meetChangedStage();
}

GongDef* PracticeMgr::GetGongDef(const Str& name) {
  // A name that looks random but that RGongMgr doesn't know falls through to the loaded gongs and
  // their fallback.
  GongDef* madeUp = IsRandomGong(name) ? RGongMgr->GetGongDef(name) : nullptr;
  return madeUp ? madeUp : defOr(StandIn::Gong, name, m_mapGongDefs);
}

DanFormulaDef* PracticeMgr::GetDanFormulaDef(const Str& name) { return DefsLoader::GetDef(name, sDanFormulaDefs); }

FabaoFormulaDef* PracticeMgr::GetFabaoFormulaDef(const Str& name) {
  FabaoFormulaDef* def = DefsLoader::GetDef(name, sFabaoFormulaDefs);
  // A missing artifact formula is reported by name here, while GetDanFormulaDef() hands its result
  // on unchecked.
  GException::G_Assert(def, name);
  return def;
}

List<Str> PracticeMgr::GetAllCanRandomGongName(g_emGongKind gkind) const {
  auto names = List<Str>::make();
  for (auto& [name, gong] : m_mapGongDefs) {
    if (mayBeDrawn(gong) && gong->GongKind == gkind) names.Add(name);
  }
  return names;
}

Str PracticeMgr::RandomGong(g_emGongKind kind) {
  return randomName(m_mapGongDefs, [&](GongDef* gong) { return mayBeDrawn(gong) && gong->GongKind == kind; });
}

Str PracticeMgr::RandomUnLockGong() {
  // Skips the gongs the school has already unlocked; if none remain, the name is null.
  return randomName(m_mapGongDefs,
                    [](GongDef* gong) { return mayBeDrawn(gong) && !SchoolMgr::Instance->IsGongUnLocked(gong->Name); });
}

void PracticeMgr::UnLockAllDan(Npc* npc) {
  for (auto& [name, formula] : sDanFormulaDefs) {
    ThingDef* made = itemDefOrNull(formula->ItemName);
    // The pill itself must exist and be installed as well as its formula, or the person would
    // learn to make something that isn't there.
    if (formula->IsInstalled() && made && made->IsInstalled()) npc->get_Practice()->LearnDanFormulas(name);
  }
}

void PracticeMgr::UnLockAllFabao(Npc* npc) {
  for (auto& [name, formula] : sFabaoFormulaDefs) {
    if (formula->IsInstalled()) npc->get_Practice()->LearnFabaoFormulas(name);
  }
}

void PracticeMgr::InitAllIllustratedHand() {
  auto handbook = AllIllustratedHandMgr::Instance.get();
  if (!handbook) return;
  for (auto& [name, magic] : m_mapMagicDefs)
    if (magic->FromMod.empty()) handbook->AddMagicData(GetMagicDef(name));
  // The map is used for the names and the FromMod test, but the handbook gets what GetGongDef()
  // returns, as with magic and spells.
  for (auto& [name, gong] : m_mapGongDefs)
    if (gong->FromMod.empty()) handbook->AddGongData(GetGongDef(name));
  for (auto& name : illhanditem) handbook->AddSpellData(GetSpellDef(name));
}

// --- Talismans ---

SpellDef* PracticeMgr::GetSpellDef(const Str& name) { return defOr("Spell_SYSLOST", name, s_mapSpellDefs); }

constexpr const char* Spells = "Spells";

void NotedLists::addSpells(bool withoutMods) {
  // Without mods the list is the one loadSpells() collected; otherwise it is every loaded spell.
  add(Spells, [&] { return withoutMods ? PracticeMgr::illhanditem : PracticeMgr::s_mapSpellDefs.Keys(); });
}

Str PracticeMgr::RandomSpellName() {
  // A spell must be installed and have a template of its own. One that only inherits its template
  // isn't in withTemplate and so isn't drawn.
  return randomName(
      s_mapSpellDefs, [](SpellDef* spell) { return spell->IsInstalled() && withTemplate.contains(spell->Name.str()); },
      NotedLists::of(Spells, s_mapSpellDefs.Keys()));
}

ThingDef* PracticeMgr::GetSpellDefByLevel(int level) {
  // The level is a place in ItemSpellNames. One outside the list gives null, which
  // GetSpellIconByLevel() turns into an empty path.
  if (level < 0 || level >= ItemSpellNames.Count()) return nullptr;
  return ThingMgr::Instance->GetDef(g_emThingType::Item, ItemSpellNames[level]);
}

Str PracticeMgr::GetSpellIconByLevel(int level) {
  ThingDef* def = GetSpellDefByLevel(level);
  return def ? def->TexPath : Str();
}

}  // namespace Tolvaran

#include "practice/practice_mgr.inc"
