/*
 * Shows how far a person or beast has come in cultivation and opens the windows that belong to it.
 * OnUpdate chooses a page from the npc's state on every call and updates the live figures of that
 * page. Slower parts, such as the method, the necks, the talismans and the arts, are redrawn by
 * refresh, which runs when an event or OnShow has set needRefresh_ or when the npc reaches or
 * leaves a neck. Clicks go to small handlers that change the npc's switches, promote him, or open
 * another window. All of them work on the npc that UpdateData set last.
 */
#include "ui/windows/npc/panel_npc_practice.h"

#include "core/text/convert.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/job_def.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/game_ult.h"
#include "game/kinds_of_game.h"
#include "npc/enums/npc_rank.h"
#include "npc/evolution/animal_thoughts.h"
#include "npc/item_equpt_data.h"
#include "npc/our_own.h"
#include "npc/property_mgr.h"
#include "practice/enums/broken_neck_type.h"
#include "practice/formula_defs.h"
#include "practice/gods/god_practice.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "story/enums/treasure_book_count_kind.h"
#include "story/progress/treasure_book_mgr.h"
#include "ui/bindings/UI_BntNickItem.h"
#include "ui/bindings/UI_Body_P.h"
#include "ui/bindings/UI_Button_NpcData.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_EnterBnt.h"
#include "ui/bindings/UI_FiveForceFlag.h"
#include "ui/bindings/UI_GongKindFlag.h"
#include "ui/bindings/UI_GongNameLable.h"
#include "ui/bindings/UI_NameLable2.h"
#include "ui/bindings/UI_NickItem.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/framework/misc.h"
#include "ui/framework/show_window.h"
#include "ui/windows/gods/wnd_god_city.h"
#include "ui/windows/npc/thinking_animal_page.h"
#include "ui/windows/npc/wnd_npc_info.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/practice/wnd_body_practice.h"
#include "ui/windows/practice/wnd_body_tuna_plan.h"
#include "ui/windows/practice/wnd_broken_neck.h"
#include "ui/windows/practice/wnd_select_gongs2.h"
#include "ui/windows/practice/wnd_skill_tree.h"
#include "ui/windows/prompt.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_base.h"
#include "world/enums/school_data.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using Flag = g_emNpcSpecailFlag;

namespace {

// The values are used directly as page indices of m_Mode, so their order must match the pages in
// the layout.
enum Page { Outer, Inner, Crippled, NoCultivation, Thinking, Possessed };
// Takes the place of the method's kind as the index for m_GongKind when the npc is a spirit beast.
constexpr int SpiritBeastKind = 4;
constexpr float UnderstandingToRecover = 500;

void showWayOf(Npc* npc) {
  switch (npc->get_GongKind()) {
    case g_emGongKind::God: Wnd_GodCity::get_Instance()->ShowCity(npc); break;
    case g_emGongKind::Body: showWindow<Wnd_BodyPractice>(npc, Str(), Str()); break;  // the whole body
    default: showWindow<Wnd_SkillTree>(npc);
  }
}

// Turns one gift into lines of text that each begin with a line break, so they can be added
// straight after a heading. The type decides how the gift is read: 0 as a property, 1 as skill
// levels, 2 as base values. Other types give an empty text.
Str describe(ItemEquptData& gift, float power, Npc& npc) {
  if (gift.Type == 0)
    return "\n" + Misc::FormatItemEquipDataStr(&gift, PropertyMgr::Instance->GetDef(gift.name), power);
  Str text = "";
  // Writes nothing for zero levels, so a gift that raises only the level or only the limit gets a
  // single line. Levels are scaled by the power first: 2 levels at power 1.5 show as 3. A skill
  // name that can't be parsed falls back to the enum value 0.
  auto addLevels = [&](const char* format, float levels) {
    if (levels == 0) return;
    int whole = GameUlt::Float2Int(levels * power);
    text +=
        tr(format, plusSign(whole >= 0), whole,
           GameDefine::GetSkillName(g_emNpcSkillType(parseEnum(enumOf<g_emNpcSkillType>(), gift.name.sv()).value_or(0)),
                                    npc.Rank == g_emNpcRank::Disciple, npc.get_GongKind()));
  };
  if (gift.Type == 1) {
    addLevels("\n{0}{1:F0}  {2}等级", gift.addv);
    addLevels("\n{0}{1:F0}  {2}等级(提高上限)", gift.baddv);
  }
  // The type is tested in the loop condition, so other types skip the loop. The index is also the
  // base property's number. A value of 0.5 at power 2 shows as 10%.
  for (int i = 0; gift.Type == 2 && gift.basefive && i < gift.basefive.Count(); ++i)
    if (float value = gift.basefive[i]; value != 0)
      text += formatText("\n{0}{1}  {2:N0}%", plusSign(value >= 0),
                         GameDefine::GetBasePropertyName(g_emNpcBasePropertyType(i)), power * value * 10);
  return text;
}

}  // namespace

