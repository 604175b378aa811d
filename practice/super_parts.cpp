// Weapons made of parts of the body: their level follows what tempering worked into the parts.
#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/format.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/game_ult.h"
#include "game/stage/script_stage.h"
#include "game/world.h"
#include "npc/enums/npc_sex.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/population/body_def.h"
#include "npc/population/npc_mgr.h"
#include "practice/body_practice.h"
#include "practice/enums/body_practice_property.h"
#include "practice/practice_mgr.h"
#include "story/messages/msg_show_mgr.h"

namespace Tolvaran {

using Property = g_emBodyPractice_Property;

static BPSuperPartDef* weaponDef(const Str& name) { return PracticeMgr::Instance->GetBPSuperPartDef(name); }

// --- Learning ---

SuperPart* BodyPractice::GetSuperPartData(const Str& name) const {
  // Null stands for a weapon that he hasn't learned, and also for an empty name or one that begins
  // with "_L_": these are turned away before the lookup.
  return name.empty() || name.sv().starts_with("_L_") ? nullptr : SuperParts.get(name).get();
}

// Gives back "exist" for a weapon that he has already, the reason as text if parts are lacking,
// and an empty string both on success and when no definition has the name. Nothing is stored until
// the parts are checked, so a refusal leaves SuperParts as it was.
Str BodyPractice::UnLockSuperPart(const Str& name, bool msg) {
  if (SuperParts.ContainsKey(name)) return "exist";
  BPSuperPartDef* def = weaponDef(name);
  if (!def) return "";
  auto weapon = make<SuperPart>();
  weapon->Name = name;
  weapon->DisName = def->displayName();
  std::string missing;
  const Str body = def->DefaultBody.empty() ? Str("HumanBody") : def->DefaultBody;
  for (auto& part : def->Parts) {
    // A woman counts as lacking this part whatever her body data says.
    bool lacks = part->Name == GameDefine::BODYPART_GENITALS && me->get_Sex() == g_emNpcSex::Female;
    if (!lacks && me->get_BodyData()->GetPart(part->Name)) continue;
    missing += (missing.empty() ? "" : ",") + NpcMgr::Instance->GetPartNameByBody(body, part->Name).str();
  }
  if (!missing.empty()) {
    Str why =
        formatText(TFMgr::Get("{0}无法习得秘体[{1}]，缺少以下部位:\n{2}"), me->GetName(), weapon->DisName, missing);
    if (msg) ScriptStage::Instance->ShowMessage(why, {});
    return why;
  }
  // It has to stand in SuperParts before the two updates: both look it up there by name, and
  // AddSuperPartValue would log an error instead of adding. Integrity is settled first, then level
  // and values.
  SuperParts[name] = weapon;
  UpdateSuperPartPartLinkAndInfo(name, false);
  UpdateSuperPartBaseValue(weapon, false);
  if (msg)
    MsgShowMgr::Instance->tellOfOurs(
        me, formatText(TFMgr::Get("{0}获得秘体：[{1}]\n{2}"), me->GetName(), weapon->DisName, def->Desc));
  return {};
}

// --- Level and values ---

void BodyPractice::AddSuperPartValue(const Str& name, Property pname, float addv, float addp, float baddv,
                                     float baddp) {
  SuperPart* weapon = GetSuperPartData(name);
  if (!weapon) return KLog::Err("Miss SuperPart:{0}", name);
  // The entry is made when a property first gets something. Later calls add to the same one, so
  // the order of the sources doesn't matter.
  Ref<PropertyExData>& data = weapon->Values[pname];
  if (!data) data = make<PropertyExData>();
  data->addv += addv;
  data->addp += addp;
  data->basev += baddv;
  data->basep += baddp;
}

// Recounts values and level from the labels that tempering left on the parts. What the weapon
// counts for elsewhere is taken back under the old values and level and given again under the new
// ones, so the order of the steps matters. Refush keeps a change from being announced.
void BodyPractice::UpdateSuperPartBaseValue(SuperPart* spart, bool Refush) {
  Ref<SuperPart> weapon = spart;
  const Str name = weapon->Name;
  const bool used = works(weapon);
  // This comes before Values is replaced, so that what is taken off is reckoned from the numbers
  // that were in force until now.
  if (used) countQi(weapon->EKind, weapon, -1);
  // A fresh table: AddSuperPartValue adds to what is there, so a recount on the old one would pile
  // up.
  weapon->Values = Dict<Property, Ref<PropertyExData>>::make();
  for (Property p : {Property::AtkRate, Property::DefRate, Property::ArmorPenetration, Property::CatchFabao})
    AddSuperPartValue(name, p, 0, 0, 0.01f, 0);
  // The scale is a label's level, or 1 for a level of the weapon: AddV 0.2 on a label of level 3
  // gives 0.6.
  auto add = [&](const List<Ref<BPSuperPartP>>& properties, float scale) {
    for (auto& p : properties)
      AddSuperPartValue(name, p->Name, p->AddV * scale, p->AddP * scale, p->BAddV * scale, p->BAddP * scale);
  };
  constexpr int UNLIMITED = 99;
  BPSuperPartDef* def = weaponDef(name);
  // The weakest label decides. The level starts out high and is lowered label by label: results of
  // 4, 2 and 5 leave 2.
  int level = UNLIMITED;
  for (auto& part : def->Parts) {
    int most = GetPartMaxLabelCount(part->Name);
    BodyQuenchingData* data = GetQuenchingData(part->Name);
    for (auto& label : part->Labels) level = std::min(level, label->CheckLevel(data, level, most));
    // Labels count from the front of the list, and at least one does if there is one: of 3 labels,
    // most = 0 lets 1 count and most = 2 lets 2.
    for (int i = 0; data && i < std::min(std::max(most, 1), data->ls.Count()); ++i)
      if (BodyQuenchingLabelDef* label = PracticeMgr::Instance->GetBodyQuenchingLabelDef(data->ls[i]->n))
        add(label->SuperPartProperties, float(data->ls[i]->l));
  }
  // Nothing has lowered it, as when the definition has no parts or they name no labels. That makes
  // level 0, not 99.
  if (level == UNLIMITED) level = 0;
  // Levels add up: level 3 brings the entries 0, 1 and 2. A level beyond the list brings what the
  // list has.
  for (int i = 0; i < std::min(level, def->Levels.Count()); ++i) add(def->Levels[i]->SuperPartProperties, 1);
  int old = weapon->Level;
  if (level < 1 && weapon->EKind != Slot::None && weapon->get_IsRuning())
    UnEquptSuperPart(weapon->EKind, weapon->EIndex, true);
  // Taken back while Level still holds the old number; the new level's share is granted further
  // down, once Level is set.
  if (used && level != old) grantLevels(weapon, -1);
  weapon->Level = level;
  // A fall to 0 isn't announced here. Otherwise a lower level is shown in red and a higher one in
  // green.
  if (!Refush && level >= 1 && level != old && me->get_IsRealPlayerThing() && !me->get_IsRent())
    ScriptStage::Instance->ShowMessage(
        formatText(TFMgr::Get("{0}的秘体[{1}]发生变化：\n[color={4}]{2}重→{3}重[/color]"), me->GetName(),
                   weapon->DisName, GameUlt::Num2BigString(old), GameUlt::Num2BigString(level),
                   level < old ? "#990000" : "#009900"),
        {});
  // used was found before the recount: a weapon that wasn't at work then isn't counted now, and
  // one that has dropped to 0 stays taken off.
  if (used && level >= 1) {
    if (level != old) grantLevels(weapon, 1);
    countQi(weapon->EKind, weapon, 1);
  }
  told(g_emEvent::BodyPracticeSuperPartEquptUpdate);
}

void BodyPractice::UpgradSuperPart2RandomLevel(const Str& name) {
  BPSuperPartDef* def = weaponDef(name);
  // The upper bound is left out, hence the + 1: with 5 levels this draws 1 to 5.
  int level = World::RandomRange(1, def->Levels.Count() + 1);
  for (auto& part : def->Parts) {
    for (auto& label : part->Labels) {
      auto& needs = label->levels();
      // A label with fewer steps than the level drawn gets its last one: level 4 with 3 steps
      // reads needs[2].
      if (!needs.empty()) AddLabel(part->Name, label->Name, needs[std::min(level, int(needs.size())) - 1], true);
    }
  }
  // The labels go to the body even if the weapon isn't learned; only a learned one has anything to
  // recount.
  if (SuperPart* weapon = GetSuperPartData(name)) UpdateSuperPartBaseValue(weapon, true);
}

// --- Whole enough to work? ---

void BodyPractice::UpdateSuperPartPartLinkAndInfo(const Str& name, bool load) {
  BPSuperPartDef* def = weaponDef(name);
  SuperPart* weapon = GetSuperPartData(name);
  if (!weapon) return;
  // Without parts the integrity comes out as 0, so it doesn't run; load = true leaves the slot's
  // effects alone.
  if (load && def->Parts.empty()) UpdateSuperPartActive(weapon, true);  // it rests in its slot while its mod is off
  for (auto& part : def->Parts) {
    auto& weapons = Part2SuperPart[part->Name];
    if (weapons.isNull()) weapons = List<Str>::make();
    // Linking may be repeated for the same weapon without listing it twice.
    if (!weapons.Contains(name)) weapons.Add(name);
    if (load) PartIntegrityChange(part->Name);  // wounds that it hasn't felt yet when it was saved
  }
  if (!load) UpdateSuperPartActive(weapon, false);
}

// Integrity is the mean over the parts, weighted: weights 3 and 1 with integrities 1 and 0.2 give
// 3.2 / 4 = 0.8. From 0.5 on the weapon can run. Parts that the body doesn't have enter neither
// sum.
void BodyPractice::UpdateSuperPartActive(SuperPart* sdata, bool load) {
  // Read before Integrity is overwritten, or a change couldn't be noticed below.
  bool old = sdata->get_IsRuning();
  float whole = 0, all = 0;
  for (auto& part : weaponDef(sdata->Name)->Parts) {
    NpcBodyPart* data = me->get_BodyData()->GetPart(part->Name);
    if (!data) continue;
    whole += data->GetWeight() * data->Integrity;
    all += data->GetWeight();
  }
  sdata->Integrity = all == 0 ? 0 : whole / all;
  if (!load) UpdateSuperPartActiveState(old, sdata);
}

void BodyPractice::UpdateSuperPartActiveState(bool old, SuperPart* sdata) {
  bool runs = sdata->get_IsRuning();
  // Just a switch between running and not running, in a slot, has effects; a wound that leaves it
  // on the same side of 0.5 ends here.
  if (runs == old || sdata->EKind == Slot::None) return;
  // The slot's effects are touched only if the slot really gives back this weapon's name.
  bool open = GetEquptSuperPart(sdata->EKind, sdata->EIndex) == sdata->Name;
  if (open) doSlot(sdata->EKind, sdata, runs ? 1 : -1);
  told(g_emEvent::BodyPracticeSuperPartEquptUpdate);
}

void BodyPractice::ForeachPartLinkSuperPart(const Str& part, const Action<Str>& action) const {
  // Goes over a copy, so an action may change the links of the part meanwhile.
  for (auto& name : Part2SuperPart.get(part).copy()) action(name);
}

// --- Choices and texts ---

Str BodyPractice::RandomSuperPart(GMathUtl::RandomType rt) const {
  // Weapons at level 0 aren't drawn; if there are no others the result is an empty name.
  std::vector<Str> names;
  for (auto& [name, weapon] : SuperParts)
    if (weapon->Level >= 1) names.push_back(name);
  return names.empty() ? Str() : names[World::RandomRange(0, int(names.size()), rt)];
}

int BodyPractice::GetSuperPartFightScore(const Str& name) const {
  int score = 0;
  if (GetSuperPartData(name))
    for (auto& part : weaponDef(name)->Parts) score += GetPartQuenchingCount(part->Name);
  return score;
}

static Str header(SuperPart* weapon) {
  return formatText(TFMgr::Get("{0}(第{1}重)\n"), weapon->DisName, GameUlt::Num2BigString(weapon->Level));
}

Str BodyPractice::GetSupetPartPropertyDesc(const Str& pname, bool addp) const {
  SuperPart* weapon = GetSuperPartData(pname);
  if (!weapon) return {};
  std::string text = header(weapon).str();
  // Starts at 1, so the property with the value 0 gets no line. With addp the values are asked for
  // with him in mind, otherwise for the weapon alone.
  for (int p = 1; p < int(Property::Count); ++p)
    text += formatText(GameDefine::BPPropertyName.get(Property(p)),
                       weapon->GetValue(Property(p), addp ? me.get() : nullptr)) +
            "\n";
  return text + weaponDef(pname)->Desc.str();
}

Str BodyPractice::GetSupetPartAtkPropertyDesc(const Str& pname, bool addp) const {
  SuperPart* weapon = GetSuperPartData(pname);
  if (!weapon) return {};
  Npc* npc = addp ? me.get() : nullptr;
  std::string text = header(weapon).str();
  auto line = [&](const Str& format, float v) { text += formatText(format, v) + "\n"; };
  line(GameDefine::BPPropertyName.get(Property::AtkPower), weapon->GetValue(Property::AtkPower, npc));
  line(GameDefine::BPPropertyName.get(Property::AtkRate), 1);
  line(GameDefine::BPPropertyName.get(Property::ArmorPenetration), weapon->GetValue(Property::ArmorPenetration, npc));
  line(TFMgr::Get("真炁消耗：{0}"), weapon->GetCastCost(npc));
  // The cost divided by the constant is a share, which P2 prints as a percentage: 0.05 reads as
  // five percent.
  line(TFMgr::Get("乱舞概率：{0:P2}"), weapon->GetCastCost(npc) / GameDefine::ATTACKSUPERFIRE_RATE);
  return text + weaponDef(pname)->Desc.str();
}

Str BodyPractice::GetSuperPartLevelConditionText(const Str& name, int level, bool withlabeltip) const {
  std::string text;
  level = std::max(level, 1);
  for (auto& part : weaponDef(name)->Parts) {
    std::string block;
    for (auto& label : part->Labels) {
      auto& needs = label->levels();
      // A label without a step for this level, or with a need of 0, gets no line, and a part
      // without lines gets no heading.
      int need = level <= int(needs.size()) ? needs[level - 1] : 0;
      BodyQuenchingLabelDef* def = need >= 1 ? PracticeMgr::Instance->GetBodyQuenchingLabelDef(label->Name) : nullptr;
      if (!def) continue;
      int has = GetPartLabelLevel(part->Name, label->Name);
      // The description stands inside a quoted attribute, so its own tags are stripped. The
      // closing tag below hangs on the same flag.
      Str open = withlabeltip ? Str(formatText("<ti tip=\"{0}\">", GameUlt::RemoveHtmlAndUBBTag(def->Desc))) : Str("");
      block += formatText("{0}[color=#{1}]{2}({3}/{4})[/color]{5}\n", open, has < need ? "D5D5D5" : "00ff00",
                          def->DisplayName, has, need, withlabeltip ? "</ti>" : "");
    }
    NpcBodyPart* data = me->get_BodyData()->GetPart(part->Name);
    if (!block.empty()) text += formatText("[{0}]\n", data ? data->def->DisplayName : part->Name) + block;
  }
  return text;
}

}  // namespace Tolvaran
