/*
 * Shows one of three lists in a single window: weathers, goods that are short, or what affects an
 * npc. OnShowUpdate chooses by its first argument and keeps the choice in type and buffthing;
 * UpList then fills the list, and does so again whenever refresh_ is due. The list methods reuse
 * entries from the top and return how many they filled, which tells UpList where the leftovers
 * begin.
 */
#include "ui/windows/hud/wnd_info_window.h"

#include "assets/listing.h"
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "defs/enums/thing_type.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/game_main.h"
#include "game/world.h"
#include "map/weather_map_data.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "online/comments/comment_mgr.h"
#include "practice/beasts/ls_defs.h"
#include "story/events/game_event_mgr.h"
#include "story/modifiers/modifier_base.h"
#include "story/mutations/mutation_mgr.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "ui/bindings/UI_BuffScrollLabel.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_bufficon.h"
#include "ui/bindings/UI_buffitem.h"
#include "ui/bindings/UI_itemitem.h"
#include "ui/bindings/UI_weatheritem.h"
#include "ui/framework/misc.h"
#include "ui/windows/comments/comment_entry.h"
#include "ui/windows/hud/panel_res_tree.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/panels/thing_panel.h"
#include "uikit/root.h"

namespace Tolvaran {

using UI::InGame::UI_buffitem;

void Wnd_InfoWindow::ShowBuff(Npc* npc) {
  if (npc) ShowOrUpdate({Value(npc)});
}

void Wnd_InfoWindow::OnInit() {
  SingletonWindowEx::OnInit();
  set_closeButton(UIInfo->m_frame->closeButton());
  CenterOn(Root::instance(), true);
}

void Wnd_InfoWindow::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  // Shown without arguments, the window keeps its last choice and only refreshes it.
  if (objs.empty()) return UpList();
  buffthing = objs[0].kind() == Kind::Object ? objs[0].to<Npc*>() : nullptr;
  // An npc goes before any text. Of the texts only "items" is told apart; any other leads to the
  // weathers.
  type = buffthing ? Buffs : objs[0].toText() == "items" ? Shortages : Weathers;
  UIInfo->m_Type->set_selectedIndex(type);
  UpList();
}

void Wnd_InfoWindow::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  if (refresh_.due()) UpList();
}

void Wnd_InfoWindow::OnHide() {
  SingletonWindowEx::OnHide();
  // The npc is let go with the window, so a later show without arguments lists no modifiers of it.
  buffthing = nullptr;
}

void Wnd_InfoWindow::UpList() {
  UI::ListView* list = type == Weathers    ? UIInfo->weathers()
                       : type == Shortages ? UIInfo->shortages()
                                           : UIInfo->modifiers();
  int shown = type == Weathers ? listWeathers(list) : type == Shortages ? listShortages(list) : listBuffs(list);
  // If five entries were there and three are filled now, those from index 3 on go back to the
  // pool.
  if (shown < list->get_childCount()) list->removeChildrenToPool(shown);
}

int Wnd_InfoWindow::listWeathers(UI::ListView* list) {
  int shown = 0;
  for (auto& weather : World::Instance->Weather->Weathers) {
    auto def = GameEventMgr::Instance->GeWeatherDef(weather->Name);
    if (!def || def->Icon.empty()) continue;
    // The count rises only after the filter, so skipped weathers leave no gaps among the entries.
    auto entry = Misc::GetOrAddChild<UI::InGame::UI_weatheritem>(list, shown++);
    ConstructCommentUI(entry->m_Btn_Comment, CommentMgr::GenCommentUIDef(CommentMainUITypes::Weather, def->Name,
                                                                         def->DisplayName, def->DisplayName));
    entry->set_icon(def->Icon);
    entry->set_text(Wnd_GameMain::GetWeatherTip(weather));
  }
  return shown;
}

// Workshops and building sites that ask for it
static Str whoNeeds(ThingDef* item) {
  constexpr size_t Most = 4;
  std::vector<Str> names;
  for (auto& building : ThingMgr::Instance->GetThingList(g_emThingType::Building)) {
    // Once four names are found the remaining buildings are passed over, which keeps the line
    // short.
    if (!building->Bag || names.size() >= Most) continue;
    const bool asks =
        std::ranges::any_of(building->Bag->m_lisGetingList, [&](auto& wanted) { return wanted->name == item->Name; });
    // Several buildings of one name are told once, so the four places go to different names.
    if (asks && std::ranges::find(names, building->GetName()) == names.end()) names.push_back(building->GetName());
  }
  return names.empty() ? Str() : Str(formatText(TFMgr::Get("等着用的：{0}"), listNames(names)));
}

