using Parlour.OneLine;

namespace Parlour.UI.OneLine;

/// <summary>A point of the figure. It shows at which steps of the solution the stroke comes by: one number at a time.</summary>
public partial class UIOneLinePoint
{
    /// The steps whose numbers stand here in turn, and the one that does now.
    int[] _lstTipStep = [];
    int shown;
    UITipEffect? _nextTipEffect;
    Tween? burst;

    public void InitPosData(SKPoint at, PointType pointType)
    {
        MoveTo(at.X - Width / 2, at.Y - Height / 2);
        ctrlPointType.SelectedIndex = (int)pointType;
    }

    /// <summary>So many numbers stand here in turn.</summary>
    public int Turns => _lstTipStep.Length;

    /// <summary>
    /// Takes note of what is revealed. Steps that are still ahead count, and where there are none, the last one drawn. The one that comes
    /// next has a ring, and stands alone for the finger that draws.
    /// </summary>
    /// <param name="revealed">All revealed steps that lead here.</param>
    /// <param name="next">The step that comes next.</param>
    /// <param name="isDrawing">The finger is down.</param>
    public void UpdateTipState(IReadOnlyList<int> revealed, int next, bool isDrawing)
    {
        var isNext = revealed.Contains(next);
        int[] ahead = [.. revealed.Where(step => step >= next)];
        _lstTipStep = isNext && isDrawing ? [next] : ahead.Length > 0 ? ahead : [.. revealed.TakeLast(1)];
        SetTipStep(shown);
        ShowRing(isNext);
    }

    /// <summary>Lights up as a step that is news.</summary>
    public void ActiveTip(int curStep)
    {
        var effect = AddChild(UITipEffect.CreateInstance());
        effect.scaleEffect.Play(effect.Dispose);
        SoundTool.inst.PlaySoundEffect("Sound/OneLine/show_tip");
        SetTipStep(curStep);
    }

    /// <summary>Shows the number that has this turn; the first one where there are fewer.</summary>
    public void SwapTip(int turn) => SetTipStep(_lstTipStep.ElementAtOrDefault(turn));

    /// <summary>The stroke has reached the point: drops fly off it.</summary>
    public void ShowHitEffect(Color color)
    {
        burst?.Kill();
        burst = Tween.Run(t => effectHolder.Content = new HitBurst(color, t), HitBurst.Seconds).By(Eases.Linear).For(this)
            .OnComplete(() => effectHolder.Content = null);
    }

    /// <summary>Shows the number of this step or else of the one after it; behind the last one that of the first.</summary>
    void SetTipStep(int tipStep)
    {
        hint.SelectedPage = _lstTipStep.Length > 0 ? "yes" : "no";
        if (_lstTipStep.Length == 0)
            return;
        shown = _lstTipStep.FirstOrDefault(step => step >= tipStep, _lstTipStep[0]);
        txtHint.Text = shown == 1 ? "S" : $"{shown}";
    }

    void ShowRing(bool isNext)
    {
        if (isNext && _nextTipEffect == null)
            _nextTipEffect = AddChild(UITipEffect.CreateInstance());
        if (_nextTipEffect == null || _nextTipEffect.nextEffect.Playing == isNext)
            return;
        _nextTipEffect.Visible = isNext;
        if (isNext)
            _nextTipEffect.nextEffect.Play(-1);
        else
            _nextTipEffect.nextEffect.Stop();
    }
}
