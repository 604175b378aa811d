#include "ui/windows/world/task_page.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/game_time.h"
#include "story/events/map_story_mgr.h"
#include "things/item_defs.h"
#include "ui/bindings/UI_BntSchoolTask4Accept.h"
#include "ui/bindings/UI_BntSchoolTask4AcceptPlus.h"
#include "ui/bindings/UI_Button.h"
#include "ui/bindings/UI_Button_PlaceNeedInfo.h"
#include "ui/bindings/UI_Empty.h"
#include "ui/bindings/UI_EnterBntDown.h"
#include "ui/bindings/UI_WndBnt3.h"
#include "ui/bindings/UI_wenhao2.h"
#include "ui/windows/hud/wnd_story_select.h"
#include "ui/windows/pickers/picking.h"
#include "ui/windows/trade/wnd_school_give_gift.h"
#include "ui/windows/world/task_texts.h"
#include "ui/windows/world/wnd_world.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

using namespace UI::InGame;

namespace {

using Offer = SchoolTaskData::TaskData4Accept;
enum Kind { Offered, Goods, Kill };
constexpr float NeedWidth = 46, NeedHeight = 46;
const Vec2 AboveSeat{0, -66};

struct Entry {
  Kind kind;
  int school;
  Ref<TradeTaskDef> def;
  int secret;  // that names a task to kill
  float secondsLeft;
  std::function<Str()> tip;
  std::function<void()> click;
  Dict<Str, int> goods;
  Str place = {};  // where to kill
};

SchoolTaskData& tasks() { return *TradeMgr::Instance->SchoolTask; }

const char* stateOf(const Entry& entry) {
  if (entry.kind != Kill && isInStock(entry.goods)) return isReadyToGive(entry.goods) ? "物资已齐" : "物资在库";
  return entry.kind == Offered ? "待接受" : "进行中";
}

void add(UI::ListView& list, const Entry& entry) {
  auto& row = *as<UI_BntSchoolTask4AcceptPlus>(list.addItemFromPool());
  auto& button = *row.task();
  SecretDef* secret = entry.secret != 0 ? MapStoryMgr::Instance->GetSecretDef(entry.secret) : nullptr;
  float left = std::max(entry.secondsLeft, 0.f);
  button.m_bnttype->set_selectedIndex(entry.kind);
  button.m_title->set_text(SchoolGlobleMgr::Instance->GetSchoolName(entry.school));
  button.m_name->set_text(secret                           ? secret->Name
                          : entry.def->DisplayName.empty() ? TFMgr::Get("寻求物资")
                                                           : entry.def->DisplayName);
  button.m_time->set_text(TFMgr::Get("剩余时间：").str() + GameDefine::Time2String(left, left > DaySeconds).str());
  button.levelMark()->set_color(entry.def->get_LevelColor());
  button.levelMark()->set_tooltip(TFMgr::Get("颜色是任务的难度：绿、蓝、紫、橙，依次更难。"));
  button.m_desc->set_text(entry.place.empty() ? TFMgr::Get(stateOf(entry)) : entry.place);
  button.m_goods->set_text(goodsInShort(entry.goods));
  button.setTooltip([kind = entry.kind, goods = entry.goods](Element*, const Value&) {
    return kind == Kill ? TFMgr::Get("点一下，地图便转到那里。") : stockOf(goods);
  });
  button.onClick().set([click = entry.click] { click(); });
  row.help()->setTooltip([tip = entry.tip](Element*, const Value&) { return tip(); });
}

// Only what is asked for there: goods that another task waits for may be meant for something else.
void deliverTo(int school, const Dict<Str, int>& wanted) {
  auto& gift = *Wnd_SchoolGiveGift::get_Instance();
  gift.ShowSchool(school, TFMgr::Get("赠送"), TFMgr::Get("赠送以完成任务"));
  gift.layIn(wanted);
}

void askToAccept(const Ref<Offer>& offer, const TradeTaskDef& def) {
  auto answer = [offer](int choice) -> Str {
    if (choice != 0) return {};
    if (tasks().AcceptTask(offer)) return Wnd_World::refreshTasks(), TFMgr::Get("你接受了该任务");
    return tasks().SchoolWaitAccept.Contains(offer) ? TFMgr::Get("此人眼下行踪不明，这个任务暂时接不了。") : Str();
  };
  auto window =
      Wnd_StorySelect::Select(SchoolGlobleMgr::Instance->GetSchoolName(offer->FromSchool), describeOffer(*offer, def),
                              answer, {TFMgr::Get("接受任务"), TFMgr::Get("还是算了")});
  as<Wnd_StorySelect>(window)->SetStock(stockOf(offer->ItemNeed));
}

// Null if the sect waits for no goods.
Ref<UI_BntPlaceNeed> markerOfNeeds(int school) {
  Ref<UI_BntPlaceNeed> marker;
  auto wanted = Dict<Str, int>::make();  // what is given counts for each of their tasks
  for (auto& task : tasks().tasksOf(school)) {
    for (auto& [item, count] : task->ItemNeed) {
      ThingDef* def = itemDefOrNull(item);
      if (!def) continue;
      wanted[item] = std::max(wanted.get(item), count);
      if (!marker) marker = UI_BntPlaceNeed::CreateInstance();
      auto need = as<UI_Button_PlaceNeedInfo>(marker->needs()->addItemFromPool());
      need->set_name(item);
      need->countText()->set_text(std::to_string(count));
      need->set_tooltip(formatText("{0}\n{1}", def->get_ThingName(), def->get_Desc()));
      showThingIcon(need->m_icon, def);
    }
  }
  if (!marker) return nullptr;
  marker->set_name(std::to_string(school));
  marker->needs()->setSize(NeedWidth * float(marker->needs()->get_childCount()), NeedHeight);
  marker->giveButton()->onClick().set([school, wanted] { deliverTo(school, wanted); });
  return marker;
}

}  // namespace

