// Qualities that tempering works into parts of the body.
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/population/body_def.h"
#include "practice/body_practice.h"
#include "practice/practice_mgr.h"
#include "story/enums/achievement_count_kind.h"
#include "story/progress/achievement_mgr.h"

namespace Tolvaran {

static BodyQuenchingLabelDef* labelDef(const Str& name) {
  return PracticeMgr::Instance->GetBodyQuenchingLabelDef(name);
}

// Only the first maxcount places are searched, so the order of ls matters: a quality further back
// counts as not there.
Label* BodyQuenchingData::FindLabel(const Str& name, int maxcount) const {
  for (int i = 0; i < std::min(maxcount, ls.Count()); ++i)
    if (ls[i]->n == name) return ls[i];
  return nullptr;
}

void BodyPractice::rebuild(const Str& part) {
  for (auto& name : Part2SuperPart.get(part).copy())
    if (SuperPart* weapon = GetSuperPartData(name)) UpdateSuperPartBaseValue(weapon, false);
}

// A negative level lowers a quality. With noupdate the weapons aren't rebuilt and no gain is
// shown, which leaves the rebuilding to the caller; listeners are told all the same.
void BodyPractice::AddLabel(const Str& part, const Str& name, int level, bool noupdate) {
  BodyQuenchingLabelDef* def = labelDef(name);
  if (level == 0 || !def) return;
  Ref<BodyQuenchingData> data = dataOf(part);
  if (!def->Group.empty()) {
    for (auto& other : data->ls.copy()) {
      BodyQuenchingLabelDef* otherDef = other->n == name ? nullptr : labelDef(other->n);
      if (!otherDef || otherDef->Group != def->Group) continue;
      RemoveLabel(part, other);
      // One removal is enough, since a quality added this way first drives out its rival.
      break;
    }
  }
  Ref<Label> label = data->FindLabel(name, data->ls.Count());
  if (label) {
    int old = label->l, now = AddLabelLevel(label, level);
    if (now < 1) data->ls.Remove(label);
    // An unchanged level, as at the maximum, means that the weapons need no rebuilding.
    if (now == old) return told(g_emEvent::BodyPracticeUpdate);
  } else {
    label = make<Label>();
    label->n = name;
    // Listed only if it has a level, so a negative addition to a part without the quality leaves
    // no entry at 0.
    if (AddLabelLevel(label, level) > 0) data->ls.Add(label);
  }
  if (!noupdate) {
    rebuild(part);
    if (me->get_IsRealPlayerThing()) showGain(formatText("{0}×{1}", def->DisplayName, level));
  }
  told(g_emEvent::BodyPracticeUpdate);
}

// Changes nothing and answers by number: 0 has no objection and no message, 1 is an unknown
// quality or one at its maximum, -3 a clash within a group, -2 a full part, and 2 a new quality,
// with a question to confirm in msg.
int BodyPractice::CheckAddLabel(const Str& part, const Str& name, Out<Str> msg) {
  msg = nullptr;
  BodyQuenchingData* data = GetQuenchingData(part);
  if (!data) return 0;
  BodyQuenchingLabelDef* def = labelDef(name);
  if (!def) {
    msg = TFMgr::Get("未知错误");
    return 1;
  }
  if (Label* label = data->FindLabel(name, data->ls.Count())) {
    if (label->l < def->MaxLevel) return 0;
    msg = formatText(TFMgr::Get("{0}已达到最大等级"), def->DisplayName);
    return 1;
  }
  for (auto& other : data->ls) {
    BodyQuenchingLabelDef* otherDef = def->Group.empty() ? nullptr : labelDef(other->n);
    if (!otherDef || otherDef->Group != def->Group) continue;
    msg = formatText(TFMgr::Get("与{0}({1})不能共存"), otherDef->DisplayName, other->l);
    return -3;
  }
  int most = GetPartMaxLabelCount(part);
  if (data->ls.Count() >= most) {
    msg = TFMgr::Get("部位拥有词条个数已达最大数量");
    return -2;
  }
  NpcBodyPart* where = me->get_BodyData()->GetPart(part);
  msg = formatText(TFMgr::Get("是否将[color=#990000][{0}][/color]强化到[color=#990000][{1}][/color](已有效果{2}/{3})?"),
                   def->DisplayName, where ? where->def->DisplayName : part, data->ls.Count(), most);
  return 2;
}

// Works by the difference really made, so a fall takes back what a rise gave: from 3 by -5 the
// level is 0 and the change -3, and modifier and extra places shrink by three levels' worth.
int BodyPractice::AddLabelLevel(Label* data, int addion) {
  BodyQuenchingLabelDef* def = addion ? labelDef(data->n) : nullptr;
  if (!def) return data->l;
  // A level of 5 over a maximum of 3 stays 5 when raised, rather than being cut to 3.
  const int most = std::max(def->MaxLevel, data->l);  // a mod may have lowered it since
  int old = std::exchange(data->l, std::clamp(data->l + addion, 0, most));
  int change = data->l - old;
  if (me->get_IsPlayerThing()) AchievementMgr::check(g_emAchievementCountKind::QuenchingLevel, float(data->l), data->n);
  if (change && !def->Modifier.empty()) me->PropertyMgr->AddModifier(def->Modifier, float(change), false, 1, true);
  const std::pair<PartKind, float> more[] = {{PartKind::Bone, def->LabelNumAddBone},
                                             {PartKind::Organ, def->LabelNumAddOrgan},
                                             {PartKind::Flesh, def->LabelNumAddFlesh}};
  for (auto& [kind, v] : more)
    if (v != 0) AddLabelNumAddtion(kind, v * float(change));
  return data->l;
}

// --- Fewer ---

void BodyPractice::RemoveLabel(const Str& part, Label* data) {
  Ref<Label> kept = data;
  // Lowering it by its whole level first takes back its modifier and extra places. Rebuilding the
  // weapons is left to the caller.
  AddLabelLevel(data, -data->l);
  if (BodyQuenchingData* all = GetQuenchingData(part)) all->ls.Remove(data);
}

void BodyPractice::RemoveLabel(const Str& part, const Str& name) {
  BodyQuenchingData* data = GetQuenchingData(part);
  if (!data) return;
  if (Label* label = data->FindLabel(name, data->ls.Count())) RemoveLabel(part, label);
  rebuild(part);
  told(g_emEvent::BodyPracticeUpdate);
}

void BodyPractice::RemoveLabelByGroup(const Str& part, const Str& group) {
  BodyQuenchingData* data = GetQuenchingData(part);
  if (!data) return;
  for (auto& label : data->ls.copy()) {
    BodyQuenchingLabelDef* def = labelDef(label->n);
    if (!def || def->Group != group) continue;
    RemoveLabel(part, label);
    break;
  }
  rebuild(part);
}

void BodyPractice::RemoveAllLabel(const Str& part) {
  BodyQuenchingData* data = GetQuenchingData(part);
  if (!data) return;
  // A copy is walked because RemoveLabel shortens the list.
  for (auto& label : data->ls.copy()) RemoveLabel(part, label);
  data->c = 0;
  rebuild(part);
}

// --- How many a part can hold ---

static int whole(float v) { return int(std::floor(v + 0.00001f)); }

// Fractions gather until they make a whole place: 0.4 twice changes nothing, and a third 0.4 makes
// 1.2, which is one place more and marks the kind.
void BodyPractice::AddLabelNumAddtion(PartKind kind, float v) {
  float& sum = PartKindNumAdd[kind];
  // The small addition in whole() forgives rounding, so a sum of 0.999995 counts as 1.
  const int before = whole(sum);
  sum += v;
  if (whole(sum) != before) OnBaseLabelNumChanged(kind);
}
int BodyPractice::GetLabelNumAddtion(PartKind kind) const { return whole(PartKindNumAdd.get(kind)); }

// Only noted here; OnFreeStep updates the weapons later, once for however many changes came
// between.
void BodyPractice::OnBaseLabelNumChanged(PartKind kind) {
  if (!NeedUpdateLabelNum.Contains(kind)) NeedUpdateLabelNum.Add(kind);
}

void BodyPractice::_OnBaseLabelNumChanged(const List<g_emBodyPartKind>& kinds) {
  // Gathered first without doubles, as one weapon may be linked to several parts and needs
  // updating just once.
  std::vector<Str> weapons;
  for (auto& [part, names] : Part2SuperPart) {
    NpcBodyPart* data = me->get_BodyData()->GetPart(part);
    if (!data || !kinds.Contains(data->def->Kind)) continue;
    for (auto& name : names)
      if (std::ranges::find(weapons, name) == weapons.end()) weapons.push_back(name);
  }
  for (auto& name : weapons)
    if (SuperPart* weapon = GetSuperPartData(name)) UpdateSuperPartBaseValue(weapon, true);
  told(g_emEvent::BodyPracticeSuperPartUpdate);
}

// --- What weapons need ---

int BodyPractice::GetPartLabelLevel(const Str& part, const Str& lname, int maxcount) const {
  BodyQuenchingData* data = GetQuenchingData(part);
  if (!data) return 0;
  // The largest int stands for the places the part has now, so qualities beyond them count as
  // level 0.
  if (maxcount == std::numeric_limits<int>::max()) maxcount = GetPartMaxLabelCount(part);
  Label* label = data->FindLabel(lname, maxcount);
  return label ? label->l : 0;
}

// Lists the weapons whose highest need isn't met yet, a line for each: at level 2 with Levels
// "1,3,5" it ends in 2/5.
Str BodyPractice::GetLabelNeedText(const Str& part, const Str& lname) const {
  int level = GetPartLabelLevel(part, lname);
  std::string text;
  for (auto& [name, weapon] : SuperParts) {
    for (auto& where : PracticeMgr::Instance->GetBPSuperPartDef(name)->Parts) {
      if (where->Name != part) continue;
      for (auto& label : where->Labels)
        if (label->Name == lname && level < label->get_MaxNeedLevel())
          text += formatText("{0}:{1}/{2}\n", weapon->DisName, level, label->get_MaxNeedLevel());
    }
  }
  return text.empty() ? Str() : Str(text);
}

bool BodyPractice::ColorCare(int rate) const {
  // Rates go by threes: 0 to 2 are colour 0, and 7 is colour 2. Division cuts toward zero, so -1
  // and -2 are colour 0 too. Lower rates, and colours past the end of the list, always count as
  // cared for.
  if (rate < -2) return true;
  int colour = rate / 3;
  return colour >= CareColor.Count() || CareColor[colour] > 0;
}

}  // namespace Tolvaran
