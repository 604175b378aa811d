// The rows of buttons with which a fighter is told to cast: own skills, tempered parts, the formation's.
#include "defs/enums/enemy_type.h"
#include "defs/enums/gong_kind.h"
#include "fight/enums/fight_skill_target_type.h"
#include "fight/fight_body.h"
#include "fight/fight_define.h"
#include "fight/fight_mgr.h"
#include "fight/fight_skill_def.h"
#include "game/enums/ui_logic_mode.h"
#include "game/replay/replay_mgr.h"
#include "game/world.h"
#include "npc/enums/npc_rank.h"
#include "practice/body_defs.h"
#include "practice/body_practice.h"
#include "practice/enums/super_part_equpt_kind.h"
#include "practice/formations/zhen.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/magic_def.h"
#include "practice/practice_mgr.h"
#include "things/thing_mgr.h"
#include "ui/actions/npc_magic_bnt.h"
#include "ui/bindings/UI_ThingCMDButton2.h"
#include "ui/bindings/UI_ThingMagicButton.h"
#include "ui/bindings/UI_ZhenSkillPower.h"
#include "ui/replay/replay_commands.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/panels/skill_buttons.h"
#include "ui/windows/panels/thing_panel.h"
#include "ui/windows/pickers/wnd_select_npc.h"
#include "ui/windows/practice/wnd_skill_select_panel.h"
#include "work/enums/individual_command_type.h"

