/*
 * Makes up a group of random people, lets the player filter and sort them, and hands those who are
 * taken to the sect or to an open region. OnShown fills _npcalllist; UpdateList derives
 * _shownpclist from it, and the rows are drawn from that second list by NpcRenderer. A row's
 * button leads to GetNpcToCity, and the place chosen there to SetNpcCity, which strikes the person
 * off _npcalllist and goes back to the candidates. Whoever is still on that list when the window
 * hides is removed from the game.
 */
#include "ui/windows/regions/wnd_zhao_lan_window.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_base_property_type.h"
#include "defs/enums/npc_skill_type.h"
#include "game/define/game_define.h"
#include "game/world.h"
#include "npc/enums/npc_rich_lable.h"
#include "npc/enums/npc_sex.h"
#include "npc/npc.h"
#include "npc/npc_base_property.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/npc_random_mechine.h"
#include "npc/population/race_def.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_Button.h"
#include "ui/bindings/UI_NpcRolepaint.h"
#include "ui/bindings/UI_ReincarnationPropertyPanelComboBox.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/bindings/UI_lingguandianlist.h"
#include "ui/bindings/UI_selectcitybtn.h"
#include "ui/portraits/npc_rolepaint_mgr.h"
#include "ui/windows/menu/base_value_chart.h"
#include "ui/windows/pickers/picking.h"
#include "ui/windows/regions/person_card.h"
#include "ui/windows/world/place_panel.h"
#include "world/outer/outspread_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using namespace UI::InGame;

namespace {

using Skill = g_emNpcSkillType;
using Base = g_emNpcBasePropertyType;
// These go to m_State as page indices, so Destinations has to stay 2 although it is the second
// name here.
enum Page { Candidates, Destinations = 2 };

// Draws the skills from the highest evaluation down; equal ones keep the order of the list below.
// A banned skill keeps the place its evaluation gives it but shows 0: at 7.6 it stands where an 8
// would, with a 0.
void SetSlist(Npc& npc, UI::ListView& list) {
  NpcSkillData& data = *npc.PropertyMgr->SkillData;
  std::vector<Skill> skills{Skill::Mining,        Skill::Farming, Skill::Building, Skill::Manual,
                            Skill::SocialContact, Skill::Art,     Skill::Cooking,  Skill::Medicine,
                            Skill::Fight,         Skill::Qi,      Skill::DouFa,    Skill::DanQi};
  std::ranges::stable_sort(skills, std::greater(), [&](Skill skill) { return data.GetSkillEvaluate(skill).x; });
  list.removeChildrenToPool();
  for (Skill skill : skills) {
    auto& unit = *data.GetSkill(skill);
    auto bar = addSkill(list, skill, unit.Ban ? 0 : int(std::lround(data.GetSkillEvaluate(skill).x)), {});
    bar->m_Love->set_selectedIndex(unit.Love);
    bar->m_Ban->set_selectedIndex(bool(unit.Ban));
  }
}

// Builds the tooltip text for a region's own qualities, one line each.
Str abilitiesOf(const Region::SchoolUnion& branch) {
  std::string text = TFMgr::Get("<font color=#D06508>[地区属性]</font>\n").str();
  auto add = [&](const Str& name, float value) { text += formatText("{0}:{1:F2}\n", name, value); };
  // Levels pass through the same two-decimal format as the base properties, so a level of 5 reads
  // 5.00.
  auto addSkill = [&](Skill skill, int level) {
    add(GameDefine::GetSkillName(skill, false, g_emGongKind::Dao), float(level));
  };
  add(GameDefine::GetBasePropertyName(Base::Charisma), branch.get_Charm());
  add(GameDefine::GetBasePropertyName(Base::Intelligence), branch.get_Intelligence());
  addSkill(Skill::Fight, branch.get_Fight());
  addSkill(Skill::SocialContact, branch.get_Social());
  addSkill(Skill::Mining, branch.get_Mining());
  addSkill(Skill::Farming, branch.get_Farming());
  // Each line ends in a break; the last one is dropped so that the text does not end in an empty
  // line.
  text.pop_back();
  return text;
}

}  // namespace

// Makes a new window for each call, which disposes of itself in OnHide, so the pointer is good
// only until then. The fields are set before Show because OnShown reads _showcount to decide how
// many people to make.
Wnd_ZhaoLanWindow* Wnd_ZhaoLanWindow::GetNpc(int showcount, int selectcount, const Str& from,
                                             const Action<People>& back) {
  auto window = new Wnd_ZhaoLanWindow;
  window->_showcount = showcount;
  window->_selectcount = selectcount;
  window->_form = from;
  window->_back = back;
  window->set_modal(true);
  window->Show();
  return window;
}

