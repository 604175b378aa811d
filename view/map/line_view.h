#pragma once
// Lines over the map, by number: ways, links between things, targets.
#include "engine/visual/line_renderer.h"

namespace Tolvaran {

class NpcView;
class Thing;

// One end of a line that follows what it is tied to.
class LinkData : public Object {
  GAME_CLASS(LinkData)
 public:
  Vec3 Pos;
  int ThingID = 0;  // 0: the place
};

class LineView : public Engine::Component {
  GAME_CLASS(LineView)
 public:
  Ref<NpcView> View;  // where all of its lines begin

  void SetLine(const List<Vec3>& poss, int index, std::optional<Vec3> beginpos = {});
  void SetLine(const List<int>& keys, int index, std::optional<Vec3> beginpos = {});
  void SetLine(int index);  // ends it
  void SetLineBegin(int id, OrNull<Thing> t, std::optional<Vec3> pos = {});
  void ClearLineBegin(int id) { lineBegin.Remove(id); }
  void LinkTarget(Vec3 pos, int index);
  void LinkTarget(Thing* t, int index);
  void SetColor(Color c, int index);
  void SetWidth(float sw, float ew, int index);
  HIDDEN Engine::LineRenderer* GetLine(int index, bool create = true);

 protected:
  void onLateFrame() override;

 private:
  std::optional<Vec3> placeOf(const LinkData& end) const;

  std::unordered_map<int, Engine::Handle<Engine::LineRenderer>> lines;
  Dict<int, Ref<LinkData>> links = Dict<int, Ref<LinkData>>::make();
  Dict<int, Ref<LinkData>> lineBegin = Dict<int, Ref<LinkData>>::make();
};

}  // namespace Tolvaran
