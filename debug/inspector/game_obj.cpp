#include "debug/inspector/game_obj.h"

#include "engine/scene/scene_object.h"

namespace Tolvaran::RemoteDebugger {

GameObj::GameObj(const Engine::SceneObject& object)
    : m_szName(object.name.sv()),
      m_nInstanceID(object.id()),
      m_nParentID(object.parent() ? object.parent()->id() : -1),
      m_nLayer(object.layer),
      m_szTag(object.tag.sv()),
      m_bActive(object.active()) {
  for (auto& child : object.children()) m_childrenID.Add(child->id());
}

}  // namespace Tolvaran::RemoteDebugger

#include "debug/inspector/game_obj.inc"
