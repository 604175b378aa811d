// What the head of a save says of its game.
#include <filesystem>

#include "assets/tf_mgr.h"
#include "core/files/file_io.h"
#include "core/log/log.h"
#include "core/text/date.h"
#include "core/text/format.h"
#include "core/time/machine.h"
#include "engine/app/guarded.h"
#include "game/define/game_define.h"
#include "game/difficulty_mgr.h"
#include "game/difficulty_pack.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "map/affix_mgr.h"
#include "mods/mods_mgr.h"
#include "npc/npc.h"
#include "online/user_mgr.h"
#include "save/save_mgr.h"
#include "save/seven_zip_helper.h"
#include "story/events/game_event_mgr.h"
#include "story/mutations/mutation_mgr.h"
#include "story/progress/challenge_mgr.h"
#include "things/thing_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

namespace fs = std::filesystem;

namespace {

// Below level 1 both texts stay at the one for no sect, though the master's name may already be
// set. Otherwise the second becomes members and limit, such as "12/20" for 12 members where the
// level allows 20.
void describeSect(SaveHead& head, SchoolMgr& sect) {
  if (auto master = Npc::byId(sect.MasterID)) head.Master = master->GetName();
  head.SchoolLevel = head.SchoolRemenberNum = TFMgr::Get("无门派");
  if (int(sect.Level) <= 0) return;
  head.SchoolLevel = GameDefine::SchoolLevelTxts.get(sect.Level);
  head.SchoolRemenberNum = formatText("{0}/{1}", sect.GetNpcCount(), GameDefine::GetSchoolMaxNpc(sect.Level));
}

// The two counts are tested differently: ShowChallenge needs exactly 1, so 2 gives false, while
// Perfect holds from 1 upwards.
void describeChallenge(SaveHead& head, ChallengeMgr& challenge) {
  head.SaveChallenge = challenge.GetSaveHead();
  head.ShowChallenge = challenge.GetCount("PopupPanel") == 1;
  head.Perfect = challenge.GetCount("Perfect") > 0;
}

// The game is worth more than what the list of saves says of it.
template <class F>
void describe(F part) {
  Engine::guarded("the head of a save", part);
}

// Reads the head, lets the caller change it in memory and puts it back before the same body. A
// negative V ends this without a log entry. Exceptions are logged and go no further, so callers
// don't learn whether the file changed.
void rewriteHead(const Str& file, const std::function<void(SaveHead&)>& change) {
  try {
    Ref head = GameUlt::GetSaveHead(file);
    if (head->V < 0) return;
    change(*head);
    SaveMgr::writeHead(file, head);
  } catch (const std::exception& e) {
    KLog::Err("路径为:{0}的save文件.无法解密,可能因为文件已损坏 {1}", file, e.what());
  }
}

}  // namespace

// Managers that don't exist are passed over, and their fields stay as the new head has them.
Ref<SaveHead> SaveMgr::GetSaveHead(float v, g_emGameMode mode) const {
  Ref head = new SaveHead;
  head->V = v;
  head->M = mode;
  head->U = formatDate(Machine::now(), "yyyy-MM-dd HH:mm:ss");
  if (!FixSave) head->UserID = UserMgr::Instance()->get_UserID();
  for (DLC pack : GameDefine::get_AllDlcs()) head->DLCs.Add(int(pack));
  ModsMgr::Instance->SetupSaveData(head->Ms);
  // Made even when no pack is closed, so the head then holds an empty list.
  head->CloseDlCs = List<int>::make();
  for (DLC pack : DifficultyMgr::ClosedDLC) head->CloseDlCs.Add(int(pack));
  head->Level = DifficultyMgr::ConstraintLevel;
  if (auto world = World::Instance.get()) {
    head->GameTime = world->get_TolSecond();
    head->Year = world->YearCount;
    head->YearDay = world->YearDayCount;
  }
  if (SchoolMgr::Instance && ThingMgr::Instance) describe([&] { describeSect(*head, *SchoolMgr::Instance); });
  if (ChallengeMgr::Instance) describe([&] { describeChallenge(*head, *ChallengeMgr::Instance); });
  if (auto pack = GameEventMgr::Instance ? GameEventMgr::Instance->GetDifPack() : nullptr) head->SetLv = pack->szSetLv;
  if (AffixMgr::Instance) head->Affix = AffixMgr::Instance->CurSaveAffix;
  if (MutationMgr::Instance) describe([&] { head->MutationInfo = MutationMgr::Instance->GetMutationExtentInfo(); });
  return head;
}

// Needs a running world, as its mode goes into the head.
void SaveMgr::describeNow() { described_ = GetSaveHead(GameWatch::get_AppVersion(), World::Instance->GameMode); }

// Behind a head that can't be read, nobody knows where the body begins. That of a packed save has a fixed place, unless
// its head is longer.
void SaveMgr::copyWithHead(const Str& file, SaveHead* head, const Str& target) {
  int length = 0;
  // The whole file is in memory before anything is written, so the target may be the file itself,
  // as in writeHead.
  const auto bytes = readFile(file.str());
  if (!bytes || GameUlt::GetSaveHead(file, length)->V < 0) throw std::runtime_error("no head");
  std::string text = GameUlt::SaveHeadText(head).str();
  size_t body = size_t(length);
  if (!head->T) {
    // Padding only lengthens. If the block were 1000 bytes, a new head of 400 would be filled with
    // zeros to 1000, and one of 1100 would stay 1100. The old body is then taken from 1000, or
    // from 1200 if the old head was that long.
    text.resize(std::max(text.size(), SevenZip::SevenZipHelper::HeadBlock), '\0');
    body = std::max(body, SevenZip::SevenZipHelper::HeadBlock);
  }
  // Thrown before the write, so the target is still untouched. A body of no bytes passes.
  if (body > bytes->size()) throw std::runtime_error("no body");
  writeFile(target.str(), text.append(*bytes, body));
}

void SaveMgr::writeHead(const Str& file, SaveHead* head) {
  const fs::perms rights = fs::status(file.str()).permissions();  // the player may have made it read-only
  copyWithHead(file, head, file);
  // Replaces all permission bits with those read before the write.
  fs::permissions(file.str(), rights);
}

void SaveMgr::DoBindToUser(const Str& filepath, const Str& toUser) {
  rewriteHead(filepath, [&](SaveHead& head) { head.UserID = toUser; });
}

// Both fields change in one rewrite, so the file never holds the new user with the former ID.
void SaveMgr::DoSaveID(const Str& filepath, const Str& userID, int64_t ID) {
  rewriteHead(filepath, [&](SaveHead& head) {
    head.UserID = userID;
    head.SaveID = ID;
  });
}

}  // namespace Tolvaran
