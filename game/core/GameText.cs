namespace Parlour;

/// <summary>
/// The texts that are put together in code, in the player's language. Each stands here by its source text, which is the key
/// of the translation table; {0} and the like are filled in by whoever shows it.
/// </summary>
public static class GameText
{
    public static string _(string text) => LangueModel.inst.Translation(text);

    // Games
    /// <summary>Sudoku</summary>
    public static string GAME_SUDOKU => _("数独");
    /// <summary>Plumber</summary>
    public static string GAME_PLUMBER => _("接水管");
    /// <summary>OneLine</summary>
    public static string GAME_ONE_LINE => _("一笔画");
    /// <summary>Color Fill</summary>
    public static string GAME_COLOR_FILL => _("逃跑的蛇");
    /// <summary>Maze Dash</summary>
    public static string GAME_MAZE_DASH => _("冲撞迷阵");
    /// <summary>Tangram</summary>
    public static string GAME_TANGRAM => _("七巧板");
    /// <summary>Tangram Shapes</summary>
    public static string GAME_TANGRAM_SHAPES => _("动物拼图");
    /// <summary>Flow</summary>
    public static string GAME_FLOW => _("连线");
    /// <summary>Blocks</summary>
    public static string GAME_BLOCK => _("填方块");
    /// <summary>Escape</summary>
    public static string GAME_ESCAPE => _("逃脱");
    /// <summary>Fill One Line</summary>
    public static string GAME_FILL_ONE_LINE => _("一笔连线");
    /// <summary>Weave</summary>
    public static string GAME_WEAVE_LINE => _("点线交织");
    /// <summary>Curves</summary>
    public static string GAME_ONE_LINE_CURVE => _("曲连线");
    /// <summary>Moonie</summary>
    public static string GAME_MOONIE => _("刷油漆");
    /// <summary>Folding Blocks</summary>
    public static string GAME_FOLDING_BLOCKS => _("翻牌子");
    /// <summary>A second set of levels that has the same modes as its first.</summary>
    public static string Extended(string game) => string.Format(_("{0} Extended"), game);

    // Modes
    /// <summary>Easy</summary>
    public static string GAME_MODE_EASY => _("EASY");
    /// <summary>Normal</summary>
    public static string GAME_MODE_NORMAL => _("NORMAL");
    /// <summary>Hard</summary>
    public static string GAME_MODE_HARD => _("HARD");
    /// <summary>Elite</summary>
    public static string GAME_MODE_ELITE => _("ELITE");
    /// <summary>Elite 2</summary>
    public static string GAME_MODE_ELITE2 => _("ELITE2");
    /// <summary>Expert</summary>
    public static string GAME_MODE_EXPERT => _("EXPERT");
    /// <summary>Expert 2</summary>
    public static string GAME_MODE_EXPERT2 => _("EXPERT2");
    /// <summary>Master</summary>
    public static string GAME_MODE_MASTER => _("MASTER");
    /// <summary>Classic</summary>
    public static string GAME_MODE_EXTEND1 => _("经典");
    /// <summary>Blocks</summary>
    public static string GAME_MODE_EXTEND2 => _("方块");
    /// <summary>Pro</summary>
    public static string GAME_MODE_PROFESSION => _("专业");
    /// <summary>Bridges</summary>
    public static string GAME_MODE_FLOW_BRIDGES => _("桥");
    /// <summary>Hexagons</summary>
    public static string GAME_MODE_FLOW_HEXES => _("六边形");

    // Languages
    public static string LANGUE_0 => _("English");
    public static string LANGUE_1 => _("简体中文");
    public static string LANGUE_2 => _("Português");
    public static string LANGUE_3 => _("русский язык");

    // Times
    public static string TIME_DAY => _("天");
    public static string TIME_HOUR => _("小时");
    public static string TIME_MINUTE => _("分钟");
    public static string TIME_SECOND => _("秒");

