using System.Net;
using Parlour.Ludo;
using Parlour.UI.Ludo;

namespace Parlour.Tests;

/// <summary>The pictures in Ludo's list of more games, from a stand-in for the web on this computer.</summary>
[Collection(nameof(LocalService))]
public sealed class LudoIconTests : IDisposable
{
    readonly LocalService service;
    volatile int served;

    public LudoIconTests() => service = new("", Serve);

    public void Dispose() => service.Dispose();

    /// <summary>Answers with an empty picture of the width that is asked for.</summary>
    void Serve(HttpListenerContext context)
    {
        using var picture = new SKBitmap(int.Parse(context.Request.RawUrl![1..]), 1000);
        using var png = picture.Encode(SKEncodedImageFormat.Png, 100);
        context.Response.OutputStream.Write(png.ToArray());
        context.Response.Close();
        served++;
    }

    [Fact]
    public void An_icon_that_would_fill_the_memory_stays_away()
    {
        using var game = TestGame.InLobby();
        LudoRemoteSettings.Instance.MoreGamesList = $$"""
            {
                "gameList": [
                    { "gameName": "Huge", "gameIconUrl": "{{service.Address}}9000" },
                    { "gameName": "Small", "gameIconUrl": "{{service.Address}}100" }
                ]
            }
            """;
        MyMainAll.Instance.Play(LudoGame.Game);
        HeadlessHost.Run(0.1f);
        var list = App.Scenes.Objects.OfType<OfflineMainMenuCanvas>().Single().ui.crossPromoPanel.itemParent;
        var icons = list.Children.OfType<UIMoreGamesItem>().Select(item => item.gameIcon).ToArray();
        Assert.Equal(2, icons.Length);

        for (var (tries, rest) = (0, 30); tries < 1000 && rest > 0; tries++)
        {
            Thread.Sleep(5);
            HeadlessHost.Run(Time.Step);
            // What has been served needs a moment to be read.
            if (served == 2 && icons[1].Texture != null)
                rest--;
        }
        Assert.Equal((null, 100), (icons[0].Texture, icons[1].Texture?.Width));
    }
}
