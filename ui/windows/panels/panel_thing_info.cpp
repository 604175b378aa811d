#include "ui/windows/panels/panel_thing_info.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/area_type_def.h"
#include "defs/game_define.h"
#include "defs/thing_def.h"
#include "map/areas/area_base.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "practice/npc_practice.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "ui/bindings/UI_Button_NpcData.h"
#include "ui/bindings/UI_Button_Priority.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_Com_Fengshui.h"
#include "ui/bindings/UI_ComboBox.h"
#include "ui/bindings/UI_FavourSlider.h"
#include "ui/bindings/UI_FiveForceFlag.h"
#include "ui/bindings/UI_HelpBtn.h"
#include "ui/bindings/UI_NormalSlider.h"
#include "ui/bindings/UI_NpcStateBtn.h"
#include "ui/bindings/UI_ProgressBar_Hp.h"
#include "ui/bindings/UI_SkillProgressBar.h"
#include "ui/windows/wnd_message.h"
#include "view/map/map_camera.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_base.h"

namespace Tolvaran {

using namespace UI::InGame;

namespace {

// Pages of the panel, as the package numbers them
const std::unordered_map<std::string_view, int> PAGES = {
    {"building", 0}, {"area", 1}, {"Dnpc", 2},     {"item", 4},     {"wildnpc", 5},   {"plant", 6},
    {"npc", 7},      {"room", 8}, {"lingzhi", 12}, {"DGodNpc", 15}, {"lingshou", 16}, {"BodyNpc", 18}};

const char* pageOf(Npc* npc) {
  if (npc->get_RaceType() == g_emNpcRaceType::Special) return "wildnpc";
  if (npc->get_IsLingShou()) return "lingshou";
  if (!npc->get_IsDisciple()) return "npc";
  auto kind = npc->get_GongKind();
  return kind == g_emGongKind::Body ? "BodyNpc" : kind == g_emGongKind::God ? "DGodNpc" : "Dnpc";
}

const char* stateOf(BuildingThing* building) {
  static constexpr const char* texts[] = {"(等待被移动)", "(等待安装)",     "(等待建造材料)", "(缺乏建造材料)",
                                          "(等待建造)",   "(建造中)",       "(正常工作)",     "(停止工作)",
                                          "(被摧毁)",     "(等待更换材料)", "(等待更换)"};
  size_t state = size_t(building->get_BuildingState());
  return state < std::size(texts) ? texts[state] : "";
}

const char* stateOf(PlantThing* plant) {
  static constexpr const char* texts[] = {"", "(成长中)", "(成熟中)", "(已成熟)", "(凋谢中)", "(被收获)", "(被烧毁)"};
  if (plant->GrowDisable || plant->def->Plant->Kind == g_emPlantKind::Mine) return "";
  return texts[int(plant->get_PlantState())];
}

Str translated(const char* text) { return *text ? TFMgr::Get(text) : Str(""); }
float percent(float value, float whole) { return whole > 0 ? value / whole * 100 : 0; }

}  // namespace

Panel_ThingInfo::Panel_ThingInfo(UI_Panel_ThingInfo* p) : Panel(p) {
  // Their windows and orders are still to come.
  for (Element* part : std::initializer_list<Element*>{p->m_NpcInfoBnts, p->m_atkPanel, p->m_SettingBtn, p->m_n279,
                                                       p->m_Permission, p->m_fengshui, p->m_Btn_Comment})
    part->set_visible(false);
  p->set_visible(false);
  p->m_n24->onClick().add(this, &Panel_ThingInfo::look);
  p->m_n60->onClick().add(this, &Panel_ThingInfo::ChangeName);
  p->m_n47->onClickItem().add([this] { changeBehaviour(); });
  p->m_Level->onClick().add(this, &Panel_ThingInfo::changePriority);
}

void Panel_ThingInfo::ShowThing(Thing* t, AreaBase* a) {
  thing = t;
  area = a;
  Panel->set_visible(t || a);
  updateTimer = 0;
  CurBnt = nullptr;
  if (t || a) update();
}

void Panel_ThingInfo::OnUpdate(float dt) {
  constexpr float Interval = 0.2f;
  if (!thing && !area) return;
  pressKeys();
  updateTimer += dt;
  if (updateTimer < Interval) return;
  updateTimer = 0;
  update();
}

void Panel_ThingInfo::update() {
  auto& info = *Panel;
  showExtra({});
  UpdateBnts();
  if (!thing) return ShowArea();
  Str suffix = thing->GetNameSuffix();
  info.m_n12->set_text(suffix.empty() ? thing->GetName() : formatText("{0}({1})", thing->GetName(), suffix));
  info.m_n16->set_visible(true);
  info.m_n16->m_Fouls->set_selectedIndex(int(thing->get_ElementKind()));
  info.m_n60->set_visible(false);
  info.m_lvl->set_text("");
  info.m_Hp->set_value(percent(thing->Hp, thing->get_MaxHp()));
  info.m_Level->m_Level->set_selectedIndex(thing->Priority);
  if (auto npc = as<Npc>(thing)) return ShowNpc(npc);
  if (auto building = as<BuildingThing>(thing)) return ShowBuilding(building);
  if (auto item = as<ItemThing>(thing)) return ShowItem(item);
  if (auto plant = as<PlantThing>(thing)) return ShowPlant(plant);
}

void Panel_ThingInfo::showPage(const char* name) { Panel->m_Mode->set_selectedIndex(PAGES.at(name)); }

void Panel_ThingInfo::showExtra(const Str& text) {
  Panel->m_ExInfo->set_selectedIndex(!text.empty());
  Panel->m_n35->set_text(text);
}

// --- People

void Panel_ThingInfo::ShowNpc(Npc* npc) {
  auto& info = *Panel;
  auto& practice = *npc->PropertyMgr->Practice;
  auto kind = npc->get_GongKind();
  bool disciple = npc->get_IsDisciple(), ours = npc->get_IsRealPlayerThing();
  showPage(pageOf(npc));
  info.m_n60->set_visible(ours);
  info.m_Hp->set_value(npc->get_HealthValue() * 100);
  if (disciple) info.m_lvl->set_text(GameDefine::GetGongStageLevelTxt(practice.get_GongStateLevel(), kind));
  auto job = npc->JobEngine->get_CurJob();
  info.m_count->set_text(job ? job->GetDesc() : Str(""));

  info.m_LingG->set_visible(disciple);
  info.m_lingvalue->set_max(npc->get_MaxLing());
  info.m_lingvalue->set_value(npc->get_LingV());
  info.m_qivalue->set_value(percent(npc->get_ZhenQi(), npc->get_MaxZhenQi()));

  float mind = npc->Needs->GetNeedValue(g_emNeedType::MindState);
  info.m_MindState->set_visible(disciple && !npc->get_IsDeath());
  info.m_n39->set_value(mind);
  info.m_n281->set_text(formatText("{0:N0}", mind));
  info.m_n28->set_value(npc->get_RealMoodValue());

  info.m_pra->set_visible(ours && disciple);
  UpdateDNpcBnt(kind == g_emGongKind::God);
  int mode = int(practice.PracticeMode);
  info.m_n47->set_selectedIndex(mode < 5 ? mode : mode - 4);
  ShowNeeds(npc);
}

void Panel_ThingInfo::ShowNeeds(Npc* npc) {
  using Need = g_emNeedType;
  static constexpr std::pair<Need, const char*> needs[] = {
      {Need::Food, "食物"}, {Need::Water, "饮水"}, {Need::Rest, "精力"}, {Need::Fun, "娱乐"}, {Need::Practice, "精元"}};
  auto& list = *Panel->m_npcjineng;
  list.itemRenderer = [npc](int i, Element* entry) {
    auto bar = as<UI_SkillProgressBar>(entry);
    float value = npc->Needs->GetNeedValue(needs[i].first);
    bar->set_value(value);
    bar->m_text->set_text(TFMgr::Get(needs[i].second));
    bar->m_level->set_text(formatText("{0:N0}", value));
  };
  list.set_numItems(int(std::size(needs)));
}

void Panel_ThingInfo::UpdateDNpcBnt(bool god) {
  static constexpr const char* texts[2][4][2] = {{{"平衡", "弟子会自己安排修炼行为"},
                                                  {"修行", "[境界]持续修行功法直到功法达到瓶颈"},
                                                  {"调心", "[心境]持续调整心境直到心境无暇"},
                                                  {"练功", "[练功]自主进行练习，获取较多参悟经验。"}},
                                                 {{"平衡", "随心所欲，顺其自然"},
                                                  {"克己", "[克己]克制自己之欲望，使神性的获得速度加快。"},
                                                  {"放纵", "[放纵]放纵自己之欲望，使自己神性获得速度降低。"},
                                                  {"", ""}}};
  for (int i = 0; i < 4; ++i) {
    auto button = as<UI::Button>(Panel->m_n47->getChildAt(i));
    auto [title, tip] = texts[god][i];
    button->set_visible(*title);
    button->set_title(translated(title));
    button->set_tooltip(translated(tip));
  }
}

void Panel_ThingInfo::changeBehaviour() {
  auto npc = as<Npc>(thing);
  int chosen = Panel->m_n47->get_selectedIndex();
  if (!npc || chosen < 0) return;
  bool god = npc->get_GongKind() == g_emGongKind::God && chosen > 0;
  npc->PropertyMgr->Practice->ChangeMode(g_emPracticeBehaviourKind(god ? chosen + 4 : chosen));
}

// --- Things and areas

void Panel_ThingInfo::ShowBuilding(BuildingThing* building) {
  auto state = building->get_BuildingState();
  bool built = state == g_emBuildingState::Working || state == g_emBuildingState::Stoped;
  showPage("building");
  if (!built) Panel->m_Hp->set_value(building->BuildPercentage * 100);
  Panel->m_count->set_text(translated(stateOf(building)));
  if (building->Owners.empty()) return;
  Str names;
  for (auto& owner : building->Owners) names += " " + owner->GetName();
  showExtra(formatText(TFMgr::Get("拥有者:{0}"), names));
}

void Panel_ThingInfo::ShowItem(ItemThing* item) {
  showPage("item");
  Panel->m_n60->set_visible(item->def->Item->Kind == g_emItemKind::Equipment);
  Panel->m_count->set_text(
      formatText("x{0} [{1}]", item->Count, TFMgr::Get(GameDefine::GetItemLalbeName(item->def->Item->Lable))));
}

void Panel_ThingInfo::ShowPlant(PlantThing* plant) {
  showPage("plant");
  Panel->m_count->set_text(translated(stateOf(plant)));
}

void Panel_ThingInfo::ShowArea() {
  static const std::unordered_map<std::string, const char*> names = {
      {"Room", "房间"},       {"Storage", "储存区"}, {"Plant", "种植区"}, {"DisciplePlant", "种植区"},
      {"Breeding", "养殖区"}, {"Trade", "养殖区"}};
  auto kind = names.find(area->def->Name.str());
  showPage("area");
  Str name = !area->Name.empty() ? area->Name : TFMgr::Get(kind == names.end() ? "一个区域" : kind->second);
  Panel->m_n12->set_text(formatText(TFMgr::Get("{0} ({1}格)"), name, area->m_lisGrids.Count()));
  Panel->m_n16->set_visible(false);
  Panel->m_n60->set_visible(kind != names.end());
  Panel->m_lvl->set_text("");
  Panel->m_count->set_text("");
}

// --- Its buttons

void Panel_ThingInfo::look() {
  if (!MapCamera::Instance) return;
  if (thing) return MapCamera::Instance->LockAtThing(thing);
  if (area && area->m_lisGrids.Count()) MapCamera::Instance->LookKey(area->m_lisGrids[0]);
}

void Panel_ThingInfo::changePriority() {
  if (!thing) return;
  thing->SetPriority((thing->Priority + 1) % 3);
  update();
}

void Panel_ThingInfo::ChangeName() {
  constexpr int Longest = 12;
  Str old = thing ? thing->GetName() : area ? area->Name : Str("");
  auto renamed = [t = thing, a = area](const Str& name) {
    if (name.empty()) return;
    if (t) t->SetName(name);
    if (a) a->ChangeName(name);
  };
  Wnd_Message::Show({}, 2, renamed, true, TFMgr::Get("改名"), Wnd_Message::Input, 1, old)->SetMaxLenght(Longest);
}

}  // namespace Tolvaran

#include "ui/windows/panels/panel_thing_info.inc"
