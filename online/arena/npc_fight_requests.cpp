// The questions about players' disciples. Several may run at once; each has an object of its own, used again later.
#include "core/files/script_reach.h"
#include "core/script/faults.h"
#include "core/text/name_hash.h"
#include "core/text/units.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "game/world.h"
#include "npc/npc.h"
#include "online/arena/npc_fight_online.h"
#include "online/arena/strangers_pack.h"
#include "online/comments/comment_mgr.h"
#include "online/comments/p_invoke.h"
#include "save/seven_zip_helper.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/rpg/sl_rpg.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

namespace {

constexpr float Patience = 60;  // seconds

// Null outside an adventure; the callers below then turn to World.
SL_RPG* stay() { return inAdventure() ? RPGMapMgr::RPGNow.get() : nullptr; }

// "48,KEY": the record's number, and what allows to replace it
void takeUploaded(CommentHttpWebRequest& request, const std::string& answer) {
  auto parts = splitText(answer, ",");
  auto record = parseNumber<int>(parts[0]);
  Npc* npc = Npc::byId(request.thingid);
  // Must come before parts[1] is read: the answer "48" has no second part and throws here. The
  // disciple is looked up anew by his id, and may be gone by the time the answer comes.
  if (parts.size() < 2 || !record || !npc) throw std::runtime_error("a disciple was sent, but not filed");
  World::Instance->SaveNpcUploadKey(npc, *record, parts[1]);
  request.lastResponsev = npc->ShareCode;
}

// Files an answer by the mode of its request. One with another state than 200, or without text, is
// dropped, and lastResponsev stays null as askOfFights left it. The mode "fightend" has no branch,
// so its answer isn't used.
void takeAnswer(CommentHttpWebRequest& request, const CommentReply& reply) {
  constexpr int Well = 200;
  Str answer = reply.text();
  if (reply.state != Well || answer.empty()) return;
  NpcFightOnline& known = *World::Instance->FightOnline;
  if (request.mode == "upload") {
    takeUploaded(request, answer.str());
  } else if (request.mode == "getdata" || request.mode == "getrdata") {
    auto info = fromJson<CommentNetworkDataForGetNpcFightData>(answer, "the comment service");
    if (!info) return;
    // The answer brings a number, not a code: id 48 gives 48 + 10000 = 10048, in hexadecimal
    // "2740".
    Str code = NpcFightOnline::shareCodeOf(info->id);
    known.SetNpcInfo(code, info);
    request.lastResponsev = code;
  } else if (request.mode == "fightlog") {
    JsonReader in(answer, "the comment service");
    NpcFightOnline::Log log;
    ObjectReader(in).value(typeOf<NpcFightOnline::Log>, &log);
    if (!log) return;
    // The list may hold null entries; without them, whoever reads the log needn't check each line.
    log.RemoveAll([](auto& line) { return !line; });
    known.SetNpcFightLog(request.shareid, log);
  }
}

// Scripts choose the codes, and the service keeps what it gets: no other text goes out in place of one.
std::string codeIn(const Str& text) {
  constexpr size_t Longest = 8;
  // "2740" passes, while "27G0" becomes an empty text and the question still goes out with that.
  // The cast is needed because isxdigit isn't defined for negative chars.
  const bool isCode =
      text.size() <= Longest && std::ranges::all_of(text.sv(), [](char c) { return std::isxdigit(uint8_t(c)); });
  return isCode ? text.str() : std::string();
}

// Scripts can put a whole letter in the place of a name, and others would read it.
Str shortName(const Str& name) {
  constexpr size_t Longest = 100;
  return firstUnits(name, Longest);
}

}  // namespace

// The questions have most of their values in fields of their own; only an upload fills the others.
IWebRequest* CommentMgr::askOfFights(const Str& type, CommentHttpWebRequest::Fields texts, Str data,
                                     const CommentHttpWebRequest::Fields& files, int thingid) {
  // Null tells the caller that nothing was asked, here as well as when data comes out empty.
  if (!get_Offered()) return nullptr;
  if (data.isNull()) data = PInvoke::GenCommentNetworkUriFormatForUploadNpc(secretID(), type);
  if (data.empty()) return nullptr;
  Ref<CommentHttpWebRequest> request;
  if (commentInCache.empty()) {
    request = new CommentHttpWebRequest;
  } else {
    // The Ref takes hold of the request before RemoveAt drops it from the cache.
    request = commentInCache.first();
    commentInCache.RemoveAt(0);
  }
  comment4NpcFight.Add(request);
  request->inFightUsing = true;
  // Each use gets a new number, even if the object is an old one; WaitRequest relies on that to
  // tell the uses apart.
  request->requsetidx = requstidx++;
  request->mode = type;
  request->thingid = thingid;
  // A request from the cache still has its last answer, which mustn't be taken for the new one.
  request->lastResponsev = nullptr;
  texts.insert(texts.begin(), {"data", data.str()});
  // The callback has only a bare pointer. The request is kept by comment4NpcFight, and later by
  // commentInCache once stepFight has moved it.
  request->postParts({}, texts, files, [request = request.get()](const CommentReply& reply) {
    // Comes first because takeAnswer can throw, and the request has to count as answered even
    // then.
    request->inFightUsing = false;
    takeAnswer(*request, reply);
  });
  return request;
}

