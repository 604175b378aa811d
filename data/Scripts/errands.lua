-- What happens when somebody has gone to a thing on one of the orders of CommandDef/errands.xml.
local T = CS.Tolvaran
local Errands = GameMain:NewMod("Errands")
local deeds = {}

-- An order to go to a thing would stay for ever; those of errands are done once.
function Errands:Finish(order, worker, thing)
  thing:RemoveCommand(order)
  deeds[order](worker, thing)
end

local function begin(npc, job)
  npc.JobEngine:InterruptJob(job)
  npc.JobEngine:BeginJob(T.JobMgr.Instance:CreateJob(job))
end

function deeds.MoveToTrade(_, trader)
  local window = T.Wnd_SchoolTrade and T.Wnd_SchoolTrade.Instance
  if window then window:ShowWalkTrader(trader.WalkTraderName, trader) end
end

function deeds.MoveToTalk(_, trader) T.MapStoryMgr.Instance:TriggerStorySelection("Story_Pedlar_Talk", trader) end

-- From the spirit stones that are up for sale.
function Errands:Pay(stones)
  for _, goods in pairs(T.TradeMgr.Instance:GetPlayerTradeInfo().m_dicSaleInfo or {}) do
    local purse = goods["Item_LingStone"]
    if purse and purse.Count >= stones then
      purse:CostItem(stones)
      return true
    end
  end
  return false
end

function Errands:CallTrader()
  local map = T.World.Instance.map
  T.TradeMgr.Instance.WalkTrader:AddPayTrader(map:GetWalkableAround(map:RandomBronGrid(), 5))
end

-- The trader also knows an old art: whoever lost a limb gets it back. Finds such a person. Nil if there is none, if the
-- trader is at it already, or if the two can't meet: he may still be on his way through land that nobody has explored.
function Errands:Maimed(trader)
  if trader.JobEngine:IsInJob("JobBuildBody") then return end
  local map = T.World.Instance.map
  for _, npc in pairs(map.Things:GetPlayerActiveNpcs()) do
    for _, part in pairs(npc.PropertyMgr.BodyData.RemovedParts) do
      if part.def.Kind ~= T.g_emBodyPartKind.Meridian and
         map:CheckPath(trader, npc.Key) > 0 and map:CheckPath(npc, trader.Key) > 0 then return npc end
    end
  end
end

function Errands:CastBody(trader)
  local order = trader:AddCommand("CastBody", {self:Maimed(trader)})
  trader.JobEngine:InterruptJob("CastBody")
  trader.JobEngine:BeginJob(T.JobMgr.Instance:CreateJob("JobBuildBody", order))
end

function deeds.MoveToTake(worker, animal) T.FightMapMgr.Instance:CatchAnimal(animal, worker) end

function deeds.MoveToTakeLc(_, beast)
  if not T.LingShouMgr.Instance:CanToLs(beast.RaceDefName) then return end
  if beast.RaceDefName == "LsVorrelXian" then return begin(beast, "JobCallOfVorrel") end  -- it never comes alone
  beast:SetCamp(T.g_emFightCamp.Player)
  T.LingShouMgr.Instance:BuildTreeToNpc(beast, true, beast.Race.LsTreeName)
end

function deeds.MoveToRefuseLc(_, beast) begin(beast, "JobLeaveMap") end

function deeds.MoveToKickoutAnimal(_, animal) world:KickoutAnimal(animal) end

-- A book that teaches nothing new is left for the trader.
function deeds.Move2UnlockGong(_, book)
  if T.SchoolMgr.Instance:UnLockGong(book.GongName, true) then book:SubCount(1) end
end

function deeds.MoveToFreePackAnimal(_, crate)
  crate:FreePackAnimal()
  crate:SubCount(1)
end
