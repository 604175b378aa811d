/*
 * Keeps a static table of effect definitions by name, beside the effects that people bear, keyed
 * by ID. InitConfig fills the table from settings and has to run before Init reads it; defOf adds
 * definitions for traits and experiences when they are first asked for. make builds an effect
 * without a bearer, RegisterModifier numbers and lists it, UnRegisterModifier takes it out again.
 * Save stores the definitions along with the effects, so that Load can compare, through deedsOf,
 * what an effect did then with what its definition does now.
 */
#include "story/modifiers/modifier_mgr.h"

#include <map>
#include <set>

#include "assets/tf_mgr.h"
#include "core/json/json.h"
#include "core/json/lost_names.h"
#include "core/log/log.h"
#include "core/object/make_named.h"
#include "core/reflect/lib.h"
#include "core/script/given_names.h"
#include "core/script/piles.h"
#include "core/tables/inherit.h"
#include "core/text/convert.h"
#include "core/text/string_util.h"
#include "defs/defs_loader.h"
#include "defs/stand_ins.h"
#include "game/define/game_define.h"
#include "game/game_watch.h"
#include "game/once_begun.h"
#include "game/world.h"
#include "mods/made_by_player.h"
#include "npc/npc.h"
#include "npc/npc_base_property.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_experience_mgr.h"
#include "npc/population/npc_feature_mgr.h"
#include "npc/population/npc_trait_defs.h"
#include "npc/property_mgr.h"
#include "save/records/sl_game.h"
#include "save/records/sl_modifiers.h"
#include "story/modifiers/modifier_base.h"
#include "things/made_items/copies.h"
#include "things/made_items/custom_item_mgr.h"

