-- Whoever comes back to a sect after days no longer knows who is away, and what he meant to do: he is reminded, and the
-- game waits until he has read it. Whoever only tries a day once more is spared it.
local T = CS.Tolvaran
local Recollection = GameMain:NewMod("Recollection")

local Told = "Mod.Recollected"  -- of the player: which game he last saw this way, and on what day
local Grown = 10  -- days, after which there is something to forget

local function say(text, ...) return T.TFMgr.Get(text, {...}) end

local function nameAll(people, fits)
  local names = {}
  for _, npc in pairs(people) do
    if fits(npc) then names[#names + 1] = npc:GetName() end
  end
  return #names > 0 and T.ScriptTools.ListNames(names)
end

local function isAway(npc) return npc:HasSpecialFlag(T.g_emNpcSpecailFlag.MapExploring) end
local function isInner(npc) return npc.Rank == T.g_emNpcRank.Disciple end
local function isBeatenEnemy(npc)
  return npc.IsEnemyThing and npc.IsSmartRace and npc.AtG and not npc.CanDoAction and not npc.IsDeath and not npc.InDark
end

local function ourPeople()
  local people = {}
  for _, npc in pairs(T.ThingMgr.Instance.NpcList) do
    if npc.IsRealPlayerThing and npc.IsSmartRace and not npc.IsDeath and not npc.IsVistor and not npc.IsPuppet then
      people[#people + 1] = npc
    end
  end
  return people
end

local function tellOfPeople(add, people)
  local inner = 0
  for _, npc in ipairs(people) do inner = inner + (isInner(npc) and 1 or 0) end
  add("门中{0}人，内门{1}人", #people, inner)
  local master = T.ThingMgr.Instance:FindThingByID(T.SchoolMgr.Instance.MasterID)
  if master and isInner(master) then
    local way = master.Practice
    add("掌门{0}：{1}，修为{2}/{3}", master:GetName(),
        T.GameDefine.GetGongStageLevelTxt(way.GongStateLevel, master.GongKind), math.floor(way.StageValue), way.CurStageValue)
  end
  local away = nameAll(people, isAway)
  if away then add("出门在外：{0}", away) end
  add("存粮够吃{0}天", math.floor(T.World.Instance.Warehouse:daysOfFood(math.max(#people, 1))))
  if GameMain:GetMod("News"):IsStorageFull() then add("仓库堆满了，新来的东西只能放在外头。在“建造”的“区划”里可再划一块。") end
end

-- They wake again, and nobody remembers where they came from.
local function tellOfEnemies(add)
  local lying = nameAll(T.ThingMgr.Instance.NpcList, isBeatenEnemy)
  if lying then add("倒在山上的敌人：{0}。再攻击一次便能了结，不然醒来又要动手。", lying) end
end

local function tellOfPromises(add)
  for id, sect in pairs(T.TradeMgr.Instance.SchoolTask.SchoolTask) do
    for _, task in pairs(sect.taskDatas or {}) do
      add("答应{0}的事，还剩{1}天", T.SchoolGlobleMgr.Instance:GetSchoolName(id),
          math.max(task.ExpireDay - T.World.Instance.DayCount, 0))
    end
  end
end

local function tellOfCultivation(add, people)
  local atNeck = nameAll(people, function(npc) return isInner(npc) and npc.Practice.TouchNeck and not isAway(npc) end)
  if atNeck then add("到了瓶颈，等着突破：{0}", atNeck) end
  local ready = nameAll(people, function(npc) return not isInner(npc) and npc.Practice.IsZhuJi end)
  if ready then add("筑基已成，可以晋升内门：{0}", ready) end
end

-- The first in the book that is still to be done.
local function tellOfAims(add)
  if not T.TreasureBookMgr.Enable then return end
  local book, rewards, chapters, next = T.TreasureBookMgr.Instance, 0, {}, nil
  for _, task in pairs(book.TaskDic) do
    if book:CheckTaskFinished(task) then
      if not task.Geted then
        rewards = rewards + 1
        chapters[book:GetChapterDataById(task.Chapter).Desc] = true
      end
    elseif task.Follow and book:GetChapterDataById(task.Chapter).UnLock then
      local order = book:GetChapterDataById(task.Chapter).Sort * 1000 + task.Sort
      if not next or order < next.order then next = {order = order, task = task} end
    end
  end
  if rewards > 0 then
    local names = {}
    for name in pairs(chapters) do names[#names + 1] = name end
    table.sort(names)
    add("太真宝典里未领的奖励：{0}（{1}）", rewards, T.ScriptTools.ListNames(names))
  end
  if next then add("下一桩：{0}", next.task.Desc) end
end

-- Journeys of a grown sect take days.
local function tellOfSpeed(add)
  if T.GlobleDataMgr.Instance:GetInt("OpenTopSpeedMode", 0) > 0 then return end
  add("一趟历练要走好几天。嫌慢，就在设置里打开“极速模式”，应用后点时钟旁的速度数字，选“∞”，再按播放：日子飞快过去，出了大事会自己停下。")
end

local function tell(isFirst)
  local paragraphs, people = {}, ourPeople()
  local subjects = {tellOfPeople, tellOfEnemies, tellOfPromises, tellOfCultivation, tellOfAims}
  if isFirst then table.insert(subjects, 2, tellOfSpeed) end
  for _, subject in ipairs(subjects) do
    local lines = {}
    subject(function(...) lines[#lines + 1] = say(...) end, people)
    if #lines > 0 then paragraphs[#paragraphs + 1] = table.concat(lines, "\n") end
  end
  T.Stage.Get():ShowMessage(table.concat(paragraphs, "\n\n"), T.TFMgr.Get("别来无恙？"))
end

local isLoaded = false
-- Who comes home from another map hasn't left the game.
function Recollection:OnAfterLoad()
  local isFromFile = (T.GameWatch.Instance.LoadFile or "") ~= "" and not T.FightMapMgr.MainMap and not T.RPGMapMgr.RPGNow
  isLoaded, self.hasBegun = isFromFile and not self.hasBegun, true  -- the scripts may be read again
end

function Recollection:OnStep()
  if not isLoaded then return end
  isLoaded = false
  local world, player = T.World.Instance, T.GlobleDataMgr.Instance
  if world.DayCount < Grown or not T.SchoolMgr.Instance.Created or not GMod.Home:IsOnTheMountain() then return end
  local today = ("%d/%d"):format(world.GlobleSeed, world.DayCount)
  local last = player:GetString(Told, "")
  if last == today then return end
  player:SetString(Told, today)
  tell(last == "")
end
