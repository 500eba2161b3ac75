namespace Parlour.UI.Common;

/// <summary>The player's level after a solved stage, with a bar that runs from the old experience to the new.</summary>
public partial class UIFinishLevelFrame
{
    const float Seconds = 0.5f;

    Sequence? _seqAddExp;

    protected override void OnDispose()
    {
        _seqAddExp?.Complete();
        base.OnDispose();
    }

    /// <summary>Shows the way from these values to the player's own. A finish raises the level once at most.</summary>
    public void ShowAddExpEffect(int oldLevel, int oldExp)
    {
        var (newLevel, newExp) = (CharModel.inst.level, CharModel.inst.exp);
        Show(oldLevel, oldExp);
        if (newLevel == oldLevel && newExp == oldExp)
            return;
        _seqAddExp = Tween.Sequence().For(this).Pause(FinishWindow.LandsAfter);

        if (newLevel == oldLevel)
        {
            _seqAddExp.Append(pgbLevel.TweenValue(newExp, Seconds));
            return;
        }

        // One pace for both parts of the way.
        var full = Entry(oldLevel)?.exp ?? 0;
        var toFull = (full - oldExp) * Seconds / (newExp - oldExp + full);
        _seqAddExp.Append(pgbLevel.TweenValue(full, toFull)).Call(() =>
        {
            Show(newLevel, 0);
            txtRewardCoin.Text = $"+{Entry(oldLevel)?.rewardCoin}";
            tLevelUp.Play();
            // Whoever has gone on by now has seen no coins.
            if (!IsDisposed)
                CoinEffectWindow.PlaySound();
        }).Append(pgbLevel.TweenValue(newExp, Seconds - toFull));
    }

    void Show(int level, int exp)
    {
        txtLevel.Text = level.ToString();
        pgbLevel.Max = Entry(level)?.exp ?? 0;
        pgbLevel.Value = exp;
    }

    static CharLevelData? Entry(int level) => CharModel.inst.dicLevelData.GetValueOrDefault(level.ToString());
}
