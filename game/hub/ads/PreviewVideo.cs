using Parlour.UI.Hub;

namespace Parlour;

/// <summary>
/// A video without a film: another game of the collection plays itself for a few seconds. One is ready at the start, the next a
/// minute after one was shown; when today's last has paid, none comes any more.
/// </summary>
public sealed class PreviewVideo : RewardBasedVideo
{
    const float Pause = 60;
    const int Levels = 4;

    Overlay<UIPreviewPanel>? panel;
    IDisposable? hold;
    double nextAt;
    bool isAsked;

    public override bool IsLoaded =>
        isAsked && panel == null && App.Time.RealNow >= nextAt && DailyDataModel.inst.dailyVideoCount > 0 && Films.Games.Any();

    public override void Load() => isAsked = true;

    public override void Show()
    {
        isAsked = false;
        nextAt = App.Time.RealNow + Pause;
        var game = Choose();

        if (Films.Make(game, Levels) is not { Count: > 0 } films)
        {
            HasClosed();
            return;
        }

        panel = new("Hub", UIPreviewPanel.CreateInstance, Layers.Ads, Close);
        panel.Pane.btnClose.Click.Add(Close);
        panel.Pane.Play(game, films, () =>
        {
            HasRewarded();
            Close();
        });

        hold = App.Time.Hold();
    }

    void Close()
    {
        panel?.Dispose();
        panel = null;
        hold?.Dispose();
        HasClosed();
    }

    /// <summary>Preferably a game that the player doesn't know yet. Neither set of the one at hand is news.</summary>
    static GameName Choose()
    {
        var games = Games.All.Where(game => GameManager.inst.IsPresent(game) && LobbyUtils.IsWithinReach(game)
            && LobbyUtils.FirstSet(game) != LobbyUtils.FirstSet(GameSltInfo.name)).ToArray();
        Random.Shared.Shuffle(games);
        return games.OrderBy(game => StageModel.inst.HasPassed(game, GameMode.EASY, 1)).Concat(Films.Games).First(Films.HasFilms);
    }
}
