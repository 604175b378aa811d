-- For scripts that try mutations
local T = CS.Tolvaran
local mutations = {}

function mutations.mgr() return T.MutationMgr.Instance end
function mutations.cards() return mutations.mgr().m_MutationCards end
function mutations.offers() return mutations.mgr().m_TriggerPreparePhaseDatas end

-- The offers wait for the script.
function mutations.start(triggers)
  game.new{seed = "valley", size = 96, quiet = true, rules = function(pack)
    for _, name in ipairs(triggers) do pack.MutationSelect:Add(name) end
  end}
  mutations.mgr().SkipShowUI = true
  game.run(1)
end

local function newest() return mutations.cards()[mutations.cards().Count - 1] end

function mutations.constant(extent, name)
  mutations.mgr():AddDebugCard(extent, "Constant", "Mutation_Card_" .. name)
  return newest()
end

function mutations.unstable(extent, condition, effect)
  mutations.mgr():AddDebugCard(extent, "Unstable", "MutationCondition_" .. condition, "Mutation_Effect_" .. effect)
  return newest()
end

function mutations.clear()
  while mutations.cards().Count > 0 do mutations.mgr():RemoveDebugCard(0) end
end

-- Turns the calendar on without living through the days.
function mutations.skipDays(days)
  local world = T.World.Instance
  for _ = 1, days do
    world.TolSecond = world.TolSecond + 600
    world.DayCount = world.DayCount + 1
    world:ChangeDay()
  end
end

function mutations.feed(npc, item)
  npc:EatItem(T.World.Instance.map:DropItems(item, nil, 1, npc.Key)[0])
end

return mutations
