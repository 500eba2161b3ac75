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
        served++;
        context.Response.OutputStream.Write(png.ToArray());
        context.Response.Close();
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
        // However long the answers take: time stands still until they are there.
        HeadlessHost.Run(1);
        var list = App.Scenes.Objects.OfType<OfflineMainMenuCanvas>().Single().ui.crossPromoPanel.itemParent;
        var icons = list.Children.OfType<UIMoreGamesItem>().Select(item => item.gameIcon).ToArray();
        Assert.Equal(2, icons.Length);
        Assert.Equal(2, served);
        Assert.Equal((null, 100), (icons[0].Texture, icons[1].Texture?.Width));
    }
}
