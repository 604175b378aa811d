/*
 * Lists the foods the player knows with their effect on spirit beasts. Each opening takes a copy
 * of the known foods, drops those without nutrition data and gives the list their count; the list
 * then calls renderFood for the rows it needs, with an index into knowfoods. The beast passed in
 * only changes the title. Closing empties the list before the names are dropped.
 */
#include "ui/windows/beasts/wnd_ls_food_info.h"

#include "defs/enums/thing_type.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "game/stage/stage.h"
#include "npc/npc.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_Bnt_EquipItem.h"
#include "ui/bindings/UI_LsFoodInfo.h"
#include "ui/framework/opened_with.h"
#include "ui/framework/show_window.h"
#include "ui/windows/comments/comment_entry.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/picking.h"

namespace Tolvaran {

static Str nutritionLines(const LsFoodNutrition& food) {
  Str text = "";
  // Values of zero get no line, so a food that changes none of the five gives an empty text.
  for (auto [key, value] : {std::pair{"NeiDan", food.NeiDan},
                            {"ShuFa", food.ShuFa},
                            {"QiGan", food.QiGan},
                            {"HuTi", food.HuTi},
                            {"LingZhi", food.LingZhi}})
    if (value) text += formatText("{0}{1}{2}\n", LingShouMgr::GetPNuName(key), plusSign(value > 0), value);
  return withoutLastBreak(text);
}

void Wnd_LsFoodInfo::ShowNpcFoodNu(Npc* beast) { showWindow<Wnd_LsFoodInfo>(beast); }

void Wnd_LsFoodInfo::OnInit() {
  clickback = true;
  SingletonWindowEx::OnInit();
  useFrame(this, UIInfo->m_frame);
  ConstructCommentUI(UIInfo->m_frame->m_Btn_Comment, {CommentSecondaryUITypes::FeedSpiritBeast});
  UIInfo->foods()->itemRenderer = [this](int index, Element* entry) { renderFood(index, entry); };
  // Rows of a virtual list are reused for other foods while scrolling, so renderFood must set each
  // field every time, even to an empty text.
  UIInfo->foods()->setVirtual();
}

void Wnd_LsFoodInfo::OnShowUpdate(const Objects& objs) {
  Stage::Get().ShowMiniHelp("60");
  SingletonWindowEx::OnShowUpdate(objs);
  auto beast = openedWith<Wnd_LsFoodInfo>(objs);
  // RemoveAll works on this copy; on the manager's own list it would strike foods from what the
  // player knows.
  knowfoods = LingShouMgr::Instance->GetKnowFood().copy();
  // renderFood dereferences the nutrition without a check and relies on this.
  knowfoods.RemoveAll([](const Str& food) { return !LingShouMgr::Instance->GetLsFoodNutrition(food); });
  UIInfo->foods()->set_numItems(knowfoods.Count());
  UIInfo->m_frame->set_text(beast ? tr("食物营养（{0}）", beast->GetName()) : tr("食物营养"));
}

void Wnd_LsFoodInfo::OnHide() {
  SingletonWindowEx::OnHide();
  // Comes before knowfoods is dropped, so that no row is left to ask for a name from a null list.
  UIInfo->foods()->set_numItems(0);
  knowfoods = nullptr;
}

void Wnd_LsFoodInfo::renderFood(int index, Element* entry) {
  auto& row = *as<UI::InGame::UI_LsFoodInfo>(entry);
  LsFoodNutrition& food = *LingShouMgr::Instance->GetLsFoodNutrition(knowfoods[index]);
  ThingDef& item = *ThingMgr::Instance->GetDef(g_emThingType::Item, food.DefName);
  const Str type = LingShouMgr::Instance->GetFoodTypeName(food.Type);
  row.m_item->set_icon("thing://2," + food.DefName);
  row.m_item->set_title("");
  row.m_item->m_count->set_visible(false);
  row.m_item->set_tooltip(item.get_Desc());
  row.foodName()->set_text(item.get_ThingName());
  row.m_foodtype->set_text(type.empty() ? tr("特殊") : type);
  row.m_foodvalue->set_text(nutritionLines(food));
  row.m_foodfat->set_text(std::to_string(food.Fat));
  row.m_foodstronger->set_text(std::to_string(food.Strong));
  // A thing without Item or Food data shows 0.
  row.m_needfu->set_text(std::to_string(item.Item && item.Item->Food ? item.Item->Food->get_RealNutrition() : 0));
}

}  // namespace Tolvaran

#include "ui/windows/beasts/wnd_ls_food_info.inc"
