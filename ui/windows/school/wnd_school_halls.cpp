// The head of the sect and its halls. The manager changes them; here they are only chosen and shown.
#include "defs/enums/npc_skill_type.h"
#include "game/define/game_define.h"
#include "game/game_ult.h"
#include "map/map.h"
#include "map/running.h"
#include "map/things_data.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "practice/npc_practice.h"
#include "story/modifiers/modifier_mgr.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_Bnt_NpcHead.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_EnterBnt.h"
#include "ui/bindings/UI_GongNameLableBak.h"
#include "ui/bindings/UI_ItemTextOnly.h"
#include "ui/bindings/UI_JiagouNpc_Layer.h"
#include "ui/bindings/UI_NpcRolepaint.h"
#include "ui/bindings/UI_SchoolJiagouNpc.h"
#include "ui/bindings/UI_SchoolJiegouUnit.h"
#include "ui/bindings/UI_SchoolLeader.h"
#include "ui/bindings/UI_TipContext4.h"
#include "ui/bindings/UI_bnt_kicknpc.h"
#include "ui/framework/window_extension.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/ideographs.h"
#include "ui/windows/pickers/wnd_select_common.h"
#include "ui/windows/pickers/wnd_select_npc.h"
#include "ui/windows/prompt.h"
#include "ui/windows/school/wnd_school.h"
#include "ui/windows/wnd_message.h"
#include "world/schools/leadership.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using namespace UI::InGame;