// Keeps the caption that the study button's text has in the layout, since refresh overwrites it
// for a god and needs it back for everybody else. It must be read before the first refresh.
Panel_NpcPractice::Panel_NpcPractice(UI::InGame::UI_NpcPracticePanel* p)
    : Panel(p), animalPage_(new ThinkingAnimalPage(p)), study_(p->studyText()->get_text()) {
  auto& ui = *Panel;
  ui.temperingItems()->set_informationOnly(true);
  // The three parts share one tooltip, which is worked out when it is asked for and stays empty
  // while there is no npc yet.
  for (Element* part : std::initializer_list<Element*>{ui.gauge(), ui.gaugeText(), ui.m_wayAhead})
    part->setTooltip([this](Element*, const Value&) { return npc ? wayAheadTip(*npc) : Str(); });
  bindBeast();
  ui.promoteButton()->onClick().add([this] { promote(); });
  ui.m_gongname->onClick().add([this] { ShowGong(); });
  ui.m_stagename->onClick().add([this] { ShowGong(); });
  ui.studyButton()->onClick().add([this] { OpenPracticePanel(npc); });
  // The npc stores the opposite of the box: ticked means CloseEatP is false. The switches are
  // shown again at once, because the elixir switch is visible only while eating is allowed.
  ui.eatsForPractice()->onClick().add([this] {
    npc->CloseEatP = !Panel->eatsForPractice()->get_selected();
    showSwitches();
  });
  ui.elixirsFirst()->onClick().add([this] { npc->CloseDanFrist = !Panel->elixirsFirst()->get_selected(); });
  ui.worksHard()->onClick().add([this] { npc->HardZJ = Panel->worksHard()->get_selected(); });
  // These buttons have a fixed kind of breakthrough and are bound once here. The ordinary necks
  // are bound in showNecks, since they change with the stage.
  auto calls = [this](Element* button, BrokenNeckType type) {
    button->onClick().add([this, button, type] { breakThrough(button, type); });
  };
  calls(ui.m_shouyuantianjie, BrokenNeckType::Age);
  calls(ui.m_daohangtianjie, BrokenNeckType::DaoHang);
  calls(ui.m_xinyangtianjie, BrokenNeckType::Faith);
  calls(ui.m_xinyangfeishen, BrokenNeckType::GodPracticeFeisheng);
  calls(ui.m_xinyangzhinian, BrokenNeckType::BreakFaith);
  calls(ui.m_huaxintianjie, BrokenNeckType::ToHuman);
  ui.m_tuna->onClick().add([this] {
    if (npc->get_IsRealPlayerThing()) showWindow<Wnd_BodyTunaPlan>(npc);
  });
  // The events only leave a mark, and the next OnUpdate does the work, so several events between
  // two updates cost one refresh.
  follow(g_emEvent::NpcPracticeChange, [this] { needRefresh_ = true; });
  follow(g_emEvent::EquipUpdate, [this] { needRefresh_ = true; });
  follow(g_emEvent::QuenchingItemChanged, [this] { needUpdateQItem = true; });
}

// Only takes over the npc and marks the quenching items as out of date. Nothing is drawn until a
// later update.
void Panel_NpcPractice::UpdateData(Npc* me) {
  npc = me;
  animalPage_->forget();
  needUpdateQItem = true;
}

void Panel_NpcPractice::OnShow(const List<Value>& objs) {
  NpcPage::OnShow(objs);
  needRefresh_ = true;
}

