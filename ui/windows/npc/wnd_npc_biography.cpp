/*
 * Shows the stored lives of one or more saves, one person at a time. DoShowNB keeps the paths and
 * opens the first save; openSave reads it into m_datas, list filters that into listed_, and show
 * fills the sheet, leaving the terms and the six values to helpers. Rows and clicks are turned
 * into people through their position in listed_, so it must be filled before the row count is set.
 * Picking another save or tab re-enters this chain at openSave or list.
 */
#include "ui/windows/npc/wnd_npc_biography.h"

#include "assets/tf_mgr.h"
#include "core/text/convert.h"
#include "core/text/format.h"
#include "defs/defs_loader.h"
#include "game/define/game_define.h"
#include "game/game_watch.h"
#include "map/calendar.h"
#include "npc/enums/npc_sex.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/race_def.h"
#include "story/biographies/biography_file.h"
#include "ui/bindings/UI_BackStoryItem.h"
#include "ui/bindings/UI_ComboBox.h"
#include "ui/bindings/UI_FeatureItem.h"
#include "ui/bindings/UI_FiveBaseShow.h"
#include "ui/bindings/UI_NameLable1.h"
#include "ui/bindings/UI_NpcRolepaint.h"
#include "ui/bindings/UI_RichTextChainEnven.h"
#include "ui/bindings/UI_TxtFive.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt_NpcGenerate.h"
#include "ui/bindings/UI_dzbtn.h"
#include "ui/bindings/UI_zhuchidz.h"
#include "ui/framework/starof_david.h"
#include "ui/portraits/npc_rolepaint_mgr.h"
#include "ui/windows/panels/wnd_entry_description_panel.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

namespace {

using Ending = BiographyType;

// Gods stand among the ascended, and the teacher among the survivors.
bool belongsTo(const NpcBiographyData& life, Ending tab) {
  // Any takes everyone. Two kinds are filed under another: a life stored as Teacher matches the
  // tab Survived, one stored as BecameGod matches Ascended, and neither matches a tab of its own
  // kind.
  const auto type = Ending(life.type);
  return tab == Ending::Any || tab == (type == Ending::BecameGod ? Ending::Ascended
                                       : type == Ending::Teacher ? Ending::Survived
                                                                 : type);
}

// Kinds without a heading give an empty text, on which show() hides the label.
Str stateTitle(Ending type) {
  switch (type) {
    case Ending::Ascended: return TFMgr::Get("飞升时状态");
    case Ending::DiscipleLeft:
    case Ending::WorkerLeft: return TFMgr::Get("离山时状态");
    case Ending::Died: return TFMgr::Get("轮回时状态");
    default: return "";
  }
}

// Event texts and term descriptions both pass through here, with the stored name and sex, as there
// is no living Npc to ask.
Str about(const NpcBiographyData& life, const Str& text) {
  return GameDefine::GetFixedStory(life.name, g_emNpcSex(life.sex), text);
}

// The race may have come with a mod that is gone.
Str sexAgeAndRace(const NpcBiographyData& life) {
  // Without a definition the sex stays blank and the stored race name is printed as it is. The
  // arguments are not in the order shown: sex comes first, then age, then race.
  RaceDef* race = DefsLoader::GetDef(life.race, NpcMgr::m_mapRaceDefs);
  const Str sex = !race ? Str("") : g_emNpcSex(life.sex) == g_emNpcSex::Female ? race->FemaleName : race->MaleName;
  return TFMgr::Get("{1}\n{0:N0}岁\n{2}", {life.age, sex, race ? race->DisplayName : life.race});
}

}  // namespace

// A null list does nothing at all, while an empty one still opens the window, hides the choice of
// saves and shows nobody.
void Wnd_NpcBiography::DoShowNB(const List<Str>& files) {
  Wnd_NpcBiography* window = get_Instance();
  if (!window || !files) return;
  window->filepaths = files;
  window->ShowOrUpdate();
  auto names = List<Str>::make();
  // Drops the slot: "3/Autumn" becomes "Autumn". If there is no slash, find gives npos, adding 1
  // wraps to 0, and the whole text stays.
  for (auto& file : files) names.Add(file.sv().substr(file.sv().find('/') + 1));
  window->UIInfo->saves()->set_items(names);
  window->UIInfo->saves()->set_visible(!files.empty());
  window->UIInfo->saves()->set_selectedIndex(files.empty() ? -1 : 0);
  // Index 0 is passed even for an empty list; openSave checks the range itself.
  window->openSave(0);
}

