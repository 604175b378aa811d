#include "ui/windows/world/sect_view.h"

#include <numbers>

#include "assets/tf_mgr.h"
#include "ui/bindings/UI_Empty.h"
#include "ui/bindings/UI_EnterBntDown.h"
#include "ui/bindings/UI_MsgIcon.h"
#include "ui/bindings/UI_NameLable1.h"
#include "ui/bindings/UI_map.h"
#include "ui/bindings/UI_panel_WorldMap.h"
#include "ui/windows/tips/wnd_public_tips.h"
#include "uikit/tweens.h"
#include "world/outer/places_mgr.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

using namespace UI::InGame;
using UI::Tweens;

namespace {

constexpr float Pause = 0.2f, MarkerSeconds = 0.5f, ArrowSeconds = 0.8f, NameIn = 0.1f, NameOut = 5;
constexpr float ButtonRadius = 26;  // an arrow ends at the rim, so that its head is seen

struct Ink {
  const char* skin;
  Color colour;
};
// Friendly, hostile, and neither.
const Ink Inks[] = {
    {"white:00ff00", Color(0, 1, 0, 1)}, {"white:ff0000", Color(1, 0, 0, 1)}, {"white:ff8b00", Color32(255, 139, 0)}};

Vec2 middleOf(const UI::Element& button) {
  return {button.get_x() + button.get_width() / 2, button.get_y() + button.get_height() / 2};
}

void stopWaiting(UI_BntPlace* place) { place->m_FightHight->set_selectedIndex(0); }

void addMarker(const Ref<UI_BntPlace>& seat, const SchoolMsgData& news, float delay) {
  auto marker = as<UI_MsgIcon>(seat->m_msgs->addItemFromPool());
  marker->m_Kind->set_selectedIndex(news.Type);
  marker->set_tooltip(news.Txt);
  marker->setPivot(0.5f, 0.5f);
  marker->setScale(0, 0);
  Tweens::kill(marker);
  Tweens::wait(marker, delay, [seat] { stopWaiting(seat); });
  Tweens::scale(marker, {1, 1}, MarkerSeconds)->delay(delay);
}

}  // namespace

void SectView::Init(UI_WindowPlaces* ui, const Buttons& places) {
  ui_ = ui;
  places_ = places;
  auto& sects = *SchoolGlobleMgr::Instance;
  ui->newsMark()->set_visible(!sects.ShowNew && !sects.SchoolMsgs.empty());
  ui->m_schoolinfo->set_tooltip(TFMgr::Get("各派近来的举动，以箭头和标记画在图上，指着便可细看"));
  ui->m_schoolinfo->onClick().set([this] {
    toggle();
    const bool isEmpty = showschoolmsg && SchoolGlobleMgr::Instance->SchoolMsgs.empty();
    if (isEmpty) Wnd_PublicTips::PopupToCheterSimple(TFMgr::Get("各派近来没有什么动静"));
  });
}

void SectView::placesRebuilt() {
  bool shown = showschoolmsg;
  HideSchoolInfo();
  if (shown) ShowSchoolInfo();
}

void SectView::ShowSchoolInfo() {
  showschoolmsg = true;
  ui_->newsMark()->set_visible(false);
  ui_->m_schoolinfo->set_skin("btnred");
  ui_->m_map->land()->m_Mode->set_selectedIndex(1);
  for (auto& [name, place] : places_) {
    place->m_FightHight->set_selectedIndex(1);
    place->m_hard->set_visible(true);
  }
  auto& sects = *SchoolGlobleMgr::Instance;
  sects.ShowNew = true;
  float delay = 0;
  for (auto& news : sects.SchoolMsgs) {
    sects.LastShowTime = std::max(sects.LastShowTime, news->Time);
    if (draw(*news, delay)) delay += Pause;
  }
}

void SectView::HideSchoolInfo() {
  showschoolmsg = false;
  ui_->m_schoolinfo->set_skin("btnjade");
  ui_->m_map->land()->m_Mode->set_selectedIndex(0);
  for (auto& [name, place] : places_) {
    stopWaiting(place);
    place->m_hard->set_visible(false);
    place->m_msgs->removeChildrenToPool();
  }
  for (auto& arrow : std::exchange(arrows_, {})) arrow.ui->Dispose();
}

UI_BntPlace* SectView::seatOf(int school) const {
  Str place = school >= 1 ? PlacesMgr::Instance->GetSchoolPlace(school) : Str();
  return place.empty() ? nullptr : places_.get(place).get();
}

// Two sects that meet at a third place both point there.
bool SectView::draw(const SchoolMsgData& news, float delay) {
  UI_BntPlace *from = seatOf(news.FSchool), *other = seatOf(news.TSchool);
  UI_BntPlace* place = news.Place.empty() ? nullptr : places_.get(news.Place).get();
  if (!from || (news.TSchool >= 1 && !other) || (!news.Place.empty() && !place)) return false;
  if (place || other)
    AddJiantou(news.FSchool, place ? place : other, news, delay);
  else
    addMarker(from, news, delay);
  if (place && other) AddJiantou(news.TSchool, place, news, delay);
  return true;
}

void SectView::AddJiantou(int school, UI_BntPlace* to, const SchoolMsgData& news, float delay) {
  Arrow arrow = arrows_.emplace_back(Arrow{UI_map_jiantou::CreateInstance(), seatOf(school), to});
  auto& ui = *arrow.ui;
  ui_->m_map->m_Lines->addChild(&ui);
  auto& ink = Inks[std::clamp(news.Color, 0, int(std::size(Inks)) - 1)];
  ui.shaft()->set_skin(ink.skin);
  ui.head()->set_color(ink.colour);
  ui.set_tooltip(news.Txt);
  ui.set_visible(false);
  ui.setSize(0, ui.get_height());
  float length = lay(arrow);
  Tweens::wait(&ui, delay, [arrow] {
    arrow.ui->set_visible(true);
    stopWaiting(arrow.from);
  });
  Tweens::resize(&ui, {length, ui.get_height()}, ArrowSeconds)->delay(delay)->onEnd([arrow] { stopWaiting(arrow.to); });

  UI::Element* name = ui.caption();
  name->set_text(SchoolGlobleMgr::Instance->GetSchoolName(school));
  name->setPivot(0.5f, 0.5f);
  name->set_rotation(-ui.get_rotation());
  name->set_alpha(0);
  name->set_touchable(false);
  Tweens::alpha(name, 1, NameIn)->delay(delay)->onEnd([name] { Tweens::alpha(name, 0, NameOut); });
}

float SectView::lay(const Arrow& arrow) {
  Vec2 start = middleOf(*arrow.from), way = middleOf(*arrow.to) - start;
  arrow.ui->setPivot(0, 0.5f);
  arrow.ui->setPosition(start.x, start.y - arrow.ui->get_height() / 2);
  arrow.ui->set_rotation(std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>);
  return std::max(std::hypot(way.x, way.y) - ButtonRadius, 0.f);
}

void SectView::UpdateSchoolInfo() {
  for (auto& arrow : arrows_) {
    Tweens::kill(arrow.ui, true);
    arrow.ui->setSize(lay(arrow), arrow.ui->get_height());
  }
}

}  // namespace Tolvaran
