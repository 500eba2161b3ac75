namespace Parlour.OneLine;

/// <summary>
/// What a stage explains above its board, where a new kind of edge or point first appears in its mode. Whoever begins with a later mode
/// hasn't seen the others.
/// </summary>
public static class OLGuideManager
{
    public static string GetStageKey(int level, int stage) => $"{level}_{stage}";

    public static string? GetGuideTip(GameName gameName, int level, int stage) => (gameName, GetStageKey(level, stage)) switch
    {
        (GameName.ONE_LINE, "1_1") => GameText.OL_GUIDE_1_1,
        (GameName.ONE_LINE, "1_10" or "2_1") or (GameName.ONE_LINE_EXTEND, "1_1") => GameText.OL_GUIDE_1_10,
        (GameName.ONE_LINE, "2_10") or (GameName.ONE_LINE_EXTEND, "1_2") => GameText.OL_GUIDE_2_10,
        (GameName.ONE_LINE, "3_1" or "4_1") or (GameName.ONE_LINE_EXTEND, "2_1") => $"{GameText.OL_GUIDE_1_10}\n{GameText.OL_GUIDE_2_10}",
        (GameName.ONE_LINE_EXTEND, "2_26") => GameText.OL_EXTEND_GUIDE_2_26,
        (GameName.ONE_LINE_EXTEND, "3_1") => $"{GameText.OL_GUIDE_1_10}\n{GameText.OL_EXTEND_GUIDE_3_51}",
        (GameName.ONE_LINE_EXTEND, "3_2") => $"{GameText.OL_GUIDE_2_10}\n{GameText.OL_EXTEND_GUIDE_2_26}",
        _ => null,
    };
}
