#pragma once
// Players' comments on things, methods and windows, and the disciples whom players send to fight each other. Both lie
// with the comment service; without its address there are none, and nothing is asked. Each section below has its file.
#include "game/i_manager_module.h"
#include "online/comments/comment_http_web_request.h"
#include "online/comments/comment_records.h"
#include "online/comments/comment_ui_def.h"

namespace Tolvaran {

class AreaBase;
class GongDef;
class Npc;
class Thing;
class ZhenShape;
enum class DLC;

// Where the comments of the open topic are shown.
struct CommentsView {
  virtual ~CommentsView() = default;
  virtual void ShowComments(const Str& commentName, const Str& commentMode,
                            const List<Ref<CommentNetworkDataForGet>>& list) = 0;
  virtual void TimedOut() = 0;
  virtual void LikeComment(const Str& commentName, const List<Ref<CommentNetworkDataForGet>>& list) = 0;
  virtual void UpdateSum(const Str& commentName, int userLikeSum) = 0;
};

class CommentMgr : public IManagerModule {
  GAME_CLASS(CommentMgr)
 public:
  static inline Ref<CommentMgr> Instance;

  bool get_PreInit() const override { return true; }
  bool get_PauseUpdate() const override { return true; }
  void InitConfig() override;
  void Init() override;
  void Destroy() override;
  void Update(float dt);  // in each frame, also in the menu and in a pause; real seconds
  using IManagerModule::Load, IManagerModule::Save;

  static bool get_Offered();  // there is a service, and it knows who the player is
  // By which others know the player, and what the service is told: that holds his secret.
  static Str get_NetworkID();
  static Str get_UserKey();
  HIDDEN static Str secretID();
  static Str get_UserName();

  // --- Topics (comment_topics.cpp). The answers can be null. ---
  struct CommentRandomGong {
    const char *Name, *Title;
  };
  static inline Dict<Str, Ref<CommentUIDef>> commentUIDefDict;
  static CommentUIDef* GetCommentData(const List<Str>& commentNamePrefixes);
  static Ref<CommentUIDef> GenCommentUIDef(const Str& type, const Str& name, const Str& title, const Str& desc,
                                           const Str& specialInlet = {}, bool fromMod = false);
  Ref<CommentUIDef> GetCommentUIDefFromNpc(OrNull<Npc> npc);
  Ref<CommentUIDef> GetCommentUIDefFromArea(OrNull<AreaBase> areaBase);
  Ref<CommentUIDef> GetCommentUIDefInThingInfo(OrNull<Thing> thing, OrNull<AreaBase> areaBase, int thingInfoIndex);
  Ref<CommentUIDef> GetCommentUIDefInZhenSuitInfo(OrNull<ZhenShape> zhenShape);
  Ref<CommentUIDef> GetCommentUIDefInGongInfo(const Str& commentGongSubclassType, OrNull<GongDef> gongDef);
  HIDDEN static const CommentRandomGong* RandomGongLevelToCommentRandomGong(int randomGongLevel);
  static Str GetCommentNameInNpcInfo(OrNull<Npc> npc, int npcInfoIndex);
  static Str GetCommentNameInJiangHuStoryInfo(int index);
  static Str GetCommentNameInZhenInfo(int index);
  static Str GetCommentNameInSchoolInfo(int index);
  static Str GetCommentNameInOutspreadInfo(int index);
  static Str GetDLCString();  // the packs that a shared disciple may depend on

  // --- The open topic ---
  void ShowCommentUI(OrNull<CommentUIDef> data, bool modal = false);
  // For windows of mods: their button to the comments, and what a tooltip tells of them. The first bool changes
  // nothing.
  void ConstructCommentUI(OrNull<Object> gObject, bool onlyOneListener, bool modal, const List<Str>& strs);
  void ConstructCommentUI(OrNull<Object> gObject, bool onlyOneListener, bool modal, OrNull<CommentUIDef> commentUIDef,
                          const Fn<Ref<CommentUIDef>()>& genDefFunc = {});
  Str UpdateCommentTips(OrNull<Object> gObject, const Str& previousTips, const Str& commentNameForTips);
  void DeconstructCommentUI();                   // ends all that is asked about it
  HIDDEN BORROWED CommentsView* view = nullptr;  // while its window is open
  const Str& get_currentCommentName() const { return currentCommentName_; }

