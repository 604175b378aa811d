/*
 * Reads text files below the player's save folder, and sets members of objects by name from text.
 * The second part goes through the class's own member table, so a settings text can name a member
 * without code for it.
 */
#include "save/save_load_helper.h"

#include <filesystem>

#include "core/tables/members.h"
#include "save/my_player_prefs.h"
#include "save/player_file.h"

namespace Tolvaran {

Str SaveLoadHelper::GetSaveFolder() { return MyPlayerPrefs::GetSaveFolder(); }

Str SaveLoadHelper::LoadContent(const Str& savePath, const Str& key) {
  auto file = PlayerFile::read(GetSaveFolder() + "/" + savePath, key);
  if (!file) return nullptr;
  // Another player's file is logged and gives null, the same result as a missing one.
  if (file->isMine()) return file->text;
  KLog::Err("无法读取其他用户的{0}文件", std::filesystem::path(savePath.str()).extension().string());
  return nullptr;
}

void SaveLoadHelper::TryFillFileInfo(const Str& property, const Str& value, Object* self) {
  auto type = self->getClass();
  auto member = type->find(property);
  if (!member || !member->field) return KLog::Warn("Type:{0}没有找到字段:{1}请检查配置文件", type->name, property);
  void* place = member->place(self);
  // The list is built anew and then stored, so "3,5" replaces the former elements with two new
  // ones.
  if (member->type->kind == Kind::List) {
    auto container = member->type->create(member->type);
    // Keeps the new list alive until it is stored in the member.
    Ref<Object> kept = container;
    for (std::string_view part : splitText(value, ",")) readText(*member->type->element, part, container->add(nullptr));
    store(*member->type, place, Value(Kind::List, container));
  } else if (!readText(*member->type, value, place)) {
    KLog::Err("Type:{0}.{1}字段反序列化为{2}类型失败,请检查配置文件.错误为:{3}", type->name, property,
              member->type->name, value);
  }
}

}  // namespace Tolvaran
