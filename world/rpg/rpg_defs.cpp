/*
 * Turns the texts of adventure definitions into values that the game can work with. Names with
 * bars between them become a set of kinds or a mask of flags, and default values come from scripts
 * that RPGMapMgr runs. Conditions are trees, which Check() walks by calling itself.
 */
#include "world/rpg/rpg_defs.h"

#include "core/log/log.h"
#include "things/thing.h"
#include "world/enums/rpg_element_type.h"
#include "world/enums/world_enter_npc_flag.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/rpg/rpg_world_info_def.h"

namespace Tolvaran {

namespace {

// A name that is none of the enumeration's is logged and left out.
template <class E>
std::vector<E> named(const Str& text) {
  std::vector<E> all;
  for (auto name : splitText(text, "|")) {
    if (auto value = parseValue<E>(name))
      all.push_back(*value);
    else if (!name.empty())
      KLog::Err("Settings/RPG: \"{0}\" in \"{1}\" means nothing", Str(name), text);
  }
  return all;
}

}  // namespace

Ref<RPGTypeConverter> RPGTypeConverter::Parse(const Str& t) {
  // A null text gives no filter, and RPGNTDef::fits() then refuses every kind.
  if (t.isNull()) return nullptr;
  auto filter = make<RPGTypeConverter>();
  for (auto kind : named<g_emRPG_Element_Type>(t)) filter->ValidType.Add(kind);
  filter->all = filter->ValidType.Contains(g_emRPG_Element_Type::All);
  return filter;
}

void RPGWorldInfoDef::Parse() {
  int bits = 0;
  // Flags worth 1 and 4 would give 5; a name that named() leaves out adds no bit.
  for (auto flag : named<g_emWorldEnterNpcFlag>(NpcType)) bits |= int(flag);
  EnterFlag = g_emWorldEnterNpcFlag(bits);
}

bool RPGOptDef::GetDefaultActive(Thing* thing, bool bagorequip) {
  return RPGMapMgr::Instance->run(DefaultActive, {thing, bagorequip}).toBool();
}

Str RPGThingDef::GetDefaultValue(Thing* thing) { return RPGMapMgr::Instance->run(DefaultValue, {thing}).toText(); }

bool RPGThingDefC::Check(const Value& o, const RPGThingDefCOne::Test& func) {
  auto holds = [&](auto& condition) { return condition->Check(o, func); };
  // V is ignored as soon as Cs has an entry. With neither, the result is false, so Not = 1 makes
  // such a condition true.
  bool result = Cs.empty()     ? V && holds(V)
                : Type == "Or" ? std::ranges::any_of(Cs, holds)
                               : std::ranges::all_of(Cs, holds);
  return result != (Not > 0);
}

}  // namespace Tolvaran

#include "world/rpg/rpg_defs.inc"
