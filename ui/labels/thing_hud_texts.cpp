// What labels say.
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "core/text/unicode.h"
#include "defs/area_type_def.h"
#include "defs/building_data.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/produce_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/job_def.h"
#include "defs/thing_def.h"
#include "engine/app/random.h"
#include "engine/app/time.h"
#include "fight/fight_body.h"
#include "game/define/game_define.h"
#include "game/enums/game_mode.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "map/areas/area_base.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc.h"
#include "save/player_settings.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/things_bag.h"
#include "things/world_warehouse.h"
#include "ui/bindings/UI_Button_BegIcon.h"
#include "ui/bindings/UI_ProgressBar_Hp.h"
#include "ui/labels/thing_hud.h"
#include "view/map/map_camera.h"
#include "view/npc/npc_view.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_base.h"
#include "work/orders/haul_commands.h"
#include "work/toils/toil_base.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

namespace {

constexpr int ForcedLabour = 10030;  // a flag that counts down from 1000
enum Page { Items = 0, Areas = 1, People = 2, Visitors = 4, Buildings = 6, Halls = 7 };
// The values are page numbers of m_Enough, which updateNeeds selects by them, so their order has
// to match the layout.
enum Supply { Enough, Fetched, TooFew };

// Whose health it is; in a crowd the bars alone tell it.
int healthPage(const Npc& npc) {
  // These are page numbers of the health bar: Foes is 0, Ours is 1, and 2 is skipped. Ownership is
  // asked first, so a player's npc that also counts as an enemy still gets Ours.
  enum { Foes, Ours, Others = 3 };
  return npc.get_IsPlayerThing() ? Ours : npc.get_IsEnemyThing() ? Foes : Others;
}

// In a fight the sect's name would stand over every head; his rank alone tells one from another.
Str honourOf(Npc& npc, NpcTitle& title) {
  // The full title is kept outside fights and formations. Otherwise a leading sect name is cut off
  // and the rest trimmed: with sect "Abc", "Abc Elder" becomes "Elder".
  const Str whole = title.GetTitle();
  if (!npc.isFighting() && !npc.get_InZhen()) return whole;
  const Str sect = SchoolGlobleMgr::Instance->GetSchoolName(npc.SchoolID);
  // A title that is nothing but the sect's name stays whole, since cutting it would leave the
  // label blank.
  const bool namesIt = !sect.empty() && whole.sv().starts_with(sect.sv()) && whole != sect;
  return namesIt ? Str(trimmed(whole.sv().substr(sect.sv().size()))) : whole;
}

// UpdateBase and UpdateState write the same texts again and again, so the setter runs only when
// the text has changed.
void write(UI::TextField* field, const Str& text) {
  if (text != field->get_text()) field->set_text(text);
}

}  // namespace

// The area wins over the thing. Without an area, the thing must be set, as it is used from here on
// unchecked.
Str ThingHUD::title() const {
  if (area && area->Name == "Vigilance") return TFMgr::Get("警戒区域");
  if (area) return area->def->Name == "MapFlagArea" ? TFMgr::Get(area->Name) : area->Name;
  // A building is named only if it produces something; the others get an empty title.
  if (thing->ThingType == g_emThingType::Building)
    return thing->def->Building->ProduceKind != g_emProduceKind::None ? thing->GetName() : Str();
  Str name = thing->GetName();
  // A foe who lies there unconscious wakes and fights on, so his name stays red. Who is dying or dead doesn't.
  if (auto npc = as<Npc>(thing); npc && npc->get_IsDeath() && (npc->IsCorpse || npc->get_IsEnemyThing()))
    return formatText("[color=#A8A8A8]{0}[/color]", name);
  // Items are coloured by rate only above 2, whereas anything else is coloured whenever it belongs
  // to the player, whatever its rate.
  auto item = as<ItemThing>(thing);
  if (item ? thing->get_Rate() > 2 : thing->get_IsPlayerThing())
    name = formatText("[color=#{0}]{1}[/color]", GameUlt::Color2HtmlString(GameDefine::GetRateColor(thing->get_Rate())),
                      name);
  // Unstackable items get a star and leave before the count is looked at. A stack of 12 gets a
  // small "(12)" after its name, a single item only the name.
  if (item && !item->get_CanStack()) return "*" + name.str();
  return item && item->Count > 1 ? formatText("{0}[size=10]({1})[/size]", name, item->Count) : name.str();
}

