namespace Parlour.UI.Lobby;

/// <summary>The row of one mode: how far the player has come in it, or what it takes to play it.</summary>
public partial class UIGameModeRender
{
    /// <summary>The pages of the lock.</summary>
    public enum LockState { Unlock, Lock, CanTry }

    /// <param name="game">The game whose mode it is.</param>
    /// <param name="info">The mode.</param>
    /// <param name="isNext">The one to go on with.</param>
    public void Show(GameName game, LevelInfo info, bool isNext)
    {
        var model = LobbyModel.inst;
        var passed = model.GetPassStageNum(game, info.mode);
        var count = model.GetUnlockCount(game, info.mode);
        var isGameLocked = NeedsGame(game, info.mode);
        var state = LobbyUtils.HasStages(game, info) ? LockState.Unlock : isGameLocked || count <= 0 ? LockState.Lock : LockState.CanTry;
        // The list opens this one before the player's eyes.
        var isWaiting = model.waitingToPlayUnlockGame == game && model.waitingToPlayUnlockMode == info.mode;

        txtMode.Text = LobbyUtils.GetModeName(info.mode, game);
        txtProgress.Text = passed == info.stageNum ? "" : $"{(int)((float)passed / info.stageNum * 100)}%";
        txtProgressDown.Text = $"{passed}/{info.stageNum}";
        txtUnlockCoin.Text = info.unlockCoin.ToString();
        comPorgress.Max = info.stageNum;
        comPorgress.Value = passed;

        ctrlMode.SelectedIndex = (int)info.mode % ctrlMode.PageCount;
        ctrlLockState.SelectedIndex = (int)(isWaiting ? LockState.Lock : state);
        ctrlAllPassed.SelectedIndex = passed >= info.stageNum ? 1 : 0;
        ctrlGameLocked.SelectedIndex = isGameLocked ? 1 : 0;
        ctrlNext.SelectedIndex = isNext ? 1 : 0;
        IsLead = isNext;
        ctrlProgress.SelectedIndex = passed > 0 || state != LockState.Lock ? 1 : 0;
        imgBg.LipColor = isGameLocked ? "@lip" : $"@{Games.Look(game)}";
        badge.Color = comPorgress.bar.Color = isGameLocked ? "@edge" : $"@{Games.Look(game)}.lacquer";
    }

    /// <summary>A game that isn't open yet gives only its first mode to try.</summary>
    public static bool NeedsGame(GameName game, GameMode mode) =>
        mode != GameUnlockDefine.GAME_FREE_UNLOCK_MODE && LobbyModel.inst.GetUnlockState(game) != UnlockState.UNLOCK;
}