namespace {

// Upper limit on how many people one pick in SetTangNpc can return for a hall.
constexpr int MostMembers = 50;

SchoolMgr& school() { return *SchoolMgr::Instance; }
// An empty pick becomes null, which is how a vacated post reaches the manager; ids after the first
// are ignored.
Npc* firstOf(const List<int>& ids) { return ids.empty() ? nullptr : Npc::byId(ids[0]); }

// --- Texts ---

Str pressureText(int pressure) {
  return TFMgr::Get(GameDefine::GetValueByMap(GameDefine::TangMasterPressureDesc, float(pressure)));
}

// The placeholders are out of order: {3}, the total from the manager, stands on the first line,
// and {0} to {2} below it are its parts. The text ends in a line break, which UpdateJiegou cuts
// off. chooseHead also hands this function to the picker, so each candidate is described in the
// same words as the present head.
Str GetMasterPowerDesc(Npc* npc) {
  auto bonus = [](float v) { return GameUlt::GetPlusFlagString(v, 0, 1); };
  const Leadership parts(*npc);
  return tr(
      "[color=#bf642f]掌管能力：{3}[/color]\n魅力加成：{0}\n处世加成：{1}\n境界加成：{2}\n", bonus(parts.charisma),
      bonus(parts.socializing), bonus(parts.realm),
      TFMgr::Get(GameDefine::GetValueByMap(GameDefine::TangMasterPowerDesc, float(school().GetMasterPower(npc)))));
}

// The part of the speed of cultivation that each point of pressure takes
float lostByPressure(const char* modifier) {
  // The sign is turned round: a property with AddP of -0.02 adds 0.02 to the loss, which {1:P0} in
  // the head's tooltip prints as 2 percent. A modifier without a definition gives 0.
  float lost = 0;
  if (auto def = ModifierMgr::Instance->GetDef(modifier))
    for (auto& property : def->Properties)
      if (property->Name == "DeepPracticeSpeedSpecialCoefficient") lost -= property->AddP;
  return lost;
}

// A negative number brings its own minus, so a sign is added only above zero: 2.5 gives "+2.5", -1
// gives "-1" and 0 gives "0".
Str signed1(float v) { return formatText(v > 0 ? "+{0:0.#}" : "{0:0.#}", v); }

// Empty unless the hall has both a living record of its master and a mastery, because the second
// part asks the mastery to describe that very person.
Str GetTangInfo(Tang* hall) {
  Npc* master = Npc::byId(hall->Master);
  if (!master || !hall->mastery()) return {};
  return onDark(tr("[color=#bf642f]分堂掌管压力：{0}[/color]\n{1}", pressureText(hall->GetTangMasterPressure()),
                   hall->mastery()->GetPowerDesc(master)));
}

// Each of the three conditions adds its own line, so several can show at once; an empty text means
// that none of them is missing. Ids of 0 and below count as nobody.
Str whatIsLacking(Tang* hall) {
  std::string lines;
  if (school().MasterID <= 0) lines += tr("[color=#FF0000]未指定掌门[/color]\n").sv();
  if (!hall->mastery()) lines += tr("[color=#FF0000]未指定专精[/color]\n").sv();
  if (hall->Master <= 0) lines += tr("[color=#FF0000]未指定堂主[/color]\n").sv();
  return withoutLastBreak(lines);
}

// --- Choices ---

bool isAtHand(Npc* npc) {
  return npc->IsValid && npc->AtG && npc->get_IsAlive() && !npc->get_IsVistor() && !npc->IsGod;
}

// Shared by the head of the sect and the masters of halls. With a least of 0 the answer may be an
// empty list, which leaves the post vacant; with 1 somebody has to be named.
void chooseLeader(const Str& title, int present, int least, const Fn<Str(Npc*)>& aptitude,
                  const Action<List<int>>& appoint) {
  Wnd_SelectNpc::get_Instance()->ask({.CallBack = appoint,
                                      .Mode = g_emNpcRank::Disciple,
                                      .MinCount = least,
                                      .selectnpc = List<int>{present},
                                      .Condition = isAtHand,
                                      .title = title,
                                      .ExDescFun = aptitude,
                                      .panelInfoStatus = 1});
}

void ChangeTangMaster(Ref<Tang> hall) {
  Ref<TangMasteryDef> mastery = hall->mastery();
  // The mastery comes first because the picker describes each candidate with its GetPowerDesc. The
  // callbacks run after this function has returned, so they hold references to the hall and the
  // mastery.
  if (!mastery) return Prompt::tell(tr("请先为分堂选择专精。"));
  chooseLeader(
      tr("设置堂主"), hall->Master, 0, [mastery](Npc* npc) { return mastery->GetPowerDesc(npc); },
      [hall](List<int> ids) { school().ChangeTangMaster(hall->Id, firstOf(ids)); });
}

void SetTangNpc(Ref<Tang> hall) {
  // Gives null for someone of this very hall, else whatever hall the manager finds for TangJoined.
  // The note and the mark on an entry both ask it, so they agree.
  auto otherHall = [hall](Npc* npc) {
    return npc->TangJoined == hall->Id ? nullptr : school().GetTang(npc->TangJoined);
  };
  // A minimum of 0 allows the hall to be emptied.
  NpcChoice choice{.MinCount = 0, .MaxCount = MostMembers, .checkexploring = true, .panelInfoStatus = 1};
  // The picker gets a list of its own, so changes to the selection don't touch hall->Npcs before
  // the answer is confirmed and sent to the manager.
  choice.selectnpc = hall->Npcs.copy();
  choice.CallBack = [hall](List<int> ids) { school().SetTangNpcs(hall->Id, ids); };
  choice.Condition = [hall](Npc* npc) {
    // Present members may be picked even when isAtHand refuses them, for example while AtG is
    // false; otherwise an edit of the list couldn't keep them. The head of the sect and anyone
    // whose TangMaster isn't empty are refused in either case.
    return (isAtHand(npc) || hall->Npcs.Contains(npc->ID)) && npc->TangMaster.empty() && npc->ID != school().MasterID;
  };
  choice.ExDescFun = [=](Npc* npc) {
    return otherHall(npc) ? tr("[color=#bf642f]已归属：{0}[/color]", otherHall(npc)->Name) : Str("");
  };
  choice.RenderFunc = [=](UI_Bnt_SelectNpcItem* entry, Npc* npc) {
    entry->elsewhereMark()->set_visible(otherHall(npc));
  };
  Wnd_SelectNpc::get_Instance()->ask(choice);
}

void ChangeMastery(Ref<Tang> hall) {
  // The three lists run in parallel: the picker shows names and tips but answers with an index,
  // which leads back to the key that the manager needs. Anything that sorts or filters one list
  // has to do the same to the others.
  List<Str> keys = SchoolGlobleMgr::GetTangMasteryName(), names = List<Str>::make(), tips = List<Str>::make();
  for (auto& key : keys) {
    names.Add(SchoolGlobleMgr::GetTangMasteryDef(key)->DisplayName);
    tips.Add(SchoolGlobleMgr::GetTangMasteryDef(key)->Desc);
  }
  auto take = [hall, keys](List<int> chosen) {
    // An answer without a choice leaves the mastery as it is.
    if (!chosen.empty()) school().ChangeTangMastery(hall->Id, keys[chosen[0]]);
  };
  auto draw = [keys](UI_NormlSelectItem* entry, int index) {
    entry->set_icon(SchoolGlobleMgr::GetTangMasteryDef(keys[index])->Icon);
    entry->set_data3(tr("无法选择该专精"));
  };
  Wnd_SelectCommon::get_Instance()->Select(names, take,
                                           {.title = tr("选择分堂专精"),
                                            .chosen = List<int>{keys.IndexOf(hall->Mastery)},
                                            .tips = tips,
                                            .draw = draw,
                                            .modal = true});
}

// An empty text means that a hall can be founded. The button's grey look, its tooltip, the hint
// and the check in CreateTang all ask here, so they can't disagree.
Str whyNoHall() { return int(school().Level) <= 2 ? tr("门派规模达到洞天才可以建立分堂。") : Str(); }

// Serves both founding and renaming. An answer that is empty or "0" is dropped without calling
// use, so then nothing is founded or renamed.
void askHallName(const Str& hint, const Action<Str>& use) {
  auto answer = [use](Str name) {
    if (!name.empty() && name != "0") use(name);
  };
  auto dialog = Wnd_Message::Show(hint, Wnd_Message::OkCancel, answer, true, tr("输入分堂名称"), Wnd_Message::Input);
  // In simplified Chinese the name is held to ideographs and 5 characters; in other languages any
  // characters are taken, up to 10.
  bool chinese = TFMgr::Instance->get_IsSimpleChinese();
  if (chinese) dialog->SetInputRestrict(Ideographs);
  dialog->SetInputLength(chinese ? 5 : 10);
}

}  // namespace

