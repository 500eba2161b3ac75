/*
 * Shows one page, for the mode in GameSltInfo or index 0 for DEF, and reports index changes to its
 * callee.
 */
namespace Parlour.UI.Lobby;

/// <summary>Holds the page of one mode's stages.</summary>
public partial class UIStageListHolder
{
    int _curIndex = -1, _maxIndex = -1, _initIdx;

    /// <summary>Learns which mode is shown.</summary>
    public Action<int>? OnSelectChange;

    public void InitLevels(int maxLevels, Action<int> callee)
    {
        OnSelectChange = callee;
        _maxIndex = maxLevels - 1;
        _initIdx = GameSltInfo.mode == GameMode.DEF ? 0 : (int)GameSltInfo.mode;
        lstStage.ItemRenderer = (_, page) => ((UIStageListRender)page).Show((GameMode)_initIdx);
        lstStage.ItemCount = 1;
        TurnPage(_initIdx, false);
    }

    public void TurnPage(int idx, bool ani)
    {
        // With maxLevels 0, _maxIndex is -1; Max lifts the bound to 0, since Clamp throws when max
        // is below min.
        idx = Math.Clamp(idx, 0, Math.Max(0, _maxIndex));
        // _curIndex starts at -1, so the first turn is reported.
        if (idx == _curIndex)
            return;
        _curIndex = idx;
        lstStage.ScrollToView(0, ani);
        if (ani)
            SoundTool.inst.PlaySoundEffect("Sound/ui_stagechange");
        OnSelectChange?.Invoke(idx);
    }
}