// Redraws what doesn't change from one update to the next. Without a method the method's own
// labels are left as they are, while the switches, talismans and arts are still updated.
void Panel_NpcPractice::refresh() {
  auto& ui = *Panel;
  auto& way = *npc->get_Practice();
  showSwitches();
  ui.studyText()->set_text(npc->get_GongKind() == g_emGongKind::God ? tr("神国") : study_);
  ui.m_prank->set_text(levelText(*npc));
  // Dropped before showNecks, which sets it again only if an open neck is counting down. Otherwise
  // it would go on pointing at the label of an earlier neck.
  ColdDown = nullptr;
  if (GongDef* gong = way.get_Gong()) {
    ui.methodMark()->m_Kinds->set_selectedIndex(int(gong->GongKind));
    ui.methodMark()->m_Element->set_selectedIndex(int(gong->ElementKind));
    ui.m_gongelement->m_Fouls->set_selectedIndex(int(gong->ElementKind));
    ui.m_gongname->set_text(gong->DisplayName);
    ui.m_gongname->set_tooltip(gong->DisplayName + "\n" + gong->Desc);
    // showNecks reads the current stage without a check of its own, so it may be called only when
    // there is one.
    if (way.get_CurStage()) showNecks();
  }
  showTalismanPractice();
  showArts();
  if (npc->get_GongKind() == g_emGongKind::Body && way.BodyPracticeData)
    UpdateBodyPracticePs();
  else
    showTreasureSummary();
}

// Brings the boxes in line with the npc. CloseEatP and CloseDanFrist are stored as refusals and so
// are turned round. For somebody who isn't our own, the eating and elixir boxes are locked and the
// hard work box is hidden. The eating and elixir boxes are hidden for those who train the body.
void Panel_NpcPractice::showSwitches() {
  auto& ui = *Panel;
  bool ours = isOurOwn(npc);
  bool eats = npc->get_GongKind() != g_emGongKind::Body;
  ui.eatsForPractice()->set_selected(!npc->CloseEatP);
  ui.eatsForPractice()->set_enabled(ours);
  ui.eatsForPractice()->set_visible(eats);
  ui.elixirsFirst()->set_selected(!npc->CloseDanFrist);
  ui.elixirsFirst()->set_enabled(ours);
  ui.elixirsFirst()->set_visible(eats && !npc->CloseEatP);
  ui.worksHard()->set_selected(npc->HardZJ);
  ui.worksHard()->set_visible(ours);
}

// Places up to eight flags along the gauge, one for each neck of the current stage, and hides the
// flags left over. Only the neck that has just been reached can be open.
void Panel_NpcPractice::showNecks() {
  auto& way = *npc->get_Practice();
  auto& gauge = *Panel->gauge();
  auto necks = way.get_CurStage()->Necks;
  float floor = gauge.get_height();
  int i = 0;
  for (auto& flag : {gauge.m_nick1, gauge.m_nick2, gauge.m_nick3, gauge.m_nick4, gauge.m_nick5, gauge.m_nick6,
                     gauge.m_nick7, gauge.m_nick8}) {
    int index = i++;
    flag->set_visible(necks && index < necks.Count());
    if (!flag->get_visible()) continue;
    auto& neck = *necks[index];
    auto button = flag->m_right.get();
    // A neck counts as reached when it is the current one, the npc is touching it, and he is the
    // player's and can use magic. To be open it also needs somebody able to do a disciple's work;
    // when just that is lacking, the tooltip explains that beast form is in the way.
    bool reached = index == way.NeckIndex && way.TouchNeck && npc->get_CanDoMagic() && npc->get_IsPlayerThing();
    bool open = reached && npc->get_CanDoDiscipleWork();
    // Location runs from the bottom up, while y runs from the top down. On a gauge 400 high with
    // flags 20 high, necks at 0.5 and 0.52 would sit at 200 and 192. The first gets y 190 and
    // lowers the limit to 180, so the second is moved up to y 170 and just touches it. This relies
    // on the necks being listed from low to high.
    flag->set_y(std::min(gauge.get_height() * (1 - neck.Location), floor) - flag->get_height() / 2);
    floor = flag->get_y() - flag->get_height() / 2;  // necks close together don't cover each other
    button->set_title(neck.DisplayName);
    button->set_tooltip(neck.Desc + tr(reached && !open ? "\n兽形态下无法突破瓶颈" : ""));
    button->set_greyed(!open);
    beckon(*button, open);
    button->m_ColdDown->set_text("");
    // Replaces the handler instead of adding one, because every refresh comes through here and one
    // click would otherwise act several times.
    button->onClick().set([this, button] {
      if (!npc->get_IsVistor()) breakThrough(button, BrokenNeckType::Normal);
    });
    if (open && neck.NeckCountdown > 0 && !npc->HasSpecialFlag(Flag::FLAG_PRACTICEDIE)) ColdDown = button->m_ColdDown;
  }
}

