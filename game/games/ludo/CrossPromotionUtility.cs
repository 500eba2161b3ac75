using System.Text.Json;
using Parlour.UI.Ludo;

namespace Parlour.Ludo;

/// <summary>The panel of other games. Its list comes as a text from outside; without one it stays closed.</summary>
/// <param name="owner">The menu that it belongs to.</param>
/// <param name="panel">Shows the list.</param>
/// <param name="activateMoreGameButton">Offers the way to the panel.</param>
public sealed class CrossPromotionUtility(SceneObject owner, UIMoreGamesPanel panel, Action activateMoreGameButton)
{
    /// A small file can hold a picture that fills all memory.
    const int MostPixels = 1024 * 1024;

    sealed record GenericCrossPromotionItem(string? gameIconUrl, string? gameName, string? gameInstallUrl);

    sealed record CrossPromotion(GenericCrossPromotionItem?[]? gameList);

    /// <summary>There is something in the panel.</summary>
    public bool isJsonDataSet { get; private set; }

    /// <summary>Takes the list of the settings, if there is one.</summary>
    public void Load()
    {
        if (LudoRemoteSettings.Instance.MoreGamesList is { Length: > 0 } json)
            SetGamesJsonData(json);
    }

    /// <summary>Reads a list such as {"gameList":[{"gameIconUrl":"…","gameName":"…","gameInstallUrl":"…"}]}.</summary>
    public void SetGamesJsonData(string json)
    {
        try
        {
            foreach (var game in (Json.Read<CrossPromotion>(json).gameList ?? []).OfType<GenericCrossPromotionItem>())
            {
                isJsonDataSet = true;
                AddNewItemToList(game);
            }
        }
        catch (JsonException failure)
        {
            Log.Error($"The list of more games can't be read: {failure.Message}");
            return;
        }
        owner.Start(Activate());
    }

    IEnumerable<Wait> Activate()
    {
        yield return Wait.Seconds(2);
        activateMoreGameButton();
    }

    void AddNewItemToList(GenericCrossPromotionItem game)
    {
        var item = (UIMoreGamesItem)panel.itemParent.AddItem();
        item.Title = game.gameName ?? "";
        new GenericInstallAction(item).SetThisButtonsURL(game.gameInstallUrl ?? "");
        if (game.gameIconUrl is { Length: > 0 } address)
            Web.Ask(owner, address, answer => item.gameIcon.Texture = Picture(answer.Body));
    }

    static SKImage? Picture(byte[] bytes)
    {
        using var data = SKData.CreateCopy(bytes);
        using var codec = SKCodec.Create(data);
        return codec == null || (long)codec.Info.Width * codec.Info.Height > MostPixels ? null : SKImage.FromEncodedData(data);
    }
}
