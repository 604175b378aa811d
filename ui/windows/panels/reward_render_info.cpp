/*
 * Turns rewards and items into the icon, name, text, grade and count that a cell shows. A reward
 * is handled by its type, and one with a SpecialID is passed on to the overload for items,
 * together with the mould of that id. Item texts come from DoItemDesc, which keeps them in a
 * static dictionary under their id.
 */
#include "ui/windows/panels/reward_render_info.h"

#include "core/log/log.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "practice/practice_mgr.h"
#include "story/progress/game_thing_reward_mgr.h"
#include "things/item_defs.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/panels/thing_description.h"
#include "world/trade/trade_items.h"

namespace Tolvaran {

// A minimum outside 0 to 15 counts as 0; a maximum above 15 or below the minimum counts as 15. So
// 3 and 2 give grades 3 to 15, 4 and 4 give just 4, and 0 and 0 give the def's own Rate.
static Str gradesOf(RewardInfo* reward, ThingDef* def) {
  constexpr int Highest = 15;
  int low = reward->MinRate >= 0 && reward->MinRate <= Highest ? reward->MinRate : 0;
  int high = reward->MaxRate >= low && reward->MaxRate <= Highest ? reward->MaxRate : Highest;
  return low != high ? tr("{0}阶-{1}阶", low, high) : tr("{0}阶", low ? low : def->Rate);
}

Ref<RewardRenderInfo> RewardRenderInfo::GetGameThingRenderInfo(RewardInfo* r, int count) {
  auto& rewards = GameThingRewardMgr::Instance;
  if (!r) return nullptr;
  // The prefix keeps these ids apart from others in ItemDesc. On this path the count is the
  // caller's alone, not multiplied by that of the reward.
  if (!r->SpecialID.empty())
    return GetGameThingRenderInfo("RewardInfo" + r->SpecialID, rewards->GetMould(r->SpecialID), count);
  auto info = make<RewardRenderInfo>();
  // Without a def it takes the icon of influence and shows no grades.
  auto fill = [&](ThingDef* def, const Str& name, const Str& desc) {
    info->Icon = def ? def->GetTexPath() : GameDefine::GetInfluenceIcon();
    info->LabelDesc = def ? gradesOf(r, def) : Str();
    info->Display = name;
    info->Desc = desc;
    info->Count = r->Count * count;
  };
  auto own = [](const Str& text, const Str& otherwise) { return text.empty() ? otherwise : TFMgr::Get(text); };
  if (r->Type == RewardInfo::Influence) {
    fill(nullptr, tr("影响值"), GameDefine::GetInfluenceDes());
  } else if (r->Type == RewardInfo::Talisman) {
    // The paper for the spell's level gives icon and grades, the spell gives name and text. If
    // either is missing, nothing is filled in.
    auto paper = PracticeMgr::Instance->GetSpellDefByLevel(r->SpellLevel);
    if (auto spell = PracticeMgr::Instance->GetSpellDef(r->ItemName); spell && paper)
      fill(paper, spell->DisplayName, spell->Desc);
  } else if (r->Type == RewardInfo::Animal) {
    if (auto animal = rewards->GetAnimalRewardDefByFlag(r->ItemName))
      fill(ThingMgr::Instance->GetDef(g_emThingType::Item, animal->get_BOX_ITEM()), animal->DisplayName, animal->Tip);
  } else if (auto def = itemDefOrNull(r->ItemName); def && r->Type == RewardInfo::Item) {
    fill(def, def->get_ThingName(), def->get_Desc());
    // Replaces the icon that fill has just set, as this one also carries the stuff, so it must
    // stay behind that call.
    info->Icon = formatText("thing://{0},{1},{2}", int(def->Type), def->Name, r->Stuff);
  } else if (def && r->Type == RewardInfo::Treasure) {
    fill(def, own(r->FabaoName, def->get_ThingName()), own(r->FabaoDes, def->get_Desc()));
    if (r->IsMiBao == 1) info->LabelDesc = tr("秘宝");
  }
  // A reward whose def isn't found still returns an info, with empty texts and a Count of 0; null
  // is only for a missing reward or mould.
  return info;
}

Ref<RewardRenderInfo> RewardRenderInfo::GetGameThingRenderInfo(int id, int count) {
  return GetGameThingRenderInfo(GameThingRewardMgr::Instance->GetRewardInfo(id), count);
}

Ref<RewardRenderInfo> RewardRenderInfo::GetGameThingRenderInfo(const Str& id, ItemThing* item, int count) {
  if (!item) return nullptr;
  auto info = make<RewardRenderInfo>();
  info->Icon = item->def->GetTexPath();
  info->Display = GameDefine::BindUBBColor(GameDefine::GetRateColor(item->get_Rate()), item->GetName());
  info->Desc = DoItemDesc(id, item);
  info->Count = count;
  info->LabelDesc = item->get_IsMiBao() ? tr("秘宝") : tr("{0}阶", item->get_Rate());
  return info;
}

Str RewardRenderInfo::DoItemDesc(const Str& id, ItemThing* item) {
  // The first text made for an id is used from then on, so two different items must not share one.
  if (ItemDesc.ContainsKey(id)) return ItemDesc.get(id);
  // Serves as the fallback: if the fuller text throws, the plain description is what gets stored
  // and returned.
  Str text = item->GetDesc();
  try {
    auto element = item->get_ElementKind();
    text = GameDefine::BindUBBColor(GameDefine::GetElementColor(element), GameDefine::Element2Txt.get(element)) + "\n" +
           describeItem(item, nullptr, true) + GameDefine::GetFixedStory(nullptr, text);
  } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }
  return ItemDesc[id] = text;
}

Str RewardRenderInfo::GetCountDesc(Out<bool> visable) const {
  visable = Count > 0;
  return visable ? formatText("X{0}", Count) : "";
}

}  // namespace Tolvaran

#include "ui/windows/panels/reward_render_info.inc"
