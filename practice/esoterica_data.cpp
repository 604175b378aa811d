/*
 * Works out what a secret art costs a given gong and puts its effect into words. The cost starts
 * from Difficulty and is changed by how the elements of gong and art relate. Texts for made-up
 * arts come from their template, which combines its own kind and property name with the value or
 * level kept in the art. NpcLearnIt adds up how far each NPC has studied the art.
 */
#include "practice/esoterica_data.h"

#include "assets/tf_mgr.h"
#include "core/text/convert.h"
#include "core/text/format.h"
#include "defs/enums/element_relation.h"
#include "defs/enums/gong_kind.h"
#include "defs/from_settings.h"
#include "fight/fight_define.h"
#include "game/define/game_define.h"
#include "npc/npc.h"
#include "npc/npc_base_property.h"
#include "npc/property_mgr.h"
#include "practice/enums/esoterica_unit_kind.h"
#include "practice/esoterica_mgr.h"
#include "practice/npc_practice.h"

namespace Tolvaran {

using Element = g_emElementKind;

Str EsotericaData::get_Desc() const {
  return TID.empty() ? Str() : EsotericaMgr::Instance->GetEsotericaTemplate(TID)->get_Desc();
}

// Neutral elements give 0, and those not named here give 1.
int EsotericaData::GetYinyang() const {
  switch (Element) {
    case Element::Jin:
    case Element::Shui: return -1;
    case Element::None:
    case Element::Tu:
    case Element::Chaos: return 0;
    default: return 1;
  }
}

// Finds the cost and reports the relation. Without an element on either side, or with the same on
// both, the relation is 0 and the cost plain Difficulty.
int EsotericaData::_GetRealDifficulty(g_emElementKind gongElement, int& relation) const {
  relation = 0;
  if (gongElement == Element::None || Element == Element::None || gongElement == Element) return Difficulty;
  auto there = GameDefine::CheckElementRelation(gongElement, Element);
  auto back = GameDefine::CheckElementRelation(Element, gongElement);
  // The relation has a direction, so it is looked up both ways and a match either way will do.
  // Kind 2 is tried first.
  auto either = [&](int kind) { return int(there) == kind || int(back) == kind; };
  relation = either(2) ? 1 : either(3) ? 2 : 0;
  constexpr float FACTORS[] = {1, 0.75f, 3};
  // Rounds to the nearest whole number: a Difficulty of 5 becomes 3.75 and so 4 when generating,
  // and 15 when overcoming.
  return relation ? int(float(Difficulty) * FACTORS[relation] + 0.5f) : Difficulty;
}

int EsotericaData::GetRealDifficulty(g_emElementKind gongElement) const {
  int relation = 0;
  return _GetRealDifficulty(gongElement, relation);
}

Str EsotericaData::GetRealDifficultyDesc(g_emElementKind gongElement) const {
  int relation = 0, real = _GetRealDifficulty(gongElement, relation);
  // Unrelated elements show one number; otherwise both appear, as 5→4 in green or 5→15 in red.
  if (relation == 0) return formatText("{0}", real);
  return formatText(
      TFMgr::Get(relation == 1 ? "{0}→[color=#009900]{1}(相生)[/color]" : "{0}→[color=#990000]{1}(相克)[/color]"),
      Difficulty, real);
}

float EsotericaData::NpcLearnIt(int npcid, float exp) {
  // The table is made on first use, and teachRandom drops it once the art is learned. The new
  // total is returned.
  if (NpcExp.isNull()) NpcExp = Dict<int, float>::make();
  return NpcExp[npcid] = NpcExp.get(npcid) + exp;
}

// --- Templates ---

const Dict<int, Str>& EsotericaTemplateData::valueWords() {
  static FromSettings words([] {
    auto all = Dict<int, Str>::make();
    int level = 0;
    for (const char* word : {"少量的", "较多的", "大量的", "巨量的"}) all[level++] = TFMgr::Get(word);
    return all;
  });
  return words();
}

float EsotericaTemplateData::GetValue(int level) const {
  // Levels beyond the list take its nearest end. The empty case goes first, as the upper bound
  // would be -1.
  return Values.empty() ? 0 : Values[std::clamp(level, 0, Values.Count() - 1)];
}

Str EsotericaTemplateData::GetValueDesc(EsotericaData* data) const {
  // A text kept in the art wins over the word for its level; a level without a word gives an empty
  // text.
  return data->ValueDesc.empty() ? valueWords().get(data->LvL, "") : data->ValueDesc;
}

// --- As players read it ---

Str EsotericaTemplateData::GetEffectDesc(EsotericaData* data, Npc* npc) const {
  const Str desc = get_Desc();
  if (!data) return desc;
  switch (Kind) {
    case g_emEsotericaUnitKind::Property: {
      // The property is looked up only if the template has no description, which otherwise serves
      // as its name.
      PropertyDef* property = desc.empty() ? PropertyMgr::Instance->GetDef(PName) : nullptr;
      return join({GetValueDesc(data), property ? property->DisplayName : desc});
    }
    case g_emEsotericaUnitKind::SkillExp:
      return formatText(TFMgr::Get("{0}{1}经验"), GetValueDesc(data),
                        GameDefine::GetSkillName(toValue<g_emNpcSkillType>(PName, {}), true, g_emGongKind::Dao));
    case g_emEsotericaUnitKind::FiveBase: {
      Str base = GameDefine::GetBasePropertyName(toValue<g_emNpcBasePropertyType>(PName, {}));
      // Version 0 is shown in points, later ones in percent, as ModifyNpcFiveBase applies them
      // differently too. Without an NPC the percentage is shown.
      bool percent = !npc || npc->get_Practice()->GetEsoLearnedVersion(data->Name) != 0;
      return percent ? formatText("+{0:N0}%{1}{2}", NpcBaseProperty::Addv2Addp(data->Value) * 100,
                                  TFMgr::Instance->get_SpaceConnectStr(), base)
                     : formatText(TFMgr::Get("{0:F1}点{1}"), data->Value, base);
    }
    case g_emEsotericaUnitKind::FightSkill:
      return join({TFMgr::Get("(技能)"), FightDefine::GetSkillDesc(data->SValue, npc)});
    case g_emEsotericaUnitKind::Dan: return formatText(TFMgr::Get("获得配方：{0}"), desc);
    case g_emEsotericaUnitKind::Spell: return formatText(TFMgr::Get("习得符咒：{0}"), desc);
    default: return desc;
  }
}

}  // namespace Tolvaran

#include "practice/esoterica_data.inc"
