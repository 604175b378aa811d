/*
 * Lets the player change how things look, on a page with the number of looks per kind and a page
 * for one kind. Choosing a kind sets CurTypes, and ShowCosmeticsByTypes lists its things; it then
 * selects one through OnClickOrigin, which lists that thing's looks and selects one through
 * OnClickCosmetic, which prepares the OK button. Applying or resetting runs the same chain again
 * to renew the marks. Changes raise dirty_, which OnHide reads.
 */
#include "ui/windows/cosmetics/panel_cosmetics.h"

#include "assets/tf_mgr.h"
#include "defs/thing_def.h"
#include "game/game_watch.h"
#include "npc/population/race_def.h"
#include "online/player_cosmetics_mgr.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_CosmeticsTypeLabel.h"
#include "ui/bindings/UI_MiniCosmeticsItem.h"
#include "ui/bindings/UI_SeasonSureBtn.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/windows/menu/wnd_main_menu.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

using Looks = g_emCosmeticsType;
using Kinds = List<g_emCosmeticsType>;

namespace {

// The values are the page numbers of m_Mode.
enum Page { Overview, OneKind };

struct Tab {
  const char* name;
  const char* title;
  Looks kind;
};
constexpr Tab Tabs[] = {{"Building", "建筑", Looks::Building},
                        {"LsAnimal", "灵宠", Looks::LsAnimal},
                        {"Horse", "灵契", Looks::Horse},
                        {"Item", "道具", Looks::Item}};

// ShowCosmeticsByTypes() leaves out things for which this is false, as they offer nothing but the
// default; empty entries are skipped.
bool hasOtherLook(const CosmeticsDef& def) {
  for (auto& look : def.CosmeticsDatas)
    if (look && look->IsDefault != 1) return true;
  return false;
}

}  // namespace

Panel_Cosmetics::Panel_Cosmetics(UI::InGame::UI_PlayerCosmeticsPanel* layout) : UIInfo(layout) {
  auto& info = *UIInfo;
  for (auto& tab : Tabs) {
    UI::Element* button = info.kinds()->getChild(tab.name);
    button->set_text(TFMgr::Get(tab.title));
    button->set_data(Kinds{tab.kind});
    button->onClick().set([this, button] { chooseKind(button); });
    TypeBtns.Add(button);
  }
  // The selected index is -1 when nothing is selected; max turns that into the first entry.
  auto clicked = [](UI::ListView* list) { return list->getChildAt(std::max(list->get_selectedIndex(), 0)); };
  info.origins()->onClickItem().set([=, this] { OnClickOrigin(clicked(UIInfo->origins())); });
  info.looks()->onClickItem().set([=, this] { OnClickCosmetic(clicked(UIInfo->looks())); });
  info.backButton()->onClick().set(this, &Panel_Cosmetics::backToOverview);
  info.m_reset->onClick().set(this, &Panel_Cosmetics::ResetCurTypeUse);
}

void Panel_Cosmetics::backToOverview() {
  CurTitle = CurOrigin = CurCosmetic = nullptr;
  CurTypes = nullptr;
  UIInfo->m_Mode->set_selectedIndex(Overview);
}

void Panel_Cosmetics::Show() {
  if (IsShowing) return;
  dirty_ = false;
  backToOverview();
  UIInfo->m_HasCosmetics->set_selectedIndex(0);
  UpdateCosmeticsCount();
  UIInfo->m_InGame->set_selectedIndex(GameWatch::get_InGame());
  OnShow({});
}

void Panel_Cosmetics::OnHide() {
  Panel_Base::OnHide();
  // The menu is refreshed once, on closing, and only if a look was applied or reset.
  if (dirty_) Wnd_MainMenu::RefushSetting(TFMgr::Get("应用装扮……"));
}

// --- Kinds

List<Str> Panel_Cosmetics::GetUnLockCosmeticsByTypes(const Kinds& kinds) const {
  auto names = List<Str>::make();
  PlayerCosmeticsMgr::Instance()->ForeachCos([&](const Str& name, CosmeticsData* look) {
    if (look->IsDefault != 1 && kinds.Contains(look->Type)) names.Add(name);
  });
  return names;
}

void Panel_Cosmetics::UpdateCosmeticsCount() {
  int all = 0;
  for (auto& button : TypeBtns) {
    int count = GetUnLockCosmeticsByTypes(button->get_data().to<Kinds>()).Count();
    as<UI::InGame::UI_CosmeticsTypeLabel>(button.get())->m_count->set_text(std::to_string(count));
    all += count;
  }
  UIInfo->total()->set_text(TFMgr::Get("外观数量：{0}", {all}));
}

void Panel_Cosmetics::chooseKind(UI::Element* tab) {
  CurTitle = tab->get_text();
  CurTypes = tab->get_data().to<Kinds>();
  // Forgetting the old choice makes ShowCosmeticsByTypes() select the first entry of the new kind.
  CurOrigin = CurCosmetic = nullptr;
  ShowCosmeticsByTypes();
}