namespace Tolvaran::ThingPanel {

// The target type of the skill's select rule picks the route: Thing, Point and Area switch the UI
// to a mode for giving an individual command, NpcInZhen asks for a member of the formation, and
// the rest is performed at once as a replay command. A fighter with FLAG_THUNDERING skips all this
// and casts with himself as the target.
void CastNpcSkill(Npc* npc, FightSkillDef* skill) {
  using Target = g_emFightSkillTargetType;
  if (npc->HasSpecialFlag(Flag::FLAG_THUNDERING)) return void(npc->FightBody->CastSkill(skill->Name, npc, npc->Key));
  auto rule = FightDefine::get_SelectHelpers().get(skill->SelectType);
  // A skill whose SelectType has no rule counts as Target::Target and so ends in the replay
  // command below.
  Target target = rule ? rule->Type : Target::Target;
  if (target == Target::Thing || target == Target::Point || target == Target::Area) {
    auto entry = make<UIMainMenuListDef_Data>();
    entry->Icon = skill->GetIcon();
    UILogicMgr::Instance->ChangeMode(g_emUILogicMode::IndividualCommand, entry, false,
                                     {npc, g_emIndividualCommandType::CastSkill, skill->Name});
    if (!skill->HeadMsg.empty()) Wnd_GameMain::get_Instance()->BeginHeadMsg(skill->HeadMsg);
  } else if (target != Target::NpcInZhen) {
    ReplayMgr::perform<ReplayCommandMagic>(npc, skill->Name);
  } else if (auto zhen = ZhenMgr::Instance->GetZhen(npc)) {
    // Nothing happens if the caster stands in no formation. The answer comes later, so the
    // callback holds the caster through a Ref and has its own copy of the skill's name. The
    // condition keeps the caster out of the choice, and the window gets a copy of the member list.
    Wnd_SelectNpc::get_Instance()->ask(
        {.CallBack = [who = Ref(npc), name = skill->Name](
                         const List<int>& ids) { who->CastSkill(name, ThingMgr::Instance->FindThingByID(ids[0])); },
         .Mode = g_emNpcRank::Disciple,
         .Condition = [id = npc->ID](Npc* member) { return member->ID != id; },
         .npcs = zhen->npcInZhen.copy(),
         .withLent = true});
  }
}

// Null for an empty name, an unknown skill or one with ShowInUI below 1; callers skip such entries
// without adding a button.
FightSkillDef* shownSkill(const Str& name) {
  auto skill = name.empty() ? nullptr : FightMgr::Instance->GetSkillDef(name);
  return skill && skill->ShowInUI >= 1 ? skill : nullptr;
}

// The share of the pause still to run, used as the fill of the button's cover. With a pause of 10
// and a cast 4 ago it is 1 - 4/10 = 0.6. Long after the cast it falls below zero (15 ago gives
// -0.5), so readiness must be tested as <= 0, not == 0. Without a pause or an earlier cast it is
// 0.
float pauseLeft(Npc* npc, FightSkillDef* skill) {
  float pause = FightMgr::Instance->GetSkillCD(skill, npc), lastCast = npc->FightBody->Skills.get(skill->Name);
  return pause > 0 && lastCast > 0 ? 1 - (World::now() - lastCast) / pause : 0;
}

// Null means that no button is due. Inside a formation only powers with showInZhen pass, and a
// PlayerAttacker also needs ShowInPAttacker above 0. showSkills uses the same filter for the mark
// on the powers button, so that the mark never speaks of a power the row would leave out.
NpcMagicBnt* offeredMagic(Npc* npc, const Str& name) {
  auto magic = name.empty() ? nullptr : NpcMagicBnt::GetBntData(name, npc);
  if (!magic || !magic->IsVaild(npc, nullptr) || (npc->get_InZhen() && !magic->showInZhen)) return nullptr;
  return npc->EnemyType == g_emEnemyType::PlayerAttacker && magic->def->ShowInPAttacker <= 0 ? nullptr : magic;
}

// Names, tips and values are matched by index, so each attitude must add one entry to every list.
// One without a definition therefore shows its raw name and an empty tip instead of being skipped.
void showAttitudes(UI::ComboBox& box, Npc* npc, BodyPractice* body) {
  List<Str> names, tips;
  for (auto& attitude : body->Attitudes) {
    auto def = PracticeMgr::Instance->GetBodyAttitudeDef(attitude);
    names.Add(def ? def->DisplayName : attitude);
    tips.Add(def ? def->Desc : Str());
  }
  box.set_items(names);
  // The values are the raw attitude names, not the display names, which lets CurAttitude be set as
  // it is.
  box.set_values(body->Attitudes);
  box.set_tips(tips);
  box.set_value(body->CurAttitude);
  box.set_enabled(npc->get_IsRealPlayerThing());
}

namespace {

using SkillButton = UI_ThingMagicButton;

// Accepts null, so Casting and WaitCast can be passed without a check when no cast is under way.
bool isOf(SkillCastData* cast, FightSkillDef* skill) { return cast && cast->Skill == skill->Name; }

// Entries of a row are used again on later updates, so everything a former use may have left is
// reset here: marks, both kinds of tooltip and the click handler. The button starts greyed and
// without an action; offer is what makes it usable. nextEntry has already moved count on, hence
// count - 1: the first button is named "0".
SkillButton* addButton(UI::ListView* row, int& count, const Str& title, const Str& icon, float cooling) {
  auto button = nextEntry<SkillButton>(row, count);
  button->set_name(std::to_string(count - 1));
  button->set_title(title);
  button->set_icon(icon);
  button->set_greyed(true);
  button->m_cd->set_fillAmount(cooling);
  button->m_cancel->set_selectedIndex(0);
  button->m_Fire->set_selectedIndex(0);
  // Skills and body parts set a computed tooltip, powers a plain text. Both are cleared, or an
  // entry that changes its use would keep the old one.
  button->setTooltip({});
  button->set_tooltip({});
  button->onClick().clear();
  return button;
}

// Expects a button fresh from addButton, and turns it from greyed to clickable by giving it its
// one action.
void offer(SkillButton* button, const Action<>& act) {
  button->set_greyed(false);
  button->onClick().set([act] { act(); });
}

// The caller judges cost and current casts through possible; this adds the conditions common to
// own and formation skills: nothing left to cool, and the skill not already waiting in WaitCast. A
// skill that fails still gets its button and tooltip, but stays greyed.
SkillButton* addSkill(UI::ListView* row, int& count, Npc* npc, FightSkillDef* skill, float cooling, bool possible) {
  auto button = addButton(row, count, skill->DisplayName, skill->GetIcon(), cooling);
  button->setTooltip([name = skill->Name](Element*, Value who) { return FightDefine::GetSkillDesc(name, who); }, npc);
  if (possible && cooling <= 0 && !isOf(npc->FightBody->WaitCast, skill))
    offer(button, [who = Ref(npc), skill = Ref(skill)] { CastNpcSkill(who, skill); });
  return button;
}

void addOwnSkills(Info& info, int& count, Npc* npc) {
  for (auto& [name, lastCast] : npc->FightBody->Skills) {
    auto skill = shownSkill(name);
    if (!skill) continue;
    // Too little LingV or a cast of this very skill under way greys the button. Another skill
    // being cast does not, so a further one can still be clicked.
    addSkill(info.m_magicbnts, count, npc, skill, pauseLeft(npc, skill),
             npc->get_LingV() >= npc->GetSkillCostLing(skill) && !isOf(npc->FightBody->Casting, skill));
  }
}

// Outside fights the row offers the powers that somebody has learnt.
void addMagics(Info& info, int& count, Npc* npc) {
  for (auto& name : npc->get_Practice()->Magics) {
    auto magic = offeredMagic(npc, name);
    if (!magic) continue;
    // An ordered power shows the cancel mark and stays clickable even when IsEnable would now
    // refuse it. The click looks the button data up again by name instead of keeping the pointer
    // from this pass.
    bool ordered = magic->IsActed(npc, nullptr);
    auto button = addButton(info.m_magicbnts, count, magic->Name, magic->Icon, 0);
    button->m_cancel->set_selectedIndex(ordered);
    button->set_tooltip(withoutLastBreak(magic->Name + "\n" + magic->Desc + "\n" + magic->GetCostDesc(npc)));
    if (ordered || magic->IsEnable(npc, nullptr))
      offer(button, [who = Ref(npc), name] { act(NpcMagicBnt::GetBntData(name, who), who, nullptr); });
  }
}

// A slot's text may start with "_L_", which marks it as locked; the rest is the part's name. So
// "_L_abc" shows the part "abc" with its cooling and tooltip, but cannot be clicked.
void UpdateBodyFightBnts(Info& info, int& count, Npc* npc, BodyPractice* body) {
  constexpr std::string_view Locked = "_L_";
  for (auto& slot : body->EquptSuperParts.get(g_emSuperPartEquptKind::Attack)) {
    bool locked = slot.sv().starts_with(Locked);
    Str name = slot.sv().substr(locked ? Locked.size() : 0);
    auto part = name.empty() ? nullptr : body->GetSuperPartData(name);
    // A slot that is empty or whose part does not run still takes a blank grey button, so the
    // other buttons keep their places. This is why showSkills must look at the titles, and not
    // just the count, to learn whether there is something to cast.
    if (!part || !part->get_IsRuning()) {
      addButton(info.m_zhenskillbnts, count, "", "", 0);
      continue;
    }
    // A part already ordered through SpecialCast is shown fully covered, which also fails the
    // cooling test below and prevents a second order.
    float cooling = body->SpecialCast == name ? 1 : part->GetCD().x;
    auto button = addButton(info.m_zhenskillbnts, count, part->DisName, "res/Sprs/object/object_miticanzhi01", cooling);
    button->setTooltip(
        [body = Ref(body), name](Element*, Value) { return body->GetSupetPartAtkPropertyDesc(name, false); });
    button->m_Fire->set_selectedIndex(part->GetFireTime() > 0);
    if (!locked && cooling <= 0 && part->GetCastCost(npc) <= npc->get_ZhenQi())
      offer(button, [body = Ref(body), name] { body->FightSpecialCast(name); });
  }
}

// Formation skills are paid for twice: with the formation's points, shown as dots, and with LingV
// from its members. The button's cover stands for missing points here, not for time.
void UpdateZhenSkillBnts(Info& info, int& count, int& dots, Npc* npc, Zhen* zhen) {
  auto& fighter = *npc->FightBody;
  int points = ZhenMgr::Instance->GetZRPoint(zhen), most = zhen->get_MaxZRPoint();
  for (auto& [name, needed] : fighter.ZhenSkills) {
    auto skill = shownSkill(name);
    if (!skill) continue;
    // Each member must have the full LingCost, not the caster alone; one who is short greys the
    // skill.
    bool afforded =
        std::ranges::all_of(zhen->npcInZhen, [&](Npc* member) { return member->get_LingV() >= skill->LingCost; });
    // While this fighter casts any formation skill, all of them are greyed.
    bool busy = fighter.Casting && fighter.IsZhenSkill(fighter.Casting->Skill);
    // With 2 points of 5 needed the cover is 1 - 2/5 = 0.6, and as it is above zero addSkill does
    // not offer the skill. Enough points give 0.
    auto button = addSkill(info.m_zhenskillbnts, count, npc, skill, points < needed ? 1 - share(points, needed) : 0,
                           afforded && !busy);
    // The skill being cast was left greyed by addSkill. If it can be broken off, it becomes
    // clickable again with the cancel mark, and the click only notes its name in WaitBreak.
    if (skill->CanBreakCast <= 0 || !isOf(fighter.Casting, skill)) continue;
    button->m_cancel->set_selectedIndex(1);
    offer(button, [who = Ref(npc), name = skill->Name] { who->FightBody->WaitBreak = name; });
  }
  float coming =
      share(World::Instance->get_TolSecond() - zhen->fLastRPointTime, ZhenMgr::Instance->GetZRAddDuration(zhen));
  // Dots are added from the highest point down. With most = 5 and points = 2, dots 5 and 4 are
  // empty, 3 fills as time passes, and 2 and 1 are full. Without a skill button there are no dots
  // either.
  for (int point = most; count && point > 0; --point) {
    auto dot = nextEntry<UI_ZhenSkillPower>(info.m_zhenrpoint, dots);
    dot->m_state->set_selectedIndex(point <= points);
    dot->filling()->set_fillAmount(point <= points ? 1 : point == points + 1 ? coming : 0);
  }
}

}  // namespace

// Each row has a counter that starts at zero and grows with every entry placed. Whatever lies
// beyond it is dropped afterwards, so a row that gets nothing this time, as when npc is null, is
// emptied and hidden.
void showSkills(Info& info, Npc* npc) {
  bool fights = npc && npc->FightBody && inFight(npc);
  bool ours = npc && npc->get_IsRealPlayerThing() && npc->get_IsMagicRank();
  auto body =
      fights && npc->get_GongKind() == g_emGongKind::Body ? npc->get_Practice()->BodyPracticeData.get() : nullptr;
  int own = 0, further = 0, dots = 0;
  if (ours && !fights && !npc->IsGod && !npc->get_IsRent()) addMagics(info, own, npc);
  if (fights && ours) {
    addOwnSkills(info, own, npc);
    // Body parts and formation skills share one row, and a body fighter's parts come first: his
    // formation's skills and dots are not shown.
    if (body)
      UpdateBodyFightBnts(info, further, npc, body);
    else if (auto zhen = ZhenMgr::Instance->GetZhen(npc))
      UpdateZhenSkillBnts(info, further, dots, npc, zhen);
  }
  dropEntriesFrom(info.m_magicbnts, own);
  dropEntriesFrom(info.m_zhenskillbnts, further);
  dropEntriesFrom(info.m_zhenrpoint, dots);
  info.m_magicplane->set_visible(own);
  info.m_zhenskill->set_visible(further);
  // body does not depend on ours, so a body fighter who is not the player's also shows his
  // attitude, but showAttitudes disables the box.
  info.attitudes()->set_visible(body);
  if (body) showAttitudes(*info.attitudes(), npc, body);
  info.powersButton()->set_visible(npc && npc->get_IsRealPlayerThing());
  info.powersButton()->set_enabled(!fights && !Wnd_SkillSelectPanel::waitsForTarget());
  bool offersSpells = own > 0;  // the places for secret bodies may be empty
  for (int i = 0; i < further; ++i) offersSpells |= !info.m_zhenskillbnts->getChildAt(i)->get_text().empty();
  info.powersButton()->set_tooltip(!fights ? Str()
                                   : offersSpells ? tr("打斗中用不了神通。会的术法列在旁边，点了便施展。")
                                                  : tr("打斗中用不了神通。此人也没有可点的术法，自会出手。"));
  // ours is tested first because it implies that npc is not null, which get_Practice needs.
  info.powersButton()->m_Using->set_selectedIndex(ours &&
                                                  std::ranges::any_of(npc->get_Practice()->Magics, [&](auto& name) {
                                                    auto magic = offeredMagic(npc, name);
                                                    return magic && magic->IsActed(npc, nullptr);
                                                  }));
}

}  // namespace Tolvaran::ThingPanel
