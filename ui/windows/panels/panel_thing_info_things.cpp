// The pages of buildings, items, plants and areas.
#include "assets/listing.h"
#include "defs/area_type_def.h"
#include "defs/enums/building_state.h"
#include "defs/enums/fengshui_rank.h"
#include "defs/enums/item_kind.h"
#include "defs/thing_def.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/game_time.h"
#include "game/on_fight_map.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/areas/area_plant.h"
#include "map/areas/area_room.h"
#include "map/map.h"
#include "map/things_data.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "story/enums/treasure_book_count_kind.h"
#include "story/progress/treasure_book_mgr.h"
#include "things/buildings/building_produce.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/tag_data.h"
#include "things/things_bag.h"
#include "ui/bindings/UI_Com_Fengshui.h"
#include "ui/bindings/UI_NameLable2.h"
#include "ui/framework/temperature_tags.h"
#include "ui/logic/orders/order.h"
#include "ui/windows/panels/thing_panel.h"
#include "ui/windows/panels/waiting_order.h"
#include "work/enums/behaviour_work_kind.h"
#include "world/trade/deal.h"

namespace Tolvaran {

using namespace ThingPanel;

namespace {

// What all things but people have on their page.
void showBasics(Info& info, Thing* thing, const char* page, g_emEvent selected) {
  // ShowBuilding, ShowItem and ShowPlant all start from here and then overwrite single fields.
  // Their own settings therefore have to come after this call, or they are lost.
  info.m_Mode->set_selectedPage(page);
  info.m_lvl->set_text("");
  info.m_count->set_text(stateOf(thing));
  info.description()->set_text(GameDefine::GetFixedStory(nullptr, thing->GetDesc()));

  // The bar takes percent, hence the factor of 100. For a building that isn't finished,
  // ShowBuilding replaces both this value and the tooltip with the progress of construction.
  info.m_Hp->set_value(share(thing->Hp, thing->get_MaxHp()) * 100);
  info.m_Hp->set_tooltip(tr("耐久：{0:F0}/{1:F0}", thing->Hp, thing->get_MaxHp()));
  // Hidden unless a caller brings it back: ShowItem does so for equipment.
  info.renameButton()->set_visible(false);
  info.m_SettingBtn->set_visible(false);
  // Both the manager and the entry for this thing may be null. Only a CameToLife of exactly 1 adds
  // the mood tab, otherwise the list holds just an empty name.
  auto spirit = TongLingMgr::Instance ? TongLingMgr::Instance->GetTongLingData(thing->ID) : nullptr;
  showTabs(info, {spirit && spirit->CameToLife == 1 ? "ItemMood" : ""});
  // Goes out before the caller has added its extra info, so a handler that runs at once finds only
  // the fields set above.
  EventMgr::Instance->EventTrigger(selected, thing);
}

// Each name brings its own line break, which puts the list below the label. Without owners the
// text is empty, label included.
Str ownersText(const List<Ref<Npc>>& owners) {
  Str names;
  for (auto& owner : owners) names += "\n" + owner->GetName();
  return owners.empty() ? Str() : tr("拥有者:{0}", names);
}

// A seat is also for those who sleep in its room and have none of their own, whomever the player has given it to.
Str alsoSitHere(BuildingThing* seat) {
  // Empty if the seat has no owners, stands in no room or lacks a positive "Practice" tag.
  Str names;
  if (seat->Owners.empty() || !seat->AtRoom || seat->TagData->CheckTag("Practice") <= 0) return names;
  // These are the owners of the room, not of the seat. Anyone who has a MyPractice is left out, as
  // he has a seat of his own to go to.
  for (auto& npc : seat->AtRoom->m_lisOwner)
    if (npc->get_IsDisciple() && !npc->MyPractice) names += "\n" + npc->GetName();
  // The leading break sets this off from the owners, which ShowBuilding puts right before it.
  return names.empty() ? names : "\n" + tr("也会来坐:{0}\n（睡在这屋）", names);
}

// Three outcomes: the names of the beasts registered here, a note that the place is free, or
// nothing.
Str beastsAtRest(BuildingThing* den) {
  auto& beasts = LingShouMgr::Instance;
  if (!beasts) return {};
  if (!beasts->ExistBdNpc(den)) {
    // The note that it is free needs a working building with a positive tag; one that is still
    // being built gives no text.
    const bool takesOne =
        den->get_BuildingState() == g_emBuildingState::Working && den->TagData->CheckTag("_LSSTONE") > 0;
    return takesOne ? tr("空着：留给歇息的灵兽") : Str();
  }
  std::vector<Str> names;
  // The lookup in bd2Npc relies on the ExistBdNpc check above. An id that no longer leads to an
  // Npc is skipped, so the names can end up empty even though something is registered.
  for (int id : beasts->bd2Npc.at(beasts->BdThing2SearchBdId(den)))
    if (Npc* beast = Npc::byId(id)) names.push_back(beast->GetName());
  return names.empty() ? Str() : tr("栖身于此：{0}", Str(listNames(names)));
}

void showRoom(Info& info, AreaRoom* room) {
  // The tip is translated in here, so callers pass the raw text, while the label text must come
  // ready for display.
  auto show = [](UI::Element* label, const Str& text, const char* tip) {
    label->set_text(text);
    label->set_tooltip(tr(tip));
  };
  using G = GameDefine;
  show(info.roomWarmth(), inDegrees(room->get_Temperature()), "房间温度\n室内的当前温度");
  show(info.roomLayout(), G::GetValueByMap(G::LayoutValueDesc, room->LayoutValue),
       "房间布局\n房间内家具摆放拥挤或空旷程度。");
  show(info.roomImpression(), G::GetValueByMap(G::ImpressionValueDesc, room->ImpressionValue),
       "房间影响\n房屋内家具设施的品阶高低。");
  show(info.roomBeauty(), G::GetValueByMap(G::BeautyValueDesc, room->BeautyValue), "房间美观\n房间内的美观程度。");
  showFengshui(info.m_roomfengshui, room->get_FengShui());
  // Has to follow showFengshui, which gives the same badge a plain tooltip by rank. This one
  // replaces it with a text made from the room itself.
  info.m_roomfengshui->setTooltip([](Element*, Value shown) { return GetRoomFengshui(shown); }, room);
  // Counted each time a room is shown, but only in a world that uses feng shui, since the badge is
  // hidden in others.
  if (World::Instance->get_Fengshui() && TreasureBookMgr::Instance)
    TreasureBookMgr::Instance->AddCount(g_emTreasureBookCountKind::OpenPage, 1, {"RoomFengShui"});
}

}  // namespace

// Tries the kinds one after another and stops at the first that fits; a thing of no listed kind
// gets an empty text. An item stack of 20 reads "x20" followed by its label in brackets.
Str ThingPanel::stateOf(Thing* thing) {
  if (auto npc = as<Npc>(thing)) return Panel_ThingInfo::GetNpcJobDesc(npc);
  if (auto building = as<BuildingThing>(thing)) return GameDefine::GetBuildStateStr(building->get_BuildingState());
  if (auto plant = as<PlantThing>(thing)) return plantState(plant);
  if (!as<ItemThing>(thing)) return "";
  return formatText("x{0} [{1}]", thing->Count, GameDefine::ItemLabletxt.get(thing->def->Item->Lable));
}

// The rank serves directly as the page index of m_Fs, so the order of the enum and that of the
// pages must stay the same. Changing one means changing the other.
void ThingPanel::showFengshui(UI_Com_Fengshui* badge, g_emFengshuiRank rank) {
  badge->set_visible(World::Instance->get_Fengshui());
  badge->m_Fs->set_selectedIndex(int(rank));
  badge->set_tooltip(GameDefine::FengshuiTxts.get(rank));
}

void Panel_ThingInfo::ShowBuilding(BuildingThing* building) {
  using State = g_emBuildingState;
  auto& info = *Panel;
  auto& data = *building->def->Building;
  State state = building->get_BuildingState();
  // The machine is tested for null before its tasks are counted. The comparison with Working
  // depends on the order of the enum: a state added before or after it changes which buildings get
  // the production page.
  bool produces = building->ProduceMachine && state >= State::Working && building->ProduceMachine->GetTaskCount() > 0;
  showBasics(info, building, produces ? "buildingWithProduce" : "building", g_emEvent::SelectBuilding);
  // In any other state the durability bar serves as the progress bar of construction.
  // BuildPercentage is a fraction: 0.4 sets the bar to 40 and the tooltip to 40 percent.
  if (state != State::Working && state != State::Stoped) {
    constexpr int Blue = 2;
    info.m_Hp->m_mode->set_selectedIndex(Blue);
    info.m_Hp->set_value(building->BuildPercentage * 100);
    info.m_Hp->set_tooltip(tr("建造进度：{0:P0}", building->BuildPercentage));
  }
  // Null takes the list off the building that was selected before, when this one has no tasks to
  // show.
  ProduceList->SetBuilding(produces ? building : nullptr);
  ProduceList->OnUpdate(0);
  // Virtual buildings, doors and beds get no permission choice even if they count as work
  // buildings, and on a fight map nothing does.
  info.m_Permission->set_visible(!onFightMap() && data.IsVirtualBuilding <= 0 && data.IsDoor <= 0 && data.IsBed <= 0 &&
                                 building->IsWorkBuilding());
  info.m_Permission->set_selectedIndex(int(building->Permission));
  showFengshui(info.m_fengshui, building->get_FengShui());

  // A working building with a positive "Zhen" tag shows how many items its bag holds, in place of
  // owners, sitters and beasts.
  bool formation = state == State::Working && building->TagData->CheckTag("Zhen") > 0;
  SetExInfo(UpdateBuildingNeed(info, building) +
            (formation ? tr("法宝:{0}件", building->Bag->m_lisItems.Count())
                       : ownersText(building->Owners) + alsoSitHere(building) + beastsAtRest(building)));
}

void Panel_ThingInfo::ShowItem(ItemThing* item) {
  auto& data = *item->def->Item;
  Stage::Get().ShowMiniHelp("4");
  showBasics(*Panel, item, "item", g_emEvent::SelectItem);
  Panel->renameButton()->set_visible(data.Kind == g_emItemKind::Equipment);
  // The hint is for stacks of which some part is still free; with a FreeCount of 0 it is left out.
  if (onFightMap() && item->get_FreeCount() > 0) SetExInfo(tr("要带走它，选中自己人，再点“拾取”。"));
}

void Panel_ThingInfo::ShowPlant(PlantThing* plant) {
  auto& info = *Panel;
  Stage::Get().ShowMiniHelp("4");
  showBasics(info, plant, plant->bLingPlant ? "lingzhi" : "plant", g_emEvent::SelectPlant);
  SetExInfo(growthText(plant));
  // The fields below belong to the "lingzhi" page, which showBasics picked by the same flag.
  if (!plant->bLingPlant) return;
  float value = plant->LingShaValue, speed = plant->LingPlantAddvSpeed;
  // The bar shows the size and the skin shows the sign: a value of -40 fills 0.4 of it in the
  // "bar:hp" skin.
  info.m_lingshavalue->set_fillAmount(std::abs(value) / 100);
  info.m_lingshavalue->set_skin(value >= 0 ? "bar:ling" : "bar:hp");
  // The speed is per second and is shown per day. At exactly 0 it gets no plus sign but still the
  // colour of a gain.
  info.m_lingshaspeed->set_text(tr("{1}{0:N2}/天", speed * DaySeconds, plusSign(speed > 0)));
  info.m_lingshaspeed->set_color(speed >= 0 ? Color32(143, 211, 154) : Color32(240, 138, 112));
  info.m_lingshatip->set_text(GameDefine::GetValueByMap(GameDefine::LingShaTitle, value));
  info.m_lingshatip->set_tooltip(plant->LingPlantAreaID < 1 ? Str() : onDark(lingShaText(plant)));
}

// What lies in an area, that which takes up most cells first.
static Str contentsOf(AreaBase& area) {
  constexpr size_t Most = 12;
  struct Goods {
    ThingDef* def;
    int cells, count;
  };
  std::vector<Goods> all;
  auto& things = *area.get_map()->Things;
  // Goods are merged by their def: cells decides the rank, count is what the text shows. Three
  // cells with 20 wood each come before one cell with 500 stone, and read ×60 and ×500.
  for (int cell : area.m_lisGrids) {
    Thing* item = things.GetThingAtGrid(cell, g_emThingType::Item);
    if (!item) continue;
    auto same = std::ranges::find(all, item->def.get(), &Goods::def);
    if (same == all.end()) same = all.insert(same, {item->def, 0, 0});
    ++same->cells;
    same->count += item->Count;
  }
  // A stable sort keeps goods with equal cells in the order in which they were met, so the list
  // doesn't jump about. The cut to twelve must come after it, or it would drop goods at random.
  std::ranges::stable_sort(all, std::greater(), &Goods::cells);
  if (all.size() > Most) all.resize(Most);
  std::string text;
  for (auto& goods : all) text += formatText("{0} ×{1}\n", goods.def->get_ThingName(), goods.count);
  return withoutLastBreak(text);
}

// A cell counts only if a living plant of the chosen crop stands there. Another plant, or a dead
// one, leaves it unsown.
static int sownCells(const AreaPlant& field) {
  int sown = 0;
  for (int key : field.m_lisGrids) {
    auto plant = as<PlantThing>(Orders::thingAt(key, g_emThingType::Plant));
    sown += plant && plant->def->Name == field.PlantName && plant->get_IsAlive();
  }
  return sown;
}

// Counts cells, not capacity: a single item fills its cell here, however small the stack.
static Str roomLeft(const AreaBase& storage) {
  int free = 0;
  for (int key : storage.m_lisGrids) free += !Orders::thingAt(key, g_emThingType::Item);
  return free > 0 ? tr("还空着{0}格", free) : tr("放满了。在“建造”的“区划”里可再划一块。");
}

void Panel_ThingInfo::ShowArea() {
  // This table has two uses: it holds the default names with their cell counts, and being in it
  // makes a kind renameable. A kind added here gets both.
  static const std::unordered_map<std::string_view, const char*> unnamed = {{"Storage", "储存区 ({0}格)"},
                                                                            {"Plant", "种植区 ({0}格)"},
                                                                            {"DisciplePlant", "种植区 ({0}格)"},
                                                                            {"Breeding", "养殖区 ({0}格)"},
                                                                            {"Trade", "交易区 ({0}格)"}};
  auto& info = *Panel;
  const Str& kind = area->def->Name;
  int cells = area->m_lisGrids.Count();
  auto room = as<AreaRoom>(area);
  auto known = unnamed.find(kind.sv());
  info.m_Mode->set_selectedPage(kind == "Room" ? "room" : "area");
  info.m_lvl->set_text("");
  info.m_count->set_text("");
  info.renameButton()->set_visible(room || known != unnamed.end() || kind == "MapFlagArea");
  showTabs(info, {});
  info.m_SettingBtn->set_visible(false);
  Str name = tr("一个区域");
  if (room) {
    name = area->Name.empty() ? tr("房间") : area->Name;
    // The number of cells is looked up in a table of steps, and the result is an index into
    // RoomLevelDesc, so the two must match in length.
    int level = GameDefine::GetValueByMap(GameDefine::FSItemRoomLevel, cells);
    name += tr("  ({0}格[{1}])", cells, GameDefine::RoomLevelDesc[level]);
    SetExInfo(ownersText(room->m_lisOwner));
    showRoom(info, room);
  } else if (!area->Name.empty() && (known != unnamed.end() || kind == "Tang")) {
    name = tr("{0} ({1}格)", area->Name, cells);
  } else if (known != unnamed.end()) {
    name = tr(known->second, cells);
  }
  auto field = as<AreaPlant>(area);
  if (field && field->PlantName.empty()) {
    SetExInfo(tr("尚未选定作物，这里什么也不会长。"));
  } else if (field) {
    const int sown = sownCells(*field);
    // Only "Plant" fields name who does the sowing, and only while cells are left, as with 9 of 12
    // sown. A "DisciplePlant" field shows just the numbers.
    const bool waits = kind == "Plant" && sown < cells;
    SetExInfo(tr("已种下{0}/{1}格", sown, cells) + (waits ? "\n" + whoDoes(g_emBehaviourWorkKind::Plant) : Str()));
  }
  if (kind == "Storage") SetExInfo(roomLeft(*area));
  if (kind == "Trade") SetExInfo(Deal::howGoodsGetThere());
  const bool stores = kind == "Storage" || kind == "Trade";
  // Set for all areas, with an empty text where nothing is stored, so that the list of an area
  // shown before doesn't stay on the name.
  info.name()->set_tooltip(stores ? contentsOf(*area) : Str());
  // Only names made up here are capitalised; one that the area already carries stays as it is.
  info.name()->set_text(area->Name.empty() ? TFMgr::Instance->SentenceFirstCapitalize(name) : name);
  EventMgr::Instance->EventTrigger(g_emEvent::SelectArea, nullptr, {area});
}

}  // namespace Tolvaran
