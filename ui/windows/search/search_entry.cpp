// What one entry of the search panel shows.
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/enums/game_mode.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "npc/npc.h"
#include "npc/npc_records.h"
#include "npc/population/race_def.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "things/item_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "ui/bindings/UI_FiveForceFlag.h"
#include "ui/bindings/UI_GongKindFlag.h"
#include "ui/bindings/UI_NpcRolepaint.h"
#include "ui/bindings/UI_ProgressBar_Hp.h"
#include "ui/bindings/UI_S_Btn.h"
#include "ui/bindings/UI_SearchBtn.h"
#include "ui/bindings/UI_SearchBtnExploringMask.h"
#include "ui/portraits/npc_rolepaint_mgr.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/panels/thing_description.h"
#include "ui/windows/panels/thing_panel.h"
#include "ui/windows/search/search_main_panel.h"

namespace Tolvaran {

using namespace UI::InGame;

namespace {

// The values are page numbers of m_PlaceState, so their order matters.
enum Place { OnMap, InRing, InBag };

bool isCarried(Thing* thing) {
  auto item = as<ItemThing>(thing);
  return item && item->InWhoseBag > 0;
}

void showBar(UI_ProgressBar_Hp& bar, float value, float most) {
  bar.set_max(most);
  bar.set_value(value);
}

void showPortrait(UI_S_Btn& face, Npc* npc) {
  constexpr float Room = 46, Height = 280;
  // The painter is made once for each face and kept in the face's data, so an entry that is used
  // again only changes the person. That data mustn't be used for anything else.
  if (face.get_data().isNull()) {
    face.portrait()->setScale(Room / Height, Room / Height);
    face.set_data(Value(new NpcRolepaintUI(face.portrait())));
  }
  face.get_data().to<NpcRolepaintUI*>()->SetNpc(npc);
}

// Builds on the defaults of SetBntInfo and has to run after them: what isn't set here, such as the
// method mark of someone without a method, stays hidden.
void showNpc(UI_SearchBtn& entry, Npc* npc) {
  constexpr int LingPage = 4, QiPage = 5, MostBuffs = 6;
  auto& face = *entry.face();
  bool body = npc->get_GongKind() == g_emGongKind::Body;
  if (npc->get_IsEnemyThing()) face.thingName()->set_color({1, 0.4f, 0.33f, 1});
  // Comes after the colour for enemies, so it wins if both apply.
  if (npc->Camp == g_emFightCamp::Friend) face.thingName()->set_color({0.5f, 0.75f, 1, 1});
  showPortrait(face, npc);
  // Health is a share of 1 here, which replaces the hit points that SetBntInfo has just put in the
  // bar.
  showBar(*face.m_Hp, npc->get_HealthValue(), 1);
  face.m_mode->set_selectedIndex(npc->get_IsDisciple());
  if (auto gong = npc->get_IsDisciple() && !npc->get_IsLingShou() ? npc->get_Practice()->get_Gong() : nullptr) {
    face.methodMark()->set_visible(true);
    face.methodMark()->m_Kinds->set_selectedIndex(int(npc->get_GongKind()));
    face.m_gongelement->set_visible(gong->ElementKind != g_emElementKind::None);
    face.m_gongelement->m_Fouls->set_selectedIndex(int(gong->ElementKind));
  }
  const bool animal = npc->get_ViewRaceType() == g_emNpcRaceType::Animal;
  entry.thinkerMark()->set_visible(animal && npc->get_ThinkableAnimal());
  // Excludes the mark above: an animal that can think never shows as one to be tamed.
  entry.tameMark()->set_visible(animal && !npc->get_ThinkableAnimal() && npc->BrAnimalData &&
                                npc->BrAnimalData->BAreaID > 0);
  // Those who cultivate the body show ZhenQi in this bar and the rest show Ling; page, value and
  // maximum must switch together.
  face.m_Ling->m_mode->set_selectedIndex(body ? QiPage : LingPage);
  showBar(*face.m_Ling, body ? npc->get_ZhenQi() : npc->get_LingV(), body ? npc->get_MaxZhenQi() : npc->get_MaxLing());
  bool exploring =
      npc->HasSpecialFlag(g_emNpcSpecailFlag::MapExploring) && GameWatch::Instance()->Mode != g_emGameMode::Fight;
  entry.m_Status->set_selectedIndex(exploring);
  // The next lines write to the same text, and the last that applies wins: the level, then the
  // note of death, then the name of the whole that this one is a part of.
  if (!exploring && npc->get_IsDisciple() && !npc->get_IsLingShou()) face.m_level->set_text(levelText(*npc));
  if (npc->get_IsDeath()) face.m_level->set_text(tr(npc->IsCorpse ? "[死亡]" : "[弥留]"));
  Npc* whole = wholeOf(npc);
  if (whole && whole != npc) face.m_level->set_text(whole->GetName());
  if (whole) ThingPanel::UpdateBuff(entry.m_buffs, whole, 0, /*mutations=*/false);
  // Keeps the first six: of nine marks, those at indexes 6 to 8 return to the pool.
  if (entry.m_buffs->get_childCount() > MostBuffs) entry.m_buffs->removeChildrenToPool(MostBuffs);
}

// The stores don't count what belongs to nobody yet.
Str unownedAmong(const std::vector<Ref<Thing>>& things) {
  // Counts pieces, not piles: one unclaimed pile of 20 adds 20.
  int count = 0;
  for (auto& thing : things)
    if (auto item = as<ItemThing>(thing); item && !item->BeFound && !item->get_IsInRemote()) count += item->Count;
  return count > 0 ? "\n" + tr("其中{0}件还没人认领", count) : Str();
}

// Weapons and treasures are compared by pointing at them; those of one entry can differ.
Str tipOf(const std::vector<Ref<Thing>>& things) {
  // Needs at least one thing; name, description and speed are taken from the first and stand for
  // the group.
  Str text = things[0]->GetName() + "\n" + things[0]->def->get_Desc() + unownedAmong(things);
  // Only a single treasure is described in full, since a group has no one description that fits
  // all.
  if (auto item = as<ItemThing>(things[0]); item && item->get_IsFaBao() && things.size() == 1)
    return text + "\n" + describeTreasure(item);
  std::vector<float> damages;
  for (auto& thing : things)
    if (auto item = as<ItemThing>(thing)) damages.push_back(damageOfWeapon(item));
  // If the first does no damage, the group isn't treated as weapons and the text ends here.
  if (damages.empty() || damages[0] <= 0) return text;
  const auto [weakest, strongest] = std::ranges::minmax(damages);
  // Compared as printed, not as numbers: 12.31 and 12.34 both read 12.3 and show as one figure,
  // not as a range.
  const Str from = formatText("{0:N1}", weakest), to = formatText("{0:N1}", strongest);
  const float speed = as<ItemThing>(things[0])->AttackSpeed;
  return text + "\n" + (speed > 0 ? tr("攻击速度：{0:N2}次/秒\n", speed) : Str()) +
         tr("伤害强度：{0}", from == to ? from : from + "–" + to);
}

void showItem(UI_SearchBtn& entry, ItemThing* item) {
  auto mark = [&](const Str& word, float fill, const char* icon) {
    ThingPanel::showBadge(entry.m_buffs->addItemFromPool(), word, "", fill, 1, icon);
  };
  entry.face()->m_level->set_text(GameUlt::GetQualityDesc(item->GetQuality()));
  // The badge appears from state 1 on and is filled only above 1.
  if (item->FSItemState > 0) mark(TFMgr::Get("镇"), item->FSItemState > 1, "icon/compass");
  if (TongLingMgr::Instance->IsJingGuai(item->ID)) mark(TFMgr::Get("灵"), 0, "icon/soul");
}

}  // namespace

// Entries are used again for other things, so every mark, text and page is first set to a plain
// default, even where it only hides something. showNpc and showItem then change what is special to
// their kind, which is why they come last.
void SearchMainPanel::SetBntInfo(UI_SearchBtn& entry, Thing* thing, int count) {
  constexpr Color Plain{0.95f, 0.91f, 0.8f, 1};
  auto& face = *entry.face();
  auto npc = as<Npc>(thing);
  entry.set_name(thing->def->Name);
  entry.m_buffs->removeChildrenToPool();
  face.thingName()->set_text(
      count > 1 ? Str(formatText("{0}{2}({1})", thing->GetName(), count, TFMgr::Instance->get_SpaceConnectStr()))
                : thing->GetName());
  face.thingName()->set_color(thing->get_Rate() > 2 ? GameDefine::GetRateColor(thing->get_Rate()) : Plain);
  face.set_tooltip(npc ? Str() : tipOf({thing}));
  Npc* whole = wholeOf(npc);
  // A person of a race that isn't smart is shown by the race's picture, taken from the whole if
  // this is a part. For others the text is empty, and that makes the painted portrait visible
  // instead.
  const Str animal = npc && !npc->get_IsSmartRace() ? (whole ? whole : npc)->get_Race()->TexPath : Str();
  face.set_icon(npc ? animal : Str(formatText("thingid://{0}", thing->ID)));
  face.portrait()->set_visible(npc && animal.empty());
  face.m_level->set_text("");
  face.m_mode->set_selectedIndex(0);
  face.m_gongelement->set_visible(!npc && thing->get_ElementKind() != g_emElementKind::None);
  face.m_gongelement->m_Fouls->set_selectedIndex(int(thing->get_ElementKind()));
  face.methodMark()->set_visible(false);
  entry.m_Status->set_selectedIndex(0);
  // The cover lies over the entry, so it must let clicks through to it.
  entry.awayCover()->set_touchable(false);
  entry.thinkerMark()->set_visible(false);
  entry.tameMark()->set_visible(false);
  entry.m_PlaceState->set_selectedIndex(thing->get_IsInRemote() ? InRing : isCarried(thing) ? InBag : OnMap);
  // Things other than people and items show the bar only when damaged.
  face.m_Hp->set_visible(npc || as<ItemThing>(thing) || thing->Hp < thing->get_MaxHp());
  showBar(*face.m_Hp, thing->Hp, thing->get_MaxHp());
  if (npc) showNpc(entry, npc);
  if (auto item = as<ItemThing>(thing)) showItem(entry, item);
}

// Things of one name can be of different quality: the figure of one of them wouldn't be that of the next.
void SearchMainPanel::showQualities(UI_SearchBtn& entry, const std::vector<Ref<Thing>>& things) {
  // For a group this replaces the tooltip that SetBntInfo made from one thing alone, so it has to
  // run after it.
  if (!as<ItemThing>(things[0])) return;
  if (things.size() > 1) entry.face()->set_tooltip(tipOf(things));
  float least = things[0]->GetQuality(), most = least;
  for (auto& thing : things) {
    least = std::min(least, thing->GetQuality());
    most = std::max(most, thing->GetQuality());
  }
  const Str from = formatText("{0:N0}", least * 100), to = formatText("{0:N0}", most * 100);
  // Qualities of 0.5 and 0.8 read 50–80. If both ends print alike, or the least is negative, the
  // text that showItem wrote stays.
  if (least >= 0 && from != to) entry.face()->m_level->set_text(tr("品质{0}–{1}", from, to));
}

}  // namespace Tolvaran
