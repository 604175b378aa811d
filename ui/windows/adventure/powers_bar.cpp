/*
 * Fills a fixed page of slots with what the leader can cast and reacts to clicks and keys. rebuild
 * collects the powers into powers_ for the current mode and returns to the first page; update then
 * renders the page again on every call, so cooldowns, costs and click handlers match the present
 * state. The kind switch only flips magic_ and rebuilds. bind must come first, since the other
 * methods use the screen, and rebuild before the slots can show anything.
 */
#include "ui/windows/adventure/powers_bar.h"

#include "defs/enums/gong_kind.h"
#include "fight/fight_body.h"
#include "fight/fight_define.h"
#include "fight/fight_skill_def.h"
#include "practice/body_defs.h"
#include "practice/body_practice.h"
#include "practice/enums/super_part_equpt_kind.h"
#include "practice/magic_def.h"
#include "story/g_my_ubb.h"
#include "ui/actions/npc_magic_bnt.h"
#include "ui/framework/input_mgr.h"
#include "ui/windows/adventure/vitals.h"
#include "ui/windows/panels/skill_buttons.h"
#include "ui/windows/panels/thing_panel.h"
#include "uikit/tweens.h"

namespace Tolvaran {

using namespace ThingPanel;

static Str keyOfSlot(int index) { return formatText("Miracle{0}", index + 1); }

void PowersBar::bind(UI_WindowRPG* screen) {
  screen_ = screen;
  // Setting the number of items is what makes the list call this for its slots, which is why
  // update sets the same number again.
  screen->m_miracles->itemRenderer = [this](int index, Element* slot) { render(index, *as<Slot>(slot)); };
  screen->m_MiraclesIcon->setTooltip(
      [this](Element*, const Value&) { return tr("{0}\n\n点击打开功法修行面板", tr(magic_ ? "神通" : "术法")); });
  screen->kindSwitch()->onClick().set([this] {
    magic_ = !magic_;
    screen_->m_AniOfSwitchMiracles->play();
    // A fade that is still running is stopped first, or two of them would pull at the same alpha.
    UI::Tweens::kill(screen_->m_miracles);
    screen_->m_miracles->set_alpha(0.3f);
    UI::Tweens::alpha(screen_->m_miracles, 1, 0.3f);
    rebuild(npc_);
  });
  auto turns = [this](Element* button, int by, const char* word, const char* key) {
    button->onClick().set([this, by] { turnPage(by); });
    button->setTooltip([word, key](Element*, const Value&) {
      // Without a key bound to the page there is no tip. The binding is read when the tip is asked
      // for, so a changed key shows at once.
      return InputMgr::captionOf(key).empty()
                 ? Str()
                 : tr("切换至{0}一页技能面板\n\n快捷键:{1}", tr(word), InputMgr::captionOf(key));
    });
  };
  turns(screen->m_PreviousMiracles, -1, "上", "MiraclePrevPage");
  turns(screen->m_NextMiracles, 1, "下", "MiracleNextPage");
}

void PowersBar::rebuild(Npc* leader) {
  npc_ = leader;
  powers_.clear();
  page_ = 0;
  // Anyone who isn't the player's own disciple gets an empty list, and so a page of blank slots.
  if (npc_ && npc_->get_IsPlayerThing() && npc_->get_IsDisciple()) magic_ ? listMagic() : listSkills();
  screen_->m_TurnPageGroup->set_visible(powers_.size() > PageSize);
  screen_->m_MiraclesIcon->set_icon(magic_ ? "magic-swirl" : "spell-book");
  // A full page even for fewer powers: the slots left over have to be rendered too, to wipe what
  // they showed before.
  screen_->m_miracles->set_numItems(PageSize);
}

void PowersBar::listSkills() {
  constexpr std::string_view Locked = "_L_";
  if (!npc_->FightBody) return;
  // Parts come before fight skills. A slot's name can carry the prefix, which is cut off so that
  // the bare name can be looked up; a slot with nothing left is skipped.
  if (npc_->get_GongKind() == g_emGongKind::Body)
    for (auto& slot : npc_->get_Practice()->BodyPracticeData->EquptSuperParts.get(g_emSuperPartEquptKind::Attack))
      if (Str name = slot.sv().substr(slot.sv().starts_with(Locked) ? Locked.size() : 0); !name.empty())
        powers_.push_back({Power::Part, name});
  for (auto& [name, lastCast] : npc_->FightBody->Skills)
    if (shownSkill(name)) powers_.push_back({Power::Skill, name});
}

void PowersBar::listMagic() {
  if (!npc_->get_IsMagicRank() || npc_->get_IsVistor() || npc_->get_IsRent() ||
      npc_->HasSpecialFlag(Flag::FLAG_THUNDERING))
    return;
  for (auto& name : npc_->get_Practice()->Magics)
    if (offeredMagic(npc_, name)) powers_.push_back({Power::Magic, name});
}

void PowersBar::turnPage(int by) {
  int page = page_ + by;
  // With 23 powers page 2 starts at 20 and is allowed, while page 3 would start at 30 and is
  // refused. A refused turn leaves the page as it was.
  if (page >= 0 && page * PageSize < int(powers_.size())) page_ = page;
}

void PowersBar::update() {
  if (keyReleased("MiraclePrevPage")) turnPage(-1);
  if (keyReleased("MiracleNextPage")) turnPage(1);
  // After the page keys and before the slot keys, so that a key acts on the power now shown in its
  // slot.
  screen_->m_miracles->set_numItems(PageSize);
  int chosen = -1;
  // Runs downwards so that of several keys let go together the lowest slot wins.
  for (int i = PageSize - 1; i >= 0; --i)
    if (keyReleased(keyOfSlot(i))) chosen = i;  // each is asked, or its going down would be missed
  if (chosen >= 0) as<Slot>(screen_->m_miracles->getChildAt(chosen))->click(false);
}

void PowersBar::render(int index, Slot& slot) {
  // Slot 3 on page 1 is power 13.
  size_t place = page_ * PageSize + index;
  bool filled = place < powers_.size();
  slot.set_touchable(filled);
  // Slots are used again for other powers, and the show methods set a handler only when the power
  // can be used. The old one has to go first, or an unready slot would still cast.
  slot.onClick().clear();
  slot.m_None->set_selectedIndex(!filled);
  slot.m_Shortcut->set_text(InputMgr::captionOf(keyOfSlot(index)));
  // Only showMagic sets m_cancel and only showPart sets m_Fire, so these marks are cleared for the
  // other kinds.
  if (!filled || powers_[place].kind != Power::Magic) slot.m_cancel->set_selectedIndex(0);
  if (!filled || powers_[place].kind != Power::Part) slot.m_Fire->set_selectedIndex(0);
  if (!filled) {
    slot.set_title("");
    slot.set_icon("");
    return slot.m_cd->set_fillAmount(0);
  }
  auto& [kind, name] = powers_[place];
  kind == Power::Skill ? showSkill(slot, name) : kind == Power::Part ? showPart(slot, name) : showMagic(slot, name);
}

void PowersBar::showSkill(Slot& slot, const Str& name) {
  // Counts on a FightBody being there: listSkills adds skills only for a leader who has one.
  auto& fighter = *npc_->FightBody;
  Ref skill = shownSkill(name);
  float left = pauseLeft(npc_, skill);
  auto isThis = [&](SkillCastData* cast) { return cast && cast->Skill == name; };
  // A skill that is waiting to be cast or being cast is not ready, so it can't be ordered twice.
  bool ready = fighter.IsFighting && fighter.Skills.find(name) && left <= 0 &&
               npc_->GetSkillCostLing(skill) <= npc_->get_LingV() && !isThis(fighter.WaitCast) &&
               !isThis(fighter.Casting);
  slot.set_title(skill->DisplayName);
  slot.set_icon(skill->GetIcon());
  slot.setTooltip([this, name](Element*, const Value&) { return FightDefine::GetSkillDesc(name, npc_); });
  slot.m_cd->set_fillAmount(left);
  slot.set_greyed(!ready);
  if (ready) slot.onClick().set([this, skill] { CastNpcSkill(npc_, skill); });
}

void PowersBar::showPart(Slot& slot, const Str& name) {
  Ref body = npc_->get_Practice()->BodyPracticeData;
  auto part = body->GetSuperPartData(name);
  if (!part) return;
  // The part being cast right now is shown as fully cooling.
  float cooling = body->SpecialCast == name ? 1 : part->GetCD().x;
  // Outside a fight a part can be clicked whatever its cooldown; in a fight it must have cooled,
  // be running and be affordable in qi.
  bool ready = !npc_->FightBody->IsFighting ||
               (cooling <= 0 && part->get_IsRuning() && part->GetCastCost(npc_) <= npc_->get_ZhenQi());
  slot.set_title(part->DisName);
  slot.set_icon("res/Sprs/object/object_miticanzhi01");
  slot.setTooltip([body, name](Element*, const Value&) { return body->GetSupetPartAtkPropertyDesc(name, false); });
  slot.m_cd->set_fillAmount(cooling);
  slot.m_Fire->set_selectedIndex(part->GetFireTime() > 0);
  slot.set_greyed(!ready);
  if (ready) slot.onClick().set([body, name] { body->FightSpecialCast(name); });
}

void PowersBar::showMagic(Slot& slot, const Str& name) {
  // Looked up afresh by the tooltip and by the click, so both work with the leader of that moment
  // and not with data from this rendering.
  auto ofLeader = [this, name] { return NpcMagicBnt::GetBntData(name, npc_); };
  auto magic = ofLeader();
  bool ordered = magic->IsActed(npc_, nullptr), possible = magic->IsEnable(npc_, nullptr);
  slot.set_title(magic->Name);
  slot.set_icon(magic->Icon);
  slot.setTooltip([this, ofLeader](Element*, const Value&) {
    auto data = ofLeader();
    Str text = data->UseMyUBB ? GMyUBB::Plain(data->Desc, npc_) : data->Desc;
    return onDark(withoutLastBreak(text + "\n" + data->GetCostDesc(npc_)));
  });
  slot.m_cd->set_fillAmount(0);
  slot.m_cancel->set_selectedIndex(ordered);
  slot.set_greyed(!possible);
  // A magic already ordered stays clickable even when it is no longer possible, though it is
  // greyed then.
  if (ordered || possible) slot.onClick().set([this, ofLeader] { act(ofLeader(), npc_, nullptr); });
}

}  // namespace Tolvaran
