// Disciples who are away: their markers, their list, and the note about one of them.
#include <numbers>

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/npc_specail_flag.h"
#include "engine/app/random.h"
#include "game/define/game_define.h"
#include "game/define/time_words.h"
#include "game/world.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_BntPlaceNpcs.h"
#include "ui/bindings/UI_Empty.h"
#include "ui/bindings/UI_GongNameLableBak.h"
#include "ui/bindings/UI_NewPlace.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/bindings/UI_WndBnt3.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/framework/windows_at.h"
#include "ui/labels/taken_rows.h"
#include "ui/portraits/small_portrait.h"
#include "ui/windows/auction/wnd_trade_auction.h"
#include "ui/windows/tips/wnd_public_tips.h"
#include "ui/windows/world/trips.h"
#include "ui/windows/world/wnd_world.h"
#include "uikit/root.h"
#include "work/orders/move_commands.h"
#include "world/auctions/auction_data.h"
#include "world/trade/trade_mgr.h"

namespace Tolvaran {

using namespace UI::InGame;

namespace {

using enum MapExploreData::Leg;
// Passed as page numbers to m_callbackstate in ShowNpcInfo, so the order here has to match the
// pages of that controller.
enum RecallPage { CanRecall, Serving, Fighting };

// What a disciple is doing now, worked out by activityOf for the list, the note and the tip alike.
// When seconds is zero or less, no time is shown; canTurn decides whether the recall buttons are
// enabled.
struct Activity {
  // tellOfTrip uses these values as an index into its sentences, so both must keep the same order.
  enum Span { UntilHome, UntilThere, SinceArrival };
  Str text;
  float seconds = 0;
  bool canTurn = false;
  Span span = UntilHome;
};

// May be null, which is why the callers skip or hide a trip without its traveller.
Npc* travellerOf(const MapExploreData& trip) { return Npc::byId(trip.NpcID); }
// The result is dereferenced at once, so the trip's Place must have a definition.
PlaceDef& goalOf(const MapExploreData& trip) { return *PlacesMgr::Instance->GetPlaceDef(trip.Place); }

// Only the first order of this kind counts; null when there is none.
CommandGoMapExplore* orderOf(Npc& npc) {
  auto orders = npc.CheckCommand("GoMapExplore");
  return orders.empty() ? nullptr : as<CommandGoMapExplore>(orders[0]);
}
bool goesOnAfterwards(Npc& npc) {
  auto order = orderOf(npc);
  return order && !order->m_bFinished;
}
// A house keeps one bill only: whoever couldn't pay before the last one has to serve his time.
bool canBeRansomed(const MapExploreData& trip) {
  // Must come first: the auction is looked up and dereferenced only for a trip that carries a
  // sentence.
  if (trip.PunishTime <= 0) return false;
  auto& bill = TradeMgr::Instance->GetAuction(trip.PunishAuctionName)->ransom;
  return bill && bill->NpcId == trip.NpcID;
}
bool isFighting(Npc& npc) { return npc.HasSpecialFlag(g_emNpcSpecailFlag::EnterFightMapReal); }

// The order of the tests matters: a sentence outranks every leg of the trip, and a fight outranks
// camping or visiting. StageP counts the time spent in the current leg, NeedTime is the length of
// the way in one direction.
Activity activityOf(const MapExploreData& trip, Npc& npc) {
  if (trip.PunishTime > 0) return {TFMgr::Get("被迫服役"), trip.PunishTimeLeft};
  if (trip.Stage == Outward) {
    const Str text = formatText(TFMgr::Get("前往{0}"), goalOf(trip).DisplayName);
    const float left = trip.NeedTime - trip.StageP;
    if (trip.IsStay) return {text, left, true, Activity::UntilThere};  // nobody knows when a camp will end
    // The rest of the way out, the visit and the whole way back. With NeedTime 100 and StageP 30
    // that is 70 + VisitSeconds + 100.
    return {text, left + VisitSeconds + trip.NeedTime, true};
  }
  // Someone already on the way home can be recalled only if he isn't a camper and his order is
  // still unfinished, so that there is something left to call off.
  if (trip.Stage == Homeward)
    return {TFMgr::Get("返回中"), trip.NeedTime - trip.StageP, !trip.IsStay && goesOnAfterwards(npc)};
  // Asked before IsStay, so that a camper who is in a fight gets the fight's time and can't be
  // recalled meanwhile.
  if (isFighting(npc)) return {TFMgr::Get("探索中"), trip.FightMapLeftTime};
  // The one case where the time runs upwards: StageP is how long the camp has lasted, not what is
  // left of it.
  if (trip.IsStay) return {TFMgr::Get("驻扎中"), trip.StageP, true, Activity::SinceArrival};
  // What is left of the visit, plus the way home: 20 into the visit with NeedTime 100 gives
  // VisitSeconds + 80.
  return {TFMgr::Get("历练中"), VisitSeconds - trip.StageP + trip.NeedTime, true};
}

// A time that has run out, or was never set, gives an empty text instead of a zero.
Str timeOf(const Activity& activity, const MapExploreData& trip) {
  return activity.seconds > 0 ? GameDefine::Time2String(activity.seconds, trip.IsStay) : Str();
}

// Beside a time that doesn't say which of the two it is
Str sinceOrUntil(const Activity& activity) {
  if (activity.seconds <= 0) return {};
  // inHours may well be empty; then the remark about past or remaining stands alone, without the
  // connecting space.
  const Str hours = inHours(activity.seconds),
            which = TFMgr::Get(activity.span == Activity::SinceArrival ? "（已过）" : "（还剩）");
  return hours.empty() ? which : hours + TFMgr::Instance->get_SpaceConnectStr() + which;
}

// Empty for campers, without an order, and for a count of 0. A negative count means without end, a
// positive one is written as a number.
Str roundsOf(const MapExploreData& trip, Npc& npc) {
  auto order = trip.IsStay ? nullptr : orderOf(npc);
  if (!order || order->count == 0) return {};
  return order->count < 0 ? TFMgr::Get("无数次") : Str(formatText(TFMgr::Get("{0}次"), order->count));
}

// A point on the straight line between home and goal. With home (100, 200), goal (300, 100),
// StageP 25 and NeedTime 100, someone on the way out is at (150, 175), someone on the way home at
// (250, 125).
Vec2 whereabouts(const MapExploreData& trip) {
  Vec2 home = World::Instance->OurPlace, goal = locationOf(goalOf(trip));
  // A way without length counts as finished, which also avoids dividing by zero. The clamp keeps a
  // StageP beyond NeedTime from carrying the marker past its end.
  float done = trip.NeedTime > 0 ? std::clamp(trip.StageP / trip.NeedTime, 0.f, 1.f) : 1;
  return home + (goal - home) * (trip.Stage == Outward ? done : trip.Stage == There ? 1 : 1 - done);
}

using MarkerPile = std::vector<UI_BntPlace_Npc*>;
enum NameSide { Over, RightOf, LeftOf };

// Gives one row for each member, in the order of the pile, which must not be empty. The first
// marker's box and the height of its title set the measure for all rows; only the widths are each
// title's own.
std::vector<Rect> stackOf(const MarkerPile& pile, NameSide side) {
  constexpr float Gap = 1;
  const Rect marker = boxOf(*pile[0]);
  const float line = pile[0]->m_title->get_height() + Gap, height = line * float(pile.size());
  // For two titles 14 high, line is 15 and height 30. Over a marker at y 100 the rows start at 69
  // and 84; beside one whose centre is at y 120 they start at 105 and 120.
  float y = std::round(side == Over ? marker.y - Gap - height : marker.center().y - height / 2);
  std::vector<Rect> rows;
  for (auto& member : pile) {
    const float width = member->m_title->get_width();
    const float x = side == Over      ? marker.center().x - width / 2
                    : side == RightOf ? marker.right() + Gap
                                      : marker.x - Gap - width;
    rows.push_back({std::round(x), y, width, line - Gap});
    y += line;
  }
  return rows;
}

// The nearest spot where nobody and no place is covered
void stepAside(Element& marker, const TakenRows& taken) {
  // Tries rings 3 units apart, each in 24 directions of 15 degrees, and begins with the marker's
  // present spot at distance 0. If nothing is free up to 150 units away, the marker stays where it
  // is.
  constexpr float Step = 3, Farthest = 150;
  constexpr int Ways = 24;
  const Rect box = boxOf(marker);
  for (float far = 0; far <= Farthest; far += Step)
    for (int i = 0; i < Ways; ++i) {
      const float angle = float(i) * 2 * std::numbers::pi_v<float> / Ways;
      const Rect spot{std::round(box.x + far * std::cos(angle)), std::round(box.y + far * std::sin(angle)), box.width,
                      box.height};
      if (taken.leavesFree(spot)) return marker.setPosition(spot.x, spot.y);
    }
}

}  // namespace

// Empty for someone who isn't on a trip.
Str tellOfTrip(Npc& npc) {
  auto trip = PlacesMgr::Instance->journeyOf(npc.ID);
  if (!trip) return {};
  const auto activity = activityOf(*trip, npc);
  Str text = activity.text;
  // The text for the way out names the goal already, so it is added only for those who have
  // arrived.
  if (trip->Stage == There) text = formatText("{0} ({1})", text, goalOf(*trip).DisplayName);
  if (activity.seconds <= 0) return text;
  constexpr const char* Spans[] = {"{0}，{1}后回来", "{0}，{1}后到", "{0}，已{1}"};
  return formatText(TFMgr::Get(Spans[activity.span]), text, lengthOfTime(activity.seconds));
}

// Empty when the game's times are told in hours anyway, or when wholeHours gives nothing above
// zero.
Str inHours(float seconds) {
  const float hours = GameDefine::tellsHours() ? 0 : GameDefine::wholeHours(seconds);
  return hours > 0 ? TFMgr::Get("即{0:N0}个钟头", {hours}) : Str();
}

Wnd_PublicTips* tellWhereIs(Npc& traveller, const Str& hint) {
  constexpr float Glide = 0.5f, Fade = 0.3f;
  const float timeToRead = hint.empty() ? 3 : 8;  // whoever is asked to click has time for that
  Str text = formatText(TFMgr::Get("{0}不在此地。{1}"), traveller.GetName(), tellOfTrip(traveller));
  if (!hint.empty()) text += "\n" + hint;
  return Wnd_PublicTips::PopupToCenter({0, 100}, text, 20, Glide, timeToRead, Fade, 100);
}

// Builds the list anew from all trips. The entries come from a pool, so whatever differs between
// trips is set each time, even to empty or false; otherwise a reused entry could still show its
// former traveller.
void Wnd_World::UpdateNpcs() {
  auto& list = *UIInfo->m_renyuanlist;
  list.removeChildrenToPool();
  for (auto& trip : PlacesMgr::Instance->MapExplors) {
    Npc* npc = travellerOf(*trip);
    if (!npc) continue;
    auto activity = activityOf(*trip, *npc);
    auto entry = as<UI_BntPlaceNpcs>(list.addItemFromPool());
    entry->m_bnttype->set_selectedIndex(trip->PunishTime > 0);
    entry->m_name->set_text(npc->GetName());
    const bool camps = activity.span == Activity::SinceArrival;
    entry->m_place->set_text(camps ? goalOf(*trip).DisplayName : Str());  // others are soon back
    entry->set_text(activity.text);
    Str rounds = trip->PunishTime > 0 ? roundsOf(*trip, *npc) : Str();
    entry->m_time->set_text(timeOf(activity, *trip) + (rounds.empty() ? "" : "(" + rounds.str() + ")"));
    entry->m_hours->set_text(sinceOrUntil(activity));
    entry->set_tooltip(camps
                           ? TFMgr::Get("在{0}驻扎了这么久。满28天、受伤或被召回时回来。", {goalOf(*trip).DisplayName})
                       : activity.span == Activity::UntilThere ? TFMgr::Get("过这么久才到，到了便在那里驻扎。")
                                                               : TFMgr::Get("过这么久才回来。"));
    // A fight hides the button altogether, while any other state that can't be turned only
    // disables it.
    entry->recallButton()->set_visible(!isFighting(*npc));
    entry->recallButton()->set_enabled(activity.canTurn);
    entry->recallButton()->onClick().set([this, trip](UI::Event* event) {
      // Without this the click would go on to the entry itself, which moves the map and opens the
      // note.
      event->stop();
      callBack(trip);
    });
    entry->ransomButton()->set_visible(canBeRansomed(*trip));
    entry->ransomButton()->onClick().set([trip](UI::Event* event) {
      event->stop();
      Wnd_TradeAuction::get_Instance()->ShowRansom(trip->PunishAuctionName);
    });
    entry->onClick().set([this, trip] {
      if (!npcicondic.contains(trip->NpcID)) return;  // the markers are hidden
      // The map has to move first, because LookNpc places the note beside the marker's position on
      // the screen.
      chart_.centreOn(whereabouts(*trip));
      LookNpc(trip);
    });
  }
  UpdateOutNpcRenYuans();
  UIInfo->m_leaving->set_text(whoIsLeaving());
  // Counts the entries and not the trips, since trips without a traveller were skipped.
  UIInfo->m_npcs->set_text(formatText("{0} ({1})", TFMgr::Get("外出弟子"), list.get_childCount()));
}

// Beside the place, for as long as the window is open
Vec2 Wnd_World::spotOf(const MapExploreData& trip) {
  // Checked before anything is stored, so a traveller whose place has no button yet still gets a
  // proper spot drawn later.
  auto button = bnts.get(trip.Place);
  if (!button) return {};
  // Drawn once for each traveller and then kept, so that markers don't jump whenever
  // UpdateNpcsShow makes them anew.
  auto [spot, isNew] = npcbegin.try_emplace(trip.NpcID);
  if (isNew) {
    // Between a quarter and half of the size, to either side: for a width of 40 that is 10 to 20
    // left or right of the middle, never the middle itself.
    auto draw = [](float size) {
      const float distance = Engine::Random::range(0.25f * size, 0.5f * size);
      return Engine::Random::range(0, 2) == 0 ? distance : -distance;
    };
    spot->second.x = draw(button->get_width());
    spot->second.y = draw(button->get_height());
  }
  return spot->second;
}

// Throws all markers away and makes them again. This happens before the test for hiding, so that
// hidden markers leave npcicondic empty, which LookNpc and the clicks in the list rely on.
void Wnd_World::UpdateNpcsShow() {
  constexpr float CampSize = 40;  // room for a face
  for (auto& [id, marker] : npcicondic) marker->Dispose();
  npcicondic.clear();
  if (HideNpcShowInMap) return;
  for (auto& trip : PlacesMgr::Instance->MapExplors) {
    Npc* npc = travellerOf(*trip);
    if (!npc) continue;
    auto& marker = npcicondic[npc->ID] = UI_BntPlace_Npc::CreateInstance();
    UIInfo->m_map->m_Npcs->addChild(marker);
    marker->set_text(npc->GetName());
    marker->set_tooltip(npc->GetName());
    marker->m_Mode->set_selectedIndex(trip->Stage == There);
    if (trip->Stage == There) {
      // Has to precede chart_.put, which centres the marker by its current size.
      marker->setSize(CampSize, CampSize);
      showSmallPortrait(*marker, npc, *marker->picture());
    }
    marker->onClick().set([this, trip] { LookNpc(trip); });
    chart_.put(marker, whereabouts(*trip), trip->Stage == There ? spotOf(*trip) : Vec2());
  }
  UpdateOutsNpcs();
  // Comes last, because it needs the final size and position of the markers.
  spreadTravellersNames();
}

// Whoever camps stands beside the place. Names never cover places, their names or those of other travellers. They stand
// over the marker, or where else the way from it is shortest; those of a party, whose markers lie on each other, in one
// stack.
void Wnd_World::spreadTravellersNames() {
  constexpr float Farthest = 300;  // many may camp at one place
  TakenRows taken;
  // The position of a part counts from its button, so the button's own is added to make it
  // comparable with the boxes of markers.
  auto placeOf = [](Component& button, Element& part) {
    return Rect{button.get_x() + part.get_x(), button.get_y() + part.get_y(), part.get_width(), part.get_height()};
  };
  auto keepClear = [&](UI_BntPlace& place) {
    taken.push_back(boxOf(place));
    if (place.m_HideName->get_selectedIndex() == 0) taken.push_back(placeOf(place, *place.m_title));
    if (place.m_school->get_visible()) taken.push_back(placeOf(place, *place.m_school));
    if (place.m_NewPlace->get_selectedIndex() == 1) taken.push_back(placeOf(place, *place.newMark()));
  };
  keepClear(*ourbnt);
  for (auto& [name, button] : bnts) keepClear(*button);
  std::vector<MarkerPile> piles;
  // Those on their way come first, as their markers show a real position and don't move. Campers
  // then step aside from them, and from each camper placed before.
  for (bool camps : {false, true})
    for (auto& [id, marker] : npcicondic) {
      if ((marker->m_Mode->get_selectedIndex() == 1) != camps) continue;
      if (camps) stepAside(*marker, taken);
      const Rect box = boxOf(*marker);
      taken.push_back(box);
      // A marker joins a pile when its centre lies within the box of that pile's first marker;
      // otherwise it starts a new pile at the end.
      auto pile = std::ranges::find_if(piles, [&](auto& one) { return boxOf(*one[0]).contains(box.center()); });
      if (pile == piles.end()) pile = piles.emplace(pile);
      pile->push_back(marker);
    }
  for (auto& pile : piles) {
    const Rect box = boxOf(*pile[0]);
    auto names = stackOf(pile, Over);  // without room anywhere they lie on others, but by their own marker
    float shortest = Farthest;
    for (NameSide side : {Over, RightOf, LeftOf})
      for (bool up : {true, false}) {
        auto rows = stackOf(pile, side);
        // Rows are tried as a whole stack, so names of one pile are shifted together and never
        // torn apart.
        const auto line = taken.roomFor(rows, Farthest, up);
        if (!line) continue;
        for (Rect& row : rows) row = lowered(row, *line);
        const float way = std::max({0.f, box.y - rows.back().bottom(), rows[0].y - box.bottom()}) + (side != Over) +
                          0.01f * std::abs(*line);
        // On a tie the candidate tried first stays, in the order of the sides above and with up
        // before down.
        if (way >= shortest) continue;
        shortest = way;
        names = rows;
      }
    for (size_t i = 0; i < pile.size(); ++i) {
      auto& name = *pile[i]->m_title;
      // The rows are in the same coordinates as the markers, but a title is placed relative to its
      // own marker, so that marker's position is taken off again.
      name.setPosition(names[i].x - pile[i]->get_x(), names[i].y - pile[i]->get_y());
      name.set_tooltip(pile[i]->get_tooltip());  // so that it takes clicks: the marker may lie below another
    }
    // Only now, so that the pile's own names didn't block each other while the piles after it
    // still keep clear of them.
    taken.insert(taken.end(), names.begin(), names.end());
  }
}

// Does nothing for a traveller without a marker, as there is nothing to put the note beside.
void Wnd_World::LookNpc(MapExploreData* trip) {
  auto marker = npcicondic.find(trip->NpcID);
  if (marker == npcicondic.end()) return;
  ShowNpcInfo(trip);
  UI::Root::instance()->hideTooltips();  // the marker's would cover the note
  Vec2 beside = UI::Root::instance()->popupPosition(UIInfo->m_npc, marker->second);
  UIInfo->m_npc->setPosition(beside.x, beside.y);
}

// Null, or a trip whose traveller no longer exists, closes the note.
void Wnd_World::ShowNpcInfo(MapExploreData* trip) {
  auto& ui = *UIInfo;
  Npc* npc = trip ? travellerOf(*trip) : nullptr;
  ui.m_npc->set_visible(npc);
  if (!npc) return;
  ShowPlaceInfo({});
  auto activity = activityOf(*trip, *npc);
  Str rounds = roundsOf(*trip, *npc);
  ui.m_npcname->set_text(npc->GetName());
  ui.m_doing->set_text(activity.text);
  ui.m_dotime->set_text(timeOf(activity, *trip));
  ui.m_doinghours->set_text(inHours(activity.seconds));
  ui.m_liliancount->set_visible(!rounds.empty());
  ui.m_liliancount->set_text(rounds);
  ui.m_callbacknpc->set_enabled(activity.canTurn);
  // The handler holds a Ref of its own, so the trip stays alive for as long as the button may
  // still be clicked.
  ui.m_callbacknpc->onClick().set([this, trip = Ref(trip)] { callBack(trip); });
  // Lets callBack find out whose note is open.
  ui.m_callbacknpc->set_data(trip);
  // Serving is tested first, in the same order of rank as in activityOf.
  ui.m_callbackstate->set_selectedIndex(trip->PunishTime > 0 ? Serving : isFighting(*npc) ? Fighting : CanRecall);
  ui.m_payransom->set_visible(canBeRansomed(*trip));
  // Needs only the name of the house, so it copies that and doesn't hold the trip.
  ui.m_payransom->onClick().set([this, house = trip->PunishAuctionName] {
    Wnd_TradeAuction::get_Instance()->ShowRansom(house);
    ShowNpcInfo(nullptr);
  });
}

// The list is rebuilt in any case, but the note is filled again only if it is open and about this
// very trip; otherwise a recall from the list would replace the note about someone else.
void Wnd_World::callBack(MapExploreData* trip) {
  PlacesMgr::Instance->CallBackNpc(trip);
  UpdateNpcs();
  if (UIInfo->m_npc->get_visible() && UIInfo->m_callbacknpc->get_data().toObject() == trip) ShowNpcInfo(trip);
}

}  // namespace Tolvaran
