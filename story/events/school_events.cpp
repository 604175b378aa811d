/*
 * Plans what befalls the other sects and carries it out when the planned event comes.
 * CheckSchoolEvent lets a SectsDay pass for the installed sects it finds through the places; that
 * changes some of their state at once, draws events by kind and hands them to GameEventMgr with
 * the sects and the winner. Later EventPower or EventSocial reads these from EventSaveData,
 * changes power and relations and spreads a rumour. Who wins is thus settled by the powers on the
 * day of planning, not on the day of the event.
 */
#include "story/events/school_events.h"

#include "core/log/assert.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "game/define/game_define.h"
#include "game/game_time.h"
#include "game/world.h"
#include "practice/enums/gong_stage_level.h"
#include "story/events/event_ids.h"
#include "story/events/map_story_mgr.h"
#include "world/enums/school_state.h"
#include "world/outer/places_mgr.h"
#include "world/people/people_ids.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"
#include "world/schools/sect_numbers.h"
#include "world/trade/trade_mgr.h"

namespace Tolvaran {

namespace {

using State = g_emSchoolState;

constexpr int DaysBetweenTributes = 112;
// Values of NpcStay: whose members go to the place of the event. With other values the sect is 0.
enum Stay { FirstSect = 1, SecondSect, Winner };

SchoolGlobleMgr& sects() { return *SchoolGlobleMgr::Instance; }

// One day in the life of one sect: plans what will happen to it.
class SectsDay {
 public:
  SectsDay(SchoolPower& sect, bool atOnce) : sect_(sect), atOnce_(atOnce) {}

  // The order matters: a sect whose gates move today does nothing after that, and its HappenFix
  // stays as it was.
  void pass() {
    payTribute();
    reopenSeat();
    if (moveGates()) return;
    sendElderAbroad();
    turnRelations();
    // Each quiet day adds 0.03 to the chance: 0.05 at first, 0.35 after ten days, above 1 after
    // 32. HappenFix counts these days.
    if (!World::RandomRate(0.05f + 0.03f * float(sect_.HappenFix))) {
      ++sect_.HappenFix;
      return;
    }
    sect_.HappenFix = 0;
    World::RandomRate(0.3f) ? meetAnother() : riseOrFall();
  }

 private:
  static constexpr float Soon = 0.3f, Shortly = 0.5f, Sometime = 1.9f;  // days at most

  static int today() { return World::Instance->DayCount; }
  static int draw(const char* kind) { return GameEventMgr::Instance->RandomEvent(kind); }

  // An event below 1 means that nothing was drawn, and is dropped. With atOnce_ the delay is one
  // second, written in days.
  void plan(int event, float within, int other = 0, bool wins = false, const Str& txt = {}) {
    if (event < 1) return;
    float days = atOnce_ ? 1 / DaySeconds : World::RandomRange(0.1f, within);
    GameEventMgr::Instance->addEventInDays(event, days, txt, sect_.ID, other, wins);
  }

  // A SubmissionDay below 1 means that no tribute runs. One noted on day 10 is due again on day
  // 122. The day is set whether or not the secret is then accepted, so a refused one also waits
  // the full time.
  void payTribute() {
    if (sect_.SubmissionDay < 1 || !sect_.IsSubmission() || today() - sect_.SubmissionDay < DaysBetweenTributes) return;
    sect_.SubmissionDay = today();
    MapStoryMgr::Instance->AddSecret(SecretId::Tribute + sect_.ID, true);
  }

  // LockPlace is the day on which the lock ends. Setting it to 0 keeps the next day from planning
  // the reopening again.
  void reopenSeat() {
    if (sect_.LockPlace <= 0 || sect_.LockPlace > float(today())) return;
    sect_.LockPlace = 0;
    plan(EventId::SeatReopens, Soon);
  }

  // The weak withdraw from the world until they have recovered.
  bool moveGates() {
    // The chance is 1 without doubt and sinks to 0.3 at a doubt of 2000. So a sect surely closes
    // at a power of 4000 or less and with 0.3 at 6000; it opens with 0.3 at 8000 and surely from
    // 10000 on. Between 6000 and 8000 it stays as it is, which keeps it from swinging to and fro.
    auto decides = [](float doubt) { return World::RandomRate(1 - 0.7f * std::clamp(doubt / 2000, 0.f, 1.f)); };
    bool closes = sect_.State == State::Normal && sect_.Power <= 6000 && decides(sect_.Power - 4000);
    bool opens = sect_.State == State::Close && sect_.Power >= 8000 && decides(10000 - sect_.Power);
    // State itself changes only when the planned event enters, in EventPower.
    if (closes || opens) plan(closes ? EventId::GatesClose : EventId::GatesOpen, Soon);
    return closes || opens;
  }