void Wnd_NpcBiography::OnInit() {
  SingletonWindowEx::OnInit();
  auto& info = *UIInfo;
  npcRolepaint = make<NpcRolepaintUI>(info.portrait().get());
  chart_ = StarofDavid::NewView(info.talentsChart()->m_FiveBase, Color32(255, 142, 0, 230));
  set_closeButton(info.m_frame->closeButton());
  // The index is read when the choice changes, against the filepaths of that moment, so this one
  // handler serves each later DoShowNB.
  info.saves()->onChanged().add([this] { openSave(UIInfo->saves()->get_selectedIndex()); });
  info.m_Head->onClickItem().add([this] {
    // The tab's position is cast straight to an ending, so the tabs must stand in the order of the
    // enum. The position that equals BecameGod is the exception and holds the survivors.
    const auto tab = Ending(UIInfo->m_Head->get_selectedIndex());
    list(tab == Ending::BecameGod ? Ending::Survived : tab);  // gods have no tab of their own
  });
  info.people()->setVirtual();  // a save from elsewhere can tell of a million
  // Rows are drawn on demand from listed_, so its order must not change without setting the row
  // count again.
  info.people()->itemRenderer = [this](int index, UI::Element* element) {
    auto& entry = *as<UI::InGame::UI_zhuchidz>(element);
    const NpcBiographyData& life = *listed_[index];
    entry.m_noclose->set_selectedIndex(1);
    entry.m_sex->set_selectedIndex(g_emNpcSex(life.sex) == g_emNpcSex::Female);
    entry.plate()->m_npcname->set_text(life.name);
  };
  info.people()->onClickItem().add([this] { show(listed_[UIInfo->people()->get_selectedIndex()]); });
  center(true);
}

void Wnd_NpcBiography::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  // Modal only while no game is running; the mask behind the window follows the same answer.
  set_modal(!GameWatch::get_InGame());
  UIInfo->m_mask->set_visible(get_modal());
}

void Wnd_NpcBiography::OnHide() {
  npcRolepaint->UIHide();
  SingletonWindowEx::OnHide();
}

// An index out of range, such as -1 from an empty choice, leaves m_datas null, which list() then
// treats as a save without lives.
void Wnd_NpcBiography::openSave(int index) {
  bool damaged = false;
  m_datas = index >= 0 && index < filepaths.Count() ? BiographyFile(filepaths[index]).read(&damaged) : nullptr;
  // The tab handler listens for clicks, so putting the first tab back is followed by an explicit
  // list().
  UIInfo->m_Head->set_selectedIndex(0);
  list(Ending::Any);
  // Told last, when the part that could be read is already on show.
  if (damaged) Prompt::tip(TFMgr::Get("这份传记已经残损，只能读出一部分。"));
}

void Wnd_NpcBiography::list(Ending wanted) {
  auto& names = *UIInfo->people();
  // This depends on the whole save, not on the tab: a save with lives but none under this tab
  // keeps state 0.
  UIInfo->m_state->set_selectedIndex(m_datas.empty());
  listed_ = List<Ref<NpcBiographyData>>::make();
  for (auto& [id, life] : m_datas)
    if (belongsTo(*life, wanted)) listed_.Add(life);
  // Only now, with listed_ complete, may rows be asked for. The first one is then marked and shown
  // to match, or nobody if the tab is empty.
  names.set_numItems(listed_.Count());
  names.addSelection(0, true);
  show(listed_.empty() ? nullptr : listed_[0].get());
}

// The stored age counts as that at the first event, and years are counted by calendar, not by days
// passed. With a year of 100 days, an age of 30, a first event on day 250 and this one on day 410,
// it is 4 - 2 = 2 years later, so 32. Going from day 299 to 300 adds a year too.
Str Wnd_NpcBiography::dateLine(NpcBiographyData* life, int day) {
  const int year = yearLength();
  day = std::max(day, 0);
  const int yearsLater = life->events.empty() || !life->events[0] ? 0 : day / year - life->events[0]->startday / year;
  const Str age =
      Ending(life->type) == Ending::Died ? Str("") : TFMgr::Get("时年 {0:N0}岁", {life->age + float(yearsLater)});
  return formatText("{0}   {1}", dateText(day / year, day % year), age);
}

