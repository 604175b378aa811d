#include "save/version_correct.h"

#include "game/game_watch.h"
#include "game/world.h"
#include "map/map.h"
#include "save/miscellaneous_save_mgr.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing_mgr.h"
#include "things/world_warehouse.h"

namespace Tolvaran {

void VersionCorrect::Correct() {
  // Each one mends saves up to a version.
  using Fix = void (VersionCorrect::*)();
  static constexpr std::pair<Fix, float> fixes[] = {
      {&VersionCorrect::IllHandFix, 0.99053f},     {&VersionCorrect::TongLingFix, 0.981f},
      {&VersionCorrect::CnagJingFix, 0.981f},      {&VersionCorrect::DestoryIllegalNpc, 0.9737f},
      {&VersionCorrect::RestartSecret66, 0.9718f}, {&VersionCorrect::ReturnNoQianKunJieMat, 1.081f},
      {&VersionCorrect::UnlockCapeMade, 1.1701f},
  };
  for (auto& [fix, lastVersion] : fixes)
    if (GameWatch::Instance()->LoadVersion <= lastVersion) (this->*fix)();
}

void VersionCorrect::IllHandFix() { LATER("handbook entries of old saves"); }
void VersionCorrect::TongLingFix() { LATER("spirits of old saves"); }
void VersionCorrect::CnagJingFix() { LATER("the scripture pavilion of old saves"); }
void VersionCorrect::DestoryIllegalNpc() { ThingMgr::Instance->DestoryIllegalNpc(); }
void VersionCorrect::RestartSecret66() { LATER("a lost secret of old saves"); }

void VersionCorrect::ReturnNoQianKunJieMat() { LATER("the lost material of the space ring"); }

void VersionCorrect::UnlockCapeMade() {
  constexpr int Message = 34200;
  constexpr std::pair<g_emWorldFlag, const char*> capes[] = {
      {g_emWorldFlag::Boss_FinishJiaoLong, "Item_Cape_Sp3"},
      {g_emWorldFlag::Boss_FinishXiongFeng, "Item_Cape_Sp2"},
      {g_emWorldFlag::Boss_FinishZhulong, "Item_Cape_Sp8"},
      {g_emWorldFlag::Boss_FinishZhulong, "Item_Cape_Sp9"},
  };
  for (auto& [flag, cape] : capes)
    if (World::Instance->GetFlag(flag) > 0) ThingMgr::Instance->UnlockMade(cape, Message);
}

}  // namespace Tolvaran
