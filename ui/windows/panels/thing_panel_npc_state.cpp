// How somebody is: needs, mood, what works on them, the parts of a great body.
#include "core/text/string_util.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_race_type.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "npc/enums/need_type.h"
#include "npc/enums/npc_rank.h"
#include "npc/mind/need_base.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc_skill_data.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/race_def.h"
#include "story/modifiers/modifier_base.h"
#include "story/mutations/mutation_mgr.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_BossPartProgressBar.h"
#include "ui/bindings/UI_bufficon.h"
#include "ui/windows/npc/person_views.h"
#include "ui/windows/panels/thing_panel.h"

namespace Tolvaran::ThingPanel {

using Need = g_emNeedType;

// The name goes through tr at the caller, so these words are also the keys of the translation.
static const char* nameOf(Need need) {
  switch (need) {
    case Need::Food: return "食物";
    case Need::Water: return "饮水";
    case Need::Rest: return "精力";
    case Need::Fun: return "娱乐";
    case Need::Practice: return "精元";
    default: return "";  // shown elsewhere, with words of their own
  }
}

// Fills one bar, or hides it if the need means nothing for this NPC; a hidden bar keeps its old
// values and tooltip.
static void _SetProgressBar(Npc* npc, bool useMax, Need need, UI_SkillProgressBar* bar) {
  static constexpr float FoodF2[] = {1, 0.3f, 0, 2};  // where food stays of itself, by the stage of that balance
  bool wild = npc->get_RaceType() == g_emNpcRaceType::Animal && !npc->get_IsLingShou();
  // Practice is for those of disciple rank alone. The other needs show for everybody except wild
  // animals, which have only food and rest.
  bar->set_visible(need == Need::Practice ? npc->Rank == g_emNpcRank::Disciple
                                          : !wild || need == Need::Food || need == Need::Rest);
  if (!bar->get_visible()) return;
  bool body = npc->get_GongKind() == g_emGongKind::Body;
  float most = need == Need::Practice ? (body ? 9999 : 999) : 100;
  if (need == Need::Food && body) most += npc->GetPropertySecond("BodyPractice_MaxFoodAddtion");
  float value = npc->Needs->GetNeedValue(need);
  // The cap comes before useMax can change the maximum, so the number shown stops at 100, plus a
  // body cultivator's bonus for food, even if the bar then measures against the need's own
  // maximum.
  if (need == Need::Food || need == Need::Water) value = std::min(value, most);
  if (auto own = npc->Needs->GetNeed(need); own && useMax) most = own->get_MaxValue();

  Str balance;
  // Needs other than food get a stage past the end of the table, which means no balance; food
  // itself may be in such a stage as well.
  size_t stage = need == Need::Food ? npc->GetFoodEquilibrium() : std::size(FoodF2);
  bar->m_S2->set_selectedIndex(stage < std::size(FoodF2));
  if (stage < std::size(FoodF2)) {
    // The mark cannot leave the bar, but the text tells the true figure: stage 1 stands at 30% and
    // reads 30, stage 3 stands at the right end and reads 200.
    bar->m_bar2->set_x(std::min(FoodF2[stage], 1.f) * (bar->get_width() - 2));
    balance =
        tr("\n[color=#FF8B00]消耗平衡点:{0:N0}\n(内门弟子吞服天地灵气补充食物的速度与自身消耗食物的速度在此处达到平衡)["
           "/color]",
           FoodF2[stage] * 100);
  }
  Str name = tr(nameOf(need));
  bar->set_name(std::to_string(int(need)));
  bar->m_text->set_text(name);
  bar->m_level->set_text(formatText("{0:N0}", value));
  showBar(bar, value, most, formatText("{0}:{1:N0}{2}", name, value, balance));
}

// Fills the row to at least four bars. Those without a need are hidden, not removed, and end the
// reading in ShowNpcJiNengTip. Practice has a bar of its own outside the row.
void ShowNpcJiNeng(Info& info, Npc* npc, bool useMax, std::initializer_list<Need> needTypes) {
  constexpr int Bars = 4;
  int count = 0;
  for (Need need : needTypes)
    _SetProgressBar(npc, useMax, need, nextEntry<UI_SkillProgressBar>(info.m_npcjineng, count));
  while (count < Bars) nextEntry<UI_SkillProgressBar>(info.m_npcjineng, count)->set_visible(false);
  _SetProgressBar(npc, useMax, Need::Practice, info.practiceBar());
}

// Joins the tooltips that _SetProgressBar left on the bars, up to the first hidden one, so
// ShowNpcJiNeng has to run before it.
void ShowNpcJiNengTip(Info& info, Npc* npc) {
  constexpr float Weighty = -10;
  Str text, moods;
  for (int i = 0; i < info.m_npcjineng->get_childCount() && info.m_npcjineng->getChildAt(i)->get_visible(); ++i)
    text += info.m_npcjineng->getChildAt(i)->get_tooltip() + "\n";
  // Only moods of -10 or worse are named, and one without a definition is passed over.
  for (auto& [name, value] : npc->get_MoodData()->MoodValueTol)
    if (auto def = value <= Weighty ? NpcMgr::Instance->GetMoodDef(name) : nullptr)
      moods += "\n[color=#651919][" + def->DisplayName + "][/color]";
  if (!moods.empty() && npc->get_GongKind() != g_emGongKind::God) text += tr("重要情绪:") + moods;
  if (!text.empty()) Root::instance()->showTooltip(withoutLastBreak(text));
}

// Shows the present mood as the bar and the value it moves towards as a mark. The arrow compares
// the two and is steady only when they are equal.
void showMood(Info& info, Npc* npc) {
  constexpr int Steady = 0, Falling = 1, Rising = 2;
  info.needBars()->set_visible(npc->get_IsSmartRace() && npc->get_GongKind() != g_emGongKind::God);
  if (!info.needBars()->get_visible()) return;
  float now = npc->get_MoodData()->RealMoodValue, goal = npc->get_MoodData()->get_CurMoodValue();
  showBar(info.moodBar(), now, NpcMoodMgr::Highest,
          tr("情绪:{0:N0}\n外门弟子情绪低于30会发生怠工。\n内门弟子的情绪太差则会影响到心境的变化甚至发生入魔", now));
  info.moodBar()->m_value->set_text(formatText("{0:N0}/{1}", now, NpcMoodMgr::Highest));
  // The goal is held between 0 and the highest mood so that the mark stays on the bar.
  info.moodBar()->goalMark()->set_x(std::clamp(goal / NpcMoodMgr::Highest, 0.f, 1.f) *
                                    (info.moodBar()->get_width() - 2));
  info.moodBar()->m_Dir->set_selectedIndex(goal < now ? Falling : goal > now ? Rising : Steady);
}

// --- Badges

// The first character in Chinese, the first two letters in languages with spaces.
static Str initials(const Str& name) {
  // Counts characters, not bytes. In UTF-8 every byte after the first of a character begins with
  // the bits 10, so those are stepped over: a Chinese character of three bytes moves end from 0 to
  // 3 and is never cut apart.
  size_t end = 0;
  for (int left = TFMgr::Instance->get_SpaceConnect() ? 2 : 1; left > 0 && end < name.size(); --left)
    for (++end; (name[end] & 0xC0) == 0x80;) ++end;
  return name.sv().substr(0, end);
}

// Any trait but the two named here gets the muscle icon.
const char* iconOfTrait(std::string_view trait) {
  return trait == "Fat" ? "icon/weight" : trait == "Justice" ? "icon/third-eye" : "icon/muscle-up";
}

// Takes the badge at this place, or adds one at the end of the row, and leaves the filling to
// showBadge.
void ShowBuffItem(UI::ListView* row, int index, const Str& name, const Str& tooltip, float fillAmount, int stack,
                  const Str& icon) {
  showBadge(Misc::GetOrAddChild<UI_bufficon>(row, index), name, tooltip, fillAmount, stack, icon);
}

// The element has to be a UI_bufficon. Each part is written every time, empty ones too, because a
// badge may have shown something else before. A stack of 0 or 1 is not mentioned.
void showBadge(UI::Element* element, const Str& name, const Str& tooltip, float fillAmount, int stack,
               const Str& icon) {
  auto badge = as<UI_bufficon>(element);
  badge->picture()->set_icon(icon);
  badge->set_title(initials(name));
  const Str stacked = stack > 1 ? Str(formatText("({0})", stack)) : Str("");
  badge->set_tooltip(withoutLastBreak(name + stacked + "\n" + tooltip));
  badge->timeLeft()->set_fillAmount(fillAmount);
  badge->stackCount()->set_text(stack > 1 ? std::to_string(stack) : "");
}

// Fills the row from the place extra on. The badges before it belong to the caller and stay;
// whatever lies behind the last one written here is dropped.
void UpdateBuff(UI::ListView* row, Npc* npc, int extra, bool mutations) {
  auto nameOf = [](ModifierBase* modifier) {
    return modifier->GetName().empty() ? modifier->Name : modifier->GetName();
  };
  Str mutation;
  List<Str> effects;  // these share one badge
  // The mutations are collected only if asked for. Their common badge has neither time nor stack,
  // hence the two zeros.
  if (mutations &&
      MutationMgr::MakeMutationBuffCollection(npc->PropertyMgr->m_lisModifiers, mutation, effects, INT32_MAX))
    ShowBuffItem(row, extra++, mutation, joinText("\n", effects), 0, 0, "icon/star-swirl");
  bool editor = GameWatch::Instance()->Mode == g_emGameMode::EditorRPG;
  for (auto& modifier : npc->PropertyMgr->m_lisModifiers) {
    // A modifier not meant for display is left out unless the game is set to show all of them.
    if (!modifier->IsVaild || (modifier->def->Display <= 0 && !GameMain::Instance->ShowAllBuff)) continue;
    // The first value is the part that has passed, the second the whole length. With 40 seconds
    // and 0.25 passed, the tip says 30 and the ring is 0.75 full. A negative length gets no line
    // about time.
    auto [passed, seconds] = modifier->GetCurDuration();
    Str tip = effectText(*npc, *modifier);
    if (seconds >= 0) tip += tr("\n剩余:{0}", GameDefine::Time2String(std::max(0.f, seconds * (1 - passed))));
    if (editor) tip += tr("\n点击移除");
    ShowBuffItem(row, extra++, nameOf(modifier), tip, 1 - passed, modifier->Stack, modifier->def->Icon);
    if (!editor) continue;
    // The place was already counted up, so the badge just written is at extra - 1. The handler
    // holds the name and not the modifier, which may have ended before the click.
    row->getChildAt(extra - 1)->onClick().set(
        [who = Ref(npc), name = modifier->def->Name] { who->PropertyMgr->RemoveModifier(name, true); });
  }
  dropEntriesFrom(row, extra);
}

// Needs the badges in place, as their number decides how much room is left: UpdateBuff comes
// first.
void showBestAt(Info& info, Npc* npc) {
  constexpr size_t Told = 2;
  constexpr float Badge = 33, Margin = 6, Narrowest = 90;
  auto& label = *info.m_bestAt;
  // Three badges take 99 and the margin 6, so a row of 200 leaves 95 and the label shows; a fourth
  // badge leaves 62, and it is hidden.
  const float taken = info.m_buffs->get_childCount() * Badge;
  const float left = taken > 0 ? taken + Margin : 0;
  label.set_visible(npc->get_IsRealPlayerThing() && info.m_buffs->get_width() - left >= Narrowest);
  if (!label.get_visible()) return;
  std::vector<std::pair<float, g_emNpcSkillType>> skills;
  for (g_emNpcSkillType skill : PersonViews::skillsOf(*npc))
    skills.emplace_back(npc->PropertyMgr->SkillData->GetSkillEvaluate(skill).x, skill);
  // Stable, so that equal skills keep the order of skillsOf and do not change places between
  // refreshes.
  std::ranges::stable_sort(skills, std::greater(), &std::pair<float, g_emNpcSkillType>::first);
  Str text;
  // The list falls from the best on, so the first skill without a positive value ends it; with
  // none at all the label is empty.
  for (size_t i = 0; i < std::min(Told, skills.size()) && skills[i].first > 0; ++i) {
    const auto [value, skill] = skills[i];
    text += formatText("{2}{0} {1:N0}", GameDefine::GetSkillName(skill, npc->get_IsDisciple(), npc->get_GongKind()),
                       value, i ? "\n" : "");
  }
  label.set_x(info.m_buffs->get_x() + left);
  label.set_width(info.m_buffs->get_width() - left);
  label.set_text(text);
}

// Each part of the boss is an NPC of its own, found by id, and its ling is what the bar shows.
void UpdateParts(Info& info, Npc* boss) {
  int count = 0;
  for (auto& [name, part] : boss->FightParts) {
    auto def = part && name != "root" ? boss->get_Race()->GetPart(name) : nullptr;
    if (!def) continue;
    // A lost part is still listed, even if its NPC no longer exists; one that is not lost appears
    // only while its NPC can be selected.
    bool lost = part->St == 1;
    auto limb = Npc::byId(part->ID);
    if (!lost && !(limb && limb->get_IsSelectAble())) continue;
    auto bar = nextEntry<UI_BossPartProgressBar>(info.m_bossparts, count);
    bar->m_text->set_text(def->DisplayName);
    bar->set_greyed(lost);
    // This has to be asked first, because limb may be null for a lost part. Its bar is full but
    // grey.
    if (lost)
      showBar(bar, 100, 100, tr("{0}\n已失去", def->DisplayName));
    else
      showBar(bar, limb->get_LingV(), limb->get_MaxLing(),
              tr("{2}\n灵气:{0:N0}/{1:N0}", limb->get_LingV(), limb->get_MaxLing(), def->DisplayName));
  }
  dropEntriesFrom(info.m_bossparts, count);
}

}  // namespace Tolvaran::ThingPanel