void Wnd_ZhaoLanWindow::OnInit() {
  WindowEx::OnInit();
  auto& ui = *UIInfo;
  useFrame(this, ui.m_frame);
  ui.m_frame->closeButton()->onClick().set([this] {
    if (_back) _back(People());
    Hide();
  });
  ui.doneButton()->onClick().set([this] { confirm(); });
  ui.backButton()->onClick().set([this] { UIInfo->m_State->set_selectedIndex(Candidates); });
  // The index counts in _shownpclist, not in _npcalllist, and so has to be below the count last
  // set in UpdateList.
  ui.candidates()->entries()->itemRenderer = [this](int i, Element* entry) {
    NpcRenderer(*_shownpclist[i], *as<UI_ZhaoLanBtn>(entry));
  };
  ui.candidates()->entries()->setVirtual();
  Str none = TFMgr::Get("无");
  // The position of an entry is its meaning. Here the index is cast to g_emNpcSex, for the ages it
  // picks from inBand in passesFilters, and for the order it becomes a base property after taking
  // off 1. Entry 0 stands for no choice in each box.
  ui.m_sex->set_items({none, TFMgr::Get("男"), TFMgr::Get("女")});
  ui.m_age->set_items({none, "<18", "18-23", "23-28", ">28"});
  ui.m_sortorder->set_items(
      {none, TFMgr::Get("神识"), TFMgr::Get("根骨"), TFMgr::Get("魅力"), TFMgr::Get("悟性"), TFMgr::Get("机缘")});
  // The first entry is chosen before the handler is attached, so this choice cannot start
  // UpdateList while there are no people yet.
  for (auto& box : {ui.m_sex, ui.m_age, ui.m_sortorder}) {
    box->set_selectedIndex(0);
    box->onChanged().set([this] { UpdateList(); });
  }
}

void Wnd_ZhaoLanWindow::OnShown(const Objects& objs) {
  WindowEx::OnShown(objs);
  for (int i = 0; i < _showcount; ++i) {
    Npc* npc = NpcRandomMechine::RandomNpc("Human");
    ThingMgr::Instance->EquptNpc(npc, 0, g_emNpcRichLable::Normal);
    _npcalllist.Add(npc);
  }
  UpdateList();
}

// The list is taken out of the window first, so the loop runs over people the window no longer
// holds. Those already placed were struck off in SetNpcCity and are spared. Dispose comes last, as
// nothing may touch the window after it.
void Wnd_ZhaoLanWindow::OnHide() {
  for (auto& npc : std::exchange(_npcalllist, {}))
    if (ThingMgr::Instance) ThingMgr::Instance->RemoveThing(npc);
  WindowEx::OnHide();
  Dispose();
}

// Serves the done button and Esc alike. The window hides itself here only if there is no _back.
void Wnd_ZhaoLanWindow::confirm() { _back ? _back(People::make()) : Hide(); }

// --- The candidates ---

bool Wnd_ZhaoLanWindow::passesFilters(Npc& npc) const {
  int sex = UIInfo->m_sex->get_selectedIndex();
  float age = npc.get_Age();
  // Ages are fractions and two bands share a border: 23 fits both 18-23 and 23-28, 23.5 only the
  // latter, and 28.4 counts as above 28. The order has to match the entries of m_age.
  const bool inBand[] = {true, age < 18, age >= 18 && age <= 23, age >= 23 && age <= 28, age > 28};
  return (sex == 0 || npc.get_Sex() == g_emNpcSex(sex)) && inBand[UIInfo->m_age->get_selectedIndex()];
}

// Runs at the start, after each change of a box and after each person placed, and always ends on
// the candidates' page.
void Wnd_ZhaoLanWindow::UpdateList() {
  std::vector<Ref<Npc>> shown;
  for (auto& npc : _npcalllist)
    if (passesFilters(*npc)) shown.push_back(npc);
  // Entry 1 sorts by Base(0), entry 2 by Base(1) and so on, highest first. Equal values, and the
  // list without an order, keep the order in which the people were made.
  if (int order = UIInfo->m_sortorder->get_selectedIndex(); order > 0)
    std::ranges::stable_sort(shown, std::greater(),
                             [order](auto& npc) { return npc->PropertyMgr->BaseData->GetValue(Base(order - 1)); });
  // The list has to be replaced before the count is set, since the renderer looks people up in it
  // by index.
  _shownpclist = People(shown.begin(), shown.end());
  UIInfo->candidates()->entries()->set_numItems(_shownpclist.Count());
  UIInfo->countText()->set_text(formatText(TFMgr::Get("剩余招揽人数:{0}人"), _selectcount));
  UIInfo->m_State->set_selectedIndex(Candidates);
}

