// What tips tell of a thing.
#include "assets/tf_mgr.h"
#include "defs/enums/map_effect_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/game_time.h"
#include "game/game_ult.h"
#include "things/item_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing_class_base.h"

namespace Tolvaran {

// Builds the tip of a thing as marked-up text. GetWuTiBaseInfo puts the block of GetTongLingDesc
// first and then fills one form with the pieces that the other methods make, so these return
// finished text, which may be empty where there is nothing to tell. Words and colours of the
// ratings come from the tables in GameDefine. The thing must have a def, since it is read without
// a check.
static bool gathersLing(ThingDef* def) { return def->Ling && def->Ling->AddionLing != 0; }

static Str weight(Thing* thing) {
  auto item = dynamic_cast<ItemThing*>(thing);
  if (!item || !item->get_IsFish()) return "";
  if (item->FishScale <= GameDefine::BigFishScale) return TFMgr::Get("重量：不值一提");
  return formatText(TFMgr::Get("重量：{0}斤"), item->GetFishScaleStr());
}

Str GameUlt::GetWuTiBaseInfo(Thing* thing, bool WrapBegin, bool WrapEnd) {
  if (!thing) return nullptr;
  ThingDef* def = thing->def;
  float gain = thing->GetAddLingSpeed();
  Str told = thing->luaclass ? thing->luaclass->ask<Str>("GetTipInfo") : Str();
  // The places are numbered by argument, so a translation can put them in another order; a new
  // argument belongs at the end, or the later numbers shift. {5} is a plus only for gains of 0 or
  // more, as a negative number brings its own minus.
  const char* form =
      "{7}<font color=#D06508>[物体]</font>\n灵气：{1:N0}（{5}{6:N2}/秒）\n聚灵：{4} "
      "{9}\n美观：{0}\n品阶：{3}\n品质：{2}{10}{8}{"
      "11}";
  return GetTongLingDesc(thing) + formatText(TFMgr::Get(form), GetBeautyDesc(thing->get_Beauty()), thing->get_LingV(),
                                             GetQualityDesc(thing->GetQuality()), GetRateDesc(thing->get_Rate()),
                                             GetLingPower(def, thing), gain >= 0 ? "+" : "", gain,
                                             WrapBegin ? "\n" : "", WrapEnd ? "\n" : "", GetLingRange(def, thing), told,
                                             weight(thing));
}

Str GameUlt::GetTongLingDesc(Thing* thing) {
  if (!thing || thing->IsVirtual || thing->ThingType == g_emThingType::Npc || !TongLingMgr::Instance) return nullptr;
  TongLingData* spirit = TongLingMgr::Instance->GetTongLingData(thing->ID);
  // Only 0 and 1 are told: 0 is still in progress, where `hide` can suppress the block, and 1 gets
  // the full description.
  if (!spirit || spirit->CameToLife > 1 || spirit->CameToLife < 0) return nullptr;
  Str title = TFMgr::Get("<font color=#D06508>[通灵]</font>\n");
  if (spirit->CameToLife == 0) return spirit->hide > 0 ? Str() : title + TFMgr::Get("通灵中...\n");
  std::string text = title.str();
  text += formatText(TFMgr::Get("通灵时间：{0:f2}天\n"), spirit->AfterLifeTime / DaySeconds);
  text += TFMgr::Get("五行蕴养:\n");
  float sum = 0;
  for (float power : spirit->Property) sum += power;
  // Powers of 1, 1, 2, 0 and 0 show as 25, 25, 50, 0 and 0 percent. A sum of 0 would divide zero
  // by zero, so each share is then 0. Element kinds count from 1, hence i + 1.
  for (int i = 0; i < 5; ++i)
    text += formatText("   {0} : {1:f1}%\n", GameDefine::Element2Txt.at(g_emElementKind(i + 1)),
                       sum == 0 ? 0 : spirit->Property[i] / sum * 100);
  return text;
}

Str GameUlt::GetBeautyDesc(float p) {
  return formatText("[color={1}]{0}[/color]({2})", GameDefine::GetValueByMap(GameDefine::Beauty2Txt, p),
                    GameDefine::GetValueByMap(GameDefine::Beauty2Color, p), p);
}

Str GameUlt::GetQualityDesc(float p) {
  // 0.85 shows as (85); a negative value gets no number.
  return formatText("[color={1}]{0}[/color]{2}", GameDefine::GetValueByMap(GameDefine::Quality2Txt, p),
                    GameDefine::GetValueByMap(GameDefine::Quality2Color, p),
                    p >= 0 ? formatText("({0:N0})", p * 100) : std::string());
}

Str GameUlt::GetRateDesc(int p) {
  return formatText("[color=#{1}]{0}[/color]({2})", GameDefine::GetValueByMap(GameDefine::Rate2Txt, p),
                    Color2HtmlString(GameDefine::GetRateColor(p)), p);
}

Str GameUlt::GetLingPower(ThingDef* def, Thing* thing) {
  if (!gathersLing(def)) return TFMgr::Get("无");
  return formatText("{0:0}", thing->GetEffectSourceValue(g_emMapEffectKind::LingAddion, def->Ling->AddionLing));
}

Str GameUlt::GetLingRange(ThingDef* def, Thing*) {
  return gathersLing(def) ? Str(formatText(TFMgr::Get("范围：{0}"), def->Ling->AddionRadius)) : Str("");
}

}  // namespace Tolvaran