// The list holds a single entry or none. All talismans share that entry's tooltip, parted by blank
// lines.
void Panel_NpcPractice::showTalismanPractice() {
  auto& spells = npc->get_Practice()->BrokenSpells;
  Panel->m_fuparcticelist->set_numItems(!spells.empty());
  if (spells.empty()) return;
  Str text = "";
  for (auto& spell : spells) {
    if (!text.empty()) text += "\n\n";
    text += spell->funame.empty() ? tr("神秘符咒") : PracticeMgr::Instance->GetSpellDef(spell->funame)->DisplayName;
    // The three factors multiply into one power for all gifts of the talisman: 2 with quality 1.5
    // at level 3 gives 9.
    for (auto& gift : spell->equptDatas)
      text += describe(*gift, spell->get_Fupower() * spell->quality * spell->level, *npc);
  }
  Panel->m_fuparcticelist->getChildAt(0)->set_tooltip(text);
}

void Panel_NpcPractice::OnUpdate(float) {
  auto& ui = *Panel;
  auto& way = *npc->get_Practice();
  // Each later test overrides the earlier ones, so their order is the order of precedence. An
  // animal that can think and also carries WorkBroken ends on a thinking page, not on the crippled
  // one, and a spirit beast ends on the inner page whatever came before.
  Page page = SchoolMgr::Instance->Practice ? Outer : NoCultivation;
  if ((way.get_Gong() && !npc->HasSpecialFlag(Flag::WaitReceive)) || npc->get_IsDisciple()) page = Inner;
  if (npc->HasSpecialFlag(Flag::WorkBroken)) page = Crippled;
  if (npc->get_ThinkableAnimal()) page = npc->A2H->get_BeRob() ? Possessed : Thinking;
  if (npc->get_IsLingShou()) page = Inner;
  ui.m_Mode->set_selectedIndex(page);
  ui.m_GongKind->set_selectedIndex(npc->get_IsLingShou() ? SpiritBeastKind : int(npc->get_GongKind()));
  // The m_Neck index still holds the state shown last time, so a difference means that a neck was
  // reached or left. It must be compared before the next line overwrites it, or that refresh would
  // be missed.
  if (std::exchange(needRefresh_, false) || ui.m_Neck->get_selectedIndex() != way.TouchNeck) refresh();
  ui.m_Neck->set_selectedIndex(way.TouchNeck);
  ui.m_canwu->set_visible(npc->get_IsSmartRace() && npc->get_CanDoDiscipleWork());

  if (npc->get_IsLingShou()) OnUpdate_LingShou();
  ui.m_ys->set_visible(npc->get_HumanFromAnimal() && npc->AnimalHumanFrom->state == AToHFrom::AwaitsThunder &&
                       !gameModeIs(g_emGameMode::Fight) && !inAdventure());
  if (ui.m_ys->get_visible()) animalPage_->OnUpdate_Ys_ToHuman(npc);
  if (page == Thinking || page == Possessed) animalPage_->OnUpdate_Ys(npc);
  if (page == Outer) OnUpdate_Wai();
  // A disciple is put on the inner page even without a method, so the method is checked again
  // here. Spirit beasts share the page but have their own update above.
  if (page == Inner && way.get_Gong() && !npc->get_IsLingShou()) OnUpdate_Nei(way, npc->get_GongKind());
  if (page == Crippled) {
    // The bar counts to 100 and the text formats a share, so 125 of 500 gives 25 for the bar and
    // 0.25 for the text.
    ui.m_broken->set_value(way.UnderstandV / UnderstandingToRecover * 100);
    ui.recoveryText()->set_text(formatText("{0:P0}", way.UnderstandV / UnderstandingToRecover));
  }
}

