/*
 * Fills a person's general page: figures, talents chart, skills, obsessions, past lives and
 * traits. UpdateData stores the person, which the other methods read, and then redraws the
 * sections one after another. Health and property events only raise a flag, and OnUpdate does the
 * work later. Lists reuse their rows by index and drop what is left over, so a redraw need not
 * empty them first.
 */
#include "ui/windows/npc/panel_npc_info_panel.h"

#include "assets/listing.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_skill_type.h"
#include "game/enums/event.h"
#include "game/game_time.h"
#include "npc/enums/npc_sex.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc_skill_data.h"
#include "npc/population/npc_defs.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/npc_trait_defs.h"
#include "npc/population/race_def.h"
#include "npc/population/reincarnate_data.h"
#include "npc/property_mgr.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "ui/bindings/UI_FeatureItem.h"
#include "ui/bindings/UI_NpcInfoLable.h"
#include "ui/bindings/UI_NpcInfoLable2.h"
#include "ui/bindings/UI_SkillProgressBarDouble.h"
#include "ui/bindings/UI_Zhinianzhixin_Item.h"
#include "ui/framework/misc.h"
#include "ui/windows/menu/base_value_chart.h"
#include "ui/windows/npc/experience_choice.h"
#include "ui/windows/npc/person_views.h"
#include "ui/windows/panels/wnd_entry_description_panel.h"

