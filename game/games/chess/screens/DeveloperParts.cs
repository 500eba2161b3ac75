using Parlour.Chess;

namespace Parlour.UI.Chess;

static class DeveloperParts
{
    /// <summary>Shows a button only in a developer's run.</summary>
    public static void ForDevelopers(this Button button, Action act)
    {
        button.Visible = MyDef.ENABLE_developmentMode;
        button.Click.Add(() =>
        {
            act();
            GDManager.Instance.SaveData();
        });
    }
}
