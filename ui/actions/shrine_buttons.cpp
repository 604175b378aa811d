// What the remains of an ancestor grant for incense.
#include "assets/tf_mgr.h"
#include "defs/enums/building_state.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/map.h"
#include "map/weather_map_data.h"
#include "npc/npc.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/name_words.h"
#include "things/thing_mgr.h"
#include "ui/actions/button_list.h"
#include "ui/logic/orders/ancestor.h"
#include "work/jobs/free_jobs.h"
#include "work/jobs/new_job.h"

namespace Tolvaran::Actions {

namespace {

using B = BuildingThing;
using namespace Orders::Ancestor;

// Puts the ancestor's gift on a free cell near the shrine. Incense is taken only once the item
// exists, so a shrine without room around it, or an item that couldn't be made, costs the player
// nothing.
void giveGift(B& shrine) {
  constexpr int Near = 25;
  auto map = shrine.get_map();
  const int cell = map->GetFreeKey(shrine.Key, Near, true);
  if (cell < 1) return;
  auto gift = ThingMgr::Instance->AddItemThing(cell, "Item_ZuShiZhiCi", map, 1, true);
  if (!gift) return;
  shrine.Incense -= GreatFavour;
  gift->setNamePrefix(nameWordOf(*of(shrine)));
  sendPower(&shrine, gift);
}

void shelter(B& shrine) {
  shrine.Incense -= SmallFavour;
  // Clears first: the other way round, the shelter's own weather would be swept away with the
  // rest.
  World::Instance->Weather->ClearAllWeather(true);
  World::Instance->Weather->BeginWeather("ZuShiBiHu", true);
  Stage::Get().ShowEffect(Radiance, shrine.get_ViewPos(), 3);
}

void exorcise(B& shrine) {
  descend(shrine, shrine.Key, "Sys_Jianglingfenshen", newJob<JobIdle>(1.f, "Jumpoffjian", TFMgr::Get("落地")));
}

}  // namespace

void addShrineButtons(ButtonList<B>& list) {
  // Wraps a row with what all services share: a working shrine outside fights, whose ancestor's
  // Gong has the skill, and enough incense, where the exact price suffices. The price also tells
  // the descents apart: a row costing Descent is blocked while the ancestor's AtG is set, so
  // another service given that price would be blocked, too.
  auto service = [](Row<B> row, const char* skill, float incense) {
    return row
        .when([skill](B& b) {
          // Untagged buildings drop out before their ancestor is looked up; a null at either step
          // hides the row.
          auto ancestor = hasTag(&b, "_YITUI") ? of(b) : nullptr;
          auto gong = ancestor ? ancestor->get_Practice()->get_Gong() : nullptr;
          return gong && outsideFights() && b.get_BuildingState() == g_emBuildingState::Working &&
                 gong->CheckSkill(skill);
        })
        .enabled([incense](B& b) { return b.Incense >= incense && (incense != Descent || !of(b)->AtG); });
  };
  // The prices in the texts are typed by hand: whoever changes Descent, GreatFavour or SmallFavour
  // must change them here, too. Rows with does run a function of this file, those with picks name
  // an Order instead.
  service(list.add(9, "除魔", "消耗49点香火值，祖师分身下凡战斗，持续一天。", "zhuangbeidaoju01"), "chumo", Descent)
      .does(exorcise);
  service(list.add(10, "讲道", "消耗49点香火值，祖师分身下凡讲道，持续一天。(内门弟子会在选择周围的蒲团或者空地听讲)",
                   "baishi01"),
          "jiangdao", Descent)
      .picks(Order::JiangDao);
  service(list.add(11, "灌顶", "消耗9点香火值，为一名弟子灌顶，直接赐予其50000点参悟值。", "shouliu01"), "guanding",
          SmallFavour)
      .picks(Order::Guanding);
  service(list.add(12, "赐器", "消耗25点香火值，获得祖师的赏赐。", "liandan01"), "ciqi", GreatFavour).does(giveGift);
  service(list.add(13, "开光", "消耗25点香火值，随机为一个物品提高1~4阶品阶，最高不超过12阶。", "lianbao01"),
          "kaiguang", GreatFavour)
      .picks(Order::KaiGuang);
  service(list.add(14, "淬体", "消耗25点香火值，为一个外门角色治疗所有疾病，恢复所有器官，并提高五维。", "shouliu01"),
          "cuiti", GreatFavour)
      .picks(Order::CuiTi);
  service(list.add(15, "庇护", "消耗9点香火值，清除所有天气并获得庇护。", "chuanshou01"), "bihu", SmallFavour)
      .does(shelter);
  service(list.add(16, "护法赐予", "消耗25点香火值，赐予神国期及修行者一名护法。", "chuanshou01"), "hufaciyu",
          GreatFavour)
      .picks(Order::HuFaCiYu);
}

}  // namespace Tolvaran::Actions