namespace Tolvaran {

using namespace UI::InGame;
using Skill = g_emNpcSkillType;

namespace {

// From this stage on an obsession is finished and can no longer become manifest.
constexpr int LastObsessionStage = 4;
// Limits the figure shown here and leaves the property itself alone.
constexpr float MostDodge = 0.95f;

}  // namespace

Panel_NpcInfoPanel::Panel_NpcInfoPanel(UI_panel_NpcInfo* p) : Panel(p) {
  Panel->skills()->set_informationOnly(true);
  Panel->aims()->set_informationOnly(true);
  // Made once on the chart's base. UpdateData later hands this same view new values.
  SoDObj = StarofDavid::NewView(Panel->talentsChart()->m_FiveBase, Color{1, 142 / 255.f, 0, 230 / 255.f});
  // A burst of events before the next OnUpdate costs a single redraw this way.
  follow(g_emEvent::NpcHealthChanged, [this] { needupdate = true; });
  follow(g_emEvent::NpcPropertyChange, [this] { needupdate = true; });
}

void Panel_NpcInfoPanel::OnUpdate(float) {
  if (needupdate) UpdateData(npc);
}

// The person must be stored before anything is drawn, as the helpers take no argument and read
// npc.
void Panel_NpcInfoPanel::UpdateData(Npc* n) {
  npc = n;
  needupdate = false;
  showFigures();
  BaseValueChart::label(*Panel->talentsChart(), npc);
  auto values = BaseValueChart::valuesOf(*npc);
  // Holds the last spoke to full length, so 1.3 is drawn as 1. The other spokes pass unchanged.
  values[BaseValueChart::Spokes - 1] = std::min(values[BaseValueChart::Spokes - 1], 1.f);
  SoDObj->UpdateData(values);
  UpdateSkill();
  UpdateObsessionMind();
  showLives();
  showEntries();
}

void Panel_NpcInfoPanel::showFigures() {
  auto& panel = *Panel;
  auto& way = *npc->get_Practice();
  bool disciple = npc->get_IsDisciple();
  auto race = npc->get_Race();
  panel.race()->set_text(npc->get_Sex() == g_emNpcSex::Female ? race->FemaleName : race->MaleName);
  panel.age()->set_text(formatText("{0:N0}", std::floor(npc->get_Age())));  // as in the maker
  // A disciple already older than his maximum shows his own age, cut to whole years: a maximum of
  // 80 at age 82.6 reads 82.
  panel.lifespan()->set_text(disciple ? formatText("{0}", int(std::max(npc->get_MaxAge(), npc->get_Age()))) : "??");

  // Attainment splits into yin and yang only for a disciple whose gong has YinYang set and whose
  // stage is above 9. Such a disciple has a total shown even on the God path, where others get a
  // dash.
  bool twofold = disciple && way.get_Gong() && way.get_Gong()->YinYang > 0 && way.get_LogicStage() > 9;
  bool counted = twofold || (disciple && npc->get_GongKind() != g_emGongKind::God);
  panel.m_yinyang->set_selectedIndex(twofold);
  panel.attainment()->set_text(counted ? formatText("{0}", way.GetDaoHang(true)) : "-");
  // Otherwise both fields keep their old text, and the controller has already been set to its
  // other page.
  if (twofold) {
    panel.attainmentYang()->set_text(formatText("{0}", way.GetYangDaoHang(true)));
    panel.attainmentYin()->set_text(formatText("{0}", way.GetYinDaoHang(true)));
  }

  auto range = [&](const char* least, const char* most) {
    return tr("[temperature]{0:N0}[/temperature]至[temperature]{1:N0}[/temperature]", npc->GetProperty(least),
              npc->GetProperty(most));
  };
  panel.comfort()->set_text(range("ComfyTMin", "ComfyTMax"));
  panel.tolerance()->set_text(range("ToleranceTMin", "ToleranceTMax"));
  panel.sight()->set_text(tr("{0:N1}米", npc->GetProperty("VisionRadius")));
  panel.speed()->set_text(tr("{0:N1}米", npc->PropertyMgr->GetProperty("MoveSpeed", true)));
  panel.hitChance()->set_text(formatText("{0:P0}", npc->GetProperty("NpcFight_BaseHitChance")));
  panel.dodgeChance()->set_text(
      formatText("{0:P0}", std::min(npc->GetProperty("NpcFight_BaseDodgeChance"), MostDodge)));
  for (auto [figure, name] : {std::pair{panel.sight(), "VisionRadius"},
                              {panel.speed(), "MoveSpeed"},
                              {panel.hitChance(), "NpcFight_BaseHitChance"},
                              {panel.dodgeChance(), "NpcFight_BaseDodgeChance"}})
    figure->set_tooltip(PropertyMgr::Instance->GetDef(name)->Desc);
}

// Skills the person lacks are skipped without using up a row, so the shown ones stay together at
// the top and rows is also the index of the first surplus row.
void Panel_NpcInfoPanel::UpdateSkill() {
  auto list = Panel->skills();
  auto data = npc->PropertyMgr->SkillData;
  int rows = 0;
  for (Skill kind : PersonViews::skillsOf(*npc)) {
    if (!data->GetSkill(kind)) continue;
    auto row = Misc::GetOrAddChild<UI_SkillProgressBarDouble>(list, rows++);
    PersonViews::showAbility(*row, *npc, kind);
    row->m_text->set_text(GameDefine::GetSkillName(kind, npc->get_IsDisciple(), npc->get_GongKind()));
    row->m_icon->set_icon(GameDefine::GetSkillIcon(kind, npc->get_IsDisciple(), npc->get_GongKind()));
    // Reads npc when the tip is asked for, so a reused row describes the skill of the person then
    // on the page.
    row->setTooltip([this, kind](UI::Element*, const Value&) { return GameDefine::GetSkillDesc(kind, npc.get()); });
  }
  if (rows < list->get_childCount()) list->removeChildrenToPool(rows);
}

void Panel_NpcInfoPanel::UpdateObsessionMind() {
  Panel->aimsGroup()->set_visible(npc->get_IsDisciple());
  // Others have the group hidden, so their old rows may stay as they are.
  if (!npc->get_IsDisciple()) return;
  auto& way = *npc->get_Practice();
  // The definition's position is also the index of its data and of its row. The data must be
  // fetched before i is raised in the next statement.
  for (int i = 0; auto& def : GameDefine::sObsessionMindDatas) {
    auto data = way.GetObsessionMindData(i);
    auto row = Misc::GetOrAddChild<UI_Zhinianzhixin_Item>(Panel->aims(), i++);
    // The data holds progress first and stage second. No data means that nothing has begun, so
    // both are 0.
    float progress = data.empty() ? 0 : data[0];
    int stage = data.empty() ? 0 : int(data[1]);
    // Each stage has its own required amount. Beyond the end of the table it is 0, and reading the
    // table there would be out of range.
    int need = stage < def->Count.Count() ? def->Count[stage] : 0;
    // Manifest means that progress has reached exactly the stage's need, such as 3 of 3. The test
    // for over comes first because a finished obsession may have a need of 0 that its progress
    // equals.
    bool over = stage >= LastObsessionStage, manifest = !over && progress == float(need);
    Str name = TFMgr::Get(def->Name);
    row->aimName()->set_text(name);
    row->aimName()->set_alpha(manifest ? 1 : 0.5f);  // or a newcomer takes all of them for his disciple's own
    row->progressBar()->set_fillAmount(share(progress, need));
    row->m_Active->set_selectedIndex(manifest);
    // The mark also appears for gods and at stage level God2, whatever the obsession's own stage.
    row->doneMark()->set_visible(over || npc->IsGod || way.get_GongStateLevel() == g_emGongStageLevel::God2);
    // Redraws are frequent, so an animation already running is left alone. Playing it anew would
    // throw it back to its start.
    if (!manifest)
      row->m_t0->stop();
    else if (!row->m_t0->get_playing())
      row->m_t0->play({}, -1);
    // The condition text receives need and progress twice, as raw numbers and in days, and uses
    // those it names. A need of 2 * DaySeconds can thus read as 2 days.
    row->set_tooltip(manifest ? name + tr("[color=#ff0000][显现][/color]") + "\n" + TFMgr::Get(def->Desc)
                              : tr("{0}{2}\n显现：{1}", name,
                                   over ? tr("不再显现")
                                        : Str(formatText(TFMgr::Get(def->ConDesc), need, progress,
                                                         float(need) / DaySeconds, progress / DaySeconds)),
                                   tr("({0:P2})[未显现]", share(progress, need))));
  }
}

// Puts the names of past lives on one line and their stories in its tip. With no lives the line is
// hidden.
void Panel_NpcInfoPanel::showLives() {
  std::vector<Str> names;
  Str stories = "";
  for (auto& life : npc->PropertyMgr->ExperienceList) {
    names.push_back(life->DisplayName);
    stories += life->DisplayName + "\n" + ExperienceChoice::storyOf(*life, npc) + "\n\n";
  }
  Panel->m_lives->set_visible(!names.empty());
  Panel->m_lives->set_text(tr("人生经历：{0}", listNames(names)));
  Panel->m_lives->set_tooltip(withoutLastBreak(stories));
}

void Panel_NpcInfoPanel::showEntries() {
  // These double as page indexes of the row's m_Mode and are stored with the entry, so their order
  // must not change on its own.
  enum { Trait, Relation, Story };
  auto list = Panel->traits();
  auto drawBtns = List<Ref<DrawEntryBtnInfo>>::make();
  // The count before adding is the row's index, which keeps row and saved entry at the same
  // position.
  auto add = [&](int mode, const Str& title, const Str& description) {
    auto row = Misc::GetOrAddChild<UI_FeatureItem>(list, drawBtns.Count());
    row->set_text(title);
    row->set_tooltip(description);
    row->m_Mode->set_selectedIndex(mode);
    drawBtns.Add(make<DrawEntryBtnInfo>(row, title, description, mode));
  };
  // Back stories come first, then relations, then traits. Null stories and traits with HideInUI of
  // 1 or more take no row.
  for (auto& story : npc->PropertyMgr->BackStory)
    if (story) add(Story, story->Name, PersonViews::storyOf(*npc, *story));
  for (auto& title : PersonViews::relationTitles(*npc)) add(Relation, title, tr("{0}是{1}", npc->get_Name(), title));
  for (auto& trait : npc->PropertyMgr->FeatureList)
    if (trait->HideInUI < 1) add(Trait, trait->DisplayName, GameDefine::GetFixedStory(npc, trait->Desc));
  // Saved anew at each redraw, since the entries refer to rows that are reused for other texts.
  Wnd_EntryDescriptionPanel::Save("NpcInfoPanel", drawBtns);
  if (drawBtns.Count() < list->get_childCount()) list->removeChildrenToPool(drawBtns.Count());
}

}  // namespace Tolvaran

#include "ui/windows/npc/panel_npc_info_panel.inc"
