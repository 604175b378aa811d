/*
 * Holds the stage in use, made on first request; null is replaced by a plain Stage, so Get() can
 * always dereference.
 */
#include "game/stage/stage.h"

namespace Tolvaran {

namespace {
Ref<Stage>& current() {
  static Ref<Stage> stage = new Stage;
  return stage;
}
}  // namespace

Stage& Stage::Get() { return *current(); }

void Stage::Set(const Ref<Stage>& stage) { current() = stage ? stage : Ref<Stage>(new Stage); }

MapPicture* Stage::get_MapPicture() {
  static Ref<MapPicture> silent = new MapPicture;
  return silent;
}

}  // namespace Tolvaran

#include "game/stage/stage.inc"