    // Dialogs and everywhere
    public static string COMMON_1 => _("是否消耗 {0} 钻石购买 {1} 次提示？");
    public static string COMMON_2 => _("今日看广告获得提示的次数已用完！");
    public static string COMMON_3 => _("({0}/{1})");
    public static string COMMON_4 => _("登陆失败。");
    public static string COMMON_5 => _("{0}-{1}");
    /// <summary>There is no preview at the moment.</summary>
    public static string COMMON_6 => _("当前取不到广告");
    public static string COMMON_7 => _("是否消耗 {0} 钻石解锁所有关卡？");
    /// <summary>Settings</summary>
    public static string COMMON_8 => _("设置");
    public static string COMMON_9 => _("商店");
    /// <summary>Got 1 hint</summary>
    public static string COMMON_10 => _("获得1个提示");
    public static string COMMON_11 => _("联网后可获得金币。");
    /// <summary>{0} is open</summary>
    public static string COMMON_12 => _("{0}已开启");
    /// <summary>Extended play</summary>
    public static string COMMON_13 => _("扩展玩法");
    public static string COMMON_14 => _("金币不足");
    public static string COMMON_15 => _("---Please don't delete the important info below!---");
    /// <summary>Missions</summary>
    public static string COMMON_16 => _("任务");
    /// <summary>All of Easy and Normal is free at player level {0}</summary>
    public static string COMMON_17 => _("你需要达到{0}级来免费解锁这个游戏");
    /// <summary>Unlock {1} for {0} coins?</summary>
    public static string COMMON_18 => _("是否消耗 {0} 金币解锁 {1}？");
    /// <summary>More of {0}[br]is now open!</summary>
    public static string COMMON_19 => _("{0}[br]已经开启！");
    public static string COMMON_20 => _("{0}：{1}");
    public static string COMMON_21 => _("我");
    /// <summary>Brain power</summary>
    public static string COMMON_22 => _("脑力");
    public static string COMMON_23 => _("{0}倍");

    // OneLine
    public static string ONE_LINE_1 => _("LEVEL {0}");
    public static string ONE_LINE_3 => _("{0}-{1}");
    /// <summary>Draw the whole shape in one line</summary>
    public static string OL_GUIDE_1_1 => _("教学关卡");
    /// <summary>An arrow lets you pass in its direction only</summary>
    public static string OL_GUIDE_1_10 => _("箭头表示只能按指定方向通过");
    /// <summary>A double line must be drawn twice</summary>
    public static string OL_GUIDE_2_10 => _("双线必须通过两次");
    /// <summary>Reach a purple point, and you go on from the other</summary>
    public static string OL_EXTEND_GUIDE_2_26 => _("空心点是一个‘穿越点’，当您触摸‘穿越点’时，它将被转移到另一个‘穿越点’");
    /// <summary>Reach a yellow point, and its arrows turn round</summary>
    public static string OL_EXTEND_GUIDE_3_51 => _("黄色点是一个'方向触发'，黄色的箭头将被触发器改变方向");

    // Sudoku techniques
    public static string SUDOKU_S_FULL_HOUSE => _("Full House");
    public static string SUDOKU_S_NAKED_SINGLE => _("Naked Single");
    public static string SUDOKU_S_HIDDEN_SINGLE => _("Hidden Single");
    /// <summary>Locked Notes Type 1</summary>
    public static string SUDOKU_S_LOCKED_CANDIDATE_TYPE_1 => _("Locked Candidates Type1");
    /// <summary>Locked Notes Type 2</summary>
    public static string SUDOKU_S_LOCKED_CANDIDATE_TYPE_2 => _("Locked Candidates Type2");
    public static string SUDOKU_S_HIDDEN_PAIR => _("Hidden Pair");
    public static string SUDOKU_S_NAKED_PAIR => _("Naked Pair");
    public static string SUDOKU_S_HIDDEN_TRIPLE => _("Hidden Triple");
    public static string SUDOKU_S_NAKED_TRIPLE => _("Naked Triple");
    public static string SUDOKU_S_HIDDEN_QUADRUPLE => _("Hidden Quadruple");
    public static string SUDOKU_S_NAKED_QUADRUPLE => _("Naked Quadruple");
    /// <summary>Unique Rectangle Type 1</summary>
    public static string SUDOKU_S_UNIQUE_RECTANGLE_TYPE_1 => _("Unique Rectangle type 1");
    /// <summary>Unique Rectangle Type 2</summary>
    public static string SUDOKU_S_UNIQUE_RECTANGLE_TYPE_2 => _("Unique Rectangle type 2");
    /// <summary>Unique Rectangle Type 3</summary>
    public static string SUDOKU_S_UNIQUE_RECTANGLE_TYPE_3 => _("Unique Rectangle type 3");
    /// <summary>Unique Rectangle Type 4</summary>
    public static string SUDOKU_S_UNIQUE_RECTANGLE_TYPE_4 => _("Unique Rectangle type 4");
    public static string SUDOKU_S_X_WING => _("X-Wing");
    public static string SUDOKU_S_SKYSCRAPER => _("Skyscraper");
    public static string SUDOKU_S_STRING_KITE_2 => _("2-String Kite");
    public static string SUDOKU_S_TURBOT_FISH => _("Turbot Fish");
    public static string SUDOKU_S_EMPTY_RECTANGLE => _("Empty Rectangle");
    public static string SUDOKU_S_W_WING => _("W-Wing");
    public static string SUDOKU_S_XY_WING => _("XY-Wing");
    public static string SUDOKU_S_XYZ_WING => _("XYZ-Wing");

