namespace Parlour;

/// <summary>Values that a remote service could replace. None is connected, so each is its built-in one.</summary>
public sealed class RmtCfg
{
    public static RmtCfg inst => App.One<RmtCfg>();

    /// <summary>True only after <see cref="InitRmtCfg"/>.</summary>
    public bool hasInit { get; private set; }

    /// <summary>The show order of the games, or null where the game's own configuration decides.</summary>
    public int[]? GameOrder => null;
    public int FbNativeAdTrapCount => 0;

    public void InitRmtCfg() => hasInit = true;
}
