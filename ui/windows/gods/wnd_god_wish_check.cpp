/*
 * Shows what one wish asks and brings, and carries out the player's answer. ShowWish stores god
 * and id and opens the window; OnShowUpdate works out the offer from them, fills the texts and
 * lets showBeliever draw the person. Granting goes through the offer, refusing removes the wish
 * from the god, and both then hide the window. OnHide drops god and offer, so each showing has to
 * start from ShowWish.
 */
#include "ui/windows/gods/wnd_god_wish_check.h"

#include "core/text/string_util.h"
#include "practice/gods/god_practice.h"
#include "practice/gods/god_wish_def.h"
#include "practice/gods/god_wish_offer.h"
#include "ui/bindings/UI_EnterBnt.h"
#include "ui/bindings/UI_NpcRolepaint.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/portraits/npc_rolepaint_mgr.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/prompt.h"
#include "view/npc/npc_rolepaint_part_data.h"
#include "world/outer/places_mgr.h"

namespace Tolvaran {

void Wnd_GodWishCheck::OnInit() {
  SingletonWindowEx::OnInit();
  set_modal(true);
  set_closeButton(UIInfo->closeButton());
  rp = make<NpcRolepaintUI>(UIInfo->portrait());
  rp->set_Contrary(true);
  // The window closes only if the grant succeeds; otherwise it stays open and a tip tells that
  // faith is short.
  UIInfo->grantButton()->onClick().add([this] { offer->grant() ? Hide() : Prompt::tip(tr("信仰不足")); });
  UIInfo->refuseButton()->set_tooltip(tr("拒绝要求"));
  UIInfo->refuseButton()->onClick().add([this] {
    god_->RemoveGodWishByID(id);
    Hide();
  });
}

void Wnd_GodWishCheck::ShowWish(Npc* n, int i) {
  god_ = GodPractice::of(n);
  id = i;
  ShowOrUpdate();
}

void Wnd_GodWishCheck::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  offer = god_ ? GodWishOffer::of(god_, id) : nullptr;
  // Without a god or an offer there is nothing to decide, so the window closes before anything
  // reads them.
  if (!offer) return Hide();
  auto& ui = *UIInfo;
  const bool lacking = !offer->affordable();
  ui.wish()->set_text(replaceAll(offer->def->Txt.str(), "[TITLE]", god_->GetGodName()));
  ui.m_Level->set_selectedIndex(offer->def->Level);
  ui.grantButton()->set_greyed(lacking);
  // Both texts get the same arguments. The shorter one leaves out 6 and 7, name and faith, which
  // concern a core believer.
  ui.consequences()->set_text(
      formatText(offer->believer ? tr("{3}消耗信仰：{0}/{5:F0}{4}\n神民：+{1}   神性：+{2:F2}%   {6}信仰程度：+{7:P2}")
                                 : tr("{3}消耗信仰：{0}/{5:F0}{4}\n神民：+{1}   神性：+{2:F2}%"),
                 offer->costFaith, offer->getPopulation, offer->def->GodPower, lacking ? "[color=#ff0000]" : "",
                 lacking ? "[/color]" : "", std::floor(god_->Faith), offer->name, offer->believerV));
  showBeliever();
  CenterOn(Root::instance());
}

void Wnd_GodWishCheck::showBeliever() {
  const Str from = offer->believer ? tr("核心信徒") : PlacesMgr::Instance->GetPlaceDef(offer->home)->DisplayName;
  UIInfo->personText()->set_text(tr("{0} {1:F0}岁 {2}", offer->name, offer->age, from));
  // A core believer has a portrait of his own; for others one is put together from the offer's
  // sex, age and seed.
  if (offer->believer) return rp->SetRoleJson(offer->believer->rolep);
  auto looks = make<NpcRolepaintPartData>();
  looks->sex = offer->sex;
  looks->agelevel = NpcRolepaintMgr::GetNpcAgeLevel(float(offer->age), float(offer->maxAge));
  rp->RandomRolePartData(looks, offer->seed);
}

void Wnd_GodWishCheck::OnHide() {
  SingletonWindowEx::OnHide();
  god_ = nullptr;
  offer = nullptr;
}

}  // namespace Tolvaran

#include "ui/windows/gods/wnd_god_wish_check.inc"
