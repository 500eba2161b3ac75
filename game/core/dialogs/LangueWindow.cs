using Parlour.UI.Common;

namespace Parlour;

/// <summary>
/// Offers the languages that there are texts for. Another one starts the puzzle side anew, so that every screen takes it.
/// </summary>
public sealed class LangueWindow : WindowExtend
{
    readonly List<string> _lstLangueCode = [LangueCode.en_US];

    public LangueWindow() => Modal = true;

    protected override void OnInit()
    {
        base.OnInit();
        CloseOnBack();
        var list = ((UILangueWindow)ContentPane!).lstLangue;
        list.ItemRenderer = (index, row) => ((UILangueRender)row).txtLangue.Text = LangueDef.GetLangueName(_lstLangueCode[index]);
        list.ItemCount = _lstLangueCode.Count;
        list.SelectedIndex = _lstLangueCode.IndexOf(LangueModel.inst.langueCode);
        list.ScrollToView(list.SelectedIndex);
        list.ItemClick.Add(click => Choose(_lstLangueCode[list.GetChildIndex((Element)click.Data!)]));
    }

    void Choose(string code)
    {
        if (code == LangueModel.inst.langueCode)
            return;
        LangueModel.inst.ChangeLangue(code);
        LobbyUtils.RestartGame();
        Close();
    }
}
