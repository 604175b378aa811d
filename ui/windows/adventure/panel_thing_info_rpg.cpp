/*
 * Shows the selected thing with its picture, bars and options, and a tab for each thing selected
 * along with it. UpdateData is the one way to change the selection: it stores a copy of the list
 * and rebuilds the panel, and tabs, keys, deaths and vanished items all lead back to it. OnUpdate
 * first checks that the selection still holds, then refreshes the bars and reads the keys. Options
 * are tested when they are listed and once more when they are chosen, because the state of the map
 * can change in between.
 */
#include "ui/windows/adventure/panel_thing_info_rpg.h"

#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/enums/event.h"
#include "game/world.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/population/race_def.h"
#include "practice/formations/zhen.h"
#include "things/buildings/building_thing.h"
#include "things/tag_data.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_GongNameLableBak.h"
#include "ui/bindings/UI_NpcRolepaint.h"
#include "ui/bindings/UI_Panel_ThingInfoItem_RPG.h"
#include "ui/bindings/UI_RichTextMid.h"
#include "ui/framework/input_mgr.h"
#include "ui/logic/ui_logic_mode_rpg.h"
#include "ui/portraits/npc_rolepaint_mgr.h"
#include "ui/windows/adventure/enemy_list.h"
#include "ui/windows/adventure/vitals.h"
#include "ui/windows/formations/wnd_zhen_fouse_window.h"
#include "ui/windows/hud/wnd_boss_fouse_window.h"
#include "ui/windows/panels/thing_panel.h"
#include "work/reach.h"
#include "world/rpg/dlg_mgr.h"
#include "world/rpg/rpg_defs.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

using namespace UI::InGame;

namespace {

// Counts from one: the entry at index 0 belongs to the binding Interact1.
Str keyOfOption(int index) { return formatText("Interact{0}", index + 1); }

bool hasDialogue(RPG_Element_InteractiveObject* object) {
  if (!object || !object->talk || object->talk->key.empty()) return false;
  auto& talk = *object->talk;
  // The definition from the talk's own mod goes first, and a lookup by key alone is the fallback.
  return DlgMgr::Instance->GetDef(talk.key, talk.get_TalkFromMod()) || DlgMgr::Instance->GetDef(talk.key);
}

void setOption(Thing* thing, const Str& name, bool offered) {
  auto& adventure = *RPGMapMgr::Instance;
  if (offered) return adventure.SetMapThingTemplates(thing, {name});
  // Taking an option away needs the thing's map object; without one there is nothing to remove.
  if (Ref object = adventure.GetRPGObjByThingID(thing->ID))
    object->opts.RemoveAll([&](auto& option) { return option->templateName == name; });
}

void offerSlaughter(Thing* thing) {
  // For a person the option is added or removed as their state demands. A building is only ever
  // given its option here, and only with an Excavation tag above zero.
  if (auto npc = as<Npc>(thing))
    setOption(npc, "Slaughter", npc->get_CanBeSlaughter());
  else if (as<BuildingThing>(thing) && thing->TagData && thing->TagData->GetTagLevel("Excavation") > 0)
    setOption(thing, "SlaughterBoss", true);
}

}  // namespace

Panel_ThingInfo_RPG::Panel_ThingInfo_RPG(UI_Panel_ThingInfo_RPG* panel)
    : panel_(panel), portrait_(new NpcRolepaintUI(panel->m_NpcPaint)) {
  panel->m_setfocus->onClick().set([this] { SetFouse(); });
  using enum g_emEvent;
  // These events don't say in a uniform way which thing went where, so onItemMoved ignores their
  // arguments and looks at the selected item itself.
  for (auto event : {EquipUpdate, RPGBagsItemChange, NpcEatItem, PickUpItem})
    events_.add(event, [this](Thing* thing, const List<Value>& objs) { onItemMoved(thing, objs); });
  events_.add(RPGDoDeath, [this](Thing* dead, const List<Value>& objs) { onDeath(dead, objs); });
}

