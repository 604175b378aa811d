-- Every art of formations can be had and learnt; every shape that they bring is complete and can stand.
local colony = require "colony"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96, quiet = true}
require("crowd").growTo(9)
game.run(10)
local formations, people = T.ZhenMgr.Instance, colony.people()
assert(not formations:IsOnlyNodeUnlock(), "the teacher's arts have unlocked nodes")
local methods = {[2] = "Gong_8_Jin", [4] = "Gong_9_Mu", [5] = "Gong_10_Huo", [6] = "Gong_11_Tu"}
for i, npc in ipairs(people) do
  npc.Practice:Up2Disciple(methods[i] or "Gong_1_Shui", 9)
  npc.PropertyMgr.SkillData:GetSkill(T.g_emNpcSkillType.Zhen).BaseLevel = 8
end
local core = people[1]
for _, stage in ipairs{"Core", "Golden", "Spirit"} do core:AddModifier("Stage_Zhen" .. stage) end
for _, npc in ipairs(people) do npc:AddLing(npc.MaxLing) end
for art in ("Primer Breath Lines Rivers Carps Waves Mountain Hearth Wildfire Geese Five Bowl Handle Faceless Abyss " ..
            "ChartCarps ChartFirst ChartWind ChartFive ChartHeaven"):gmatch("%a+") do
  core.Practice:LearnEsotericaEx("Esoterica_Zhen_" .. art, 0, false)
end
assert(formations:GetActivityZhenNodeCount() == formations:GetAccessableZhenNodeCount(), "no art teaches some node")
game.run(2)

local shapes = 0
for _, shape in pairs(formations.m_mapZhenShape) do
  shapes = shapes + 1
  assert(shape.Legal, shape.ShapeName .. " is incomplete")
  local trial = formations:CreateZhen(true, shape, table.move(people, 1, shape.nodes.Count, 1, {}))
  assert(trial.fStability > 0, shape.ShapeName .. " is too much for a master")
end
assert(shapes == 9)

-- Who learns an art after the game's language has changed brings no shape a second time.
for _, shape in pairs(formations.m_mapZhenShape) do shape.ShapeName = "Formerly " .. shape.ShapeName end
people[2].Practice:LearnEsotericaEx("Esoterica_Zhen_ChartCarps", 0, false)
assert(formations.m_mapZhenShape.Count == shapes, "a shape is there twice")
for _, shape in pairs(formations.m_mapZhenShape) do shape.ShapeName = shape.ShapeName:sub(#"Formerly " + 1) end

-- Stability follows the core's ling in a loaded game too.
formations:CreateZhen(false, formations:GetZhenShape(1), {core, people[2], people[3]})
game.run(3)
local id = core.ID
game.load(game.save("standing"))
formations, core = T.ZhenMgr.Instance, T.ThingMgr.Instance:FindThingByID(id)
local formation = formations:GetZhen(core)
local firm = formation.fStability
core:AddLing(-core.MaxLing / 4)
assert(formation.fStability < firm, "a loaded formation doesn't feel its core's ling")

-- What a mod's suit gives the core ends with the mod.
local mods = require "mods"
mods.make("Suits", {["Settings/Zhen/SlotSuit/more.xml"] = [[<Defs><List><Def Name="SlotSuit_Shield" Base="1"><SuitEffect>
  <li><SuitType>AddModifier</SuitType><SParam1>Art_Shield</SParam1><fParam1>1</fParam1></li>
</SuitEffect></Def></List></Defs>]]})
for _, mod in ipairs{"Suits", ""} do
  mods.goOnWith(mod)
  game.run(1)
  local has = T.ThingMgr.Instance:FindThingByID(id).PropertyMgr:HasModifier "Art_Shield"
  assert(has == (mod ~= ""), "with the mod '" .. mod .. "' the core has its effect: " .. tostring(has))
end
game.noErrors()