// The page before the inner way: progress towards the foundation, and the button for promotion
// once it is laid. The button can be seen and still be locked while the npc waits to be received
// or can't act.
void Panel_NpcPractice::OnUpdate_Wai() {
  auto& ui = *Panel;
  auto& way = *npc->get_Practice();
  ui.m_zhuji->set_value(share(way.ZhuJiValue, GameDefine::GetScaledZhuJiCost()) * 100);
  ui.foundationText()->set_text(formatText("{0:0}/{1}", way.ZhuJiValue, GameDefine::GetScaledZhuJiCost()));
  ui.foundationHint()->set_text(foundationAhead(*npc).tip);
  ui.promoteButton()->set_visible(way.get_IsZhuJi() && npc->get_IsRealPlayerThing());
  ui.promoteButton()->set_enabled(!way.IsWaitReceive() && npc->get_CanDoAction());
  Npc* master = way.get_Master();
  JobBase* job = master ? master->JobEngine->get_CurJob() : nullptr;
  // Says what he is waiting for while the button is locked. Without a master he is contemplating
  // by himself; with one, the text names the master's current job, or idling if the master has
  // none.
  ui.whyNotPromoted()->set_text(
      ui.promoteButton()->get_enabled() ? Str("")
      : !master                         ? tr("正在感悟天地")
                : tr("等待师父{1}完成{0}。", job ? job->jobdef->DisplayName : tr("发呆"), master->GetName()));
}

// --- Buttons

void Panel_NpcPractice::promote() {
  // Those who still wait to be received count as if they were in already. With 9 disciples, 3
  // waiting and a limit of 12 the promotion is refused, so pending promotions can't push the sect
  // over its limit.
  auto& sect = *SchoolMgr::Instance;
  if (sect.GetSchoolData(g_emSchoolData::NumDisciple) + sect.GetSchoolData(g_emSchoolData::WaitReceive) >=
      sect.GetDiscipleMax())
    return Prompt::tell(
        tr("内门弟子数量达到上限:{0}。\n内门弟子数量受门派规模影响。\n你可以扩大门派规模或者将其他弟子踢出门派。",
           sect.GetDiscipleMax()));
  sect.UpNpc2Disciple(npc);
  Wnd_NpcInfo::get_Instance()->Hide();
}

void Panel_NpcPractice::ShowGong() {
  GongDef* gong = npc ? npc->get_Practice()->get_Gong() : nullptr;
  if (!gong) return;
  // The visit is counted only if the book exists. The window opens either way.
  if (auto book = TreasureBookMgr::Instance)
    book->AddCount(g_emTreasureBookCountKind::OpenPage, 1, {Str("SelectGongs2")});
  Wnd_SelectGongs2::get_Instance()->Select(npc, {}, gong->Name);
}

// An animation that is already running is left alone, since repeated refreshes would otherwise
// keep setting it back to its start.
void Panel_NpcPractice::beckon(UI::InGame::UI_BntNickItem& button, bool due) {
  if (!due)
    button.m_Move->stop();
  else if (!button.m_Move->get_playing())
    button.m_Move->play({}, -1);
}

// A greyed button is refused here as well as in its looks, so whoever shows a button controls it
// through that one state. Only an ordinary neck closes the info window behind it; the tribulations
// leave it open.
void Panel_NpcPractice::breakThrough(Element* button, BrokenNeckType type) {
  if (button->get_greyed() || inAdventure()) return;
  Wnd_BrokenNeck::get_Instance()->Show(npc, type);
  if (type == BrokenNeckType::Normal) Wnd_NpcInfo::get_Instance()->Hide();
}

// Works on the npc passed in, not on a panel's own, so other windows can call it without a panel.
// A god must have a realm of at least area 1, be alive and not be in a fight, and the first
// condition that fails is the one told.
void Panel_NpcPractice::OpenPracticePanel(Npc* npc) {
  auto kind = npc->get_GongKind();
  if (kind == g_emGongKind::God) {
    auto god = npc->get_Practice()->GodPracticeData;
    if (!god || god->GodCityArea < 1) return Prompt::tell(tr("尚未开辟神国"));
    if (npc->get_IsDeath() || !npc->IsValid) return Prompt::tell(tr("角色死亡，无法展开神国"));
    if (gameModeIs(g_emGameMode::Fight)) return Prompt::tell(tr("此处无法展开神国"));
  }
  // The body window opens only for the player's own people; for others the click does nothing.
  // Every other kind may be looked at for anybody.
  if (kind != g_emGongKind::Body || npc->get_IsRealPlayerThing()) showWayOf(npc);
}

}  // namespace Tolvaran

#include "ui/windows/npc/panel_npc_practice.inc"