Ref<RPG_InteractiveOpt> Panel_ThingInfo_RPG::talkWith(Thing* thing) {
  return make<RPG_InteractiveOpt>(as<Npc>(thing) ? RPGMapMgr::DIALOG_OPT : RPGMapMgr::DIALOG_OPT_NOTNPC);
}

Thing* Panel_ThingInfo_RPG::dropTheFallen(List<Ref<Thing>>& things, Thing* selected) {
  // Goes backwards so that RemoveAt doesn't shift entries still to be visited. With nothing
  // selected the last entry that stays is chosen: of A, a dead boss and B, that is B. A selection
  // that was passed in is handed back unchanged.
  for (int i = things.Count(); i-- > 0;) {
    auto npc = as<Npc>(things[i]);
    if (npc && (npc->BodyBuildingID > 0 || (npc->get_IsBoss() && npc->get_IsDeath())))
      things.RemoveAt(i);
    else if (!selected)
      selected = things[i];
  }
  return selected;
}

// --- The selection ---

void Panel_ThingInfo_RPG::OnShow(const List<Value>& objs) {
  Panel_Base::OnShow(objs);
  // Events are heard only between OnShow and OnHide. A selection made earlier is kept in thing_,
  // which decides whether the panel appears now.
  events_.start();
  panel_->set_visible(thing_);
}

void Panel_ThingInfo_RPG::OnHide() {
  panel_->set_visible(false);
  events_.stop();
  Panel_Base::OnHide();
}

void Panel_ThingInfo_RPG::UpdateData(OrNull<Thing> selectedThing, const List<Ref<Thing>>& selectedThingList) {
  thing_ = static_cast<Thing*>(selectedThing);
  // A new selection counts as not reached yet, so isLeftBehind can't drop it before the leader has
  // been near it once.
  isInReach_ = false;
  // Copied because the panel removes and adds entries itself, and because its own things_ is often
  // what is passed in.
  things_ = selectedThingList.isNull() ? List<Ref<Thing>>::make() : selectedThingList.copy();
  // Without a leader nobody could act on the thing, so nothing is selected then.
  if (thing_ && (!thing_->IsValid || !RPGMapMgr::leader())) thing_ = nullptr;
  panel_->set_visible(thing_);
  if (!thing_) return;
  // Has to come before showOptions, which lists what the map object offers at that moment.
  offerSlaughter(thing_);
  Str name = thing_->GetName(), dead = tr("[死亡]");
  // The mark is put in front only if the name doesn't contain it yet, or it would appear twice.
  bool marks = thing_->get_IsDeath() && name.sv().find(dead.sv()) == std::string_view::npos;
  panel_->m_ThingDisplayName->set_text(marks ? dead + TFMgr::Instance->get_SpaceConnectStr() + name : name);
  showFormation();
  showPicture();
  showTabs();
  showOptions();
  showBars();
}

// The one that stood behind it in the list takes its place.
void Panel_ThingInfo_RPG::onItemMoved(Thing*, const List<Value>&) {
  // OnUpdate calls this too, so it must cost little and change nothing while the item still lies
  // on the map.
  if (!thing_ || thing_->ThingType != g_emThingType::Item) return;
  if (thing_->IsValid && World::Instance->map->Things->Exists(thing_->ID, g_emThingType::Item)) return;
  // The place has to be read before the removal. If B of A, B, C goes, place 1 in A, C is C; if C
  // goes, 2 % 2 = 0 leads round to A. An emptied list, or an item that wasn't in it, clears the
  // selection.
  int place = things_.IndexOf(thing_);
  things_.Remove(thing_);
  UpdateData(place < 0 || things_.empty() ? nullptr : things_[place % things_.Count()].get(), things_);
}

void Panel_ThingInfo_RPG::onDeath(Thing* dead, const List<Value>&) {
  if (!thing_ || dead != thing_) return;
  Thing* next = dead;
  if (auto npc = as<Npc>(dead); npc && npc->BodyBuildingID > 0) {
    // The building that holds the body takes over as the selection and joins the list if it isn't
    // there. If it can't be found, next is null and dropTheFallen picks from what remains.
    next = ThingMgr::Instance->FindThingByID(npc->BodyBuildingID);
    if (next && !things_.Contains(next)) things_.Add(next);
  }
  UpdateData(dropTheFallen(things_, next), things_);
}