  // --- What is known of comments (comment_cache.cpp) ---
  static inline CommentCache CommentCacheForGetOfLike = CommentCache::make();
  static inline CommentCache CommentCacheForGetOfTime = CommentCache::make();
  static void Load();
  static void Save();  // keeps only what the service has not sent back yet
  Ref<CommentNetworkDataForGet> GenFakeCommentNetworkData(const Str& msgID, const Str& msg, const Str& timestamp);

  // --- Its two lists, page by page (comment_lists.cpp) ---
  static constexpr const char* Like = "Like";
  static constexpr const char* Time = "Time";
  bool IsNetworkForGetOver = true;
  void LaunchCommentNetworkForGet(const Str& commentName, const Str& commentNetworkModeForGet);
  bool ResetTimedOut() const;  // both are shown, or rest

  // --- The player's own doing (comment_posting.cpp) ---
  static inline float CommentNetworkForAddTimer = 30;  // seconds since the last one
  static constexpr int CommentLengthLimit = 1500;
  static Str get_MessageOfSendComment();
  static Str get_MessageOfCensor();
  static Str get_MessageOfCooldown();
  static Str get_MessageOfEmptyComment();
  static Str get_MessageOfExceedLimit();
  static Str get_MessageOfModify();
  static Str get_MessageOfHide();
  bool LaunchCommentNetworkForAdd(CommentUIDef* def, const Str& comment, Out<Str> msgID, Out<Str> timestamp);
  void LaunchCommentNetworkForLike(CommentUIDef* def, const Str& commentId, bool likeComment);
  void LaunchCommentNetworkForSum(CommentUIDef* def);
  bool LaunchCommentNetworkForModify(CommentUIDef* def, const Str& commentId, const Str& msg, Out<Str> msgID,
                                     Out<Str> timestamp);
  void LauchCommentNetworkForHide(CommentUIDef* def, const Str& commentId);

  // --- Disciples at the service (npc_fight_requests.cpp). Null: it couldn't be asked. ---
  IWebRequest* LaunchCommentNetworkForUploadNpc(const Str& desc, OrNull<Npc> npc);
  IWebRequest* LaunchCommentNetworkForGetNpcFightData(const Str& shareid);
  IWebRequest* LaunchCommentNetworkForGetNpcFightDataRandom(float power, const Str& shareCode);
  IWebRequest* LaunchCommentNetworkForGetNpcFightEnd(const Str& shareid, OrNull<Npc> killer, int rs, int fighttype);
  IWebRequest* LaunchCommentNetworkForGetNpcFightLog(const Str& shareid);
  static Task<> WaitRequest(Ref<IWebRequest> webRequest);
  static Str GetNpcNetKey(Npc* npc);
  static Str GetCommentUploadSchoolName(int schoolid);
  static int GetCommentUploadNpcDay();
  static int GetCommentUploadWorldSaveID();

 private:
  // One order of the topic's comments.
  struct CommentList {
    const char* mode;
    CommentCache& cache;
    Ref<CommentHttpWebRequest> slot = make<CommentHttpWebRequest>();
    CommentTable shown;  // the topic's part of the cache, once something was asked
    int count = 0;       // of it when it was last handed over; -1: it has changed since
    int pages = 0;       // that have come
  };

  static Str timeNow();  // of Greenwich
  bool isOpen(CommentUIDef* def) const { return def && !def->Name.empty() && def->Name == currentCommentName_; }
  void takePage(CommentList& list, int page, const CommentReply& reply);
  void stepList(CommentList& list);
  void remember(CommentList& list, CommentNetworkDataForGet* own, const Str& replaced);
  static bool rests(const CommentList& list);
  void hearLike(const CommentReply& reply);
  IWebRequest* askOfFights(const Str& type, CommentHttpWebRequest::Fields texts, Str data = {},
                           const CommentHttpWebRequest::Fields& files = {}, int thingid = 0);
  void stepFight(CommentHttpWebRequest* request);

  Str currentCommentName_ = "";
  CommentList best_{Like, CommentCacheForGetOfLike}, newest_{Time, CommentCacheForGetOfTime};
  Ref<CommentHttpWebRequest> add_ = make<CommentHttpWebRequest>(), like_ = make<CommentHttpWebRequest>(),
                             sum_ = make<CommentHttpWebRequest>(), modify_ = make<CommentHttpWebRequest>(),
                             hide_ = make<CommentHttpWebRequest>();
  List<Ref<CommentHttpWebRequest>> comment4NpcFight = List<Ref<CommentHttpWebRequest>>::make();  // waited for
  List<Ref<CommentHttpWebRequest>> commentInCache = List<Ref<CommentHttpWebRequest>>::make();    // free
  int requstidx = 0;
};

}  // namespace Tolvaran
