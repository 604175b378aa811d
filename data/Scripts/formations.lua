-- Skills that act on the caster's whole formation.
local Skills = GameMain:GetMod("_SkillScript")

local function class(name, cast)
  local skill = Skills:Quiet(name)
  function skill:Cast(def, caster)
    local formations = CS.Tolvaran.ZhenMgr.Instance
    local formation = formations:GetZhen(caster)
    if formation and cast then cast(formations, formation, def) end
  end
  return skill
end

class("jointskill", function(formations, formation, def) formations:JointSkill(formation, def.Value) end)
class("jointjian", function(formations, formation, def) formations:JointJian(formation, def.Value) end)
class("greatjointjian", function(formations, formation, def)
  formations:JointJianOverride(formation, formation.FabaoPowerK_Joint * def.Value)
end)
class("shareling", function(formations, formation) formations:LingqiZhuru(formation, 0) end)
-- Members outside the core also regain ling faster, until they leave the formation or have to fight.
class("steadyzhen", function(formations, formation, def)
  formations:AddStability(formation, def.Value)
  for _, npc in pairs(formation.npcInZhen or {}) do
    if npc ~= formation.coreNpc then npc:AddModifier("Zhen_OneBreath") end
  end
end)
class("cancelzhen", function(formations, formation) formations:CancelZhen(formation, false) end)

class("bianzhen").FightBodyApply = function(_, _, body, caster)
  local formations = CS.Tolvaran.ZhenMgr.Instance
  local formation = formations:GetZhen(caster)
  if formation and body.Npc then formations:ChangeZhen(formation, body.Npc) end
end

-- Against an enemy's formation. Who casts by himself aims at himself, and means whom he fights.
local function against(name, act)
  Skills:Quiet(name).FightBodyApply = function(_, def, body, caster)
    local struck = body.BindThing
    if struck == caster then struck = caster.FightBody.Target end
    local npc = struck and struck.FightBody and struck.FightBody.Npc
    local formations = CS.Tolvaran.ZhenMgr.Instance
    local formation = npc and formations:GetZhen(npc)
    if formation then act(formations, formation, def.Value) end
  end
end

against("zhen_revealzhen", function(formations, formation, rate) formations:RevealNode(formation, rate) end)
against("zhen_reducestability", function(formations, formation, loss) formations:ReduceStability(formation, loss) end)

-- What a place in a formation may ask beside sex, stage, ling, arts and skills. A mod adds its own.
GameUlt = GameUlt or {}

GameUlt.ZhenConditions = {
  CalmMind = function(me, least) return me.npcObj.Needs:GetNeedValue(CS.Tolvaran.g_emNeedType.MindState) >= least end,
}

function GameUlt.CheckZhenCondition(me, name, param)
  local condition = GameUlt.ZhenConditions[name] or error("formations know no condition " .. tostring(name))
  return condition(me, tonumber(param) or param)
end

function GameUlt.TellZhenMembers(formation)
  local manager, names = CS.Tolvaran.ZhenMgr.Instance, {}
  for _, npc in pairs(formation.npcInZhen or {}) do names[#names + 1] = npc:GetName() end
  return manager:GetSlotPropertyVDef("NpcNodeCountNumPowerup").ToolTips .. "\n" .. table.concat(names, "  ")
end

-- For stories on journeys: the finder gets one of these books.
local Books = GameMain:NewMod("FormationBooks")

function Books:Find(me, arts)
  me:DropEsoteric("Esoterica_Zhen_" .. arts[CS.Tolvaran.World.RandomRange(1, #arts + 1)])
end
