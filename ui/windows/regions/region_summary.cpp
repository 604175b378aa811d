/*
 * Shows the daily yield, possible finds, believers, policy and storehouse of a region in elements
 * that the caller hands over. The same elements can be filled again for another region, so lists
 * are emptied and click handlers replaced each time. What the player does later, collecting goods
 * or setting the focus, goes to OutspreadMgr through these handlers, and the storehouse bar is
 * drawn anew after collecting. The helpers for bars, tips and school names serve other region
 * windows as well.
 */
#include "ui/windows/regions/region_summary.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "things/thing_mgr.h"
#include "ui/windows/prompt.h"
#include "ui/windows/regions/region_goods.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using UI::InGame::UI_sidepr;

namespace {

// Of schools with equally many believers the first one met stays. Without any believers the name
// is empty.
Str strongestSchool(const Region& region) {
  int most = 0;
  Str name = "";
  for (auto& [school, religion] : region.SchoolReligion)
    if (religion->Population > most) most = religion->Population, name = believedSchoolName(school);
  return name;
}

// Each entry begins with a line break, so the text can follow a heading directly. Items without a
// definition are left out.
Str GetRCKContentDes(const Region& region) {
  std::string lines;
  for (auto& [item, count] : region.ProductStorage)
    if (ThingDef* def = ThingMgr::Instance->GetDef(g_emThingType::Item, item))
      lines += formatText("\n{0}x{1}", def->get_ThingName(), count);
  return lines;
}

void UpdateRCK(const Region& region, UI_sidepr& bar) {
  // Only the free space is known, so the stock is the rest: 30 free of 100 shows as 70/100.
  int stored = region.MaxStorageSize - region.get_CanStorageSize();
  showShare(bar, float(stored), float(region.MaxStorageSize), formatText("{0}/{1}", stored, region.MaxStorageSize));
  Str content = GetRCKContentDes(region);
  if (!content.empty())
    content = formatText("\n\n{0}{1}", TFMgr::Get("<font color=#D06508>[仓库含有]</font>"), content);
  bar.set_tooltip(
      formatText(TFMgr::Get("仓库\n该地每日产出和寻觅珍宝所都都会放在这里，满了则无法再获取内容。{0}"), content));
}

void askToCollect(const Ref<Region>& region, const Ref<UI_sidepr>& bar) {
  if (region->ProductStorage.empty()) return Prompt::tip(TFMgr::Get("仓库是空的。"));
  // The answer may come after the window is gone. The references keep region and bar valid until
  // then; the goods are taken in any case, but a disposed bar is not drawn.
  Prompt::confirm(formatText(TFMgr::Get("确认领取仓库所有储存？\n{0}"), GetRCKContentDes(*region)), [region, bar] {
    OutspreadMgr::Instance->TakeProductFromStorage(region);
    if (!bar->get_disposed()) UpdateRCK(*region, *bar);
  });
}

}  // namespace

bool isCity(const Region& region) { return region.get_def()->Type == "City"; }

// The player's own sect has a reserved id and takes its name from SchoolMgr, all others from
// SchoolGlobleMgr.
Str believedSchoolName(int school) {
  return school == Region::OwnSect ? SchoolMgr::Instance->get_Name() : SchoolGlobleMgr::Instance->GetSchoolName(school);
}

// The level is the index into both tables, so they need the same order.
Str stabilityTip(const Region& region) {
  int level = int(region.GetStabilityLevel());
  return formatText("{0}\n{1}", GameDefine::OutsStabiltyTitle.get(level), GameDefine::OutsStabiltyDesc.get(level));
}

void showShare(UI_sidepr& bar, float part, float whole, const Str& text) {
  // The bar runs from 0 to 100: 30 of 120 gives 25. A negative part leaves it empty, which the two
  // faith bars rely on, and a whole of 0 is caught before the division.
  bar.set_value(whole > 0 ? std::clamp(part / whole, 0.f, 1.f) * 100 : 0);
  bar.m_text->set_text(text);
}

void showProgress(UI_sidepr& bar, const Region::WaitingBuild* build) {
  float done = build ? build->GetProgress() : 0;
  showShare(bar, done, 1, formatText("{0:N0}%", done * 100));
}

void RegionSummary::show(Region* region) const {
  RegionYield daily = RegionYield::ofRegion(region, false), finds;
  if (isCity(*region)) {
    // A city shows only its influence as daily yield. Its finds stay empty, which also hides the
    // treasure label below.
    daily.items.Clear();
    cityLine->set_text(formatText(TFMgr::Get("城市稳定度：{0}\n主流代理势力：{1}"),
                                  GameDefine::OutsStabiltyTitle.get(int(region->GetStabilityLevel())),
                                  strongestSchool(*region)));
    cityLine->set_tooltip(stabilityTip(*region));
  } else {
    // Only the items are taken over, so influence met on this walk cannot make the finds count as
    // non-empty.
    finds.items = RegionYield::ofRegion(region, true).items;
  }
  cityLine->set_visible(isCity(*region));
  products->removeChildrenToPool();
  daily.addInfluence(*products, *region);
  daily.addItems(*products, *region);
  treasures->removeChildrenToPool();
  finds.addItems(*treasures, *region, false);
  treasureLabel->set_visible(!finds.empty());
  treasureLabel->set_tooltip(TFMgr::Get("升级到中级主殿可解锁寻珍倾向。采取寻珍倾向后，采取不同方法可寻得不同珍宝。"));
  believers->set_text(std::to_string(region->get_SelfReligionPopulation()));

  OutspreadPolicyDef* followed = OutspreadMgr::GetPolicyDef(region->get_Policy());
  policy->set_text(followed ? followed->DisplayName : TFMgr::Get("选择政策"));
  eventMark->set_visible(region->RegionPolicy && region->RegionPolicy->AwaitsChoice());

  UpdateRCK(*region, *storehouse);
  // The handlers hold their own references instead of this, because the summary may be a temporary
  // that ends with the call.
  collect->onClick().set([region = Ref(region), bar = Ref(storehouse)] { askToCollect(region, bar); });
  focus->set_selected(region->SpecialFocus);
  focus->onChanged().set([region = Ref(region), box = focus] {
    // Unticking the box passes null, so no region is named as the focus.
    OutspreadMgr::Instance->SetSpecialFocus(box->get_selected() ? region.get() : nullptr);
  });
}

}  // namespace Tolvaran
