namespace Parlour;

/// <summary>Names the ways to sign in. There is no account to sign in to yet, so nothing leads here.</summary>
public sealed class SignInWindow : WindowExtend
{
    public SignInWindow() => Modal = true;

    protected override void OnInit()
    {
        base.OnInit();
        CloseOnBack();
    }
}
