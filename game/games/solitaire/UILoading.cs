namespace Parlour.UI.Solitaire;

/// <summary>Opens a hand of cards while the game begins. A touch is enough to go on.</summary>
public partial class UILoading
{
    const float Seconds = 1;

    Tween? loading;

    /// <param name="hidden">What comes after it.</param>
    public void ShowLoading(Action hidden)
    {
        TouchBegin.Add(HideLoading);
        loading = Tween.Run(UpdateLoading, Seconds).By(Eases.Linear).OnComplete(hidden).For(this);
    }

    public void HideLoading() => loading?.Kill(toEnd: true);

    void UpdateLoading(float done)
    {
        LoadingBar.Width = Math.Max(LoadingBar.Height, LoadingBar.InitialWidth * done);
        fan.Open(Eases.CubicInOut(done));
    }
}
