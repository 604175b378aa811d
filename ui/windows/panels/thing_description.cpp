/*
 * Turns one thing into the texts of a ThingDescription. describeThing fills in name, kind and
 * story first, then hands the same record to the helper that fits the thing's runtime type: item,
 * plant, building or puppet. Each helper extends the kind it is given and writes the info, so the
 * common fields must be set before it runs. Whatever belongs at the end of the info, such as the
 * debug lines, has to be added after the helpers.
 */
#include "ui/windows/panels/thing_description.h"

#include "assets/listing.h"
#include "defs/enums/plant_kind.h"
#include "defs/thing_def.h"
#include "engine/input/input.h"
#include "game/define/game_define.h"
#include "game/game_ult.h"
#include "game/world.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "practice/beasts/ls_stone_data.h"
#include "things/buildings/building_drive.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/tag_data.h"
#include "things/things_bag.h"
#include "ui/windows/panels/texts.h"
#include "work/enums/behaviour_work_kind.h"
#include "work/lock_tool.h"

namespace Tolvaran {
namespace {

Str selectable(Thing* thing) {
  return tr(thing->def->SelectAble > 0 ? "<font color=#00FF00>可选中</font>" : "<font color=#FF0000>不可选中</font>");
}

// Without a StuffDef an empty text goes in and an empty text comes out, so callers can join the
// result without a test.
Str materialOf(Thing* thing) { return materialSection(thing->StuffDef ? thing->StuffDef->get_ThingName() : Str()); }

void tellOfItem(ThingDescription& told, ItemThing* item, Npc* npc, bool onlyinfo) {
  auto& data = *item->def->Item;
  // The separator is the third argument but stands in the middle: a stack of 5 reads "(5)",
  // separator, name. A single item keeps its bare name.
  if (item->Count >= 2)
    told.name = formatText("({0}){2}{1}", item->Count, told.name, TFMgr::Instance->get_SpaceConnectStr());
  // An inner core replaces the whole kind, including any spirit prefix from describeThing; other
  // items keep the prefix and add their label.
  told.kind = isInnerCore(item) ? tr("内丹") : told.kind + GameDefine::ItemLabletxt.get(data.Lable);
  if (isInnerCore(item)) told.desc = "";
  // Once rotting has begun, the time left is what remains of Hp divided by the speed: 100 Hp at
  // speed 2 gives 50. The test for a positive speed also keeps the division from zero.
  if (item->RotSpeed > 0)
    told.rot = tr("腐朽中({0})", GameDefine::Time2String(item->Hp / item->RotSpeed, true));
  else if (data.Rot && data.Rot->DaysToRotStart > 0)
    told.rot = tr("{0}后开始腐朽", GameDefine::Time2String(item->RotStartDay, true));
  if (!onlyinfo) told.info = selectable(item);
  // The binding text brings its own line break. Without it, a break is needed only to close the
  // selectable line, which onlyinfo leaves out.
  if (item->Bind2Npc >= 1)
    told.info += tr("  <font color=#00FF00>[绑定：{0}]</font>\n", boundTo(*item));
  else if (!onlyinfo)
    told.info += "\n";
  told.info += describeItem(item, npc, false);
}

void tellOfPlant(ThingDescription& told, PlantThing* plant) {
  using Kind = g_emPlantKind;
  // The tag outranks the kind in the def, so a tagged plant is labelled as ore and skips the
  // growth block below, even if its def says HighPlant.
  Kind kind = plant->TagData->CheckTag("_LittleRock") > 0 ? Kind::Mine : plant->def->Plant->Kind;
  told.kind += tr(kind == Kind::Mine ? "矿石" : kind == Kind::Object ? "物体" : "植物");
  told.info = selectable(plant) + "\n";
  if (kind == Kind::HighPlant || kind == Kind::LowPlant) {
    // An efficiency of exactly 0 shows growth as stopped in place of the plant's state; disabled
    // or resting plants show neither.
    if (!plant->GrowDisable && !plant->IsRest)
      told.kind +=
          TFMgr::Instance->get_SpaceConnectStr() + (plant->GrowEfficiency == 0 ? tr("(生长停止)") : plantState(plant));
    // Efficiency is a fraction, so 0.85 is shown as 85.0%. The two progress values below are
    // printed as they are, already in percent.
    told.info += tr("<font color=#D06508>[植物]</font>\n生长效率:{0:N1}%", plant->GrowEfficiency * 100);
    if (int(plant->WitherReason))
      told.info += formatText("[color=#FF0000]{0}[/color]", GameDefine::GetWitherReason(plant->WitherReason));
    told.info += tr("\n生长百分比:{0:N1}%", plant->GrowProgress) + tr("\n成熟百分比:{0:N1}%\n", plant->HarvestProgress);
    if (plant->def->Plant->HarvestDays > 0) told.info += cropText(plant) + "\n";
  }
  if (plant->bLingPlant && plant->LingPlantAreaID > 0)
    told.info += "\n\n" + tr("<font color=#D06508>[灵植]</font>\n") + lingShaText(plant);
  told.info += GameUlt::GetWuTiBaseInfo(plant);
}

void tellOfBuilding(ThingDescription& told, BuildingThing* building) {
  auto& data = *building->def->Building;
  told.kind +=
      tr("建筑") + TFMgr::Instance->get_SpaceConnectStr() + GameDefine::GetBuildStateStr(building->get_BuildingState());
  // Gathered apart from the info so that the building heading appears only if at least one detail
  // was found.
  Str details;
  if (data.NoFengshui < 1 && World::Instance->get_Fengshui()) details += tr("[color=#00FF00](风水建筑)[/color]");
  if (building->DriveMachine) {
    // A duration that has run below zero is shown as 0 seconds.
    const float left = std::max(building->DriveMachine->Duration, 0.f);
    details += tr("\n燃料剩余: {0:F0}秒", left, GameDefine::Time2String(left));
  }
  if (building->def->Name == "WaterTank") details += tr("\n水量: {0}", building->Bag->GetItemCount("Item_Water"));
  if (building->TagData->CheckTag("_YITUI") > 0) details += tr("\n香火值: {0:F2}", building->Incense);
  std::vector<Str> owners;
  for (auto& owner : building->Owners) owners.push_back(owner->GetName());
  if (!owners.empty()) details += tr("\n拥有者: {0}", Str(listNames(owners)));
  if (auto work = GameDefine::ProdeceLinkWork.get(data.ProduceKind); work != g_emBehaviourWorkKind::None)
    details += tr("\n所属工作: {0}", GameDefine::GetWorkName(work));
  told.info = materialOf(building);
  if (!details.empty()) told.info += tr("<font color=#D06508>[建 筑]</font>") + details + "\n";
  told.info += GameUlt::GetWuTiBaseInfo(building);

  auto beasts = LingShouMgr::Instance;
  // This leaves the function for every building that is no beast statue, so lines meant for all
  // buildings must come before it.
  if (!beasts || !beasts->ExistBdNpc(building)) return;
  auto reborn = beasts->waitBornNpc;
  // Only the statue whose id matches the one beast waiting for rebirth shows progress; other
  // statues show that they await activation. The cast drops fractions, so 7.9 reads as 7.
  const bool comesBack = reborn && reborn->BdId == beasts->BdThing2SearchBdId(building);
  told.info += tr("\n[color=#D06508](灵兽雕像)[/color]");
  told.info += comesBack ? tr("\n重生进度：{0}/{1}", int(reborn->t), LsStoneData::get_NeedT()) : tr("\n等待激活");
}

void tellOfPuppet(ThingDescription& told, Npc* puppet) {
  told.kind += tr("傀儡");
  told.info = materialOf(puppet) + tr("<font color=#D06508>[傀 儡]</font>\n") + tr("主人：{0}\n", puppet->Author) +
              tr("耐久：{0:F0}/{1:F0}\n", puppet->Hp, puppet->get_MaxHp()) +
              tr("移动速度：{0:F1}米/秒\n", puppet->PropertyMgr->GetProperty("MoveSpeed", true)) +
              GameUlt::GetWuTiBaseInfo(puppet);
}

Str debugLines(Thing* thing) {
  using Engine::Input, Engine::KeyCode;
  // All three keys must be held together; otherwise the result is empty and adding it changes
  // nothing.
  if (!Input::held(KeyCode::LeftAlt) || !Input::held(KeyCode::LeftControl) || !Input::held(KeyCode::LeftShift))
    return {};
  Str text = formatText("\nDEBUG:\nID:{0}\nDef:{1}\nDir:{2}\nBurningPoint:{3}\nPutDown:{4}\nByMod:{5}", thing->ID,
                        thing->def->Name, thing->Dir, thing->BurningPoint, thing->CreateTime, thing->FromMod);
  if (thing->Lock)
    text += formatText("\nFree:{0} Lock:{1}", thing->Lock->get_FreeCount(), thing->Lock->get_LockCount());
  if (auto building = as<BuildingThing>(thing)) text += formatText("\nWorkCount:{0}", building->WorkerCount);
  return text;
}

}  // namespace

Str boundTo(const ItemThing& item) {
  // A living record gives the current name; if the id finds nobody, the name kept on the item
  // stands in.
  Npc* owner = Npc::byId(item.Bind2Npc);
  return owner ? owner->GetName() : item.Bind2NpcName;
}

Str materialSection(const Str& material) {
  return material.empty() ? Str("") : tr("<font color=#D06508>[原材料]</font>\n{0}\n", material);
}

ThingDescription describeThing(Thing* thing, Npc* npc, bool onlyinfo) {
  auto person = as<Npc>(thing);
  // Null and any Npc that is not a puppet get an empty description, so further down a non-null
  // person is always a puppet.
  if (!thing || (person && !person->get_IsPuppet())) return {};
  bool spirit = TongLingMgr::Instance && TongLingMgr::Instance->IsJingGuai(thing->ID);
  ThingDescription told{.name = thing->GetName(),
                        .kind = tr(spirit ? "精怪 · " : ""),
                        .desc = GameDefine::GetFixedStory(nullptr, thing->GetDesc())};
  auto item = as<ItemThing>(thing);
  if (item) tellOfItem(told, item, npc, onlyinfo);
  if (auto plant = as<PlantThing>(thing)) tellOfPlant(told, plant);
  if (auto building = as<BuildingThing>(thing)) tellOfBuilding(told, building);
  if (person) tellOfPuppet(told, person);
  // Must follow the helpers, since those for plants, buildings and puppets assign info afresh and
  // would wipe out earlier text.
  if (!item) told.info += debugLines(thing);  // items have lines of their own
  return told;
}

}  // namespace Tolvaran