// Rows are used again for other people while scrolling, so each part is set anew, the click
// handler included.
void Wnd_ZhaoLanWindow::NpcRenderer(Npc& npc, UI_ZhaoLanBtn& entry) {
  RaceDef& race = *NpcMgr::Instance->GetRaceDef(npc.RaceDefName);
  entry.personName()->set_text(npc.GetName());
  entry.about()->set_text(formatText(TFMgr::Get("{0} {1:N0}岁 {2}"),
                                     npc.get_Sex() == g_emNpcSex::Female ? race.FemaleName : race.MaleName,
                                     npc.get_Age(), race.DisplayName));
  BaseValueChart::label(*entry.talentsChart(), &npc);
  drawChart(*entry.talentsChart(), BaseValueChart::valuesOf(npc), 1, PersonChartColour);
  TraitTags tags(*entry.traits());
  tags.addTraitsOf(npc);
  tags.explainAs(formatText("ZhaoLan{0}", npc.ID));
  SetSlist(npc, *entry.skills());
  NpcRolepaintMgr::get_Instance()->DoNpcRolepaint(&npc, {}, entry.portrait());
  // Once the quota is used up nobody else can be taken; SetNpcCity lowers the count and then calls
  // UpdateList.
  entry.m_get->set_enabled(_selectcount > 0);
  // The handler holds a Ref, so the person outlives the lists as long as the row may still be
  // clicked.
  entry.m_get->onClick().set([this, npc = Ref(&npc)] { GetNpcToCity(npc); });
}

// --- Where to? ---

void Wnd_ZhaoLanWindow::GetNpcToCity(Npc* npc) {
  // Offers the sect first, then each open region with its room and qualities. Nothing is decided
  // until an entry is clicked.
  auto& list = *UIInfo->destinations();
  list.removeChildrenToPool();
  auto add = [&](const Str& region, const Str& name, const Str& icon, const Str& room, bool full, const Str& tip) {
    auto entry = as<UI_selectcitybtn>(list.addItemFromPool());
    entry->placeName()->set_text(name);
    entry->picture()->set_url(icon);
    entry->room()->set_text(room);
    entry->set_greyed(full);
    entry->set_tooltip(tip);
    // An empty region name stands for the sect. A full region stays on the list in grey so that
    // its tooltip can be read, and its click is ignored here.
    entry->onClick().set([this, npc = Ref(npc), region, full] {
      if (!full) SetNpcCity(npc, region);
    });
  };
  add({}, SchoolMgr::Instance->get_Name(), "icon/temple-gate", {}, false, TFMgr::Get("分配回门派"));
  auto& regions = *OutspreadMgr::Instance;
  for (auto& name : regions.GetOpenRegions()) {
    Region* region = regions.GetRegion(name);
    // A region whose place has no definition is still offered, under a general name and picture.
    PlaceDef* place = PlacesMgr::Instance->GetPlaceDef(region->get_def()->ClickPlace);
    Str title = place ? place->DisplayName : TFMgr::Get("神秘地点");
    int room = regions.GetMemberRoom(region);
    add(name, title, place ? iconOf(*place) : Str("res/Sprs/map/map_tongyong01"),
        formatText(TFMgr::Get("可分配{0}人"), room), room < 1,
        Str(formatText(TFMgr::Get("分配到{0}地区\n\n"), title)) + abilitiesOf(*region->UnionData));
  }
  UIInfo->m_State->set_selectedIndex(Destinations);
}

// Hands the person over and uses up one of the quota. Only those who join the sect are put on the
// map here; for a region OutspreadMgr takes over.
void Wnd_ZhaoLanWindow::SetNpcCity(Npc* npc, const Str& region) {
  if (region.empty()) {
    NpcMgr::Instance->AddNpc(npc, 0, World::Instance->map);
    OutspreadMgr::Instance->SendZhaolanNpcBack(npc, _form);
  } else {
    OutspreadMgr::Instance->MoveFindNpcTo(npc, _form, region);
  }
  // Without this OnHide would remove the person from the game although he has found a place.
  _npcalllist.Remove(npc);
  --_selectcount;
  UpdateList();
}

}  // namespace Tolvaran

#include "ui/windows/regions/wnd_zhao_lan_window.inc"
