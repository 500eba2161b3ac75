namespace Parlour.UI.Hub;

/// <summary>Shows a game that plays itself, over everything and while all else waits.</summary>
public partial class UIPreviewPanel : IDrawable
{
    static readonly int[] Scale = [0, 2, 4, 7, 9, 12, 14, 16, 19, 21, 24, 26];

    readonly SoundSource notes = new();
    List<Film> films = [];
    Action onEnd = () => { };
    float time;
    int sung;

    SKRect IDrawable.Bounds => SKRect.Inflate(board.Area, 20, 20);

    Film? Now => films.ElementAtOrDefault((int)(time / Film.Length));

    /// <summary>Shows a few levels of a game, and then says that it was watched to its end.</summary>
    public void Play(GameName game, List<Film> levels, Action ended)
    {
        (films, onEnd) = (levels, ended);
        lblName.Text = LobbyUtils.GetGameName(game);
        board.Content = this;
    }

    protected override void Update()
    {
        time += App.Time.RealDelta;
        progress.Value = 100 * time / (films.Count * Film.Length);
        if (Now is not { } film)
        {
            onEnd();
            return;
        }
        Sing(film.StepsAt(time % Film.Length));
        board.Invalidate();
    }

    void IDrawable.Draw(Painter painter) => Now?.Play(painter, SKRect.Inflate(board.Area, -34, -34), time % Film.Length);

    /// <summary>Every finished step adds a higher note.</summary>
    void Sing(int steps)
    {
        if (steps > sung && !SoundTool.inst.IsMute())
        {
            notes.Pitch = MathF.Pow(2, Scale[Math.Min(steps, Scale.Length) - 1] / 12f);
            notes.PlayOnce(Resources.Sound("Sound/Hub/note"));
        }
        sung = steps;
    }
}