// Picks the page and fills the title, the eye mark, the honour and a building's needs. Each run
// draws a new wait, so labels that are updated together don't end up with the same one.
void ThingHUD::UpdateBase() {
  if (!UIInfo) return;
  refreshIn_ = Engine::Random::range(0.2f, 0.6f);
  auto npc = as<Npc>(thing);
  if (npc) seen_ = as<NpcView>(npc->view.get())->bodySeen();
  // From here a puppet counts as no npc: it falls back to the Items page and gets neither eye mark
  // nor honour. This has to come after seen_ is read, which puppets need too.
  if (npc && npc->get_IsPuppet()) npc = nullptr;
  auto building = as<BuildingThing>(thing);
  int page = building ? Buildings : Items;
  // The camp's number is an offset from People, so camp 0 selects page 2 and camp 1 selects page
  // 3. Renumbering either enum shifts the pages.
  if (npc) page = npc->get_IsVistor() ? Visitors : People + int(thing->Camp);
  if (area) page = area->def->Name == "Tang" || area->def->Name == "MapFlagArea" ? Halls : Areas;
  UIInfo->m_Mode->set_selectedIndex(page);
  write(UIInfo->m_title, title());
  int eye = npc ? npc->EnemyEyeLevel : 0;  // how near a hidden one is to being noticed
  UIInfo->eyeMark()->set_visible(eye >= 1);
  // Level 0 hides the mark, so level 1 uses page 0, level 2 page 1 and so on.
  if (eye >= 1) UIInfo->m_EyeMode->set_selectedIndex(eye - 1);
  NpcTitle* honour = npc && PlayerSettings::ShowTitleHud.on() ? npc->GetCurTitle() : nullptr;
  write(UIInfo->m_npctitle, honour ? honourOf(*npc, *honour) : Str());
  if (honour) UIInfo->m_TitleMode->set_selectedIndex(honour->GetLevel());
  UIInfo->m_NeedList->set_visible(building);
  if (building) updateNeeds(*building);
}

// Updates what changes from moment to moment: the bars, the progress and the job. m_RPG must be
// set before updateNpc is called, because that reads it back to decide whether the job's text is
// worth fetching.
void ThingHUD::UpdateState() {
  if (!UIInfo) return;
  auto npc = as<Npc>(thing);
  const bool asked = altShow_ && GameWatch::Instance()->Mode == g_emGameMode::RPG;
  UIInfo->m_RPG->set_selectedIndex(asked || (npc && npc->isFighting()));
  const bool works = npc && updateNpc(*npc);
  UIInfo->progressBox()->set_visible(works);
  if (!works) write(UIInfo->job(), "");  // else it would still take room from others
}

