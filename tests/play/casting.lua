-- Masters of spellcraft cast by themselves what the player chose, and a spell that a save interrupts is cast all the same.
game.new{seed = "valley", size = 96, quiet = true}
game.run(5)
local T = CS.Tolvaran
local Spell = "TDamageSkill"
local map = T.World.Instance.map
local npc = map.Things:GetPlayerActiveNpcs()[0]
npc.Practice:Up2Disciple("Gong_1_Shui", 6)
npc.PropertyMgr.SkillData:GetSkill(T.g_emNpcSkillType.FightSkill).BaseLevel = 20
npc.PropertyMgr:ModifierProperty("MaxLing", 5000)
npc.FightBody:AddSkill(Spell)
npc.FightBody.AutoSkills = {Spell}

local function meetBear()
  npc:AddLing(npc.MaxLing)
  local here = T.World.Instance.map
  local bear = T.ThingMgr.Instance:AddNpc("Bear", here:GetWalkableAround(npc.Key, 4), here, T.g_emFightCamp.Enemy)
  npc:FightWith(bear)
end

local function spell() return npc.FightBody.Casting and npc.FightBody.Casting.Skill == Spell end
meetBear()
local waited = 0
while not spell() and waited < 60 do
  game.run(0.1)
  waited = waited + 0.1
end
assert(spell(), "it does not cast by itself")
local before = npc.FightBody.Skills[Spell]

game.load(game.save("casting"))
npc = T.ThingMgr.Instance:FindThingByID(npc.ID)
assert(spell(), "the spell is forgotten")
game.run(3)
assert(npc.FightBody.Skills[Spell] > before, "the spell is never released")
assert(game.errors() == "", game.errors())
