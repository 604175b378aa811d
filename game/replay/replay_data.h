#pragma once

namespace Tolvaran {

enum class g_emReplayDataType;
class ReplayStream;

// One input of the player, with the frame of the world in which it came. The kinds stand in ui/replay.
class ReplayData : public Object {
  GAME_CLASS(ReplayData)
 public:
  int FrameCount = 0;

  virtual g_emReplayDataType get_DataType() const = 0;
  virtual bool Check() { return true; }  // false: it has to wait for the interface
  // What the interface needs before the world goes on
  HIDDEN virtual int framesAfterwards() const { return 0; }
  HIDDEN virtual float secondsAfterwards() const { return 0; }
  HIDDEN virtual void passFields(ReplayStream& stream) = 0;
  virtual void Do() = 0;  // does nothing when what it is about no longer exists
};

}  // namespace Tolvaran
