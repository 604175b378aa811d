#pragma once
// All buttons by what is selected. Replays name a button by its place in the list, so that places never change.
#include "ui/actions/thing_ui_action_bnt_base.h"

namespace Tolvaran {

class ThingUICommandDefine : public Object {
  GAME_CLASS(ThingUICommandDefine)
 public:
  using Buttons = List<Ref<ThingUIActionBntBase>>;

  // Adds and removes a command of the thing; adding it removes the linked ones.
  class ThingUIActionBntCMD : public ThingUIActionBntBase {
    GAME_CLASS(ThingUIActionBntCMD)
   public:
    Str CommandName;
    List<Str> Links;

    explicit ThingUIActionBntCMD(const Str& command = {}, const Value& unused = {}, const List<Str>& links = {});
    void DoAct(Thing* t, OrNull<AreaBase> area);
    bool CheckActed(Thing* t, OrNull<AreaBase> area);
  };

  static const Dict<g_emSelectThingSort, Buttons>& get_sThingUICommands();
  static const Dict<g_emSelectThingSort, Buttons>& get_sThingUIFightCommands();
  // What a window offers for this selection.
  static Buttons Offered(g_emSelectThingSort sort, OrNull<Thing> t, OrNull<AreaBase> area, bool several = false);

  // Buttons that lead through several choices (workshops.cpp)
  static void DoBookShelfCommand(Thing* thing, OrNull<AreaBase> area);
  static void DoRefiningCommand(Thing* t, OrNull<AreaBase> a);
  static void DoRefiningDanCommand(Thing* t, OrNull<AreaBase> a);
};

}  // namespace Tolvaran
