// Talismans as items: drawn after a spell, or full of imagination.
#include "assets/tf_mgr.h"
#include "core/files/tab_table.h"
#include "core/random/grandom.h"
#include "core/text/string_util.h"
#include "game/world.h"
#include "mods/mods_mgr.h"
#include "npc/item_equpt_data.h"
#include "practice/practice_mgr.h"
#include "story/modifiers/modifier_def.h"
#include "things/item_random_machine.h"
#include "things/item_thing.h"

namespace Tolvaran {

// p is the quality for a named spell, but the seed, cut to an integer, for a free one. A fixp
// other than -1 replaces the strength that the paper gives. notemp makes a forged talisman with
// 0.6 of the strength.
ItemThing* PracticeMgr::RandomSpellItem(const Str& otname, const Str& name, float p, float fixp, int level, bool notemp,
                                        int rate) {
  // Without a paper the grade is drawn from 0 to 2; a paper with another name counts as 0.
  int paper = otname.empty()                   ? World::RandomRange(0, 3)
              : otname == "Item_SpellPaperLv2" ? 1
              : otname == "Item_SpellPaperLv3" ? 2
                                               : 0;
  // A level of 0 or more overrules the paper; 5, for example, is cut to 2.
  if (level >= 0) paper = std::min(level, ItemSpellNames.Count() - 1);
  ItemThing* item = ItemRandomMachine::RandomItem(ItemSpellNames[paper]);
  if (!item) return nullptr;
  // Has to stand before the strength is worked out, which reads the rate back from the item.
  if (rate >= 1) item->set_Rate(rate);
  float byRate = strengthOnPaper(item->get_Rate());
  if (name.empty()) {
    makeFreeTalisman(item, int(p), byRate);
  } else {
    item->Quality = p;
    makeTalisman(item, GetSpellDef(name), (fixp == -1 ? byRate : fixp) * (notemp ? 0.6f : 1), p, notemp);
  }
  return item;
}

// Rises by a quarter with each rate: 1 gives 0.75, 2 gives 1 and 6 gives 2.
float PracticeMgr::strengthOnPaper(int rate) { return float(rate) * 0.25f + 0.5f; }

void PracticeMgr::makeFreeTalisman(ItemThing* item, int seed, float f) {
  if (!talismanLabels_)
    talismanLabels_ = ModsMgr::Instance->OpenTableLanguageOveride("Settings/Practice/Spell/RandomLable.txt");
  const KTabObject* labels = talismanLabels_.get();
  // A generator of its own, so draws made elsewhere cannot change what a seed gives.
  Dwy::GRandom random{uint32_t(seed)};
  auto draw = [&](int from, int to) { return random.RandRange(from, to - 1); };
  item->Quality = 0.5f;
  // Rows below 3 are never drawn, so a table without further rows leaves the talisman without
  // effects.
  int count = labels && labels->Row() > 3 ? draw(1, 3) : 0;
  for (; count > 0; --count) {
    // Each higher tier needs one more failed draw, so tiers 1, 2 and 3 come in roughly a half, a
    // quarter and an eighth of the cases. The tier picks the column: tier 1 reads column 3, tier 4
    // column 6.
    int tier = draw(0, 100) <= 50 ? 1 : draw(0, 100) <= 50 ? 2 : draw(0, 100) <= 50 ? 3 : 4;
    int row = draw(3, labels->Row());
    Str property = labels->GetValue<Str>(row, 1, "");
    // An empty property still uses up one of the count.
    if (property.empty()) continue;
    // The last factor spreads the value by up to about 30 percent: f of 1, a table value of 10 and
    // a drawn 85 give 8.5.
    float v = f * labels->GetValue<float>(row, tier + 2, 0) * float(draw(70, 130)) / 100;
    bool percent = labels->GetValue<int>(row, 2, 0) >= 1;
    item->AddEquiptData(property, percent ? 0 : v, percent ? v : 0, 0, 0, {}, {}, false);
  }
  item->SetDesc(TFMgr::Get("一张随意为之但充满想象力的符咒，不知道会有什么神奇的效果。"));
}

void PracticeMgr::makeTalisman(ItemThing* item, SpellDef* spell, float g, float p, bool forged) {
  // A strength of 1.5 and a quality of 0.5 give 0.75, which scales effects, skills and base values
  // alike.
  float scale = g * p;
  for (auto& effect : spell->Effects)
    item->AddEquiptData(effect->Name, scale * effect->AddV, scale * effect->AddP, scale * effect->BAddV,
                        scale * effect->BAddP, {}, {}, false);
  for (auto& effect : spell->SkillEffects)
    item->AddEquiptSkillData(effect->Name, scale * effect->Level, scale * effect->LevelOver);
  if (!spell->BaseFive.empty()) {
    auto data = make<ItemEquptData>();
    data->Type = 2;
    data->basefive = {0, 0, 0, 0, 0};
    int i = 0;
    for (float value : KStringUtl::SplitArray<float>(spell->BaseFive, ",")) {
      // Values beyond the fifth are ignored, and missing ones stay 0.
      if (i < data->basefive.Count()) data->basefive[i++] = scale * value;
    }
    item->AddEquiptData(data);
  }
  item->SetDesc(forged ? spell->Desc + TFMgr::Get("\n但似乎是伪造的，效果大打折扣。") : spell->Desc);
  item->m_spell = spell->Name;
  item->setNamePrefix(forged ? "伪造的" : "");
}

}  // namespace Tolvaran
