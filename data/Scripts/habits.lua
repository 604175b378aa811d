-- What somebody does in an idle moment comes from what that person likes best.
local T = CS.Tolvaran
GMod = GMod or {}
local Habits = GameMain:NewMod("Habits")
GMod.Habits = Habits

local Habit = {
  {"Mining", "敲了敲一块石头，侧着耳朵听。", "兜里又多了一块好看的石头。", "说，这山底下一定有东西。"},
  {"Farming", "抓了把土搓了搓，点点头。", "蹲在地里，跟一棵苗说了几句话。", "看了看天，说后天有雨，没人信。"},
  {"Building", "眯起一只眼，看墙直不直。", "用步子量了量空地，嘴里念着数。", "拍了拍一根柱子，像拍一匹马。"},
  {"Manual", "把木棍削成勺子，又削成了牙签。", "拆开一件旧东西，装回去时多出一块。", "盯着别人的工具，手直痒。"},
  {"SocialContact", "又打听到一件谁也不知道的事。", "一路走，一路跟人搭话。", "记得每个人的生辰，连兔子的也记得。"},
  {"Art", "用树枝在地上画了一座山，舍不得踩。", "哼了一支没有词的曲子。", "说，那朵云该往左挪一点。"},
  {"Cooking", "闻了闻风，说晚饭少一片姜。", "揣着一把野葱，逢人就让闻。", "尝了尝一片叶子，记在了心里。"},
  {"Medicine", "看了看别人的舌头，说该早睡。", "认出路边三种草，还在找第四种。", "嚼着一截草根，说苦的才管用。"},
  {"Fight", "冲着空气打了一套拳，赢了。", "掂了掂一根棍子，又放下了。", "走路也扎着马步。"},
  {"Qi", "闭上眼，说山在喘气。", "站着不动，一只蝴蝶停在肩上。", "说，石头底下有什么在流，不是水。"},
  {"DouFa", "捏了个指诀，什么也没发生。", "折了根树枝当飞剑，它没飞。", "瞪了树梢一眼，恰好落下一片叶子。"},
  {"DanQi", "盯着火苗看了很久。", "把两种粉末掺在一起，退开三步。", "说，火候差一点都不行。"},
}

function Habits:Of(me)
  local favourite, most
  for _, habit in ipairs(Habit) do
    local fond = me:GetSillLove(habit[1]) * 100 + me:GetSkillLevel(habit[1])
    if not most or fond > most then favourite, most = habit, fond end
  end
  local hour = math.floor(T.World.Instance.TolSecond / 25)
  return T.TFMgr.Get(favourite[2 + (me.npcObj.ID + hour) % 3])
end
