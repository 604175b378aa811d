/*
 * Keeps one pooled button per uid and a list of running cooldowns that refer to those buttons by
 * uid. Both bind calls have to come first, as the other methods use the list and the box without
 * testing them. update then has to be called again and again: it moves the cooldown fills on and
 * rewrites the time that is left.
 */
#include "ui/windows/adventure/map_skills.h"

#include "engine/app/time.h"
#include "ui/windows/panels/texts.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

void MapSkills::add(const Str& uid) {
  auto button = as<UI::InGame::UI_ThingMagicButton>(list_->addItemFromPool());
  button->set_greyed(false);
  button->m_cd->set_fillAmount(0);
  button->onClick().set([uid] { RPGMapMgr::Instance->UseMapSkill(uid); });
  buttons_[uid] = button;
}

void MapSkills::remove(const Str& uid) {
  if (!button(uid)) return;
  list_->removeChildToPool(button(uid));
  buttons_.Remove(uid);
  // The cooldown has to go with the button, since update looks the button up by uid and uses it
  // untested.
  std::erase_if(cooling_, [&](auto& one) { return one.uid == uid; });
}

void MapSkills::cool(const Str& uid, float seconds) {
  // A second call for the same uid starts afresh and doesn't leave two entries filling one button.
  std::erase_if(cooling_, [&](auto& one) { return one.uid == uid; });
  if (button(uid)) cooling_.push_back({uid, seconds, 0});
}

void MapSkills::update(float dt) {
  for (auto& [uid, seconds, passed] : cooling_) {
    passed += dt;
    // With 4 of 10 seconds passed this is share(6, 10). Entries are drawn before the finished ones
    // are dropped, so a button also gets its last fill.
    button(uid)->m_cd->set_fillAmount(share(seconds - passed, seconds));
  }
  std::erase_if(cooling_, [](auto& one) { return one.passed >= one.seconds; });
}

void CountDown::bind(UI::InGame::UI_RpgTimer* box) {
  box_ = box;
  hide();
}

void CountDown::start(double seconds, const Str& title, const Str& tips, const Str& endTips) {
  // The end is kept as a moment, so the time left doesn't depend on how often update runs.
  end_ = Engine::Time::real() + seconds;
  endTips_ = endTips;
  box_->caption()->set_text(title);
  box_->caption()->set_tooltip(tips);
  box_->set_visible(true);
  update();
}

void CountDown::update() {
  if (!box_->get_visible()) return;
  UI::TextField& remaining = *box_->timeLeft();
  double left = end_ - Engine::Time::real();
  if (left <= 0) {
    // Once the time is up the box stays visible, with zeros and the closing tooltip, until hide is
    // called.
    box_->caption()->set_tooltip(endTips_);
    return remaining.set_text(tr("剩余时间:{0}天{1}时{2}分{3}秒", 0, 0, 0, 0));
  }
  auto time = RPGMapMgr::GetTimeData(float(left));
  Str text = tr("剩余时间:"), gap = TFMgr::Instance->get_SpaceConnectStr();
  // Parts that are zero are left out, but the seconds are shown even then: 1 day and 5 minutes
  // gives days, minutes and seconds.
  if (time->Day > 0) text += gap + tr("{0}天", time->Day);
  if (time->Hour > 0) text += gap + tr("{0}时", time->Hour);
  if (time->Minute > 0) text += gap + tr("{0}分", time->Minute);
  remaining.set_text(text + tr("{0:f0}秒", time->Second));
}

}  // namespace Tolvaran
