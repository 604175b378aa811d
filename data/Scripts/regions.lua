-- What the stories and building skills of the regions do (Settings/MapStories/region*.xml, Settings/Outspread).
local T = CS.Tolvaran
Regions = GameMain:NewMod("Regions")

local OURS, DAY = -1, 600
local function manager() return T.OutspreadMgr.Instance end

-- A story is about a region with its circumstances, about a region alone (a visit), or about an agent's road.
local function about(class)
  local target = story and story.target
  return target and tostring(target):find(class .. "%f[^%w_]") and target
end
local function regionOfStory()
  local info = about("OutsStoryInfo")
  return info and info.region or about("Region")
end

-- Effects. Each tells the player what it did.

local effects = {}
local function signed(number) return ("%+d"):format(number) end

-- A share of all the people
function effects.believers(region, share)
  local count = math.floor(region.Population * math.abs(share))
  if share > 0 then
    count = region:TrulyAddRPopulation(count, OURS, region.Disaster ~= nil)
  else
    count = -math.min(count, region.SelfReligionPopulation)
    region:AddSchoolRPopulation(OURS, count)
  end
  world:AddMsg("信众 {0}", signed(count))
end

function effects.people(region, count)
  local before = region.Population
  region:AddPopulation(count, 0)
  if region.Population ~= before then world:AddMsg("人口 {0}", signed(region.Population - before)) end
end

local function counted(text, apply)
  return function(region, amount)
    amount = math.floor(amount + 0.5)
    apply(region, amount)
    world:AddMsg(text, signed(amount))
  end
end
effects.appeal = counted("吸引力 {0}", function(region, n) region:AddSchoolRAttractive(OURS, n) end)
effects.stability = counted("稳定度 {0}", function(region, n) region:AddStability(n) end)
effects.influence = counted("影响值 {0}", function(region, n) region:Influencial(n) end)
effects.faith = counted("信仰 {0}", function(region, n) region:AddFaith(n) end)
effects.aid = counted("赈济 {0}", function(region, n) manager():AddDisasterAid(region, n, OURS) end)
effects.need = counted("赈济 {0}", function(region, n) manager():SubDisasterNeed(region, n) end)

function effects.building(_, seconds)
  local site = about("OutsStoryInfo").waitingBuild
  if site then site:ExtendWaitTime(seconds) end
end

-- Tables have no order, and the same game must go the same way.
local ORDER = {"people", "believers", "appeal", "stability", "influence", "faith", "building", "aid", "need"}
local function apply(region, changes)
  for _, name in ipairs(ORDER) do
    if changes[name] then effects[name](region, changes[name]) end
  end
end

-- Runs `produce` and tells what has come into the storehouse.
local function store(region, produce)
  local room = region.CanStorageSize
  produce()
  if region.CanStorageSize < room then return world:AddMsg("{0}件物产存入了仓库。", room - region.CanStorageSize) end
  world:AddMsg(room > 0 and "可惜此地没有什么可得的。" or "仓库已满，什么也存不下了。")
end

local function product(region, name, count)
  store(region, function() manager():Product(region, name, math.ceil(count)) end)
end

-- Stories with choices

function Regions:Has(item, count) return manager():CanCostItem(item, count) end
function Regions:Pay(item, count) manager():CostItem(regionOfStory() or nil, item, count) end

-- The agent's money for the road: 0, 1 or 2
function Regions:Purse()
  local road = about("ToilGotoOutspread")
  return road and road.ResourcesLevel or 0
end

function Regions:Outcome(text, changes)
  (me or world):AddMsg(text)
  changes = changes or {}
  local road, region = about("ToilGotoOutspread"), regionOfStory()
  if region then apply(region, changes) end
  if not road then return end
  road.NeedWait = road.NeedWait + (changes.delay or 0)
  road.AddPerson = road.AddPerson + (changes.followers or 0)
  if changes.followers then world:AddMsg("同去开宗的追随者 {0}", signed(changes.followers)) end
end

function Regions:Faith()
  local region = regionOfStory()
  return region and region.Faith or 0
end