void Panel_Cosmetics::ShowCosmeticsByTypes() {
  auto& info = *UIInfo;
  info.heading()->set_text(CurTitle);
  info.m_Mode->set_selectedIndex(OneKind);
  info.origins()->removeChildrenToPool();
  info.countText()->set_text(TFMgr::Get("数量：{0}", {GetUnLockCosmeticsByTypes(CurTypes).Count()}));
  int chosen = 0;
  for (auto kind : CurTypes) {
    for (auto& def : PlayerCosmeticsMgr::Instance()->GetAllOriginDefByType(kind)) {
      DefBase* origin = hasOtherLook(*def) ? def->GetOriginDef() : nullptr;
      if (!origin) continue;
      // The origin must be a RaceDef or a ThingDef: whatever is not a race is read as a thing.
      auto race = as<RaceDef>(origin);
      auto thing = as<ThingDef>(origin);
      auto entry = info.origins()->addItemFromPool();
      entry->set_text(race ? race->DisplayName : thing->get_ThingName());
      entry->set_tooltip(race ? race->Desc : thing->get_Desc());
      entry->set_data(def);
      entry->set_name(def->Origin);
      // CurOrigin survives a redraw after applying or resetting, so the same thing is selected
      // again instead of the first.
      if (def->Origin == CurOrigin) chosen = info.origins()->get_childCount() - 1;
    }
  }
  bool any = info.origins()->get_childCount() > 0;
  info.m_HasCosmetics->set_selectedIndex(any);
  // Without entries there is nothing to select, and getChildAt() below would have no child to
  // give.
  if (!any) return;
  info.origins()->set_selectedIndex(chosen);
  OnClickOrigin(info.origins()->getChildAt(chosen));
}

// --- Looks of one thing

bool Panel_Cosmetics::isInUse(const CosmeticsDef& def, const CosmeticsData& look) const {
  // If the chosen look is among def's looks, that one counts as in use; if it is missing, the
  // default does. With a default look A and another look B, a chosen B marks B, while a chosen C
  // that is not in the list marks A.
  auto player = PlayerCosmeticsMgr::Instance()->get_PlayerCosmetics();
  const Str chosen = player ? player->InUsing.get(def.Origin) : Str();
  const bool isThere = std::ranges::any_of(  // its mod may be off
      def.CosmeticsDatas, [&](auto& other) { return other && other->Name == chosen; });
  return isThere ? look.Name == chosen : look.IsDefault == 1;
}

void Panel_Cosmetics::OnClickOrigin(UI::Element* entry) {
  auto& list = *UIInfo->looks();
  CurOrigin = entry->get_name();
  Ref def = as<CosmeticsDef>(entry->get_data().toObject());
  list.removeChildrenToPool();
  int inUse = 0;
  for (auto& look : def->CosmeticsDatas) {
    if (!look) continue;
    auto item = as<UI::InGame::UI_MiniCosmeticsItem>(list.addItemFromPool());
    item->set_text(look->Display);
    item->set_tooltip(look->Desc);
    item->set_icon(look->Icon);
    item->m_InUse->set_selectedIndex(isInUse(*def, *look));
    item->set_data(look);
    item->set_name(look->Name);
    // The index is taken from the children rather than the loop, as empty looks add no item.
    if (isInUse(*def, *look)) inUse = list.get_childCount() - 1;
  }
  list.set_selectedIndex(inUse);
  // There is at least one item, since hasOtherLook() let only such definitions into the list.
  OnClickCosmetic(list.getChildAt(inUse));
}

void Panel_Cosmetics::OnClickCosmetic(UI::Element* entry) {
  CurCosmetic = entry->get_name();
  UIInfo->m_Preview->set_icon(as<CosmeticsData>(entry->get_data().toObject())->Preview);
  UIInfo->m_OK->set_visible(as<UI::InGame::UI_MiniCosmeticsItem>(entry)->m_InUse->get_selectedIndex() == 0);
  // set() drops the handler of the look selected before, so the button applies only the current
  // one.
  UIInfo->m_OK->onClick().set([this, look = CurCosmetic] {
    auto looks = PlayerCosmeticsMgr::Instance();
    looks->UnLockCosmetics(look);  // the wardrobe offers them all
    looks->ApplyCosmetics(look);
    dirty_ = true;
    ShowCosmeticsByTypes();
  });
}

void Panel_Cosmetics::ResetCurTypeUse() {
  // dirty_ is only raised here, never lowered, so an earlier change is not forgotten when a reset
  // alters nothing.
  if (PlayerCosmeticsMgr::Instance()->ResetByTypes(CurTypes)) dirty_ = true;
  ShowCosmeticsByTypes();
  Prompt::tip(TFMgr::Get("装扮已全部还原!"));
}

}  // namespace Tolvaran

#include "ui/windows/cosmetics/panel_cosmetics.inc"
