#pragma once
#include "practice/formations/zhen.h"
#include "ui/bindings/UI_AccidentZhen.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class FormationPreview;
class ISelectAdditionUpdate;

// The last look before a formation is formed: it is shown round its core, and a click on a ring changes who stands
// there.
class Wnd_AccidentZhen : public SingletonWindowEx<Wnd_AccidentZhen, UI::InGame::UI_AccidentZhen> {
  GAME_CLASS(Wnd_AccidentZhen)
 public:
  Wnd_AccidentZhen();
  ~Wnd_AccidentZhen() override;

  static bool MakeAccidentZhen(OrNull<ZhenScheme> scheme);  // false: its core can't lead it now
  // Why nobody can be called together by him now; empty if he can do it.
  HIDDEN static Str whyNotBy(Npc* leader);
  int NodeAt(Vec3 picture) const;  // -1: none
  Vec3 PlaceOfNode(int node) const;
  void ChooseMember(int node);

  bool get_PauseWhenUiOpen() const override { return true; }
  void OnInit() override;
  void OnShown(const Objects& objs) override;
  void OnHide() override;

 private:
  void UpdateInfo();
  void makeZhen();

  Ref<ZhenShape> zShape;
  List<Ref<Npc>> useNpc;  // by node, null for nobody
  Ref<Zhen> z4Info;
  Ref<ISelectAdditionUpdate> rings_;
  std::unique_ptr<FormationPreview> preview_;
};

}  // namespace Tolvaran
