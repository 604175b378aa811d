#pragma once
#include "defs/def_base.h"
#include "game/i_manager_module.h"

namespace Tolvaran {

class AreaBase;
class GongDef;
class Thing;

// A topic that players can comment on.
class CommentUIDef : public DefBase {
  GAME_CLASS(CommentUIDef)
 public:
  Str Name, Notes, Title, Desc, Tips;
  Str SpecialInlet;  // another way to open it than its button
  bool m_bFromMod = false;
};

// Players' comments on things, methods and windows.
class CommentMgr : public IManagerModule {
  GAME_CLASS(CommentMgr)
 public:
  static inline Ref<CommentMgr> Instance;

  bool get_PreInit() const override { return true; }
  bool get_PauseUpdate() const override { return true; }
  void InitConfig() override {}
  void Init() override { Instance = this; }
  void Destroy() override { Instance = nullptr; }
  using IManagerModule::Load, IManagerModule::Save;

  static void Load() { LATER("the file of known comments"); }
  static void Save() { LATER("the file of known comments"); }
  Ref<CommentUIDef> GenCommentUIDef(const Str& /*type*/, const Str& /*name*/, const Str& /*title*/, const Str& /*desc*/,
                                    const Str& /*specialInlet*/ = {}, bool /*fromMod*/ = false) {
    return LATER("topics of comments");
  }
  Ref<CommentUIDef> GetCommentUIDefInThingInfo(Thing*, AreaBase*, int /*page*/) { return LATER("topics of comments"); }
  Ref<CommentUIDef> GetCommentUIDefInGongInfo(const Str& /*view*/, GongDef*) { return LATER("topics of comments"); }
  void UpdateCommentTips(Object* /*element*/, const Str& /*previousTips*/, const Str& /*topic*/) {
    LATER("comments in tooltips");
  }
  void ShowCommentUI(CommentUIDef*, bool /*modal*/ = false) {}  // this game shows no window of comments
};

}  // namespace Tolvaran