int Wnd_InfoWindow::listShortages(UI::ListView* list) {
  int shown = 0;
  for (auto& [def, have, need] : Panel_ResTree::shortages()) {
    auto entry = Misc::GetOrAddChild<UI::InGame::UI_itemitem>(list, shown++);
    entry->m_neededBy->set_text(whoNeeds(def));
    entry->set_icon(Panel_ResTree::iconOf(def));
    // The first number is have less need: with 3 in store and 10 needed it reads -7. An item that
    // doesn't tell its source gets one by its label.
    entry->set_text(
        formatText(TFMgr::Get("{0}[color=#ff0000]({3})[/color]\n剩余:{1}   [color=#ff0000]需要:{2}[/color]\n来源:{4}"),
                   def->get_ThingName(), have, need, have - need,
                   def->From.empty() ? GameDefine::GetStuffFrom(def->Item->Lable) : def->From));
  }
  return shown;
}

int Wnd_InfoWindow::listBuffs(UI::ListView* list) {
  // Returning 0 makes UpList empty the list if the npc has become invalid while the window is
  // open.
  if (!buffthing || !buffthing->IsValid) return 0;
  int shown = 0;
  auto add = [&](const Str& name, const Str& title, const Str& text, float left, int stack, const Str& icon) {
    auto entry = Misc::GetOrAddChild<UI_buffitem>(list, shown++);
    entry->set_title(title);
    // The texts may hold a backslash and an n as two characters, which become a real line break
    // here.
    entry->m_buffDetail->set_text(replaceAll(text.str(), "\\n", "\n"));
    ThingPanel::showBadge(entry->badge(), name, "", left, stack, icon);
    return entry;
  };
  UIInfo->name()->set_text(buffthing->GetName());
  // Beasts show their traits first. They have no time or stack, so the badge gets 0 and 1, and the
  // trait's name goes on the badge while the title stays empty.
  if (buffthing->get_IsLingShou())
    for (const char* trait : {"Fat", "Justice", "Stronger"})
      if (auto level = buffthing->FindLsPExtra(trait))
        add(level->SName, "", level->Desc, 0, 1, ThingPanel::iconOfTrait(trait))->badge()->set_title(level->SName);
  for (auto& modifier : buffthing->PropertyMgr->m_lisModifiers) {
    auto& def = *modifier->def;
    // Modifiers with a MutationShow of 1 or more never get an entry in this loop. Those with a
    // Display of 0 or less are hidden too, unless ShowAllBuff is on.
    if (!modifier->IsVaild || def.MutationShow >= 1 || (def.Display <= 0 && !GameMain::Instance->ShowAllBuff)) continue;
    auto [passed, seconds] = modifier->GetCurDuration();
    Str name = modifier->GetName(), stack = modifier->Stack > 1 ? formatText("({0})", modifier->Stack) : "";
    // The share that has passed is turned into time left: 200 seconds with 0.25 passed leave 150,
    // and the badge gets 0.75. Negative seconds pick the template without a time, and the lower
    // bound of 0 covers a share above 1.
    Str title = formatText(seconds < 0 ? Str("{1}{2}") : TFMgr::Get("{1}{2}  剩余:{0}"),
                           GameDefine::Time2String(std::max(seconds * (1 - passed), 0.f)), name, stack);
    add(name, title, effectText(*buffthing, *modifier), 1 - passed, modifier->Stack, def.Icon);
  }
  // The call fills both texts and reports whether there is anything to show, so one entry at the
  // end sums up the mutations among the same modifiers.
  if (Str name, all; MutationMgr::MakeMutationBuffCollection(buffthing->PropertyMgr->m_lisModifiers, name, all, -1))
    add(name, name, all, 0, 1, "icon/star-swirl")->badge()->set_title(name);
  return shown;
}

}  // namespace Tolvaran

#include "ui/windows/hud/wnd_info_window.inc"