// Updates the bars in any case, then returns whether there is progress to show. On false,
// UpdateState hides the progress box and empties the job's text.
bool ThingHUD::updateNpc(Npc& npc) {
  // A blow that does anything makes the bar blink, however little it takes; the ling that he spends himself doesn't.
  const int blows = npc.FightBody ? npc.FightBody->blows : 0;
  // The new count is stored while it is compared, so one change is reported to one update only.
  const bool isStruck = std::exchange(blows_, blows) != blows;
  auto fill = [&](UI::InGame::UI_ProgressBar_Hp* bar, bool shown, float value, float most, bool mayBlink) {
    constexpr float Least = 0.001f, Dimmed = 0.2f, Brightens = 4;  // of the whole; a second
    // The bar still holds the value of the last update, so this must come before set_value. With a
    // maximum of 100 the loss has to exceed 0.1: from 80 to 79.95 nothing blinks, from 80 to 79.8
    // it does.
    const bool isHit = mayBlink && value < bar->get_value() - Least * most;
    // A hit drops the alpha to 0.2 at once. At 4 a second it is back at 1 after 0.2 seconds of
    // real time.
    bar->set_alpha(isHit ? Dimmed : std::min(bar->get_alpha() + Brightens * Engine::Time::realDelta(), 1.f));
    bar->set_visible(shown);
    // A maximum of 0 is raised to 1, so that the bar never gets an empty range.
    bar->set_max(std::max(most, 1.f));
    bar->set_value(value);
  };
  UIInfo->m_Hp->m_mode->set_selectedIndex(healthPage(npc));
  fill(UIInfo->m_Hp, true, npc.get_HealthValue() * 100, 100, npc.isFighting());
  // The second bar is shown for disciples only. For those of the Body kind it holds their ZhenQi,
  // for the rest their ling.
  bool disciple = npc.get_IsDisciple(), body = disciple && npc.get_GongKind() == g_emGongKind::Body;
  constexpr int LingPage = 4, QiPage = 5;
  UIInfo->m_Ling->m_mode->set_selectedIndex(body ? QiPage : LingPage);
  fill(UIInfo->m_Ling, disciple, body ? npc.get_ZhenQi() : npc.get_LingV(),
       body ? npc.get_MaxZhenQi() : npc.get_MaxLing(), isStruck);

  JobBase* job = npc.JobEngine && npc.get_RaceType() != g_emNpcRaceType::Animal ? npc.JobEngine->get_CurJob() : nullptr;
  int forced = npc.CheckSpecialFlag(ForcedLabour);
  // A job whose def hides progress yields no toil, and so does having no job. Past the next check,
  // forced is at least 1 or toil is set, and a toil implies a job; that is why job can be used
  // below without a test.
  ToilBase* toil = job && !(job->jobdef && job->jobdef->HideProgress > 0) ? job->GetCurToil() : nullptr;
  if (forced < 1 && !toil) return false;
  // Both cases show what remains: a flag of 250 fills a quarter, and a toil with Progress 0.3
  // fills 0.7.
  UIInfo->m_Progress->set_fillAmount(forced > 0 ? float(forced) / 1000 : 1 - toil->Progress);
  const bool isRead = UIInfo->m_RPG->get_selectedIndex() == 1;  // only then does the layout show it
  write(UIInfo->job(), !isRead ? Str("") : forced > 0 ? TFMgr::Get("被迫服役") : job->GetDesc());
  return true;
}

// Rebuilds the icons of what a building still waits for. The list is emptied before the early
// return, so that no old icons stay when the camera moves away or the bag is gone.
void ThingHUD::updateNeeds(BuildingThing& building) {
  UI::ListView* list = UIInfo->m_NeedList;
  list->removeChildrenToPool();
  constexpr float Nearby = 6;  // of the camera
  if (!building.Bag || MapCamera::Instance->get_OSize() > Nearby) return;
  const WorldWarehouse& stores = *World::Instance->Warehouse;
  for (auto& need : building.Bag->m_lisGetingList) {
    Command* order = need->get_cmd();
    bool named = !need->name.empty();
    // Skipped are needs whose order is disabled and needs that give neither a name nor labels to
    // search by.
    if ((order && order->ActDisable) || (!named && need->lables.empty())) continue;
    // A need without a name may still have an order for one particular item; then that item
    // supplies the icon and the def to count.
    auto certain = order && !named ? order->get(Param::Item) : nullptr;
    auto icon = as<UI::InGame::UI_Button_BegIcon>(list->addItemFromPool());
    icon->set_icon(named     ? formatText("thing://{0},{1},", int(g_emThingType::Item), need->name)
                   : certain ? formatText("thingid://{0}", certain->ID)
                             : "icon/wooden-crate");
    // Without a lock the threshold is 0, which an empty store meets too.
    int missing = need->locktool ? need->locktool->get_LockCount() : 0;  // all of it is held for the order
    bool fetched = order && order->get_IsLocked();
    bool there = named     ? stores.GetItemCount(need->name) >= missing
                 : certain ? stores.GetItemCount(certain->def) >= missing
                           : stores.CheckLableCount(need->lables, need->count);
    // An order that is already locked shows as Fetched, whatever the stores hold.
    icon->m_Enough->set_selectedIndex(fetched ? Fetched : there ? Enough : TooFew);
  }
}

}  // namespace Tolvaran
