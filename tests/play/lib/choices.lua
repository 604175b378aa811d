-- What a player sets on a journey, for a traveller and for the whole sect, and what a traveller learns there.
local each = require "each"
local T = CS.Tolvaran
local choices = {}

-- Of an art that only this world has
local function madeUpSpell()
  while true do
    local art = T.EsotericaMgr.Instance:RandomEsoterica(3, T.g_emEsotericaType.Skill)
    if art.SValue then return art.Name, T.FightMgr.Instance:GetSkillDef(art.SValue).DisplayName end
  end
end

local function knows(spells, name)
  for spell in pairs(spells.Skills) do
    if T.FightMgr.Instance:GetSkillDef(spell).DisplayName == name then return true end
  end
end

local function hasHeardOf(secret)
  for known in each(T.MapStoryMgr.Instance.lisSecrets) do
    if known.ID == secret then return true end
  end
end

-- Answers what to compare at home.
function choices.make(npc)
  npc.PropertyMgr:ChangeName("Bai", "Lu")
  npc.AutoWear, npc.NoRideHorse, npc.CloseDanFrist, npc.HardZJ = not npc.AutoWear, true, true, true
  npc.LastAgeLevel, npc.ZhuYan, npc.MouthID = 1, 1, 3  -- by a pill
  local madeUp, spell = madeUpSpell()
  for _, art in ipairs{"Book_PalmThunder", "Esoterica_Zhen_Primer", "Book_Roads", madeUp} do
    npc.Practice:LearnEsotericaEx(art, 0, false)
  end
  npc.FightBody.AutoSkills = {"Art_PalmThunder"}
  T.World.Instance:SetNoteBook(0, "The gate lies north")
  T.MsgShowMgr.Instance:SetNpcHide(npc.ID, true)
  T.ThingMgr.Instance:SetHotKey(npc, 4)
  return {autoWear = npc.AutoWear, spell = spell}
end

function choices.check(npc, made)
  local group, spells = T.ThingMgr.Instance:GetHotKey(4), npc.FightBody
  for _, row in ipairs{
    {"his name", npc:GetName():find("Bai") and npc:GetName():find("Lu")},
    {"how he dresses", npc.AutoWear == made.autoWear},
    {"that he walks", npc.NoRideHorse},
    {"how he eats", npc.CloseDanFrist},
    {"that he works hard", npc.HardZJ},
    {"his youth", npc.ZhuYan == 1 and npc.LastAgeLevel == 1 and npc.MouthID == 3},
    {"a spell", spells:HasFightSkill("Art_PalmThunder") and spells.NormalAttack ~= "" and spells:HasFightSkill(spells.NormalAttack)},
    {"a spell that was made up there", knows(spells, made.spell)},
    {"the spell that casts itself", spells.AutoSkills and spells.AutoSkills:Contains("Art_PalmThunder")},
    {"an eye of formations", T.ZhenMgr.Instance.m_hsUnlockNode:Contains("ZhenNode_Buckler")},
    {"a secret that a book tells", hasHeardOf(1)},
    {"a note", T.World.Instance:GetNoteBook(0) == "The gate lies north"},
    {"whose messages are hidden", T.MsgShowMgr.Instance:CheckNpcHide(npc.ID)},
    {"the group", group and group:Contains(npc.ID)},
  } do
    local what, stays = table.unpack(row, 1, 2)
    assert(stays, what .. " is lost on the way home")
  end
end

return choices
