/*
 * Fills definitions with values through their type information, lets the editors' writers turn
 * them into XML, cuts them with MadeByPlayer::cut and writes them again. The same text must come
 * out, so the cut takes nothing that an editor writes. For modifiers, esotericas and formulas, the
 * cut definition is also compared with what is read back from the text, so nothing else may be
 * left. Items are tried once for each of five kinds that a player can make, and buildings are
 * refused.
 */
#include <filesystem>

#include "core/files/file_io.h"
#include "core/state/raised.h"
#include "core/xml/xml.h"
#include "core/xml/xml_form.h"
#include "defs/enums/cust_item_type.h"
#include "defs/enums/item_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/enums/weapon_kind.h"
#include "defs/thing_def.h"
#include "mods/made_by_player.h"
#include "practice/esoterica_def.h"
#include "practice/formula_defs.h"
#include "story/modifiers/modifier_def.h"
#include "things/enums/item_lable.h"
#include "things/made_items/xml_helper.h"

using namespace Tolvaran;

namespace {

// Gives every member that a file can set a value which no definition has by itself.
void fill(const Type& type, void* place, int depth = 0) {
  // Definitions can contain each other, so the depth is limited; what lies deeper keeps its own
  // value. Some is merely a number that is unlikely to be a default, and texts get it too.
  constexpr int Deepest = 6, Some = 7;
  if (depth > Deepest) return;
  if (type.kind == Kind::Object) {
    const Ref<Object> record = type.getClass() ? type.getClass()->create() : nullptr;
    if (!record) return;
    for (auto& field : XmlForm::of(type.getClass()).fields)
      if (field.place != XmlForm::Place::Rest && field.member->field)
        fill(*field.member->type, field.member->place(record), depth + 1);
    *static_cast<Ref<Object>*>(place) = record;
  } else if (type.kind == Kind::List) {
    const Ref<Container> list = type.create(&type);
    // One element is enough to make the list differ from an empty one.
    fill(*type.element, list->add(nullptr), depth + 1);
    *static_cast<Ref<Object>*>(place) = list;
  } else if (type.kind == Kind::Enum) {
    // The second value, since the first is often the one that a member has by itself. An enum
    // needs at least two values for this.
    store(type, place, type.getEnum()->values[1].second);
  } else if (isNumber(type.kind) || type.kind == Kind::Text) {
    store(type, place, Some);
  }
}
template <class Def>
Ref<Def> everything() {
  Ref<Def> def;
  fill(typeOf<Ref<Def>>, &def);
  return def;
}

template <class Def, class Write>
std::string cut(Ref<Def>& def, Write write) {
  // The same file is written twice, before and after the cut, and read at once each time.
  const std::string file = std::filesystem::temp_directory_path() / "made.xml";
  const auto textOf = [&](Def& written) {
    EXPECT_TRUE(write(file, &written).isNull());
    return readFile(file).value_or("");
  };
  // Has to come before the cut, which changes the definition itself. The caller gets this text,
  // and finds its own definition cut.
  const std::string text = textOf(*def);
  const Raised reads(MadeByPlayer::reads, true);
  EXPECT_TRUE(MadeByPlayer::cut(def));
  EXPECT_EQ(textOf(*def), text) << "something that the editor has written doesn't count";
  return text;
}

// The pointer to a member says in which list of the file's root the definition is found when the
// text is read back.
template <class Defs, class Def>
void expectNothingElse(List<Ref<Def>> Defs::*list) {
  auto def = everything<Def>();
  const std::string text =
      cut(def, [](const Str& file, Def* written) { return XmlHelper::CreateXmlFile(file, written); });
  EXPECT_EQ(toXml(def), toXml((fromXml<Defs>(text).get()->*list)[0]));
}

TEST(MadeForms, HoldWhatTheEditorsWriteAndNothingElse) {
  expectNothingElse(&ModifierDefs::Defs);
  expectNothingElse(&EsotericaDefs::datas);
  expectNothingElse(&DanFormulaDefs::Defs);

  using enum g_emItemKind;
  using Lable = g_emItemLable;
  // Which kind and label an item has for each type that the editor offers. The values that fill()
  // gives wouldn't fit together, so they are replaced by these.
  const std::tuple<CustItemType, g_emItemKind, Lable> items[] = {
      {CustItemType::Dan, Consumable, Lable::Dan},        {CustItemType::Cost, Consumable, Lable::None},
      {CustItemType::Armor, Equipment, Lable::Trousers},  {CustItemType::Weapon, Equipment, Lable::Weapon},
      {CustItemType::OtherEquip, Equipment, Lable::None},
  };
  for (auto& [type, kind, lable] : items) {
    auto item = everything<ThingDef>();
    item->Type = g_emThingType::Item;
    item->Item->Kind = kind;
    item->Item->Lable = lable;
    item->Item->Equip->WeaponKind = g_emWeaponKind::Bow;
    cut(item, [type = type](const Str& file, ThingDef* def) { return XmlHelper::CreateXmlFile(file, def, type); });
    // All three were filled before, and the editor writes none of them for items, so the cut has
    // to empty them.
    EXPECT_TRUE(!item->Item->Fish && !item->Building && item->ClassName.empty());
  }
  // The one within cut() has ended with each call, so the flag is raised again for the building.
  const Raised reads(MadeByPlayer::reads, true);
  auto building = everything<ThingDef>();
  building->Type = g_emThingType::Building;
  EXPECT_FALSE(MadeByPlayer::cut(building));
}

}  // namespace
