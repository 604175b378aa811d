/*
 * Does the small calculations on item definitions: colours from text, thoughts by type, hours for
 * fishing, and what a material adds to the things made of it. The lookup of thoughts and the
 * fishing hours are built at the first call and kept in the record, so later changes to their
 * lists go unnoticed. The functions at the end all go through materialOf, so a stuff that is no
 * material changes nothing.
 */
#include "defs/item_data.h"

#include "core/text/convert.h"
#include "core/text/string_util.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/game_ult.h"

namespace Tolvaran {

// The text is parsed anew at each call, so a changed text takes effect at once.
Color ItemDataBeMaterial::get_ColorWhenBeMain() const { return GameUlt::HtmlString2Color(ColorWhenBeMainTxt); }
Color ItemDataBeMaterial::get_ColorWhenBeFloor() const { return GameUlt::HtmlString2Color(ColorWhenBeFloorTxt); }
Color ItemDataBeMaterial::get_ColorWhenBeRoof() const { return GameUlt::HtmlString2Color(ColorWhenBeRoofTxt); }

Str ThinkFragInfo::ToString() const { return formatText("T:{0},F:{1},L:{2},Lp:{3}", Type, Frag, Level, Levelp); }

// If two entries share a Type, the later one wins. With no Frags nothing gets stored, and the next
// call just tries again.
Dict<Str, Ref<ThinkFragInfo>> ThinkData::get_TypeFrag() {
  if (!_typeFrag)
    for (auto& frag : Frags) _typeFrag[frag->Type] = frag;
  return _typeFrag;
}

// Two entries give "__first_second". More than two characters mean that an entry is already there,
// so only then is a separator needed.
Str ThinkFNodeInfo::ToString() const {
  std::string text = "__";
  for (auto& frag : Frags) text += (text.size() > 2 ? "_" : "") + frag->ToString().str();
  return text;
}

// `nowtime` counts in the same unit as HOUR_SECOND, from the start of the day. Both ends belong to
// the span: "6-9" holds from 6 * HOUR_SECOND to 9 * HOUR_SECOND inclusive. The first hour must not
// be later than the second, or no time fits.
bool FishData::IsInTheFishTime(float nowtime) {
  if (FishTimes.empty()) return true;
  // The optional tells "not parsed yet" from "parsed, but without a usable span"; in the latter
  // case the fish never bites.
  if (!times_) {
    times_.emplace();
    for (auto& time : FishTimes) {
      auto hours = splitText(time, "-");
      auto second = [&](int i) { return toValue<float>(hours[i]) * GameDefine::HOUR_SECOND; };
      // An entry without a second hour is left out; hours[1] may only be read after this test.
      if (hours.size() > 1) times_->emplace_back(second(0), second(1));
    }
  }
  return std::any_of(times_->begin(), times_->end(),
                     [&](auto& time) { return time.first <= nowtime && nowtime <= time.second; });
}

// The definition goes on owning the material, so the pointer is good only as long as that lives.
ItemDataBeMaterial* materialOf(const ThingDef* stuff) {
  return stuff && stuff->Item ? stuff->Item->BeMaterial.get() : nullptr;
}

// 100 points of its own and 20 pieces at 1.5 each make 130.
float maxHitPointsOf(const ThingDef& made, const ThingDef* stuff, int count) {
  const ItemDataBeMaterial* material = materialOf(stuff);
  return made.MaxHitPoints + (material ? material->MaxHitPointsPerNum * count : 0);
}

// A stuff that is no material costs just the `count` of the recipe.
int piecesOf(const ThingDef* stuff, int count) {
  ItemDataBeMaterial* material = materialOf(stuff);
  return material ? material->GetCostCount(count) : count;
}

}  // namespace Tolvaran

#include "defs/item_data.inc"
