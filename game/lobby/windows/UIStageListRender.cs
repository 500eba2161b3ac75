namespace Parlour.UI.Lobby;

/// <summary>The stages of one mode as cells of a tray.</summary>
public partial class UIStageListRender
{
    /// What the offer takes from the list's height.
    const float OfferHeight = 176;

    /// So much more is to be seen above the first whole row, where the list fades out.
    const float Glimpse = 8;

    GameMode _mode;

    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        lstStage.ScrollItemToViewOnClick = false;
        lstStage.ItemRenderer = (index, cell) => ((UIStageRender)cell).InitStage(_mode, index + 1);
        lstStage.ItemClick.Add(click => ShowWayTo(lstStage.ItemIndex((Element)click.Data!) + 1));
        btnUnlock.Click.Add(OnUnlockBtnClick);
    }

    public void Show(GameMode mode)
    {
        _mode = mode;
        RefreshView();
        // The next stage stays in sight until a key leads there.
        App.Stage.LeadBackTo(lstStage.Children.ElementAtOrDefault(GameSltInfo.num - 1));
    }

    /// <summary>
    /// Stages that can't be had yet have no cell: a game on trial shows the few that it gives away. Where there are none, all
    /// can be seen, but not played.
    /// </summary>
    public void RefreshView()
    {
        var (model, game) = (LobbyModel.inst, GameSltInfo.name);
        var stageNum = model.GetLevelInfo(_mode, GameName.DEF).stageNum;
        var open = LobbyUtils.GetStageCount(game, _mode);
        var isSelling = open < stageNum;
        var (brief, isOnTrial) = (model.GetGameBrief(game), model.GetUnlockState(game) != UnlockState.UNLOCK);

        var (name, price) = isOnTrial ? (LobbyUtils.GetGameName(game), brief.unlockCoin)
            : (LobbyUtils.GetModeName(_mode, game), model.GetLevelInfo(_mode, game).unlockCoin);
        (btnUnlock.Title, btnUnlock.txtCoinCount.Text) = (string.Format(GameText._("Unlock {0}"), name), price.ToString());
        lblFree.Text = isOnTrial ? string.Format(GameText.COMMON_17, brief.unlockLevel)
            : isSelling ? LobbyUtils.GetFreeWay(game, _mode) : "";
        lstStage.ItemCount = open > 0 ? open : stageNum;
        ctrlShowUnlock.SelectedIndex = isSelling ? 1 : 0;
        lstStage.ResizeToFit();
        lstStage.Height = Math.Min(lstStage.Height, lstStage.InitialHeight - (isSelling ? OfferHeight : 0));
        ShowNext(Math.Min(lstStage.ItemCount - 1, model.GetPassStageNum(game, _mode)) / lstStage.ColumnCount);
        BringIn();
    }

    /// <summary>Scrolls by whole rows, until four are left above the next stage.</summary>
    void ShowNext(int row) =>
        lstStage.ScrollPane!.ScrollTo(0, Math.Max(0, row - 4) * (lstStage.GetChildAt(0).Height + lstStage.LineGap) - Glimpse, false);

    /// <summary>The cells in view grow one after another; all others have their size at once. They can be pressed before.</summary>
    void BringIn()
    {
        var order = 0;
        foreach (var cell in lstStage.Children.Cast<UIStageRender>())
        {
            var top = cell.Y - lstStage.ScrollPane!.PosY;
            if (top + cell.Height < 0 || top > lstStage.Height)
                continue;
            cell.t3.ShowStart();
            cell.t3.Play(1, 0.02f * order++);
        }
    }

    /// <summary>A locked stage says what opens it. Where that is the offer below, it leads there.</summary>
    void ShowWayTo(int stage)
    {
        var game = GameSltInfo.name;
        if (LobbyUtils.IsStageAvailable(game, _mode, stage))
            return;
        if (stage > LobbyUtils.GetStageCount(game, _mode))
            OnUnlockBtnClick();
        else
            MyTipView.ShowTips(string.Format(GameText._("It opens after stage {0}"), stage - 1), 2);
    }

    void OnUnlockBtnClick()
    {
        if (LobbyModel.inst.GetUnlockState(GameSltInfo.name) != UnlockState.UNLOCK)
            WindowManager.Open(WindowId.GAME_UNLOCK, null, GameSltInfo.name, (Action)RefreshView, null);
        else
            WindowManager.Open(WindowId.LB_GAME_MODE_UNLOCK, null, GameSltInfo.name, _mode, (Action)RefreshView, null);
    }
}