// --- What is shown once ---

void Panel_ThingInfo_RPG::showFormation() {
  static const Color Colours[] = {{1, 1, 1, 1}, {0.6f, 1, 1, 1}, {1, 0.6f, 1, 1}, {1, 1, 0.6f, 1}};
  // Collects the formations in the order of the list, each once, so a formation's colour depends
  // on where its first member stands: for members of X, X and Y, Y has place 1 and the second
  // colour.
  std::vector<Zhen*> present;
  for (auto& t : things_)
    if (Zhen* one = formationOf(as<Npc>(t)); one && std::ranges::count(present, one) == 0) present.push_back(one);
  Zhen* zhen = formationOf(as<Npc>(thing_));
  size_t place = std::ranges::find(present, zhen) - present.begin();
  // No null gets into present, so someone without a formation lands at its end and fails the first
  // test before zhen is used. A fifth formation has no colour and isn't shown either.
  bool shown = place < std::min(present.size(), std::size(Colours)) && zhen->shape;
  panel_->m_State->set_selectedPage(shown ? "InZhen" : "Normal");
  if (!shown) return;
  panel_->m_ZhenBG->set_color(Colours[place]);
  panel_->m_ZhenName->set_title(tr("阵图：{0}", zhen->shape->ShapeName));
}

void Panel_ThingInfo_RPG::showPicture() {
  auto npc = as<Npc>(thing_);
  bool dead = thing_->get_IsDeath();
  // People of a smart race have a painted portrait, and the page also tells the dead from the
  // living and body cultivators from the rest. Others go on to the plain icon.
  if (npc && npc->get_IsSmartRace()) {
    portrait_->SetNpc(npc);
    panel_->m_NpcPaint->set_greyed(dead);
    return panel_->m_ThingType->set_selectedPage(dead ? "Npc" : Energy::of(npc).ofBody ? "DNpcBody" : "DNpc");
  }
  auto building = as<BuildingThing>(thing_);
  // A building that holds a body is shown with the picture of that body, greyed like a dead
  // person.
  if (Npc* body = building ? Npc::byId(building->BodyNpcID) : nullptr) npc = body, dead = true;
  bool pictured = npc && !npc->get_Race()->TexPath.empty();
  bool brokenPill = !npc && thing_->def->Name == "Building_Xiongfeng_danbroken";
  // Without a picture of the race the icon is addressed by the thing's ID.
  panel_->m_ThingIcon->set_icon(brokenPill ? "tex://res/Sprs/tujian/TJ_yaofeng01"
                                : pictured ? npc->get_Race()->TexPath
                                           : Str(formatText("thingid://{0}", thing_->ID)));
  panel_->m_ThingIcon->set_greyed(dead || brokenPill);
  panel_->m_ThingType->set_selectedPage("Other");
}

void Panel_ThingInfo_RPG::showTabs() {
  auto& tabs = *panel_->m_NameTabs;
  tabs.removeChildrenToPool();
  for (auto& t : things_) {
    auto tab = tabs.addItemFromPool();
    tab->set_text(t->GetName());
    // The handler holds its own reference to the thing, so it doesn't depend on things_, which
    // UpdateData replaces while the handler runs.
    tab->onClick().set([this, t] { UpdateData(t.get(), things_); });
  }
  // Negative if the selected thing isn't in the list; then no tab is chosen and there is nothing
  // to scroll to.
  const int selected = things_.IndexOf(thing_);
  tabs.set_selectedIndex(selected);
  if (selected >= 0) tabs.scrollToView(selected);
  tabs.set_visible(things_.Count() > 1);
  panel_->m_Item_Shortcut->set_visible(things_.Count() > 1);
  panel_->m_Item_Shortcut->set_text(InputMgr::captionOf("SwichNpc"));
}