void TaskPage::Init(UI_WindowPlaces* ui, const WorldChart* chart, const std::function<void(const Str&)>& goTo) {
  ui_ = ui;
  chart_ = chart;
  goTo_ = goTo;
}

void TaskPage::update() {
  UpdatePlaceNeed();
  UpdateCanAcceptTask();
}

void TaskPage::UpdateCanAcceptTask() {
  auto& list = *ui_->m_schooltaskacceptlist;
  list.removeChildrenToPool();
  listOffers();
  std::set<int> schools;
  for (auto& [school, record] : tasks().SchoolTask) schools.insert(school);
  for (int school : schools) listTasksOf(school);
  ui_->m_schoolta->set_text(formatText("{0} ({1})", TFMgr::Get("门派任务"), list.get_childCount()));
}

void TaskPage::listOffers() {
  for (auto& offer : tasks().SchoolWaitAccept) {
    Ref def = TradeMgr::Instance->GetTaskDef(offer->TaskName);
    if (!def || !SchoolGlobleMgr::Instance->GetSchoolData(offer->FromSchool)) continue;
    add(*ui_->m_schooltaskacceptlist, {Offered, offer->FromSchool, def, offer->Secret ? offer->Secret->Id : 0,
                                       SchoolTaskData::secondsUntil(offer->ExpireDay, offer->DaySec),
                                       [offer, def] { return describeOffer(*offer, *def); },
                                       [offer, def] { askToAccept(offer, *def); }, offer->ItemNeed});
  }
}

void TaskPage::listTasksOf(int school) {
  auto& list = *ui_->m_schooltaskacceptlist;
  std::map<std::string, int> listed;  // killings of one name
  for (auto& task : tasks().tasksOf(school)) {
    Ref def = TradeMgr::Instance->GetTaskDef(task->TaskName);
    if (!def) continue;
    float left = SchoolTaskData::secondsUntil(task->ExpireDay, task->DaySec);
    if (task->Secret < 1) {
      add(list, {Goods, school, def, 0, left, [task, def, school] { return describeGoodsTask(*task, *def, school); },
                 [task, school] { deliverTo(school, task->ItemNeed); }, task->ItemNeed});
    } else if (Ref secret = SchoolTaskData::secretOf(task->TaskName, school, listed[task->TaskName.str()]++)) {
      auto place = PlacesMgr::Instance->GetPlaceDef(secret->Place);
      add(list, {Kill,
                 school,
                 def,
                 secret->ID,
                 left,
                 [secret, def] { return describeKillTask(*secret, *def); },
                 [this, secret] { goTo_(secret->Place); },
                 {},
                 place ? place->DisplayName : Str()});
    }
  }
}

void TaskPage::UpdatePlaceNeed() {
  for (auto& marker : std::exchange(bntneeds, {})) marker->Dispose();
  for (auto& [name, place] : PlacesMgr::Instance->Places) {
    PlaceDef* def = place->UnLock ? PlacesMgr::Instance->GetPlaceDef(name) : nullptr;
    auto marker = def && def->School >= 1 ? markerOfNeeds(def->School) : nullptr;
    if (!marker) continue;
    ui_->m_map->m_Npcs->addChild(marker);
    chart_->put(marker, locationOf(*def), AboveSeat);
    marker->set_visible(bntneedvisible);
    bntneeds.push_back(marker);
  }
  ui_->needsMark()->set_visible(!bntneeds.empty());
  Str tip = TFMgr::Get("各地归于何方，何处许我们通行");
  if (!bntneeds.empty()) tip = formatText(TFMgr::Get("{0}\n当前有{1}个门派的任务未完成"), tip, int(bntneeds.size()));
  ui_->m_outsinfo->set_tooltip(tip);
}

void TaskPage::SetBntNeedVisible(bool visible) {
  if (std::exchange(bntneedvisible, visible) == visible) return;
  for (auto& marker : bntneeds) marker->set_visible(visible);
}

}  // namespace Tolvaran
