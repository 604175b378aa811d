/*
 * Writes the two texts that describe a formation node. NodeTexts::of asks slotsText for what the
 * slots give and suitsText for the suits the node can belong to, and passes both through onDark.
 * The helpers below them append to a shared list of lines, which is joined at the end. What is
 * said depends on the place: a shape allows a verdict on each link, a holder allows the conditions
 * to be tested, and the editor does without that test. Separately, explainValues gives a text
 * component tooltips for its marked words.
 */
#include "ui/windows/formations/node_texts.h"

#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "npc/enums/npc_sex.h"
#include "npc/npc.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/esoterica_def.h"
#include "practice/esoterica_mgr.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/formations/zhen_shape_description.h"
#include "practice/gong_def.h"
#include "practice/practice_mgr.h"
#include "things/thing_mgr.h"
#include "ui/windows/panels/texts.h"
#include "uikit/pointer.h"

namespace Tolvaran {
namespace {

// Effects of one type are added up before they are described, so two effects of the same type with
// 3 and 5 make a single line for 8. A main node reads CoreEffect in place of Effect. Types without
// a property definition are left out.
Str effectsOf(ZhenSlotDef& slot, bool onMainNode) {
  auto sums = ZhenMgr::Properties::make();
  for (auto& effect : onMainNode ? slot.CoreEffect : slot.Effect) sums[effect->Type] += effect->Value;
  auto lines = List<Str>::make();
  for (auto& [type, sum] : sums)
    if (SlotPropertyDef* property = ZhenMgr::Instance->GetSlotPropertyDef(type))
      lines.Add(describeAmount(property->Descript, sum));
  return joinLines(lines);
}

Str slotsText(ZhenNodeDef& def, const ZhenNodeTipInfo& place) {
  auto lines = List<Str>::make();
  // This assignment replaces the whole list, so it has to come before the first Add.
  if (!place.extraDetail.empty()) lines = {tr("[color=#FFA900]\n[阵眼运转][/color]"), place.extraDetail};
  lines.Add(tr("[color=#FFA900]\n[阵眼玄机][/color]"));
  for (auto& slot : def.Slots) {
    ZhenSlotDef* kind = ZhenMgr::Instance->GetSlotDef(slot->SlotName);
    if (!kind) continue;
    const Str effects = effectsOf(*kind, def.get_IsMain());
    // Without a shape there are no neighbours to judge by, so the slot gets neither a colour nor a
    // tick.
    if (!place.shape) {
      lines.Add(formatText(" {0}\n[align=center]{1}[/align]", kind->DisplayName, effects));
      continue;
    }
    // A link alone is not enough: an entry in node_link_matchextrainfo for this slot makes it
    // count as not working, and it is shown grey with a cross.
    const bool works = place.shape->IsNodePosLink(place.idx, slot->Pos) &&
                       !place.shape->node_link_matchextrainfo.get(place.idx, slot->Pos);
    lines.Add(formatText(" {0}([color={2}]{3}[/color])\n[align=center]<font color={2}>{1}</font>[/align]",
                         kind->DisplayName, effects, works ? "#99FF00" : "#999999", works ? "√" : "×"));
  }
  return joinLines(lines);
}

Str gongNeeded(const GongKindCondition& need) {
  if (need.GongName.empty()) return tr("功法属性:{0}", TFMgr::Get(GameDefine::Element2Txt.get(need.GongKind)));
  // If the name has no definition, the raw name is shown, so the demand doesn't vanish from the
  // text.
  GongDef* gong = PracticeMgr::Instance->GetGongDef(need.GongName);
  return tr("学习功法:{0}", gong ? gong->DisplayName : need.GongName);
}

// One line for each kind of demand; empty where the condition makes none.
std::array<Str, 8> demandsOf(const ZhenCommonCondition& c) {
  // The index is the kind by which addDemands groups, so each kind must keep a place of its own.
  // Untouched places stay empty and are skipped there.
  std::array<Str, 8> lines;
  if (c.SexNeed != g_emNpcSex::None) lines[0] = tr("性别:{0}", tr(c.SexNeed == g_emNpcSex::Female ? "女性" : "男性"));
  if (c.GongLevelNeed != g_emGongStageLevel::None)
    lines[1] = tr("境界:{0} 或 {1}", TFMgr::Get(GameDefine::GongStageLevelTxt.get(c.GongLevelNeed)),
                  TFMgr::Get(GameDefine::GongStageLevelGodTxt.get(c.GongLevelNeed)));
  if (c.MaxLingNeed > 0) lines[2] = tr("最大灵气:{0}", c.MaxLingNeed);
  if (c.DaoHangNeed > 0) lines[3] = tr("最小道行:{0}", c.DaoHangNeed);
  if (!c.EquipmentNeed.empty())
    lines[4] = tr("装备道具:{0}", ThingMgr::Instance->GetDef(g_emThingType::Item, c.EquipmentNeed)->get_ThingName());
  if (!c.EsotericaNeed.empty())
    lines[5] = tr("学习秘籍:{0}", EsotericaMgr::Instance->GetEsotericaDef(c.EsotericaNeed, true)->DisplayName);
  if (c.SkillNeed) lines[6] = tr("{0}{1}级", GameDefine::GetSkillName(c.SkillNeed->Type), c.SkillNeed->Level);
  if (c.GongNeed) lines[7] = gongNeeded(*c.GongNeed);
  return lines;
}

// Lines of one kind stay together, where the first of them stands.
void addDemands(List<Str> lines, const ZhenMgr::Conditions& conditions, const char* colour) {
  // If the first condition asks for a sex and a level, and the second for a sex again, the result
  // is two entries: both sex lines joined by a line break, then the level.
  auto byKind = Dict<int, Str>::make();
  for (auto& condition : conditions) {
    const auto demands = demandsOf(*condition);
    for (int kind = 0; kind < int(demands.size()); ++kind) {
      if (demands[kind].empty()) continue;
      Str& group = byKind[kind];
      // A new group is still empty here, so its first line gets no line break in front.
      group += formatText("{2}[color={1}]{0}[/color]", demands[kind], colour, group.empty() ? "" : "\n");
    }
  }
  for (auto& [kind, group] : byKind) lines.Add(group);
  // The test is on byKind because `lines` already holds what the caller added.
  if (byKind.empty()) lines.Add(tr("\t无"));
}

void addSuit(List<Str> lines, const ZhenSuitNode& member, Npc* holder, bool inEditor) {
  ZhenMgr& mgr = *ZhenMgr::Instance;
  // In the editor nobody is tested, so `met` stays false there even if a holder is given.
  const bool met = !inEditor && holder && mgr.CheckCondition(holder, member.Condition, true, /*enemy=*/false);
  auto present = make<SuitInfo>();
  // The editor counts the member as present in the suit's description, although its conditions
  // below are still listed in grey.
  if (inEditor || met) present->Add(member.V);
  // Both an empty name and one without a definition give null, which selects the general wording
  // and drops the closing description.
  ZhenSuitDef* suit = member.SuitName.empty() ? nullptr : mgr.GetSuitDef(member.SuitName);
  lines.Add(suit ? mgr.GetZhenSuitInfoStr(member.SuitName, present, 0, inEditor) : tr("可充作任何上古阵法的一员"));
  lines.Add("");
  lines.Add(tr("[color=#FFFF00]节点激活条件[/color]"));
  addDemands(lines, member.Condition, met ? "#00FF00" : "#999999");
  lines.Add("");
  if (suit) lines.Add("[color=#E0E0E0]" + suit->Description + "[/color]");
}

Str suitsText(ZhenNodeDef& def, Npc* holder, const ZhenNodeTipInfo& place) {
  auto lines = List<Str>::make();
  if (def.get_IsMain() && !def.SlotSuits.empty()) {
    lines.Add(tr("\n[color=#FFA900][阵法真意][/color]"));
    ZhenShape_DescriptExtension::addSlotSuits(lines, def, place.shape, "");
  }
  for (auto& member : def.Suit) addSuit(lines, *member, holder, place.inEditor);
  return joinLines(lines);
}

}  // namespace

NodeTexts NodeTexts::of(ZhenNodeDef& def, Npc* holder, const ZhenNodeTipInfo& place) {
  return {onDark(slotsText(def, place)), onDark(suitsText(def, holder, place))};
}

void useLightLetters(UI::RichTextField* text) { text->set_color(Color(0.96f, 0.93f, 0.85f, 1)); }

// `shown` is called when a tooltip is wanted and not here, so the caller may replace its formation
// at will. The component is captured as a plain pointer by its own tooltip.
void explainValues(UI::RichTextField* text, const Fn<Zhen*()>& shown) {
  useLightLetters(text);
  text->setTooltip([text, shown](UI::Element*, Value) -> Str {
    const Str link = text->linkAt(UI::Pointer::instance().position());
    // For "v:abc" the colon is at 1, so `said` is "abc". Without a colon, find gives npos and
    // adding 1 wraps to 0, so the whole mark is taken; neither prefix matches then, and the
    // tooltip is empty.
    const std::string_view mark = link.sv(), said = mark.substr(mark.find(':') + 1);
    if (mark.starts_with("tip:")) return said;
    return mark.starts_with("v:") ? ZhenMgr::Instance->GetZhenPropertyVToolTip(shown(), said) : Str();
  });
}

}  // namespace Tolvaran
