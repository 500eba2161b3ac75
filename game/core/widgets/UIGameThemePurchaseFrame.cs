/*
 * Fills a list with one row per theme and writes a clicked row's theme to CharModel. The click
 * redraws nothing itself: the model's GAME_THEME_CHANGE event leads to the refresh, which marks
 * the row in force. Init has to run first, and OnDispose takes the listener back.
 */
namespace Parlour.UI.Common;

/// <summary>The themes side by side, each in its own colours. They cost nothing: a click puts one in force.</summary>
public partial class UIGameThemePurchaseFrame
{
    GameTheme[] _lstGameTheme = [];

    public void Init()
    {
        // Where Arabic is spoken, Christmas isn't everybody's feast.
        _lstGameTheme = [.. Enum.GetValues<GameTheme>().Where(theme => theme != GameTheme.CHRISTMAS || App.Host.Language != "ar")];
        lstTheme.ItemRenderer = RenderGameThemeList;
        lstTheme.ItemClick.Add(OnGameThemeListClickItem);
        CharModel.inst.AddListener(CharEvent.GAME_THEME_CHANGE, RefreshGameThemeList);
        RefreshGameThemeList(null);
    }

    protected override void OnDispose()
    {
        CharModel.inst.RemoveListener(CharEvent.GAME_THEME_CHANGE, RefreshGameThemeList);
        base.OnDispose();
    }

    /// <summary>
    /// The count is the same each time; it is assigned to have the rows rendered again.
    /// </summary>
    void RefreshGameThemeList(object? _) => lstTheme.ItemCount = _lstGameTheme.Length;

    void RenderGameThemeList(int index, Component item)
    {
        var (row, theme) = ((UIGameThemePurchaseRender)item, _lstGameTheme[index]);
        // The enum's name is both page name and palette key, so renaming a theme affects both.
        row.ctrlTheme.SelectedPage = theme.ToString();
        row.view.Palette = Palette.All[theme.ToString()];
        row.btnUse.ctrlUse.SelectedIndex = theme == CharModel.inst.gameTheme ? 1 : 0;
        row.imgUsed.Visible = theme == CharModel.inst.gameTheme;
    }

    /// <summary>
    /// Row order must match _lstGameTheme, since the row's index picks the theme.
    /// </summary>
    void OnGameThemeListClickItem(EventContext click) =>
        CharModel.inst.gameTheme = _lstGameTheme[lstTheme.GetChildIndex((Element)click.Data!)];
}
