/*
 * Runs a timed divination whose finish() draws once against chance(), records the fact Track about
 * the person sought if the draw succeeds, and shows a story either way.
 */
#include "work/toils/toil_track_shensun.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/gong_kind.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "npc/npc.h"
#include "practice/gods/god_practice.h"
#include "practice/npc_practice.h"
#include "world/outer/places_mgr.h"
#include "world/people/facts.h"
#include "world/people/jianghu_mgr.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

void ToilTrackShensun::OnStepToil(float, KStateQUnit* unit) {
  // Without a duration the progress is full at once, which also avoids dividing by 0.
  SetProgress(magic->Param1 > 0 ? unit->keeptime / magic->Param1 : 1);
  if (unit->keeptime >= magic->Param1) end(unit, true);
}

Str ToilTrackShensun::GetDesc() { return TFMgr::Get(type == 0 ? "六壬神算" : "神灵问踪"); }

float ToilTrackShensun::chance() const {
  // The dead can't be found, nor can the caster himself.
  if (SchoolGlobleMgr::Instance->IsJianghuNpcDie(tseed) || npc->get_JiangHuSeed() == tseed) return 0;
  NpcPractice& practice = *npc->get_Practice();
  GodPractice* god = npc->get_GongKind() == g_emGongKind::God ? practice.GodPracticeData.get() : nullptr;
  float sight = type == 0 ? float(practice.GetDaoHang(false)) / 100 : god ? float(god->Population) / 100000 : 0;
  // An insight of 5000 and 2 known facts give 50 * 2 * 0.01 = 1; 100000 believers with the same 2
  // give 0.02. Nothing known means no chance.
  return sight * float(JianghuMgr::Instance->GetKnowNpcDataCount(tseed)) * 0.01f;
}

void ToilTrackShensun::finish() {
  if (!m_bDid) return;
  auto& people = *JianghuMgr::Instance;
  Str name = people.GetJHNpcName(tseed, true, /*noschooljustname=*/true);
  // A successful draw isn't enough: if learn() returns false, the story of failure is shown.
  if (float odds = chance(); odds > 0 && World::RandomRate(odds) && people.learn(tseed, Fact::Track)) {
    Str place = PlacesMgr::Instance->GetPlaceDef(people.GetKnowNpcData(tseed)->place)->DisplayName;
    Stage::Get().ShowStory(GetDesc(), formatText(TFMgr::Get("成功得到{0}的行踪：{1}。"), name, place));
  } else {
    Stage::Get().ShowStory(GetDesc(), formatText(TFMgr::Get("未能得到{0}的行踪。"), name));
  }
}

}  // namespace Tolvaran

#include "work/toils/toil_track_shensun.inc"
