/*
 * Shows the waiting wishes of one god as clickable bubbles over the city. Init clears the former
 * set and passes each stored wish to AddWishItem, which takes a bubble from the cache or a new
 * one, writes cell and wish id into it and lets Update place it. A click hands the id to the
 * window that grants or refuses, and RemoveWish puts the bubble back into the cache. Init has to
 * come before AddWishItem, since Hide leaves god and city null.
 */
#include "ui/windows/gods/wnd_god_wish.h"

#include "practice/gods/god_wish_def.h"
#include "practice/practice_mgr.h"
#include "ui/windows/gods/wnd_god_wish_check.h"
#include "uikit/tweens.h"

namespace Tolvaran {

using UI::InGame::UI_GodWishItem;

static int wishOf(UI_GodWishItem* bubble) { return bubble->get_data3().to<int>(); }

void Wnd_GodWish::Init(GodPractice* god, GodCityBuildHelper* city, UI::InGame::UI_GodWishPanel* ui) {
  Hide();
  god_ = god;
  city_ = city;
  UIInfo = ui;
  for (auto& wish : god->mapGodWishes) AddWishItem(wish[0]);
}

Ref<UI_GodWishItem> Wnd_GodWish::GetItem() {
  if (!itemCache.empty()) {
    const Ref<UI_GodWishItem> item = itemCache.back();
    itemCache.pop_back();
    return item;
  }
  const Ref<UI_GodWishItem> item = UI_GodWishItem::CreateInstance();
  item->setPivot(0.5f, 0.5f);
  // The handler is added once, when the bubble is made, and reads the wish id at the click. A
  // reused bubble therefore opens its present wish.
  item->onClick().add(
      [this, bubble = item.get()] { Wnd_GodWishCheck::get_Instance()->ShowWish(god_->me, wishOf(bubble)); });
  UIInfo->addChild(item);
  return item;
}

void Wnd_GodWish::AddWishItem(int id) {
  // A wish without data or without a definition gets no bubble.
  const List<int> wish = god_->GetWishData(id);
  GodWishDef* def = wish ? PracticeMgr::Instance->GetGodWishDef(wish[1]) : nullptr;
  if (!def) return;
  const Ref<UI_GodWishItem> item = GetItem();
  Items.Add(item);
  item->set_visible(true);
  item->set_data(god_->cellOfWish(id));
  item->set_data3(id);
  item->m_Level->set_selectedIndex(def->Level);
  item->m_Type->set_selectedIndex(def->Type != 0);
  item->setScale(1.2f, 1.2f);
  UI::Tweens::scale(item, {1, 1}, 0.3f)->ease(Engine::Ease::OutBounce);
  Update();
}

void Wnd_GodWish::RemoveWish(int id) {
  const Ref<UI_GodWishItem> item = Items.Find([id](auto& bubble) { return wishOf(bubble) == id; });
  if (!item) return;
  Items.Remove(item);
  // A running tween would go on scaling a bubble that is already in the cache.
  UI::Tweens::kill(item);
  item->set_visible(false);
  itemCache.push_back(item);
}

// Wishes that follow each other stand a golden angle apart, so that none covers the last.
void Wnd_GodWish::Update() {
  constexpr float GoldenAngle = 2.39996f, Spread = 34;
  for (auto& item : Items) {
    const int cell = item->get_data().to<int>();  // 0: it floats over the whole city
    // The building is gone, so the bubble is hidden; it stays in Items until RemoveWish.
    if (cell > 0 && god_->GetCell(cell)->BuildingID < 1) item->set_visible(false);
    // The remainder keeps the angle small enough for a float: wish 1001 stands where wish 1 would.
    const float angle = float(wishOf(item) % 1000) * GoldenAngle;
    const Vec2 at = city_->above(cell) + Vec2{std::cos(angle), std::sin(angle)} * Spread;
    item->setPosition(at.x - item->get_width() / 2, at.y - item->get_height() / 2);
  }
}

// Each turn removes the first bubble, so the loop ends when Items is empty.
void Wnd_GodWish::Hide() {
  while (!Items.empty()) RemoveWish(wishOf(Items[0]));
  god_ = nullptr;
  city_ = nullptr;
}

}  // namespace Tolvaran

#include "ui/windows/gods/wnd_god_wish.inc"