    // Sudoku
    public static string SUDOKU_1 => _("{0}-{1}");
    /// <summary>Resetting starts this puzzle over. Reset it?</summary>
    public static string SUDOKU_2 => _("重置后将重新开始，是否重置？");
    /// <summary>Write notes in all cells?</summary>
    public static string SUDOKU_3 => _("沙盘将自动填充所有格的候选数，是否填充？");
    /// <summary>Some digits or notes are wrong. Use this hint to remove them?</summary>
    public static string SUDOKU_4 => _("删除沙盘中错误的数字和候选数");
    /// <summary>The next step needs all notes in all cells. Use this hint to write the missing ones?</summary>
    public static string SUDOKU_5 => _("沙盘中存在缺失的标记，是否自动填充？");
    /// <summary>There is no explained step from here. Show one digit of the solution instead?</summary>
    public static string SUDOKU_6 => _("算法尚未完善，是否给予一个随机答案？");
    /// <summary>Go on with your unfinished puzzle?</summary>
    public static string SUDOKU_7 => _("是否继续上次未完成的游戏进度？");

    // Tangram and stars
    public static string TANGRAM_1 => _("{0} Pieces");
    public static string TANGRAM_2 => _("Beginner");
    public static string NEXT_STAR_NEED_TIME => _("Next Star");
    public static string THREE_STAR_NEED_TIME => _("3 Star");

    // Rewards
    /// <summary>Day {0}</summary>
    public static string SEVEN_REWARD_1 => _("Day{0}");
    public static string ONLINE_REWARD_1 => _("congratulate!");
    public static string ONLINE_REWARD_2 => _("select your gift!");
    public static string ONLINE_REWARD_3 => _("you won {0} gold coins.");
    public static string BUY_TIP_1 => _("FREE!");
    public static string Possession(int coins) => string.Format(_("You have {0}"), Amount.Text(coins));

    // Notifications
    public static string NOTIFICATION_1 => _("获得免费提示");
    public static string NOTIFICATION_2 => _("这个是你要的答案么？");
    public static string NOTIFICATION_3 => _("新游戏");
    public static string NOTIFICATION_4 => _("新游戏等你挑战！");
    /// <summary>Got 1 hint</summary>
    public static string NOTIFICATION_5 => _("获得1个提示");

    // Boards that are filled
    /// <summary>How much there still is to do; nothing once all is done.</summary>
    public static string Left(int count) => count > 0 ? string.Format(_("{0} left"), count) : "";

    // Escape
    /// <summary>This puzzle has no solution!</summary>
    public static string ESCAPE_1 => _("此题无解!");

    // Brain values
    public static string BRAIN_1 => _("脑力值");
    /// <summary>Logic</summary>
    public static string BRAIN_2 => _("逻辑");
    /// <summary>Numbers</summary>
    public static string BRAIN_3 => _("数字");
    /// <summary>Creativity</summary>
    public static string BRAIN_4 => _("创造");
    /// <summary>Analysis</summary>
    public static string BRAIN_5 => _("分析");
    /// <summary>Imagination</summary>
    public static string BRAIN_6 => _("想象");
}