void Panel_ThingInfo_RPG::showOptions() {
  auto& list = *panel_->m_Interactions;
  list.removeChildrenToPool();
  auto object = RPGMapMgr::Instance->GetRPGObjByThingID(thing_->ID);
  // The talk option is made here from the object's dialogue and comes first. Dialogue entries
  // among the object's own options are then passed over, or the talk would be offered twice.
  auto talk = hasDialogue(object) ? talkWith(thing_) : nullptr;
  if (talk) addOption(talk);
  if (object)
    for (auto& option : object->opts.copy())
      if (!talk || (option->templateName != RPGMapMgr::DIALOG_OPT && option->templateName != talk->templateName))
        addOption(option);
  // Counts what addOption let through, not what the object has. If every option was refused, the
  // description takes the place of the list.
  bool any = list.get_childCount() > 0;
  list.set_visible(any);
  panel_->description()->set_visible(!any);
  if (!any)
    panel_->description()->set_title(onDark(GameDefine::GetFixedStory(static_cast<Npc*>(nullptr), thing_->GetDesc())));
}

void Panel_ThingInfo_RPG::addOption(RPG_InteractiveOpt* option) {
  auto& adventure = *RPGMapMgr::Instance;
  Npc* leader = RPGMapMgr::leader();
  if (!adventure.CheckOpt(leader, thing_, option)) return;
  Str title, icon;
  // The first source that is filled names the option: a template, then its custom data, then a
  // script template. An option with none of them is not listed.
  if (!option->templateName.empty()) {
    auto def = RPGMapMgr::Opts.get(option->templateName);
    title = def->DisplayName, icon = def->Icon;
  } else if (option->custom) {
    title = option->custom->displayName, icon = option->custom->icon;
  } else if (!option->scripttemplate.empty()) {
    title = adventure.GetOptScriptTemplateDisplayName(thing_, option->scripttemplate, leader);
    icon = adventure.GetOptScriptTemplateIcon(thing_, option->scripttemplate, leader);
  } else {
    return;
  }
  auto& list = *panel_->m_Interactions;
  auto& entry = *as<UI_Panel_ThingInfoItem_RPG>(list.addItemFromPool());
  entry.m_Item_Title->set_text(title);
  entry.m_Item_Icon->set_icon(icon);
  // The entry is already in the list, so the count less one is its index. pressKeys pairs keys and
  // entries by that same index.
  entry.m_Item_Shortcut->set_text(InputMgr::captionOf(keyOfOption(list.get_childCount() - 1)));
  entry.onClick().set([this, chosen = Ref(option)] {
    Npc* chief = RPGMapMgr::leader();
    if (!thing_ || !chief) return;
    // Carrying out the option can change the selection, so the thing is held here for the whole
    // call.
    Ref subject = thing_;
    if (RPGMapMgr::Instance->CheckOpt(chief, subject, chosen))
      RPGMapMgr::Instance->DoRPGOpt(chief, subject, chosen);
    else
      UpdateData(subject.get(), things_);  // it was possible when it was listed
  });
}

// --- Each frame ---

void Panel_ThingInfo_RPG::OnUpdate(float) {
  // Polled as well as driven by events, so an item that vanishes without one of them is noticed
  // too.
  onItemMoved(nullptr, {});
  if (thing_ && !thing_->IsValid) UpdateData(nullptr, {});
  if (isLeftBehind()) UILogicMode_RPG::Instance->SelectThing(nullptr, true, 0);
  // Asked again because the steps above can clear the selection, and showBars uses thing_
  // untested.
  if (!thing_) return;
  showBars();
  pressKeys();
}

// Whoever can't get to a thing any more wants to see what lies below the panel. In a fight the foe's card stays.
bool Panel_ThingInfo_RPG::isLeftBehind() {
  Npc* leader = RPGMapMgr::leader();
  // A fight also forgets that the thing was in reach; afterwards the leader has to get to it again
  // before it can be left behind.
  if (!thing_ || !leader || EnemyList::fightIsOn()) return isInReach_ = false;
  // The exchange stores the new answer and gives back the old one, so this is true just once, on
  // the change from reached to out of reach. A thing selected from afar stays selected. A flying
  // leader counts as in reach.
  const bool wasInReach = std::exchange(isInReach_, leader->IsFlying || canTouch(leader, thing_));
  return wasInReach && !isInReach_;
}

