// The slots of a region: the hall, the points, the statue and the wonder.
#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/format.h"
#include "game/define/time_words.h"
#include "game/game_time.h"
#include "npc/enums/npc_rank.h"
#include "story/enums/treasure_book_count_kind.h"
#include "things/player_news.h"
#include "ui/bindings/UI_ButtonMove.h"
#include "ui/bindings/UI_CTThingMagicButton.h"
#include "ui/bindings/UI_SideBuildView.h"
#include "ui/bindings/UI_TipContext3.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt3.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/windows/pickers/wnd_select_npc.h"
#include "ui/windows/prompt.h"
#include "ui/windows/regions/region_goods.h"
#include "ui/windows/regions/region_summary.h"
#include "ui/windows/regions/wnd_open_outs_window.h"
#include "ui/windows/wnd_message.h"
#include "world/enums/outs_build_type.h"

namespace Tolvaran {

using namespace UI::InGame;

namespace {

// These are page numbers of a slot button's m_state, from Free at 0 to Worshipped at 4.
// SetBuildData writes them and _OnClickSideBuild reads them back, so the order has to match the
// pages of the button.
enum SlotState { Free, UnderConstruction, Standing, Barred, Worshipped };

OutspreadMgr& regions() { return *OutspreadMgr::Instance; }
// An index means something only together with its type: the points and the wonder both count from
// 0.
bool isStatue(OutsBuildType type, int index) {
  return type == OutsBuildType::Region && index == OutspreadMgr::StatueSlot;
}
// An upgrade whose mod is off isn't in the way of what stands there.
Region::WaitingBuild* waitingIn(const Region& region, int index, OutsBuildType type) {
  Region::WaitingBuild* waiting = region.GetWaitingBuild(index, type);
  // The waiting build is dropped only if it has no def and something already stands there. On an
  // empty slot it is still returned, so SetBuildData can show it under its bare name as being
  // under construction.
  return waiting && !waiting->get_def() && !region.GetBuild(index, type).empty() ? nullptr : waiting;
}
void tellOfLoss(const Str& name) { KLog::Err("{0}", formatText(TFMgr::Get("{0}丢失了"), name)); }
Str tipOf(const OutspreadBuildDef& def) { return formatText("{0}\n{1}", def.DisplayName, def.Desc); }

// Gives up to two lines, policies and effect, or an empty string. Policies are joined by commas,
// as in "[政策] A,B"; one with no DisplayName goes by its key, and one with no def is logged and
// left out.
Str effectsOf(const OutspreadBuildDef& def) {
  std::string policies, text;
  for (auto& name : def.UnlockPolicy)
    if (auto policy = OutspreadMgr::GetPolicyDef(name))
      policies += (policies.empty() ? "" : ",") + (policy->DisplayName.empty() ? name : policy->DisplayName).str();
    else
      tellOfLoss(name);
  if (!policies.empty()) text += formatText(TFMgr::Get("[政策] {0}\n"), policies);
  if (!def.Effect.empty()) text += formatText(TFMgr::Get("[效果] {0}\n"), def.Effect);
  // Takes off the newline that ends the last line, since callers add their own breaks. A
  // translation of either format must keep its trailing newline, or this cuts into the text
  // instead.
  if (!text.empty()) text.pop_back();
  return text;
}

void showPrice(UI::ListView& list, OutspreadCost* cost, bool refused = false) {
  list.removeChildrenToPool();
  // The list has been emptied by now, so a null cost clears what a pooled row showed before.
  if (!cost) return;
  addMaterialPrices(list, *cost, regions().get_BuildCostScale(), refused);
  addInfluencePrice(list, *cost, regions().get_BuildCostScale(), "影响力");
}

void showPicture(UI_sidebuilding& picture, const OutspreadBuildDef& def) {
  picture.set_icon(def.Icon);
  picture.set_tooltip(tipOf(def));
  // The picture is the same kind of button as a slot, so it needs a page too. It is Standing even
  // for a building that is still under construction; the progress bar of the side panel tells that
  // part.
  picture.m_state->set_selectedIndex(Standing);
}

}  // namespace

std::vector<Wnd_OpenOutsWindow::Slot> Wnd_OpenOutsWindow::slots() const {
  auto& page = main();
  std::vector<Slot> all{{page.m_b0, OutsBuildType::Region, OutspreadMgr::HallSlot},
                        {page.statue(), OutsBuildType::Region, OutspreadMgr::StatueSlot},
                        {page.m_bq, OutsBuildType::Wonder, 0}};
  // The index is the button's place in this row and also the index into the Points of the region's
  // def. A region with 3 points leaves m_b4 and m_b5 with 3 and 4, past the end, and UpPointData
  // hides them.
  for (int i = 0; auto button : {page.m_b1, page.m_b2, page.m_b3, page.m_b4, page.m_b5})
    all.push_back({button, OutsBuildType::Point, i++});
  return all;
}

void Wnd_OpenOutsWindow::initSlots() {
  auto& ui = *UIInfo;
  // The handler captures the slot by value, because the list it comes from is gone once the loop
  // ends.
  for (const Slot& slot : slots()) slot.button->onClick().set([this, slot] { _OnClickSideBuild(slot); });
  ui.m_up->onClick().set([this] { UpLevelSideBuild(); });
  ui.m_clear->onClick().set([this] { ClearSideBuild(); });
  ui.m_change->onClick().set([this] { GetSideBuildsList(); });
  // showSlot reads the slot again after the cancel: a building that was to be upgraded comes back
  // into view, while an empty slot leads to the list of what could be built.
  ui.m_cancel->onClick().set([this] {
    regions().CancelWaitBuild(region, slot_.index, slot_.type);
    showSlot();
  });
  // A null npc ends the worship. This calls refresh and not showSlot, because the side panel may
  // be about another slot than the statue.
  main().releaseGodButton()->onClick().set([this] {
    regions().SetFaithNpc(region, nullptr);
    refresh();
  });
}

// --- The buttons ---

void Wnd_OpenOutsWindow::UpPointData() {
  for (const Slot& slot : slots()) {
    // Only points differ in number between regions. The test also guards SetBuildData, which
    // indexes Points with slot.index; the hall, statue and wonder stay visible and appear as
    // Barred when they can't be used yet.
    bool exists = slot.type != OutsBuildType::Point || slot.index < region->get_def()->Points.Count();
    slot.button->set_visible(exists);
    if (exists) SetBuildData(slot);
  }
  main().releaseGodButton()->set_visible(region->FaithNpcId != 0);
  main().buildingCount()->set_text(formatText(TFMgr::Get("建造数量:{0}/{1}"),
                                              region->GetUsedBuildCount(OutsBuildType::Point),
                                              region->GetAvailableBuildCount(OutsBuildType::Point)));
}

// Settles the state of one button in a fixed order: a build under way comes first, then what
// stands there, then the reasons an empty slot is free or barred. Each case ends in show, which
// sets state, title, icon and tip together so nothing of an earlier state is left.
void Wnd_OpenOutsWindow::SetBuildData(const Slot& slot) {
  auto show = [&](SlotState state, const Str& title, const Str& icon, const Str& tip) {
    slot.button->m_state->set_selectedIndex(state);
    slot.button->set_text(title);
    slot.button->set_icon(icon);
    slot.button->set_tooltip(tip);
  };
  bool statue = isStatue(slot.type, slot.index);
  Region::WaitingBuild* waiting = waitingIn(*region, slot.index, slot.type);
  Str name = waiting ? waiting->Build : region->GetBuild(slot.index, slot.type);
  // Called with 0 when nothing is waiting, so that the bar doesn't keep the progress of a finished
  // or cancelled build.
  showShare(*slot.button->m_wait, waiting ? waiting->GetProgress() : 0, 1, {});
  if (!name.empty()) {
    OutspreadBuildDef* def = OutspreadMgr::GetBuildDef(name);
    SlotState state = waiting ? UnderConstruction : Standing;
    // A name without a def is still shown, by its key and a help icon, so the slot doesn't pass
    // for an empty one.
    if (!def) return show(state, name, "icon/help", {});
    if (waiting || !statue) return show(state, def->DisplayName, def->Icon, def->Desc);
    // Only a finished statue gets this far. With someone worshipped it bears that name and becomes
    // Worshipped, which is what makes a click open the side panel and not the choice of a god.
    Npc* god = region->get_FaithNpc();
    return show(god ? Worshipped : Standing, god ? god->GetName() : Str(), def->Icon,
                formatText("{0}\n\n{1}", def->Desc, TFMgr::Get("点击选择信仰对象\n信仰对象必须是神道修行者")));
  }
  int available = region->GetAvailableBuildCount(slot.type);
  if (slot.type == OutsBuildType::Point) {
    OutspreadPointDef* point = OutspreadMgr::GetPointDef(region->get_def()->Points[slot.index]->Point);
    if (!point) return show(Barred, TFMgr::Get("空地"), {}, {});
    // Points are limited by how many are used, not by their index. With 5 points, 2 available and
    // 1 used, each empty point is Free; once a second is used, the empty ones left turn Barred.
    return show(region->GetUsedBuildCount(slot.type) < available ? Free : Barred, point->DisplayName, point->Icon,
                point->Desc);
  }
  // Here the index itself is held against the limit: with 1 available, index 0 is Free and index 1
  // is Barred.
  SlotState state = slot.index < available ? Free : Barred;
  // The slot's own name is used while it is Barred, to tell what will be unlocked; once Free it is
  // titled as an empty plot.
  auto title = [&](const char* own) { return TFMgr::Get(state == Free ? "空地" : own); };
  if (statue)
    show(state, title("雕像"), "icon/stone-bust",
         TFMgr::Get("雕像\n主殿升级到中级主殿解锁。选择弟子附身之后，此地信仰可直接转移给该弟子。"));
  else if (slot.type == OutsBuildType::Wonder)
    show(state, title("奇观"), "icon/lighthouse", TFMgr::Get("奇观\n主殿升级到高级主殿解锁。可建设宏伟的民间奇观。"));
  else
    show(state, TFMgr::Get("空地"), {}, {});
}

void Wnd_OpenOutsWindow::_OnClickSideBuild(const Slot& slot) {
  // The decision rests on the state last drawn by SetBuildData, not on a fresh look at the region,
  // so the buttons must be up to date whenever they can be clicked.
  int state = slot.button->m_state->get_selectedIndex();
  if (state == Barred) return Prompt::tip(TFMgr::Get("升级主殿后才能在此建造。"));
  if (state == Standing && isStatue(slot.type, slot.index)) return chooseGod();
  // Set after the early returns, so a click on a barred slot, or one that opens the choice of a
  // god, leaves the side panel with the slot it was about.
  slot_ = slot;
  showSlot();
}

void Wnd_OpenOutsWindow::chooseGod() {
  NpcChoice choice;
  choice.Mode = g_emNpcRank::Disciple;
  // Confirming with nobody picked is allowed; the callback then leaves the statue as it was.
  choice.MinCount = 0;
  choice.Condition = [](Npc* npc) {
    // Leaves out those who already have as many statues as they may have. With a maximum of 2,
    // someone with 1 can be picked and someone with 2 can't.
    return regions().GetFaithNpcStatueCount(npc) < regions().GetFaithNpcStatueMaxCount(npc);
  };
  choice.title = TFMgr::Get("选择信仰对象");
  choice.panelInfoStatus = 1;
  choice.UnavailableTips = TFMgr::Get("信仰对象必须是神道修行者");
  // The region is captured at the time of asking, so the answer goes to the region it was asked
  // for even if the window has moved to another by then.
  choice.CallBack = [self = Ref(this), shrine = region](const List<int>& ids) {
    if (ids.empty()) return;
    regions().SetFaithNpc(shrine, Npc::byId(ids[0]));
    self->refresh();
  };
  Wnd_SelectNpc::get_Instance()->ask(choice);
}

// --- What stands in a slot ---

void Wnd_OpenOutsWindow::showSlot() {
  refresh();
  auto& ui = *UIInfo;
  Region::WaitingBuild* waiting = waitingIn(*region, slot_.index, slot_.type);
  Str name = waiting ? waiting->Build : region->GetBuild(slot_.index, slot_.type);
  OutspreadBuildDef* def = OutspreadMgr::GetBuildDef(name);
  // Covers an empty slot as well as a name that has no def: in both cases there is nothing to
  // describe, and the list of possible builds opens instead.
  if (!def) return GetSideBuildsList();
  openSide(waiting ? Side::Construction : Side::Built, def->DisplayName);
  showBuild(*def);
  // A build under way has no skills, upgrade or removal to offer, so the rest is left for a
  // finished one.
  if (waiting) return showProgress(*ui.m_jzpr, waiting);
  showSkills(*def);
  showUpgrade(*def);
  // The hall and the wonder can be neither cleared nor changed from here; points and the statue
  // can.
  bool removable = slot_.type == OutsBuildType::Point || isStatue(slot_.type, slot_.index);
  ui.m_clear->set_visible(removable);
  ui.m_change->set_visible(removable);
}

void Wnd_OpenOutsWindow::showBuild(OutspreadBuildDef& def) {
  auto& ui = *UIInfo;
  showYield(*ui.yields(), *ui.yieldTitle(), def.Name);
  // showUpgrade may replace this text with the same effects plus a population line, so it has to
  // run after showBuild.
  ui.m_buildtip->set_text(effectsOf(def));
  showPicture(*ui.m_jzbuildview, def);
}

// Works out what the build would yield in slot_, whether it stands there or is just a candidate.
// Therefore slot_ must be set first. Title and list are hidden together when the yield is empty.
void Wnd_OpenOutsWindow::showYield(UI::ListView& list, Element& title, const Str& build) {
  RegionYield yield = RegionYield::ofBuild(region, slot_.type, slot_.index, build);
  list.removeChildrenToPool();
  yield.addItems(list, *region);
  yield.addInfluence(list, *region);
  title.set_visible(!yield.empty());
  list.set_visible(!yield.empty());
}

void Wnd_OpenOutsWindow::showSkills(OutspreadBuildDef& def) {
  auto& list = *UIInfo->price();
  list.removeChildrenToPool();
  for (auto& name : def.UnlockSkill) {
    OutspreadBuildSkillDef* skill = OutspreadMgr::GetBuildSkillDef(name);
    if (!skill) continue;
    auto button = as<UI_CTThingMagicButton>(list.addItemFromPool());
    button->set_text(skill->DisplayName.empty() ? name : skill->DisplayName);
    button->set_icon(skill->Icon);
    button->set_tooltip(formatText("{0}\n{1}", skill->DisplayName, skill->Desc));
    // The wait comes in game seconds and is turned into days, the unit of CD. A wait of half a day
    // on a CD of 2 gives 0.5 / 2, so a quarter of the button is covered.
    float days = float(OutspreadMgr::GetBuildSkillWait(region, skill, slot_.type, slot_.index)) / DaySeconds;
    button->m_cd->set_fillMethod(UI::FillMethod::Horizontal);
    // A skill without a cooldown has CD 0, which would otherwise be a division by zero.
    button->m_cd->set_fillAmount(skill->CD > 0 ? days / skill->CD : 0);
    button->set_greyed(!regions().CanUseBuildSkill(region, name, slot_.type, slot_.index));
    // days is the wait as it was when the button was drawn, while CanUseBuildSkill is asked again
    // at the click. After a use, showSlot makes the buttons anew with the new wait.
    button->onClick().set([this, name = name, days] {
      if (days > 0)
        return Prompt::tip(formatText(TFMgr::Get("{0:N1}天后才能再次使用。"), days, lengthOfTime(days * DaySeconds)));
      // The wait has been dealt with above, so a refusal here is reported as a matter of price.
      if (!regions().CanUseBuildSkill(region, name, slot_.type, slot_.index))
        return Prompt::tip(OutspreadMgr::CanAddErrorCodeDesc(OutspreadMgr::TooDear));
      regions().UseBuildSkill(region, name, slot_.type, slot_.index);
      showSlot();
    });
  }
  list.set_visible(list.get_childCount() > 0);
}

void Wnd_OpenOutsWindow::showUpgrade(OutspreadBuildDef& def) {
  auto& ui = *UIInfo;
  OutspreadBuildDef* next = OutspreadMgr::GetBuildDef(def.Upgrade);
  // Button, title and price go together; with no next building all three are hidden and the method
  // ends.
  for (Element* part : std::initializer_list<Element*>{ui.m_up, ui.upgradeTitle(), ui.upgradePrice()})
    part->set_visible(next);
  if (!next) return;
  // Without a BuildCondition, or with a population of 0, the tip keeps the plain effects from
  // showBuild. If 500 believers are needed and the region has 300, the added line is red; from 500
  // on it has the normal colour.
  if (int need = next->BuildCondition ? next->BuildCondition->Population : 0; need > 0) {
    Str line = formatText(TFMgr::Get("该建筑升级需要达到{0}信仰人口"), need);
    ui.m_buildtip->set_text(
        formatText(region->get_SelfReligionPopulation() < need ? "{0}\n[color=#FF0000]{1}[/color]" : "{0}\n{1}",
                   effectsOf(def), line));
  }
  showPrice(*ui.upgradePrice(), next->Cost);
  ui.m_up->set_tooltip(tipOf(*next));
  // Greyed and not disabled, so that a click can still reach UpLevelSideBuild, which gives the
  // reason for the refusal.
  ui.m_up->set_greyed(!regions().CanAdd(region, slot_.index, next->Name, slot_.type, {.replace = true}));
}

void Wnd_OpenOutsWindow::UpLevelSideBuild() {
  // Needs a def for what stands in slot_. The upgrade button that leads here is shown by
  // showUpgrade only if the next building was found.
  Str next = OutspreadMgr::GetBuildDef(region->GetBuild(slot_.index, slot_.type))->Upgrade;
  // Asked again at the click, since the region may have changed since the button was drawn. The
  // test relies on Allowed being 0.
  if (int refusal = regions().CanAdd_WithErrorCode(region, slot_.index, next, slot_.type, {.replace = true}))
    return Prompt::tip(OutspreadMgr::CanAddErrorCodeDesc(refusal));
  regions().UpgradeBuild(region, slot_.index, slot_.type);
  showSlot();
}

void Wnd_OpenOutsWindow::ClearSideBuild() {
  // Region and slot are copied when the question is put, so the answer clears what was asked about
  // and not what slot_ has become since. Any answer but "1" changes nothing.
  Wnd_Message::Show(TFMgr::Get("确认删除？"), Wnd_Message::OkCancel,
                    [self = Ref(this), from = region, slot = slot_](const Str& button) {
                      if (button != "1") return;
                      // An empty name clears the slot. If that is refused the player is told, and
                      // showSlot runs either way.
                      if (!regions().SetBuild(from, slot.index, slot.type, {}))
                        Prompt::tip(TFMgr::Get("此建筑不能拆除。"));
                      self->showSlot();
                    });
}

// --- What could stand there ---

void Wnd_OpenOutsWindow::GetSideBuildsList() {
  openSide(Side::Builds, TFMgr::Get("建造"));
  auto& list = *UIInfo->buildings();
  list.clearSelection();
  list.removeChildrenToPool();
  List<Str> names;
  regions().GetUnlockBuild(region, names, slot_.type, slot_.index);
  for (auto& name : names) {
    Ref def = OutspreadMgr::GetBuildDef(name);
    if (!def) tellOfLoss(name);
    int refusal = regions().CanAdd_WithErrorCode(region, slot_.index, name, slot_.type, {.replace = true});
    // What is merely too dear stays in the list, with its price marked as refused, so the player
    // sees what to save for. Builds refused for other reasons are left out.
    if (refusal != OutspreadMgr::Allowed && refusal != OutspreadMgr::TooDear) continue;
    auto row = as<UI_SideBuildView>(list.addItemFromPool());
    row->set_name(name);
    row->set_text(effectsOf(*def));
    row->buildingName()->set_text(def->DisplayName);
    showPicture(*row->m_buildview, *def);
    const bool hasMaterials = def->Cost && !def->Cost->Mats.empty();
    // A cost without materials is passed as null, so such a row has an empty price list, without
    // influence too.
    showPrice(*row->price(), hasMaterials ? def->Cost.get() : nullptr, refusal == OutspreadMgr::TooDear);
    showYield(*row->yields(), *row->yieldTitle(), name);
    // What already stands in the slot stays in the list but can't be picked again.
    row->set_enabled(name != region->GetBuild(slot_.index, slot_.type));
    row->onClick().set([this, def] { SetSideBuild(*def); });
  }
}

// A first click on a row builds nothing: it notes the name in curbn and opens a tip with the
// details, from where buildPicked carries it out.
void Wnd_OpenOutsWindow::SetSideBuild(OutspreadBuildDef& def) {
  auto& ui = *UIInfo;
  curbn = def.Name;
  int refusal = regions().CanAdd_WithErrorCode(region, slot_.index, curbn, slot_.type, {.replace = true});
  ui.m_ShowTips->set_selectedIndex(1);
  ui.m_tipframe->set_text(def.DisplayName);
  ui.tipText()->set_text(formatText("{0}\n{1}", def.DisplayName, def.Desc));
  // Rows that are too dear can be opened but not confirmed; the button's tooltip then holds the
  // reason in place of the days of work.
  ui.okButton()->set_enabled(refusal == OutspreadMgr::Allowed);
  ui.okButton()->set_tooltip(refusal == OutspreadMgr::Allowed ? TFMgr::Get("工期：{0}天", {def.BuildDay})
                                                              : OutspreadMgr::CanAddErrorCodeDesc(refusal));
}

void Wnd_OpenOutsWindow::buildPicked() {
  // Leaves before the news is noted, so a refused build isn't counted. curbn must have been set by
  // SetSideBuild.
  if (!regions().SetBuild(region, slot_.index, slot_.type, curbn)) return Prompt::tip(TFMgr::Get("此建筑不能拆除。"));
  PlayerNews::note(g_emTreasureBookCountKind::Build, 1, {"Region", curbn});
  showSlot();
}

}  // namespace Tolvaran