  void sendElderAbroad() {
    if (sect_.Power <= 12000 || !World::RandomRate(0.05f) || sect_.RandomElder() == 0) return;
    constexpr int Stage = int(g_emGongStageLevel::God2);
    // The result can be empty although the sect has an elder. The person found goes in twice: as
    // Param2, where an ElderOut secret looks for its elder, and as the one who stays.
    auto elder = sects().GetRandomSchoolNpcIndex(sect_.ID, 1, Stage, Stage, {}, 0, true);
    if (!elder.empty())
      MapStoryMgr::Instance->AddSecret(SecretId::ElderAbroad, false, {}, sect_.ID, elder[0], {}, {}, elder);
  }

  // Strong love or hate between two sects can begin to fade.
  void turnRelations() {
    for (int other : sect_.Relation.Keys()) {
      float relation = sect_.GetRelation(other);
      // A pair that already has a turn is left out, so turns do not pile up.
      if (!SectNumber::isSect(other) || std::abs(relation) < 800 || sect_.GetSpcailAddtion(other) != 0) continue;
      SchoolPower* theirs = World::RandomRate(0.05f) ? sects().GetSchoolPower(other) : nullptr;
      if (!theirs) continue;
      // The turn moves the odds in meetAnother: at a relation of 800 a friendly meeting falls from
      // 0.9 to 0.4. Both sects get it, since either may be the one that meets the other.
      float turn = relation > 0 ? -0.5f : 0.5f;
      sect_.AddSpcailAddtion(other, turn);
      theirs->AddSpcailAddtion(sect_.ID, turn);
      plan(draw(relation > 0 ? "SchoolSocialKeepBad" : "SchoolSocialKeepGood"), Shortly, other);
    }
  }

  void meetAnother() {
    int other = sect_.GetRandomSchool();
    // A relation of 0 gives 0.5, one of 300 gives 0.65, before any turn is added.
    bool friendly = World::RandomRate(sect_.GetRelation(other) / 600 * 0.3f + 0.5f + sect_.GetSpcailAddtion(other));
    if (other == SchoolPower::Player) {
      // Seven in ten friendly meetings with the player pass without an event.
      if (friendly && !World::RandomRate(0.3f)) return;
      return plan(draw(friendly ? "SchoolSocialGoodPlayer" : "SchoolSocialBadPlayer"), Sometime, 0, false,
                  sects().GetSchoolName(sect_.ID));
    }
    SchoolPower* theirs = sects().GetSchoolPower(other);
    if (!theirs) return;
    int event = draw(friendly ? "SchoolSocialGood" : "SchoolSocialBad");
    // A lead of 10000 would give 0.8 and is cut to 0.75, so the weaker sect keeps at least a
    // quarter. After a friendly meeting wins stays false, and the odds are not drawn.
    float odds = std::clamp((sect_.Power - theirs->Power) / 10000 * 0.3f + 0.5f, 0.25f, 0.75f);
    plan(event, Sometime, other, !friendly && event >= 1 && World::RandomRate(odds));
  }

  void riseOrFall() {
    // At a power of 20000 an open sect rises with 0.8. A closed one gets 0.5 more and surely rises
    // at 10000, which helps it back to the power at which gates open.
    float rest = sect_.State == State::Close ? 0.5f : 0;
    bool rises = World::RandomRate(rest + (sect_.Power - 10000) / 10000 * 0.3f + 0.5f);
    plan(draw(rises ? "SchoolPowerUp" : "SchoolPowerDown"), Sometime);
  }