function Regions:TakeFaith()
  local faith = self:Faith()
  if faith == 0 then return 0 end
  local region = regionOfStory()
  effects.faith(region, -faith)
  T.MessageMgr.Instance:RemoveMessageByOther2(30009, region.RegionName) -- "can hold no more faith"
  return faith
end

-- People turn to the sect as far as the aid was its own.
function Regions:ThankHelpers()
  local info = about("OutsStoryInfo")
  local given = info and info.disaster and info.disaster.SchoolAidReceive
  if not given or not given:ContainsKey(OURS) then return world:AddMsg("百姓感念的是别家的恩情。") end
  local share = given[OURS] / math.max(info.disaster.AidReceive, 1)
  world:AddMsg("百姓记得是谁伸出了援手。")
  apply(info.region, {believers = 0.08 * share, appeal = 15 * share, influence = 50 * share})
end

-- The events of policies

local function membersOf(branch) return branch.members and branch.members.Count or 0 end

-- In the order of their numbers. A way rests on an ability, of which 10 is very good, or it costs goods.
local WAYS = {
  {name = "Social", ability = function(branch) return branch.Social end,
   well = "{0}四处奔走说项，事情总算有了着落。", badly = "{0}说破了嘴，也没有人肯听。"},
  {name = "Fight", ability = function(branch) return branch.Fight end, harm = {stability = -3},
   well = "{0}露了一手功夫，众人便不再多话。", badly = "{0}动了手，却只落得个仗势欺人的名声。"},
  {name = "Charm", ability = function(branch) return branch.Charm end,
   well = "看在{0}的面子上，有些人点了头。", badly = "{0}笑得脸都僵了，无人理会。"},
  {name = "Intelligence", ability = function(branch) return branch.Intelligence end, harm = {appeal = -2},
   well = "{0}想了个取巧的法子，勉强应付了过去。", badly = "{0}的小聪明被人当场拆穿。"},
  {name = "Food", goods = {"Item_Wheat", "Item_Rice"}, count = 20, well = "吃食不是症结所在，但总没有人嫌弃。"},
  {name = "LingStone", goods = {"Item_LingStone"}, count = 10, well = "凡人不识灵石，只当是好看的石子收下了。"},
  {name = "Wood", goods = {"Item_Wood"}, count = 20, well = "木材没派上大用场，倒也有人扛回去当了柴。"},
  {name = "Rock", goods = {"Item_RockBrown", "Item_RockGray"}, count = 20, well = "众人对着一堆石头愣了半晌，心意算是领了。"},
  {name = "Member", ability = function(branch)
    local members = membersOf(branch)
    return members == 0 and -math.huge or members * 2 + (branch:CheckFeature("Sociable") and 4 or 0)
  end, well = "弟子们一齐出力，多少办成了一些。", badly = "人手不够，事情不了了之。"},
}

-- By the kind of event. `size` is about 1 for a fitting way at the first hall.
local rewards = {}
function rewards.Preach(region, size) apply(region, {believers = 0.02 * size}) end

function rewards.Alms(region, size, way)
  apply(region, {believers = 0.008 * size, appeal = 8 * size, stability = 4 * size,
                 influence = way.name == "Social" and (10 + region.UnionData.Social) * size or nil})
end

function rewards.Ordain(region, size)
  size = size * (0.7 + region.UnionData.Fight / 15)
  apply(region, {believers = 0.025 * size, faith = 1000 * size})
end

function rewards.Harvest(region, size) product(region, "Grain", (30 + 4 * region.UnionData.Farming) * size) end

function rewards.Dig(region, size)
  size = size * (1 + region.UnionData.Mining / 8)
  store(region, function()
    manager():Product(region, "LingStone", math.ceil(10 * size))
    manager():Product(region, "Ore", math.ceil(10 * size))
  end)
end

local LESSER_FINDS = {Social = "LingStone", Charm = "Fibre", Food = "Herb", Wood = "LingWood", Rock = "Ore"}
function rewards.Treasure(region, size, way, fits)
  if not fits then return product(region, LESSER_FINDS[way.name] or "Herb", 8 * size) end
  store(region, function() manager():GiveAdvanceProduct(region) end)
  apply(region, {influence = 5 * size})
