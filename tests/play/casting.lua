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

-- What strengthens is for one's own side, and only for those who fight.
local people = T.World.Instance.map.Things:GetPlayerActiveNpcs()
local friend, idle = people[1], people[2]
meetBear()
local bear = npc.FightBody.Target
friend:FightWith(bear)
game.run(0.3)
local templates, skill = T.FightMgr.Instance.SkillTemplate, nil
repeat
  skill = templates:RandomNewDef(6, T.g_emFightSkillKind.Sheild, T.g_emElementKind.Tu, nil, 0)
until skill.Kind == T.g_emFightSkillKind.Sheild and skill.SelectType == "AllNpc"
local cast = T.SkillCastData()
cast.Skill, cast.TargetKey = skill.Name, npc.Key
npc.FightBody:DoCastSkill(cast)
game.run(1)
local function stronger(one) return one.PropertyMgr:FindModifier("Sys_SheildPowerAdd") end
assert(stronger(npc) and stronger(friend) and not stronger(idle) and not stronger(bear), "the wrong ones are strengthened")
assert(stronger(npc).Duration == skill.Value2 and skill.Value2 > 0)
game.noErrors()
