#pragma once
#include "debug/inspector/i_object.h"

namespace Tolvaran::Engine {
class SceneObject;
}

namespace Tolvaran::RemoteDebugger {

// A scene object, as the tool shows it in its tree
class GameObj : public IObject {
  GAME_CLASS(GameObj, RECORD)
 public:
  GameObj() = default;
  HIDDEN explicit GameObj(const Engine::SceneObject& object);

  Str m_szName;
  int m_nInstanceID = 0;
  int m_nParentID = -1;  // -1: stands at the top
  List<int> m_childrenID = List<int>::make();
  int m_nLayer = 0;
  Str m_szTag;
  bool m_bActive = false;
  bool m_bStatic = false;  // nothing here is
  bool m_bExpand = false;  // the tool's own

  Str GetTypeName() const override { return "SceneObject"; }
  Str GetValueName() const override { return m_szName; }
};

}  // namespace Tolvaran::RemoteDebugger
