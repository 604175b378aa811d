-- Insight buys secret arts: nodes of the tree in their order, and made-up ones.
game.new{seed = "valley", size = 96}
local T = CS.Tolvaran
local npc = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]
game.run(10)
local practice, arts = npc.Practice, T.EsotericaMgr.Instance
practice:AddZhuJi(1e9)
practice:Up2Disciple("Gong_1_Shui", 0)
practice:AddTreeExp(5000, true)
game.run(5)

assert(practice:CheckTreeUnitCanLearn("Gong_1_Shui_Breath", false) == -3, "a node goes before its root")
assert(practice:CheckTreeUnitCanLearn("Gong_1_Shui_Sea", false) == -1, "a node of a higher realm can be learnt")
local ling = npc.MaxLing
practice:LearnTreeNode(practice.Gong and T.PracticeMgr.Instance.SkillTree:GetDef("Gong_1_Shui_Ling"), 1, false, false)
assert(practice:IsLearnedTreeUnit("Gong_1_Shui_Ling") and practice.TreeExp < 5000, "nothing is learnt or paid")
game.run(5)
assert(npc.MaxLing > ling, "the art has no effect")
assert(practice:CheckTreeUnitCanLearn("Gong_1_Shui_Breath", false) == 1)

for level = 1, 12 do
  local art = arts:RandomEsoterica(level, T.g_emEsotericaType.None)
  assert(art.DisplayName ~= "" and arts:GetEsoterica(art.Name), "an art without a name")
  arts:EsotericaFinish(npc, art.Name, false, true)
  assert(art.Learned)
end

-- An art that was fused into a treasure serves for as long as that is worn, and takes nothing with it.
local wearer = T.World.Instance.map.Things:GetPlayerActiveNpcs()[1]
wearer.Practice:AddZhuJi(1e9)
wearer.Practice:Up2Disciple("Gong_1_Shui", 0)
game.run(5)
local fused, own = arts:GetSysEsoterica("Esoterica_Shui_Ling", true).Name, wearer.MaxLing
arts:LearnEsotericaHeLian(wearer, fused, 0)
game.run(5)
assert(wearer.MaxLing > own, "a fused art has no effect")
arts:UnLearnEsotericaHeLian(wearer, fused, 0)
game.run(5)
assert(math.abs(wearer.MaxLing - own) < 0.1, "a treasure that is taken off takes ling with it")
arts:UnLearnEsotericaHeLian(wearer, fused, 0)  -- as if a mod had given the art its effect since
game.run(5)
assert(math.abs(wearer.MaxLing - own) < 0.1, "he loses what he never had")

-- The same chapter of two elements counts twice, and unlearning one leaves the other.
local sameOfMetal = arts:GetSysEsoterica("Esoterica_Jin_Ling", true).Name
local function room() game.run(5) return wearer.MaxLing end
arts:LearnEsotericaHeLian(wearer, fused, 0)
local one = room()
arts:LearnEsotericaHeLian(wearer, sameOfMetal, 0)
assert(room() > one + 1, "the chapter of a second element has no effect")
arts:UnLearnEsotericaHeLian(wearer, sameOfMetal, 0)
assert(math.abs(room() - one) < 0.1, "unlearning one element's chapter takes the other's effect")
