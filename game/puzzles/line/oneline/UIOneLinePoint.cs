using Parlour.OneLine;

namespace Parlour.UI.OneLine;

/// <summary>
/// A point of the figure. It knows at which steps of the solution the stroke touches it, and shows those that hints have
/// revealed: one number at a time.
/// </summary>
public partial class UIOneLinePoint
{
    readonly List<int> _lstTipStep = [];
    int index, _maxTipStep, _activeCount, _curTipIndex;
    UITipEffect? _nextTipEffect;
    Tween? burst;

    /// <summary>Several of its steps are revealed, so its number has to change.</summary>
    public bool HasMoreSteps => _activeCount > 1;

    public void InitPosData(int index, SKPoint at, PointType pointType, IReadOnlyList<int> solution)
    {
        this.index = index;
        MoveTo(at.X - Width / 2, at.Y - Height / 2);
        ctrlPointType.SelectedIndex = (int)pointType;
        SetSteps(solution);
    }

    /// <summary>Takes note of the steps that lead here. Those that were revealed before stay the same in every solution.</summary>
    public void SetSteps(IReadOnlyList<int> solution)
    {
        _lstTipStep.Clear();
        _lstTipStep.AddRange(Enumerable.Range(1, solution.Count).Where(step => solution[step - 1] == index));
    }

    /// <summary>Shows itself as a step of the solution, and lights up if that is news.</summary>
    public void ActiveTip(int curStep, bool isNew)
    {
        if (isNew)
        {
            var effect = AddChild(UITipEffect.CreateInstance());
            effect.scaleEffect.Play(effect.Dispose);
            SoundTool.inst.PlaySoundEffect("Sound/OneLine/show_tip");
        }
        _maxTipStep = Math.Max(_maxTipStep, curStep);
        _activeCount = _lstTipStep.Count(step => step <= _maxTipStep);
        SetTipStep(curStep);
    }

    /// <summary>Shows its next revealed step.</summary>
    public void SwapTip()
    {
        if (!HasMoreSteps)
            return;
        _curTipIndex = (_curTipIndex + 1) % _activeCount;
        SetTipStep(_lstTipStep[_curTipIndex]);
    }

    /// <summary>Pulses while the player has to come here next.</summary>
    public void UpdateTipState(int stepForTip)
    {
        var isNext = _lstTipStep.Contains(stepForTip);
        if (isNext && _nextTipEffect == null)
            _nextTipEffect = AddChild(UITipEffect.CreateInstance());
        if (_nextTipEffect == null || _nextTipEffect.scaleEffect.Playing == isNext)
            return;
        _nextTipEffect.Visible = isNext;
        if (isNext)
            _nextTipEffect.scaleEffect.Play(-1);
        else
            _nextTipEffect.scaleEffect.Stop();
    }

    /// <summary>The stroke has reached the point: drops fly off it.</summary>
    public void ShowHitEffect(Color color)
    {
        burst?.Kill();
        burst = Tween.Run(t => effectHolder.Content = new HitBurst(color, t), HitBurst.Seconds).By(Eases.Linear).For(this)
            .OnComplete(() => effectHolder.Content = null);
    }

    void SetTipStep(int tipStep)
    {
        txtHint.Text = tipStep == 1 ? "S" : $"{tipStep}";
        hint.SelectedPage = "yes";
    }
}