  SchoolPower& sect_;
  bool atOnce_;
};

// The second argument picks param1 or param2. Missing data and an unknown sect both end in the
// assertion, so callers use data afterwards without testing it.
SchoolPower& powerOf(EventSaveData* data, int EventSaveData::*which) {
  SchoolPower* power = data ? sects().GetSchoolPower(data->*which) : nullptr;
  GException::G_Assert(power, "an event of sects without its sect");
  return *power;
}

Str drawPlace(EventData* event) {
  if (event->sParam4.empty()) return {};
  auto places = splitText(event->sParam4, "|");
  return places[World::RandomRange(0, int(places.size()))];
}

// The names fill {0} and {1} of Desc before the fixed story is made. [PLACE] gets a word only if a
// place was drawn.
Str rumourOf(EventData* event, const Str& first, const Str& second, const Str& place, const Str& txt = {}) {
  auto words = Dict<Str, Str>::make();
  if (!place.empty()) words["[PLACE]"] = PlacesMgr::Instance->GetPlaceDef(place)->DisplayName;
  return GameDefine::GetFixedStory(static_cast<Npc*>(nullptr), formatText(event->Desc, first, second), nullptr, txt,
                                   words);
}

void sendMembers(EventData* event, EventSaveData* data, const Str& place, int winner = 0) {
  int stay = event->NpcStay;
  int sect = stay == FirstSect ? data->param1 : stay == SecondSect ? data->param2 : stay == Winner ? winner : 0;
  sects().SchoolNpcEnterPlace(sect, 1, 3, place);
}

}  // namespace

void GameEventMgr::CheckSchoolEvent(bool debug) {
  if (!SchoolMgr::Instance->Created) return;
  // Outside debug the seed depends on the game and the day alone, so one more draw anywhere in a
  // SectsDay shifts what follows for the sects after it.
  World::SetRandomSeed(debug ? 0 : seedSum(World::Instance->GlobleSeed, World::Instance->DayCount));
  for (auto& [name, place] : PlacesMgr::Instance->Places)
    if (SchoolData* sect = SectNumber::isSect(place->School) ? sects().GetSchoolData(place->School) : nullptr)
      if (sect->IsInstalled()) SectsDay(*sects().GetSchoolPower(place->School), debug).pass();
}

bool EventPower::Enter(EventData* event, EventSaveData* data) {
  SchoolPower& sect = powerOf(data, &EventSaveData::param1);
  sect.AddPower(event->fParam2);
  TradeMgr::Instance->EventEnter(event->ID, sect.ID, 0);
  Str subject;
  if (event->sParam3 == "AddElder" || event->sParam3 == "DelElder") {
    bool dies = event->sParam3 == "DelElder";
    // An elder of 0 means that none was added or found. The name comes from the number alone, so
    // it can still be asked for after the removal.
    int elder = dies ? sect.RandomElder() : sect.AddElder();
    if (elder == 0) return false;
    if (dies) sect.RemoveElder(elder, true);
    subject = SchoolPower::GetElderName(elder);
  } else if (event->sParam3 == "Close" || event->sParam3 == "Open") {
    sect.State = event->sParam3 == "Close" ? State::Close : State::Normal;
  } else {
    subject = data->txt;
  }
  Str place = drawPlace(event);
  Str name = sects().GetSchoolName(sect.ID);
  Str rumour = rumourOf(event, name, subject, place, name);
  if (float change = event->fParam1; change != 0) {
    // A DNKill of 1 leaves the change as it is; 3 doubles it, so -10 becomes -20.
    if (change < 0 && data->param3 == 1) change *= float(sect.DNKill - 1) * 0.5f + 1;  // each elder weighs more
    sect.AddRelation(SchoolPower::Player, change);
  }
  sects().AddSchoolMsg(rumour, sect.ID, 0, 0, place, 2);
  sendMembers(event, data, place);
  return true;
}

bool EventSocial::Enter(EventData* event, EventSaveData* data) {
  SchoolPower& first = powerOf(data, &EventSaveData::param1);
  SchoolPower& second = powerOf(data, &EventSaveData::param2);
  if (event->fParam1 != 0) {
    first.AddRelation(second.ID, event->fParam1);
    second.AddRelation(first.ID, 2 * event->fParam1);
  }
  Str place = drawPlace(event);
  Str firstName = sects().GetSchoolName(first.ID), secondName = sects().GetSchoolName(second.ID);
  Str rumour = rumourOf(event, firstName, secondName, place, data->txt);
  if (event->sParam3 == "PowerCheck") {
    bool firstWins = data->param3 == 1;
    // The winner gains exactly what the loser gives up. The trade hears of the winner first here,
    // but of the first sect first where there is no fight.
    SchoolPower &winner = firstWins ? first : second, &loser = firstWins ? second : first;
    winner.AddPower(event->fParam2);
    loser.AddPower(-event->fParam2);
    TradeMgr::Instance->EventEnter(event->ID, winner.ID, loser.ID);
    rumour = rumour.str() + "\n" + formatText(firstWins ? event->sParam1 : event->sParam2, firstName, secondName);
    sendMembers(event, data, place, winner.ID);
  } else {
    TradeMgr::Instance->EventEnter(event->ID, first.ID, second.ID);
    sendMembers(event, data, place);
  }
  // A change of 0 counts as unfriendly in the message.
  bool friendly = event->fParam1 > 0;
  sects().AddSchoolMsg(rumour, first.ID, second.ID, friendly ? 1 : 2, place, friendly ? 0 : 1);
  return true;
}

}  // namespace Tolvaran

#include "story/events/school_events.inc"
