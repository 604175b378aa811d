-- A choice says from which value on it goes well. While a story is told, what the one who is asked has now stands behind
-- that: the window with the values can't be opened meanwhile. It is green if that is enough, else red.
local T = CS.Tolvaran
local Odds = GameMain:NewMod("Odds")

local Enough, TooLittle = "#2F7D4F", "#B3261E"

local changed = {}  -- choices, with what they say otherwise
local function restore()
  for choice, tip in pairs(changed) do choice.Tip = tip end
  changed = {}
end

-- Inner disciples have learnt some skills anew, under another name.
local function nameOf(npc, skill)
  if npc.Rank ~= T.g_emNpcRank.Disciple then return "" end
  local kind = T.g_emNpcSkillType[skill]
  local before, now = T.GameDefine.GetSkillName(kind), T.GameDefine.GetSkillName(kind, true, npc.GongKind)
  return now ~= before and now .. T.TFMgr.Instance.SpaceConnectStr or ""
end

local function valueFor(npc, condition)
  local ask, what = condition:match('^%s*me:(Get%a+)%("?(%a*)"?%)%s*[<>=~]=?%s*%d+%.?%d*%s*$')
  local helper = ask and npc.LuaHelper
  if not helper or not helper[ask] then return end
  local value = tonumber(what == "" and helper[ask](helper) or what ~= "" and helper[ask](helper, what))
  return value and (ask == "GetSkillLevel" and nameOf(npc, what) or "") .. ("%.1f"):format(value):gsub("%.0$", "")
end

-- A tip may speak of something else, as of a price, while luck decides unseen.
local function namesBound(tip, condition)
  for bound in condition:gmatch("[<>=~]=?%s*(%d+%.?%d*)") do
    if tip:find("%f[%d]" .. bound:gsub("%.", "%%.") .. "%f[%D]") then return true end
  end
end

-- One value is enough where several are asked for.
local function valuesFor(npc, condition)
  local values = {}
  for part in ((condition or "") .. " or "):gmatch("(.-) or ") do
    local value = valueFor(npc, part)
    if not value then return end
    values[#values + 1] = value
  end
  return T.ScriptTools.ListNames(values)  -- 7/8 would be seven of eight
end

function Odds:OnInit()
  GameMain:GetMod("_Event"):RegisterEvent(T.g_emEvent.StoryTold, function(npc, values)
    restore()
    local story = npc and T.MapStoryMgr.Instance:GetStoryDef(values[0])
    for _, choice in pairs(story and story.Selections or {}) do
      local tip = choice.Tip or ""
      local value = namesBound(tip, choice.Condition or "") and valuesFor(npc, choice.Condition)
      if value then
        changed[choice] = tip
        local colour = T.LuaMgr.Instance:NpcDoLuaWithResult(npc, choice.Condition) and Enough or TooLittle
        choice.Tip = ("%s[color=%s]%s[/color]"):format(tip, colour, T.TFMgr.Get("，现有{0}", {value}))
      end
    end
  end)
end

Odds.OnStep, Odds.OnLeave = restore, restore