void Panel_ThingInfo_RPG::showBars() {
  UI::TextField &healthText = *panel_->healthText(), &energyText = *panel_->energyText();
  auto npc = as<Npc>(thing_);
  // The dead, beasts and people who don't cultivate show health alone.
  bool hasEnergy = npc && npc->get_IsDisciple() && npc->get_IsSmartRace() && !npc->get_IsDeath();
  energyText.set_visible(hasEnergy);
  panel_->m_ling->set_visible(hasEnergy);
  panel_->m_zhenqi->set_visible(hasEnergy);
  panel_->m_buffs->set_visible(npc);
  Zhen* zhen = formationOf(npc);
  bool boss = npc && npc->get_IsBoss();
  panel_->m_setfocus->set_visible(boss || zhen);
  // A formation goes before a boss, in the same order as in SetFouse, so the button shows the
  // state of the window it would act on.
  panel_->m_setfocus->set_selected(zhen ? bool(Wnd_ZhenFouseWindow::Find(zhen))
                                        : boss && Wnd_BossFouseWindow::Find(npc));
  if (!npc) {
    // Things have points, shown as now and most. For a person the health value is a share, so 0.5
    // fills the bar to 50 and is written as a percentage.
    panel_->m_Hp->set_value(share(thing_->Hp, thing_->get_MaxHp()) * 100);
    return healthText.set_text(formatText("{0:N0}/{1:N0}", thing_->Hp, thing_->get_MaxHp()));
  }
  ThingPanel::UpdateBuff(panel_->m_buffs, npc, 0);
  panel_->m_Hp->set_value(npc->get_HealthValue() * 100);
  healthText.set_text(formatText("{0:P2}", npc->get_HealthValue()));
  if (!hasEnergy) return;
  // ofEnemy and not of, or people of the Soul kind would show no ling.
  auto energy = Energy::ofEnemy(npc);
  (energy.ofBody ? panel_->m_zhenqi : panel_->m_ling)->set_value(energy.share() * 100);
  energyText.set_text(formatText("{0:N0}/{1:N0}", energy.now, energy.most));
}

void Panel_ThingInfo_RPG::pressKeys() {
  auto& options = *panel_->m_Interactions;
  bool forbidden = RPGMapMgr::Instance->ForbidOpt;
  for (int i = 0; i < options.get_childCount(); ++i) options.getChildAt(i)->set_greyed(forbidden);
  // Stops after one click, since that can rebuild the very list this loop walks through. While
  // options are forbidden their keys aren't even asked for.
  for (int i = 0; i < options.get_childCount() && !forbidden; ++i)
    if (keyReleased(keyOfOption(i))) return as<UI::Button>(options.getChildAt(i))->click(false);
  // Wraps round: from index 2 of three things, (2 + 1) % 3 gives the first. A selection missing
  // from the list has index -1 and also leads to the first.
  if (things_.Count() > 1 && UILogicMode_RPG::takesKeys() && InputMgr::Instance->GetInputKeyDown("SwichNpc") &&
      !EnemyList::fightIsOn())
    UpdateData(things_[(things_.IndexOf(thing_) + 1) % things_.Count()].get(), things_);
}

void Panel_ThingInfo_RPG::SetFouse() {
  auto npc = as<Npc>(thing_);
  // The button's state is taken as the wish: selected opens the window, not selected hides it if
  // there is one.
  bool watched = panel_->m_setfocus->get_selected();
  if (formationOf(npc)) return ThingPanel::SetFouse(npc, watched);
  if (!npc || !npc->get_IsBoss()) return;
  if (watched) return void(Wnd_BossFouseWindow::Get(npc));
  if (auto window = Wnd_BossFouseWindow::Find(npc)) window->Hide();
}

}  // namespace Tolvaran

#include "ui/windows/adventure/panel_thing_info_rpg.inc"