// For null a blank life is filled in, so that the labels of the person before are cleared by the
// same lines that set them.
void Wnd_NpcBiography::show(NpcBiographyData* life) {
  auto& info = *UIInfo;
  for (UI::Element* part : std::initializer_list<UI::Element*>{info.looks(), info.stories(), info.talentsChart()})
    part->set_visible(life);
  info.stateTitle()->set_text(life ? stateTitle(Ending(life->type)) : TFMgr::Get("状态"));
  info.stateTitle()->set_visible(!info.stateTitle()->get_text().empty());
  const auto nobody = make<NpcBiographyData>();
  const NpcBiographyData& shown = life ? *life : *nobody;
  info.personName()->set_text(shown.name);
  info.about()->set_text(life ? sexAgeAndRace(shown) : Str());
  info.personTitle()->set_visible(!shown.title.empty());
  info.personTitle()->set_text(shown.title);
  // Shown only when both parts are known, as the text names them together.
  info.method()->set_visible(!shown.gong.empty() && !shown.level.empty());
  info.method()->set_text(TFMgr::Get("功法:{0}\n境界:{1}", {shown.gong, shown.level}));
  std::string story;
  // With nobody there are no events, so dateLine never gets the null life. Null events are
  // skipped.
  for (auto& event : shown.events)
    if (event)
      story += formatText("[color=#7a6f62][size=14]{0}[/size][/color]\n{1}\n\n", dateLine(life, event->startday),
                          about(shown, event->des));
  info.m_desc->set_text(story);
  if (auto pane = info.m_desc->get_scrollPane()) pane->scrollTop();
  showTerms(shown);
  showBaseValues(shown.fivevalues);
  npcRolepaint->SetRoleJson(shown.npcrolepaint, shown.seed);
}

void Wnd_NpcBiography::showTerms(const NpcBiographyData& life) {
  constexpr int Trait = 0, BackStory = 2;
  auto& info = *UIInfo;
  auto terms = List<Ref<DrawEntryBtnInfo>>::make();
  auto explain = [&](UI::Element* tag, BiographyDescription* term, int kind) {
    tag->set_text(term ? term->name : TFMgr::Get("无"));
    tag->set_tooltip(term ? about(life, term->des) : Str());
    // The tags come from a pool or are fixed slots, so a handler left from the last person would
    // otherwise pile up here.
    tag->onClick().clear();
    if (term) terms.Add(new DrawEntryBtnInfo(tag, term->name, tag->get_tooltip(), kind));
  };
  info.traits()->removeChildrenToPool();
  for (auto& trait : life.feastrlist) explain(info.traits()->addItemFromPool(), trait, Trait);
  // All three slots are written each time: with two back stories the third says there is none, and
  // a fourth would not be shown.
  for (int i = 0; auto slot : {info.story1(), info.story2(), info.story3()}) {
    explain(slot, i < life.backstory.Count() ? life.backstory[i].get() : nullptr, BackStory);
    ++i;
  }
  // Only terms that exist were gathered, so empty slots have no entry in the panel.
  Wnd_EntryDescriptionPanel::Save("NpcBiography", terms);
}

void Wnd_NpcBiography::showBaseValues(const List<float>& values) {
  auto& chart = *UIInfo->talentsChart();
  auto spokes = List<float>::make();
  for (auto caption :
       {chart.caption1(), chart.caption2(), chart.caption3(), chart.caption4(), chart.caption5(), chart.caption6()}) {
    // The spokes filled so far give the index, so each pass must add exactly one. Values missing
    // at the end of the list count as 0.
    const int i = spokes.Count();
    const float value = i < values.Count() ? values[i] : 0;
    // The sixth caption has its own name instead of a base property's, but its description is
    // still taken from BasePDesc by index, which therefore needs six entries.
    const Str name =
        caption == chart.caption6() ? TFMgr::Get("潜力") : GameDefine::GetBasePropertyName(g_emNpcBasePropertyType(i));
    caption->set_text(formatText("{0}\n{1:F1}", name, value));
    caption->set_tooltip(formatText("{1}:{2:F2}\n{0}", GameDefine::BasePDesc[i], name, value));
    // A spoke is full at 10: 7.5 gives 0.75, and 14 gives 1 while its caption still reads 14.0.
    spokes.Add(std::min(value / 10, 1.f));
  }
  chart_->UpdateData(spokes);
}

}  // namespace Tolvaran

#include "ui/windows/npc/wnd_npc_biography.inc"
