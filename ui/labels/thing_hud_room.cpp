// Where labels have room: names lie on nobody else, and on nothing else that is written.
#include "defs/enums/npc_race_type.h"
#include "engine/input/pointer.h"
#include "npc/npc.h"
#include "ui/bindings/UI_Panel_ThingInfo.h"
#include "ui/bindings/UI_Panel_ThingInfo_RPG.h"
#include "ui/bindings/UI_WndBnt_MenuBuild.h"
#include "ui/framework/windows_at.h"
#include "ui/labels/taken_rows.h"
#include "ui/labels/thing_hud.h"
#include "ui/windows/adventure/wnd_rpg.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/tips/map_anchor.h"
#include "view/npc/npc_view.h"

namespace Tolvaran {

namespace {

constexpr float LineHeight = 16, NameTop = 2;  // as in the layout
constexpr float LiesDown = 0.5f;               // cells: whose eyes are no higher, or this much lower than before

// Whom the player has selected or points at; those are read whoever stands beside them.
bool isMeant(Thing* thing, Npc* pointedAt) { return thing->IsSelected || thing == pointedAt; }

Npc* underPointer() {
  const Vec2 pointer = Engine::Input::pointer();
  if (Engine::Pointer::overInterface && Engine::Pointer::overInterface(pointer)) return nullptr;
  const auto people = NpcView::seenAt(MapCamera::Instance->MainCamera->screenToWorld(pointer).xy());
  return people.empty() ? nullptr : people[0].get();
}

// Names that touch would read as one, and bars just above another name as its own.
Rect withMargin(const Rect& row, float between = 3) {
  constexpr float Beside = 8;
  if (row.width <= 0) return row;
  return {row.x - Beside, row.y - between, row.width + 2 * Beside, row.height + 2 * between};
}

// What the screen has at its lower edge, before the map
TakenRows lowerBars() {
  TakenRows bars;
  auto add = [&](std::initializer_list<const UI::Element*> panels) {
    for (const UI::Element* bar : panels)
      if (bar->get_showing()) bars.push_back(placeOnScreen(*bar));
  };
  if (auto screen = Wnd_GameMain::get_Ready()) {
    const auto& info = *screen->UIInfo;
    const auto& panel = *info.m_thinginfo;
    add({info.ordersBackdrop(), panel.backdrop(), panel.m_NpcInfoBnts, info.m_MainMenu, info.m_teambnt,
         info.m_searchbnt});
  }
  if (auto adventure = Wnd_RPG::shown())
    add({adventure->UIInfo->backdrop(), adventure->UIInfo->m_PanelThingInfo->backdrop()});
  return bars;
}

}  // namespace

struct ThingHUD::Crowd {
  std::vector<ThingHUD*> people;  // whoever comes first has the first choice
  TakenRows taken;                // where the labels of those before go
  TakenRows panels;