end

function rewards.Debate(region, size)
  local rivals = about("OutsStoryInfo").schools
  for i = 0, (rivals and rivals.Count or 0) - 1 do
    local rival = region:GetReligion(rivals[i])
    if rival then
      local lost = math.floor(rival.Population * 0.08 * size)
      region:AddSchoolRPopulation(rivals[i], -lost)
      region:AddSchoolRAttractive(rivals[i], -math.ceil(5 * size))
      world:AddMsg("{0}失去了{1}名信众。", T.SchoolGlobleMgr.Instance:GetSchoolName(rivals[i]), lost)
    end
  end
  apply(region, {believers = 0.02 * size})
end

function rewards.Relief(region, size) apply(region, {believers = 0.02 * size, aid = region.Disaster and 60 * size}) end
function rewards.Miracle(region, size) apply(region, {believers = 0.03 * size, appeal = 6 * size}) end

local function payFor(way, region)
  for _, item in ipairs(way.goods) do
    if manager():CanCostItem(item, way.count) then
      manager():CostItem(region, item, way.count)
      world:AddMsg("{0} {1}", world:GetItemName(item), signed(-way.count))
      return true
    end
  end
end

-- What there is for a way, for the player who has to choose; empty if it takes goods. Who is there lends a hand.
function Regions:AbilityFor(number, branch)
  local way = WAYS[number]
  if not way or not way.ability then return "" end
  if way.name == "Member" then return T.TFMgr.Get("当地弟子：{0}人", {membersOf(branch)}) end
  return T.TFMgr.Get("代理人连同当地弟子的本事：{0:N0}（10已算很好）", {way.ability(branch)})
end

-- What a way takes; empty if it is none of goods.
function Regions:PriceOf(number)
  local way = WAYS[number]
  if not way or not way.goods then return "" end
  local names = {}
  for i, item in ipairs(way.goods) do names[i] = world:GetItemName(item) end
  return T.TFMgr.Get("花费：{0} {1}", {table.concat(names, " / "), way.count})
end

-- `fitting` has a text for each way that suits this event; such a way is surer and brings more.
function Regions:Settle(kind, fitting)
  local region = regionOfStory()
  if not region then return end
  local way, agent = WAYS[region.RegionPolicy.Way], region.UnionData:GetPMName() or ""
  if not way then
    world:AddMsg("{0}没有等到门派的示下，事情就这样过去了。", agent)
    return apply(region, {appeal = -1})
  end
  local fits = fitting[way.name]
  local size = (fits and 1 or 0.35) * (0.5 + region.Level / 2)
  if way.goods then
    if not payFor(way, region) then return world:AddMsg("{0}许下了东西，门派却拿不出来。", agent) end
  else
    local ability = way.ability(region.UnionData)
    if not world:CheckRate((fits and 0.65 or 0.35) + ability / 25) then
      world:AddMsg(way.badly, agent)
      return apply(region, way.harm or {})
    end
    size = size * (0.8 + math.min(ability, 30) / 20)
  end
  world:AddMsg(fits or way.well, agent)
  rewards[kind](region, size, way, fits)
end

-- The skills of buildings

local function tell(text, number) world:ShowMsgBox(T.TFMgr.Get(text, {number})) end

function Regions:HandOutGrain(region)
  region:AddStability(15)
  tell("仓门一开，人心大定。")
  manager():AddDisasterAid(region, 150, OURS)
end

function Regions:Sermon(region)
  local listeners = math.floor(region.Population * (0.01 + region.UnionData.Charm / 1000))
  tell("法会散后，有{0}人留下来皈依。", region:TrulyAddRPopulation(listeners, OURS, false))
end

function Regions:Recruit(region, candidates, places) T.Wnd_ZhaoLanWindow.GetNpc(candidates, places, region.RegionName) end

function Regions:Bounty(region, more, days) manager():SetRegionBaseProductIncrease(region, more, days * DAY) end