namespace Tolvaran {

namespace {

constexpr std::string_view FengshuiPrefix = "FSZhenWu_";
// "FSZhenWu_12" gives 12. A name without the prefix gives 0, so callers can treat 0 as "not one of
// these".
int fengshuiNumber(std::string_view name) {  // 0: it is no effect of fengshui treasures
  return name.starts_with(FengshuiPrefix) ? toValue<int>(name.substr(FengshuiPrefix.size())) : 0;
}

// Without the years that it gives, the old would die before the mod is back.
bool givesYears(const ModifierPropertyData& property) {
  // One negative among the four amounts is enough to count as taking, even if the others add.
  const bool takes = std::min({property.AddV, property.AddP, property.BAddV, property.BAddP}) < 0;
  return !takes && (property.Name == "MaxAge" || property.Name == "Physique");
}

// What stands in for an effect whose mod is gone. Nobody may be left who would end it, so that an endless one rests
// until the mod is back. What it has taught stays: it may be known from elsewhere, too.
Ref<ModifierDef> standInFor(ModifierDef* former) {
  // An effect that ends by itself keeps its saved definition unchanged and simply runs out.
  if (!former->isEndless()) return former;
  // Works on a copy, because the saved definition is still needed: Load hands it to the bearers as
  // the former one.
  auto standIn = fromJson<ModifierDef>(toJson(former));
  standIn->Name = former->Name;
  standIn->FromMod = {};
  standIn->_Init = true;
  if (standIn->BaseFive.sv().find('-') != std::string_view::npos)
    standIn->BaseFive = {};  // else it may give years, too
  // Of the properties, those that purely add to MaxAge or Physique stay. An entry with AddV 10 and
  // AddP -0.1 goes, since its smallest amount is below 0.
  standIn->Properties.RemoveAll([](auto& property) { return !givesYears(*property); });
  standIn->Skills = {};
  standIn->BanJobs = {};
  standIn->BanBodyParts = {};
  standIn->SpecialFlags = {};
  standIn->WorldFlags = {};
  standIn->MapProperties = {};
  standIn->ModScale = 0;
  standIn->NpcModPath = {};
  // If the stripping has changed nothing that deedsOf looks at, the saved definition itself is
  // used and the copy is dropped.
  return ModifierMgr::deedsOf(*standIn) == ModifierMgr::deedsOf(*former) ? Ref(former) : standIn;
}

// What stands for a trait that is gone for now gives nothing by itself.
bool isOfLostTrait(const ModifierDef& def) {
  // An empty name means that the definition stems from no trait, so it isn't lost; a name is lost
  // when its table has no such key.
  const auto lacks = [](auto& all, const Str& name) { return !name.empty() && !all.ContainsKey(name); };
  return lacks(NpcFeatureMgr::m_mapFeatureDefs, def.FromFeature) ||
         lacks(NpcExperienceMgr::s_mapcExperienceDefs, def.FromExperience);
}

// Those that people had when the game was loaded do what scripts have made of them since.
void followScripts(const List<Ref<ModifierBase>>& loaded, const std::map<Str, std::string>& deeds) {
  // Compares each definition with its deeds as noted at the end of loading. Where they differ, the
  // old state is rebuilt from that text, once per name, and shared by all bearers.
  std::map<Str, Ref<ModifierDef>> changed;
  for (auto& [name, before] : deeds) {
    ModifierDef* now = DefsLoader::GetDef(name, ModifierMgr::m_mapModifierDefs);
    if (!now || ModifierMgr::deedsOf(*now) == before) continue;
    auto former = fromJson<ModifierDef>(before);
    // deedsOf leaves out the name, so it has to be set by hand after reading the text back.
    former->Name = name;
    former->_Init = true;
    changed[name] = former;
  }
  for (auto& modifier : loaded) {
    const auto former = changed.find(modifier->def->Name);
    // Effects may have ended between loading and this call. The ID must still lead to this very
    // object, not to another one registered under the same number.
    const bool isThere = modifier->Mgr && ModifierMgr::Instance->FindByID(modifier->ID) == modifier;
    if (isThere && former != changed.end()) modifier->takeFormer(former->second);
  }
}

// A mod has given them a class since the game was saved. It will be told of their end, so it hears of the beginning.
void enterNewClasses(const List<Ref<ModifierBase>>& loaded) {
  for (auto& modifier : loaded)
    if (modifier->helper && modifier->Mgr->m_lisModifiers.Contains(modifier))
      modifier->helper->Enter(modifier, modifier->Mgr->me);
}

}  // namespace

std::string ModifierMgr::deedsOf(const ModifierDef& def) {
  using D = ModifierDef;
  // The text serves two ends: equal strings mean equal deeds, and followScripts can turn it back
  // into a definition. A field that a bearer has to give back at the end belongs in this list, or
  // changes to it go unnoticed in Load.
  return toJson(copyOf(&def, &D::BaseFive, &D::Properties, &D::Skills, &D::BanJobs, &D::SpecialFlags, &D::WorldFlags,
                       &D::MapProperties, &D::BanBodyParts, &D::ModScale, &D::NpcModPath, &D::UnLockMagic,
                       &D::QuenchingMethods, &D::UnLockAttitude));
}

Str ModifierMgr::get_Desc() const { return TFMgr::Get("天道影响"); }

void ModifierMgr::InitConfig() {
  // The table is static, so a second call keeps it unless the settings are to be read anew.
  if (m_mapModifierDefs && !GameWatch::Instance()->ReloadSettings) return;
  FSZhenWuCount = 0;
  DefsLoader::LoadXmlInheritDefs<ModifierDefs>(
      "Settings/Modifiers", m_mapModifierDefs, {.each = [](ModifierDef* def, auto) {
        MadeByPlayer::mark(*def);
        // Holds the highest number rather than a count: names numbered 1, 2 and 7 give 7.
        // Definitions read while MadeByPlayer::reads is set don't raise it.
        if (!MadeByPlayer::reads) FSZhenWuCount = std::max(FSZhenWuCount, fengshuiNumber(def->Name.sv()));
      }});
}

void ModifierMgr::Init() {
  Instance = this;
  CustomItemMgr::s_customItemModifiers = nullptr;  // what a friend has made may be off
  CustomItemMgr::s_customItemModifier2Type = nullptr;
  for (auto& [name, def] : m_mapModifierDefs)
    if (def->OtherWorld == 1 && def->DownMod < 1) CustomItemMgr::get_Instance()->AddCustModifier(def);
}

// Returns null for an unknown name. The name is noted as lost in either case, but the error is
// logged only if GivenNames::deny doesn't take care of it.
ModifierDef* ModifierMgr::GetDef(const Str& name) {
  ModifierDef* def = DefsLoader::GetDef(name, m_mapModifierDefs);
  if (!def) {
    if (!GivenNames::deny(name, m_mapModifierDefs)) KLog::Err("cant find modifier {0}", name);
    LostNames::note("ModifierDef", name);
  }
  return def;
}

// Builds the definition at the first call and finds it by its key later: a feature named "Brave"
// is kept as "_F_Brave". The general definition is the ground, and what the origin defines itself
// goes on top.
template <class Origin>
ModifierDef* ModifierMgr::defOf(Origin* origin, const char* mark, const char* base, Str ModifierDef::*from) {
  if (!origin) return nullptr;
  const Str key = mark + origin->Name.str();
  Ref<ModifierDef> def = m_mapModifierDefs.get(key);
  if (!def) {
    def = new ModifierDef;
    if (ModifierDef* general = GetDef(base)) inherit(def, general);
    def->Name = key;
    def.get()->*from = origin->Name;
    if (ModifierDef* own = origin->ModifierDef) {
      // The origin's own definition inherits from the one just built and then takes its place, so
      // the table holds the origin's object and not a copy.
      inherit(own, def);
      def = own;
    }
    def->_Init = true;
    m_mapModifierDefs[key] = def;
  }
  // Set at every call, so that a definition already in the table also follows its origin.
  def->FromMod = origin->FromMod;
  return def;
}

ModifierDef* ModifierMgr::GetDefFromFeature(NpcFeatureDef* feature) {
  return defOf(feature, "_F_", "FeatureModifierBase", &ModifierDef::FromFeature);
}

ModifierDef* ModifierMgr::GetDefFromExperience(NpcExperienceDef* experience) {
  return defOf(experience, "_E_", "ExperienceModifierBase", &ModifierDef::FromExperience);
}

// Replaces a definition of the same name; effects made earlier aren't touched here.
void ModifierMgr::AddModifier(ModifierDef* def) {
  if (def) m_mapModifierDefs[def->Name] = def;
}

void ModifierMgr::RemoveModifier(const Str& name) {
  if (!name.empty()) m_mapModifierDefs.Remove(name);
}

// Null in, null out, so NewModifier gives null for an unknown name.
Ref<ModifierBase> ModifierMgr::make(ModifierDef* def) {
  if (!def) return nullptr;
  Ref modifier = makeNamed<ModifierBase>(findClassByShortName(def->ClassName));
  // Its maker has been told of the slip. Whoever bears the effect must not be lost by it.
  if (!modifier) modifier = makeNamed<ModifierBase>(findClassByShortName("Modifier_Normal"));
  modifier->Init(def);
  return modifier;
}

Ref<ModifierHelper> ModifierMgr::GetModifierScript(const Str& name) {
  Ref script = new ModifierHelper;
  script->Init(name);
  return script;
}

Str ModifierMgr::RandomFSItemModifier() {
  std::vector<Str> names;  // mods leave gaps between the numbers
  // With FSZhenWuCount at 10, names numbered 1 to 8 can be drawn. The result is an empty string if
  // there are none.
  for (auto& [name, def] : m_mapModifierDefs)
    if (const int number = fengshuiNumber(name.sv()); number > 0 && number < FSZhenWuCount - 1) names.push_back(name);
  return names.empty() ? Str() : names[World::RandomRange(0, int(names.size()))];
}

// With checkID, an effect that already has an ID is left alone. Otherwise an ID of 0 is replaced
// by the next free one: at MID 7 the effect gets 7 and MID becomes 8. An ID that is already set is
// kept and overwrites the entry under that number.
void ModifierMgr::RegisterModifier(ModifierBase* m, bool checkID) {
  if (checkID && m->ID >= 1) return;
  if (m->ID == 0) m->ID = MID++;
  m_mapModifiers[m->ID] = m;
}

void ModifierMgr::UnRegisterModifier(ModifierBase* m) {
  if (!m) return;
  m_mapModifiers.Remove(m->ID);
  ScriptPiles::leave(m);
  m->listen(false);  // it would hold somebody who is gone, with all that was his
}

// Moves MID past every ID in use: with MID 5 and IDs 3 and 9 it becomes 10. It never goes down.
void ModifierMgr::UpdateMID() {
  for (auto& [id, modifier] : m_mapModifiers) MID = std::max(MID, id);
  ++MID;
}

void ModifierMgr::Save(SL_GAME* data) {
  auto& saved = *(data->Modifier = new SL_MODIFIERS);
  // Should there be too many for a save, it lacks the last ones: those that somebody has several times.
  std::set<std::pair<NpcPropertyMgr*, ModifierDef*>> firsts;
  std::vector<Ref<ModifierBase>> repeated;
  for (auto& [id, modifier] : m_mapModifiers) {
    // Effects without a bearer, and those of corpses, aren't saved.
    if (!modifier->Mgr || !modifier->Mgr->me || modifier->Mgr->me->IsCorpse) continue;
    if (ModifierDef* def = modifier->def) saved.defs[def->Name] = def;
    // The first effect of a definition on a bearer goes in at once. Further ones wait until the
    // loop is over, which puts them at the end.
    if (firsts.emplace(modifier->Mgr, modifier->def).second)
      saved.data[id] = modifier;
    else
      repeated.push_back(modifier);
  }
  for (auto& modifier : repeated) saved.data[modifier->ID] = modifier;
  saved.id = MID;
}

void ModifierMgr::Load(SL_GAME* data) { Load(data->Modifier); }

void ModifierMgr::Load(SL_MODIFIERS* saved) {
  if (!saved) return;
  m_mapModifiers = saved->data;
  MID = saved->id;
  List<int> lost = List<int>::make();
  // Effects without a definition can't be used below, where def is read unchecked. Their IDs are
  // gathered first, so that the table isn't changed while it is walked.
  for (auto& [id, modifier] : m_mapModifiers)
    if (!modifier || !modifier->def) lost.Add(id);
  for (int id : lost) m_mapModifiers.Remove(id);
  auto changed = Dict<Str, Ref<ModifierDef>>::make();
  std::map<Str, std::string> deeds;
  for (auto& [name, def] : saved->defs) {
    def->Name = name;
    def->_Init = true;
    ModifierDef* now = DefsLoader::GetDef(name, m_mapModifierDefs);
    const bool isLost = now && isOfLostTrait(*now);
    if (isLost) now = nullptr;
    const Ref<ModifierDef> used = now ? Ref(now) : standInFor(def);
    if (isLost) m_mapModifierDefs[name] = used;
    if (!now) StandIn::withNames<ModifierDef>()[{Str(), name}] = used;  // also where its bearer travels
    deeds[name] = deedsOf(*used);
    // Notes the saved definition as the former one if the current one is missing or does something
    // else, for the bearers to take over in the next loop.
    if (!now || deeds[name] != deedsOf(*def)) changed[name] = def;
  }
  auto withNewClass = List<Ref<ModifierBase>>::make();
  for (auto& [id, modifier] : m_mapModifiers) {
    ModifierDef* before = saved->defs.get(modifier->def->Name);
    // Without a saved definition it can't be known whether there was a class, so one is assumed;
    // otherwise Enter might be called twice.
    const bool hadClass =
        !before || !before->LuaClassName.empty() || (modifier->_data && !modifier->_data->LuaClass.empty());
    if (!hadClass && !modifier->def->LuaClassName.empty()) withNewClass.Add(modifier);
    if (ModifierDef* former = changed.get(modifier->def->Name)) modifier->takeFormer(former);
  }
  // Both wait in OnceBegun and hold their lists by value, as the locals here are gone by then.
  OnceBegun::act([withNewClass] { enterNewClasses(withNewClass); });
  OnceBegun::act([loaded = m_mapModifiers.Values(), deeds] { followScripts(loaded, deeds); });
}

List<Str> ModifierDef::GetSimpleDesc(float scale) {
  auto lines = List<Str>::make();
  auto sign = [](float v) { return v >= 0 ? "+" : ""; };
  int kind = 0;
  // The position in the list tells the property, so kind also advances for zeros: "0,2,0" gives
  // one line, for the property numbered 1.
  for (auto text : splitText(BaseFive, ",")) {
    auto name = GameDefine::GetBasePropertyName(g_emNpcBasePropertyType(kind++));
    if (float v = toValue<float>(text))
      lines.Add(formatText("{0}{1}  {2:N0}%", sign(v), name, NpcBaseProperty::Addv2Addp(v * scale) * 100));
  }
  for (auto& p : Properties)
    lines.Add(PropertyMgr::Instance->GetPropertyAddtionDesc(p->Name, nullptr, p->AddV * scale, p->AddP * scale,
                                                            p->BAddV * scale, p->BAddP * scale));
  for (auto& skill : Skills) {
    Str name = GameDefine::GetSkillName(skill->Name);
    // Zero values give no line. The sign is passed separately, since a positive number is written
    // without one, while a negative number brings its own minus.
    auto tell = [&](const char* form, float v) {
      if (v != 0) lines.Add(formatText(TFMgr::Get(form), sign(v), v, name));
    };
    tell("{0}{1:F0}  {2}等级", skill->Level);
    tell("{0}{1}  {2}经验", skill->Exp);
    tell("{0}{1:F0}  {2}等级(提高上限)", skill->LevelOver);
  }
  return lines;
}

}  // namespace Tolvaran

#include "story/modifiers/modifier_def.inc"
#include "story/modifiers/modifier_mgr.inc"