  bool isOnSomebody(const Rect& row, const ThingHUD* but) const {
    constexpr float Blank = 3;  // above letters, and below them
    const Rect letters{row.x, row.y + Blank, row.width, row.height - 2 * Blank};
    return std::ranges::any_of(people, [&](ThingHUD* one) { return one != but && letters.overlaps(one->body_); });
  }
};

// It doesn't sway with each of his movements, or names would. What lies on his shins isn't taken for his.
void ThingHUD::measure() {
  constexpr float Shins = 0.3f;  // cells
  const float cell = cellHeight(), high = std::max(seen_.bottom(), 0.f);
  if (high > eyesAt_ || high < eyesAt_ - LiesDown) eyesAt_ = high;
  body_ = {at_.x + seen_.x * cell, at_.y - eyesAt_ * cell, seen_.width * cell, std::max(eyesAt_ - Shins, 0.f) * cell};
}

// From the usual place of what he says
Vec2 ThingHUD::wayTo(Spot spot) const {
  constexpr float Hair = 0.45f, HalfHead = 0.35f;  // cells
  constexpr float Bottom = 28;                     // as in the layout
  const float cell = cellHeight(), eyes = -eyesAt_ * cell;
  if (spot == AtFeet) {  // his title stands on the name, and would hide him where he lies
    const bool hidesHim = eyesAt_ < LiesDown && !UIInfo->m_npctitle->get_text().empty();
    return {0, hidesHim ? LineHeight : 0};
  }
  const float job = tellsJob() ? LineHeight : 0;
  if (spot == OverHead) return {0, std::round(eyes - Hair * cell - Bottom - job)};
  const float beside = std::round(UIInfo->m_title->get_width() / 2 + HalfHead * cell);
  return {spot == LeftOfHead ? -beside : beside, std::round(eyes - Bottom / 2)};
}

// What fighters do changes all the time: it is written where nobody needs the room.
bool ThingHUD::tellsJob() const { return !as<Npc>(thing)->isFighting() && !UIInfo->job()->get_text().empty(); }

// How far from its usual place his label has room there, if it has any
std::optional<Vec2> ThingHUD::roomAt(Spot spot, const Crowd& crowd, bool alsoOnSomebody) const {
  constexpr float Farthest = 60;
  const Vec2 way = wayTo(spot);
  const std::array rows{row(Name, way), row(Bars, way), row(Job, way)};
  const std::array apart{withMargin(rows[0]), withMargin(rows[1]), withMargin(rows[2])};
  const size_t count = tellsJob() ? 3 : 2;
  const std::span used(rows.data(), count);
  const auto line = crowd.taken.roomFor({apart.data(), count}, Farthest, /*above=*/spot == OverHead);
  if (!line) return {};
  const bool isFree = std::ranges::all_of(used, [&](const Rect& one) {
    const Rect row = lowered(one, *line);
    return row.y > 0 && crowd.panels.leavesFree(row) && (alsoOnSomebody || !crowd.isOnSomebody(row, this));
  });
  return isFree ? std::optional(way + Vec2{0, std::round(*line)}) : std::nullopt;
}

// Names stand at the feet of their bearers, and where they would lie on somebody there, as if they were his, over or
// beside the head. They don't heed everybody who passes.
std::optional<Vec2> ThingHUD::findSpot(const Crowd& crowd, float dt) {
  constexpr float InAFight = 5, Awhile = 2, Passes = 0.7f;  // seconds
  const float back = as<Npc>(thing)->isFighting() ? InAFight : Awhile;
  const auto here = roomAt(spot_, crowd);
  std::optional<Vec2> there;
  Spot wanted = spot_;
  for (Spot spot : {AtFeet, OverHead, LeftOfHead, RightOfHead}) {
    if (there || (here && spot == spot_)) break;
    if (spot == spot_) continue;
    wanted = spot;
    there = roomAt(spot, crowd);
  }
  if (here && !there) {
    changesIn_ = back;
    return here;
  }
  changesIn_ = std::min(changesIn_, here ? back : Passes) - dt;
  if (changesIn_ > 0) return here ? here : roomAt(spot_, crowd, /*alsoOnSomebody=*/true);
  if (!there) return {};
  spot_ = wanted;
  changesIn_ = back;
  return there;
}

// Without a name, how he is can be seen as long as there is any room near him. Farther off nobody would know whose bars
// these are.
std::optional<Vec2> ThingHUD::roomForBars(const Crowd& crowd) const {
  constexpr float Farthest = 40;
  const Vec2 way = wayTo(AtFeet);
  const std::array bars{withMargin(row(Bars, way), /*between=*/1)};
  for (bool above : {false, true})
    if (auto line = crowd.taken.roomFor(bars, Farthest, above)) return way + Vec2{0, std::round(*line)};
  return {};
}

// Where people crowd together, what stands by them makes room: name, bars and job as one. Whoever finds none has his
// bars alone.
void ThingHUD::spreadLabels(float dt) {
  constexpr size_t TooMany = 300;  // nobody reads so many names
  Crowd crowd{.panels = lowerBars()};
  std::vector<ThingHUD*>& people = crowd.people;
  for (ThingHUD* hud : all_)
    if (hud->UIInfo && as<Npc>(hud->thing)) people.push_back(hud);
  for (ThingHUD* hud : people) hud->measure();
  // Whoever has made room goes on doing so until he stands well above the other: fighters dart about, and their names
  // would change places with each step. An enemy's stands above those of whoever fights him.
  Npc* pointedAt = underPointer();
  std::ranges::sort(people, {}, [=](ThingHUD* hud) {
    constexpr float LabelHeight = 28;
    const float ahead = hud->thing->get_IsEnemyThing() && as<Npc>(hud->thing)->isFighting() ? LabelHeight : 0;
    return std::tuple(!isMeant(hud->thing, pointedAt), hud->at_.y + std::max(hud->way_.y, 0.f) / 3 - ahead,
                      hud->thing->ID);
  });
  const bool tooMany = people.size() > TooMany;
  for (ThingHUD* hud : people) {
    const bool meant = isMeant(hud->thing, pointedAt);
    auto way = tooMany ? std::nullopt : hud->findSpot(crowd, dt);
    const bool hasName = way || meant;
    hud->show(Name, hasName, meant ? 1 : dt);
    if (hasName && !way) way = hud->wayTo(hud->spot_);
    if (!way && !tooMany) way = hud->roomForBars(crowd);
    hud->UIInfo->set_alpha(way || tooMany);
    if (!way) continue;
    hud->way_ = *way;
    crowd.taken.push_back(hud->row(Bars, *way));
    if (hasName) crowd.taken.push_back(hud->row(Name, *way));
    if (hasName && hud->tellsJob()) crowd.taken.push_back(hud->row(Job, *way));
  }
  TakenRows seen;
  for (bool isLate : {false, true})
    for (ThingHUD* hud : people)
      if ((hud->glides() && !isMeant(hud->thing, pointedAt)) == isLate) hud->glide(seen, dt);
  for (ThingHUD* hud : people)
    for (Row more : {Honour, Job}) {
      const Rect row = hud->row(more, *hud->stands_);
      const bool hasItsRoom = more == Job && hud->tellsJob();
      const bool isNamed = hud->UIInfo->m_title->get_alpha() > 0, isOnHisFace = more == Job && hud->spot_ != AtFeet;
      const bool isFree =
          hasItsRoom || (!isOnHisFace && seen.leavesFree(withMargin(row, 0)) && !crowd.isOnSomebody(row, hud));
      if (hud->show(more, isNamed && isFree, dt) && !hasItsRoom && row.width > 0) seen.push_back(row);
    }
  // Places, goods and workshops give way to people and to what is written by them.
  const float cell = cellHeight();
  for (ThingHUD* hud : people)
    if (as<Npc>(hud->thing)->get_RaceType() != g_emNpcRaceType::Animal)
      seen.push_back({hud->at_.x - 0.3f * cell, hud->at_.y - 1.3f * cell, 0.6f * cell, 1.3f * cell});
  for (ThingHUD* hud : all_) {
    if (!hud->UIInfo || as<Npc>(hud->thing)) continue;
    Rect words = hud->row(Name, {});
    words.height = hud->UIInfo->m_title->get_height();
    hud->show(Name, (hud->thing && hud->thing->IsSelected) || seen.leavesFree(words), dt);
  }
}

// On the screen, so far from its usual place; without a width if there is nothing to read
Rect ThingHUD::row(Row which, Vec2 way) const {
  constexpr float BarsTop = 18, JobTop = 28, BarsWidth = 48;  // as in the layout
  auto place = [&](float top, float width, float height) {
    return Rect{at_.x + std::round(way.x) - width / 2, at_.y + std::round(way.y) + top, width, height};
  };
  auto written = [&](UI::TextField* text, float top) {
    return place(top, text->get_text().empty() ? 0 : text->get_width(), LineHeight);
  };
  switch (which) {
    case Bars: return place(BarsTop, BarsWidth, JobTop - BarsTop);
    case Name: return written(UIInfo->m_title, NameTop);
    case Honour: return written(UIInfo->m_npctitle, NameTop - LineHeight);
    case Job: return written(UIInfo->job(), JobTop);
  }
  return {};
}

// What has no room is gone at once. It comes back when there has been some for a while: fighters dart past each other.
bool ThingHUD::show(Row which, bool hasRoom, float dt) {
  constexpr float Awhile = 0.6f, Appears = 0.2f;  // seconds
  float& room = room_[which];
  room = hasRoom ? std::min(room + dt / Awhile, 1.f) : 0;
  UI::TextField* text = which == Name ? UIInfo->m_title : which == Honour ? UIInfo->m_npctitle : UIInfo->job();
  const bool shown = hasRoom && (text->get_alpha() > 0 || room == 1);
  const float alpha = shown ? std::min(text->get_alpha() + dt / Appears, 1.f) : 0;
  text->set_alpha(alpha);
  if (which == Name)  // it stands on the name, and without one in those of others
    for (UI::Image* progress : {UIInfo->m_Progressbackgroud.get(), UIInfo->m_Progress.get()})
      progress->set_alpha(alpha);
  return shown;
}

bool ThingHUD::glides() const { return stands_ && *stands_ != way_; }

// Not in a leap: one sees where it goes, also in a fight. Where others are in its way it appears at its new place.
void ThingHUD::glide(TakenRows& seen, float dt) {
  constexpr float Hurry = 8;     // of the way in a second
  constexpr float EyeTop = -96;  // as in the layout: above the figure, and not lowered
  const Vec2 from = stands_.value_or(way_), left = way_ - from;
  const bool isNamed = UIInfo->m_title->get_alpha() > 0;
  const auto isFree = [&] {
    return seen.leavesFree(row(Bars, *stands_)) && (!isNamed || seen.leavesFree(row(Name, *stands_)));
  };
  stands_ = left.length() < 1 ? way_ : from + left * std::min(Hurry * dt, 1.f);
  if (!isFree()) stands_ = way_;
  if (left.length() > 0 && !isFree()) UIInfo->set_alpha(0);  // somebody else's is on its way there, too
  const bool isSeen = UIInfo->get_alpha() > 0;
  if (isSeen) seen.push_back(row(Bars, *stands_));
  if (isSeen && isNamed) seen.push_back(row(Name, *stands_));
  UIInfo->setPosition(at_.x + std::round(stands_->x), at_.y + std::round(stands_->y));
  UIInfo->eyeMark()->set_y(EyeTop - std::round(stands_->y));
}

}  // namespace Tolvaran