// Callers read the answer from the request, even when it is free again.
void CommentMgr::stepFight(CommentHttpWebRequest* request) {
  // Stays in the list while it waits, for up to 60 seconds; after that it is ended and freed
  // without an answer.
  if (request->inFightUsing && !request->timedOut(Patience)) return;
  request->inFightUsing = false;
  request->end();
  // Remove may drop the last other hold on the request, so keep carries it over into the cache.
  Ref keep = request;
  comment4NpcFight.Remove(request);
  commentInCache.Add(keep);
}

IWebRequest* CommentMgr::LaunchCommentNetworkForUploadNpc(const Str& desc, Npc* npc) {
  if (ScriptActs::now()) throw std::runtime_error("only the player himself shares his people");
  if (!npc || !get_Offered()) return nullptr;
  Str now = timeNow();
  Str data = PInvoke::GenCommentNetworkUriFormatForUploadNpc(secretID(), "upload", shortName(npc->GetName()), desc,
                                                             shortName(GetCommentUploadSchoolName(npc->GetSchoolID())),
                                                             npc->ID, GetCommentUploadWorldSaveID(), now);
  Str body = packForStrangers(RPGMapMgr::Instance->GetNpcPackString(npc));
  // The id at the end becomes thingid, by which takeUploaded finds the disciple again.
  return askOfFights("upload",
                     {{"key", shortName(World::Instance->GetNpcUploadKey(npc->ID)).str()},
                      {"fightpower", formatText("{0:F2}", World::Instance->GetNpcFightPower(npc))},
                      {"updateday", std::to_string(GetCommentUploadNpcDay())},
                      {"fileinfo", GameWatch::Instance()->LoadFileCreateT.str()},
                      {"dlc", GetDLCString().str()}},
                     data, {{"testfile", SevenZip::SevenZipHelper::Zip(body)}}, npc->ID);
}

IWebRequest* CommentMgr::LaunchCommentNetworkForGetNpcFightData(const Str& shareid) {
  // On success lastResponsev holds the code made from the record's number, and the record itself
  // is in FightOnline under that code.
  return askOfFights("getdata", {{"shareid", codeIn(shareid)}});
}

IWebRequest* CommentMgr::LaunchCommentNetworkForGetNpcFightDataRandom(float power, const Str& shareCode) {
  return askOfFights(
      "getrdata",
      {{"power", formatText("{0:F2}", power)}, {"shareCode", codeIn(shareCode)}, {"dlc", GetDLCString().str()}});
}

IWebRequest* CommentMgr::LaunchCommentNetworkForGetNpcFightEnd(const Str& shareid, Npc* killer, int rs, int fighttype) {
  if (!killer || !get_Offered()) return nullptr;
  // Scripts report the fights. Those of mods could give the fighter any name, and others would read it.
  const bool isNamed = !ScriptActs::now() || !Faults::afterMods;
  // If a script reports while afterMods is set, the fight is still sent, but with name and sect
  // left empty.
  Str data = PInvoke::GenCommentNetworkUriFormatForUploadNpc(
      secretID(), "fightend", isNamed ? shortName(killer->GetName()) : Str(), {},
      isNamed ? shortName(GetCommentUploadSchoolName(killer->GetSchoolID())) : Str());
  return askOfFights("fightend",
                     {{"npckey", codeIn(killer->ShareCode)},
                      {"tshareid", codeIn(shareid)},
                      {"result", std::to_string(rs)},
                      {"fighttype", std::to_string(fighttype)}},
                     data);
}

IWebRequest* CommentMgr::LaunchCommentNetworkForGetNpcFightLog(const Str& shareid) {
  auto request = askOfFights("fightlog", {{"tshareid", codeIn(shareid)}});
  // takeAnswer files the log under shareid, so it must be set before the answer arrives.
  // askOfFights doesn't set it, and a reused request may still have an earlier one. If nothing was
  // asked, own is null.
  if (auto own = as<CommentHttpWebRequest>(request)) own->shareid = shareid;
  return request;
}

Task<> CommentMgr::WaitRequest(Ref<IWebRequest> webRequest) {
  // The object may be given to another question while somebody waits. Its number differs then, and
  // the wait ends instead of lasting until a stranger's answer. A null request ends it at once.
  int index = webRequest ? webRequest->get_RequestIdx() : 0;
  while (webRequest && webRequest->get_IsWaitReceive() && webRequest->get_RequestIdx() == index) co_await NextFrame();
}

// --- Who uploads: on an adventure the sect is away, but it is still theirs ---

Str CommentMgr::GetCommentUploadSchoolName(int schoolid) {
  // Only school -1 takes its name from the adventure, and only if one is set there; the others are
  // looked up as usual.
  if (schoolid == -1 && stay() && !stay()->SchoolName.empty()) return stay()->SchoolName;
  return SchoolGlobleMgr::Instance->GetSchoolName(schoolid, true);
}
int CommentMgr::GetCommentUploadNpcDay() { return stay() ? stay()->Day : World::Instance->DayCount; }
int CommentMgr::GetCommentUploadWorldSaveID() { return stay() ? stay()->WorldSaveID : World::Instance->SaveID; }

// Joins four hashes: the player's id, the world's save, the disciple's ID and the text in
// LoadFileCreateT. ID 7 in two saves thus gets keys that differ in their second part. Another
// order or another part would change the keys of all disciples.
Str CommentMgr::GetNpcNetKey(Npc* npc) {
  auto hash = [](const Str& text) { return nameHash(text); };
  return formatText("{0}-{1}-{2}-{3}", hash(get_NetworkID()), hash(std::to_string(GetCommentUploadWorldSaveID())),
                    hash(std::to_string(npc->ID)), hash(GameWatch::Instance()->LoadFileCreateT));
}

}  // namespace Tolvaran