void Wnd_School::chooseHead() {
  // The least of 1 means that the head can be replaced here but not dismissed without a successor.
  chooseLeader(tr("选择掌门"), school().MasterID, 1, GetMasterPowerDesc,
               [](List<int> ids) { school().SetMaster(firstOf(ids)); });
}

void Wnd_School::CreateTang() {
  // Checked again although the button is greyed, so the rule doesn't rest on the look of the
  // button.
  if (Str hindrance = whyNoHall(); !hindrance.empty()) return Prompt::tell(hindrance);
  // The name arrives later, from the dialog, so the callback keeps the window alive by a
  // reference. The page is rebuilt afterwards to show the new hall.
  askHallName(tr("分堂名"), [self = Ref(this)](Str name) {
    school().CreateTang(name);
    self->UpdateJiegou();
  });
}

// --- The page ---

void Wnd_School::UpdateJiegou() {
  if (!UIInfo) return;
  auto& info = *UIInfo;
  Npc* head = Npc::byId(school().MasterID);
  // The truth value serves as the page number: 0 without a head, 1 with one.
  info.m_hasmaster->set_selectedIndex(head != nullptr);
  info.headButton()->set_text(head ? head->GetName() : tr("选择掌门"));
  if (head) {
    info.headText()->set_text(
        withoutLastBreak(tr("[color=#bf642f]掌管压力：{0}[/color]\n{1}", pressureText(school().GetMasterPressure()),
                            GetMasterPowerDesc(head))));
    const Leadership parts(*head);
    info.m_signsCaption->set_text(tr("{0}、{1}、{2}点，只有分堂用得上", signed1(parts.charisma),
                                     signed1(parts.socializing), signed1(parts.realm)));
    // The two percentages are read from the modifiers, but the other figures, such as 6 and 4
    // points of pressure, are part of the wording. If those rules change, this text has to be
    // changed by hand.
    info.headText()->set_tooltip(tr(
        "掌管能力共{0}点：魅力减5，处世减15，各以5为限，再加境界。只影响分堂。\n"
        "每个分堂给掌门6点压力，每名堂众给堂主4点，都减去掌管能力。剩下的每点压力，使掌门修炼速度降低{1:P0}"
        "，堂主降低{2:P0}。\n"
        "堂主之能与掌管能力相加，每10点使堂众所得加持高一层。",
        signed1(float(parts.sum())), lostByPressure(SectMasterOverburdened), lostByPressure(HallMasterOverburdened)));
    WindowExtension::ShowPaint(info.headPortrait()->m_zcnr, head);
  }
  // The old units go back to the pool first, or each update would add the halls a second time.
  // Units come back with their former state, which is why every branch sets the mode and the
  // handlers anew.
  info.halls()->removeChildrenToPool();
  for (auto& hall : school().Tangs) addHall(hall);
  // One more unit follows the halls: on page 0 it offers to found a hall, while addHall uses page
  // 1.
  auto& adder = *as<UI_SchoolJiegouUnit>(info.halls()->addItemFromPool());
  adder.m_Mode->set_selectedIndex(0);
  adder.foundButton()->set_greyed(!whyNoHall().empty());
  adder.foundButton()->set_tooltip(whyNoHall());
  adder.m_foundHint->set_text(whyNoHall());
  adder.foundButton()->onClick().set(this, &Wnd_School::CreateTang);
}

