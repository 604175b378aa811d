/*
 * Drives one place in the auction window: who sits there, his marks, his bid and his remarks. Both
 * seat overloads go through occupy, which shows the place and clears the marks. Only the overload
 * for rivals sets rival_ and only vacate clears it, so a place must be vacated before one of ours
 * follows a rival.
 */
#include "ui/windows/auction/auction_seat.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "game/world.h"
#include "npc/npc.h"
#include "ui/bindings/UI_GongNameLable.h"
#include "ui/bindings/UI_NpcRolepaint.h"
#include "ui/framework/window_extension.h"
#include "uikit/tweens.h"
#include "world/people/jianghu_mgr.h"

namespace Tolvaran {

namespace {
constexpr float ScarRate = 0.1f, ImprintRate = 0.1f;
constexpr float RemarkSeconds = 3;
}  // namespace

AuctionSeat::AuctionSeat(UI::InGame::UI_AuctionPerson* ui, bool mirrored)
    : ui_(ui), portrait_(new NpcRolepaintUI(ui->portrait())) {
  portrait_->set_Contrary(mirrored);
  vacate();
}

void AuctionSeat::occupy(const Str& name, bool absent) {
  ui_->set_visible(true);
  ui_->plate()->set_text(name);
  ui_->m_miss->set_selectedIndex(absent);
  ui_->m_talk->set_visible(false);
  reset();
}

void AuctionSeat::seat(Npc* ours) {
  occupy(ours->GetName(), false);
  ui_->plate()->set_skin("plaquered");
  portrait_->SetNpc(ours);
}

void AuctionSeat::seat(AuctionData::Customer* rival) {
  rival_ = rival;
  occupy(rival->name, rival->isAbsent());
  ui_->plate()->set_skin("plaque");
  ui_->plate()->set_tooltip(rival->schoolname);
  // A rival with an lseed has an NPC of his own to paint; any other gets a face made from his sex
  // and PaintSeed.
  if (rival->lseed != 0)
    return WindowExtension::ShowPaint(ui_->portrait(), JianghuMgr::Instance->GetNpc(rival->lseed), true);
  Ref looks = new NpcRolepaintPartData;
  looks->sex = rival->sex;
  portrait_->RandomRolePartData(looks, rival->PaintSeed, ScarRate, ImprintRate);
}

void AuctionSeat::vacate() {
  rival_ = nullptr;
  portrait_->UIHide();
  ui_->plate()->set_tooltip({});
  ui_->set_visible(false);
}

void AuctionSeat::reset() {
  for (auto& mark : {ui_->m_pass, ui_->m_highprice, ui_->m_curround}) mark->set_selectedIndex(0);
  ui_->speech()->set_visible(false);
}

void AuctionSeat::SetAddPrice(int add) {
  ui_->speech()->set_visible(true);
  UI::Element* money = ui_->m_money;
  // An add below 1 reads as a pass, while 500 gives "+500!".
  money->set_text(add < 1 ? TFMgr::Get("过") : Str(formatText("+{0}!", add)));
  UI::Tweens::kill(money);
  money->setPivot(0, 0.5f);
  money->setScale(1.5f, 1.5f);
  UI::Tweens::scale(money, {1, 1}, 0.2f);
  ui_->m_price->play();
}

bool AuctionSeat::talk(Occasion occasion, bool mustshow) {
  AuctionNpcTalk* talk = rival_ && rival_->npcDef && !rival_->isAbsent() ? rival_->npcDef->Talk.get() : nullptr;
  // occasion is a pointer to a member of AuctionNpcTalk, so the caller names the kind of remark
  // and no switch is needed.
  AuctionNpcTalkPart* part = talk ? (talk->*occasion).get() : nullptr;
  if (!part || part->talks.empty() || (!mustshow && !World::RandomRate(part->Rate))) return false;
  UI::Element* bubble = ui_->m_talk;
  bubble->set_text(part->talks[World::RandomRange(0, part->talks.Count())]);
  bubble->set_visible(true);
  // Ends the timer of an earlier remark too, which would otherwise hide this one early.
  UI::Tweens::kill(bubble);
  bubble->set_alpha(0);
  UI::Tweens::alpha(bubble, 1, 0.3f);
  UI::Tweens::wait(bubble, RemarkSeconds, [bubble] { bubble->set_visible(false); });
  ui_->m_talkani->play();
  return true;
}

}  // namespace Tolvaran