void Wnd_School::addHall(Tang* shown) {
  // The handlers below outlive this call, so they capture a counted reference instead of the bare
  // pointer.
  Ref<Tang> hall = shown;
  auto& unit = *as<UI_SchoolJiegouUnit>(UIInfo->halls()->addItemFromPool());
  unit.m_Mode->set_selectedIndex(1);
  unit.m_Active->set_selectedIndex(hall->IsActive());
  unit.state()->set_text(tr(hall->IsActive() ? "已激活" : "未激活"));
  unit.state()->set_tooltip(whatIsLacking(hall));

  unit.nameButton()->set_text(hall->Name);
  // The present name is shown as the hint of the dialog.
  unit.nameButton()->onClick().set(
      [hall] { askHallName(hall->Name, [hall](Str name) { school().ChangeTangName(hall->Id, name); }); });
  unit.dissolveButton()->onClick().set(
      [hall] { Prompt::confirm(tr("确定要取消[{0}]吗？", hall->Name), [hall] { school().RemoveTang(hall->Id); }); });

  unit.leaderButton()->set_text(nameOfThing(hall->Master, "设置堂主"));
  // Given as a function, not as a finished text, so it reads the master and the mastery at the
  // time it is called.
  unit.leaderButton()->setTooltip([hall](Element*, Value) { return GetTangInfo(hall); });
  unit.leaderButton()->onClick().set([hall] { ChangeTangMaster(hall); });

  auto mastery = hall->mastery();
  unit.masteryButton()->set_icon(mastery ? mastery->Icon : Str("res/Sprs/ui/xrui_bg42"));
  unit.masteryButton()->set_tooltip(mastery ? Str(formatText("{0}\n{1}", mastery->DisplayName, mastery->Desc))
                                            : tr("更换分堂专精"));
  unit.masteryButton()->onClick().set([hall] { ChangeMastery(hall); });

  // A unit from the pool can still hold the heads of the hall it showed before.
  unit.people()->members()->removeChildrenToPool();
  // Ids for which no person is found are passed over.
  for (int id : hall->Npcs)
    if (Npc* npc = Npc::byId(id))
      Wnd_GameMain::UpdateNpcHead(as<UI_Bnt_NpcHead>(unit.people()->members()->addItemFromPool()), npc);
  unit.people()->chooseButton()->onClick().set([hall] { SetTangNpc(hall); });
}

}  // namespace Tolvaran
