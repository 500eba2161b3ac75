using System.Globalization;

namespace Parlour;

/// <summary>
/// Values that a remote service could replace. None is connected, so each is the built-in one; the keys are those that a service
/// would use.
/// </summary>
public sealed class RmtCfg
{
    /// <summary>The configuration of outside ads; nothing in it is needed here.</summary>
    const string AdCfg = "cfg/AdCfg";

    const string ChannelPolicy = """{"firstChoise":"1","arrRdmSeed":[8,2],"arrOrder":[0,1]}""";

    static readonly Dictionary<string, object> Defaults = new()
    {
        ["Ad_Interstitial_Min"] = 0,
        ["Ad_Interstitial_Ratio"] = 1.0,
        ["Ad_Interstitial_Cd_Sec"] = 60,
        ["Lb_Game_Order"] = "",
        ["Ad_Channel_Rmd_Seed"] = "8,2",
        ["Ad_Show_Strategy"] = 1,
        ["Ad_Channel_Order"] = "0,1",
        ["AD_Interstitial_Rookie_Cd_Sec"] = 120,
        ["AD_Rookie_Protect_Sec"] = 86400,
        ["Spec_Goods_Duration"] = 3600,
        ["Spec_Goods_Trigger_CD"] = 86400,
        ["AD_Ist_Policys"] = """{"policy":[{"totalDay":"1","cd":"120","count":"0"},{"totalDay":"99999","cd":"60","count":"0"}]}""",
        ["AD_Ch_Policys"] = $$"""{"policy":[{{ChannelPolicy}},{{ChannelPolicy}},{{ChannelPolicy}},{{ChannelPolicy}}]}""",
        ["FB_Ad_Cd_Sec"] = 0,
        ["Fb_Native_Ad_Trap_Count"] = 0,
        ["Ad_Native_Itst_Daily_Click_Max"] = 0,
        ["Itl_Cnt_To_New_Gift_Open"] = 2,
    };

    public static RmtCfg inst => App.One<RmtCfg>();

    /// <summary>Values that a service has sent, by the same keys.</summary>
    public Dictionary<string, object> Remote { get; } = [];

    /// <summary>A service has answered. Nothing calls <see cref="InitRmtCfg"/> while there is none.</summary>
    public bool hasInit { get; private set; }

    public void InitRmtCfg() => hasInit = true;

    /// <summary>The show order of the games by their numbers; null where the game's own configuration decides.</summary>
    public List<int>? GameOrder
    {
        get
        {
            var numbers = Get<string>("Lb_Game_Order").Split(',')
                .Select(word => int.TryParse(word, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : -1)
                .ToList();
            return numbers.Contains(-1) ? null : numbers;
        }
    }

    public int SpecialGoodsDuration => Get<int>("Spec_Goods_Duration");
    public int SpecialGoodsTriggerCD => Get<int>("Spec_Goods_Trigger_CD");
    public string AdIstPolicy => Get<string>("AD_Ist_Policys");
    public string AdChPolicy => Get<string>("AD_Ch_Policys");
    public int FBAdRequestIst => Get<int>("FB_Ad_Cd_Sec");
    public int AdNativeItstDailyClickMax => Get<int>("Ad_Native_Itst_Daily_Click_Max");
    public int FbNativeAdTrapCount => Get<int>("Fb_Native_Ad_Trap_Count");
    public int ItlCntToNewGiftOpen => Get<int>("Itl_Cnt_To_New_Gift_Open");
    public string AdCfgDefault => Resources.Text(AdCfg) ?? "{}";

    /// <summary>The name that a service knows a key by.</summary>
    public static string FormatKey(string key, bool fixPlatform, bool fixCh) => (fixPlatform ? "and_" : "") + (fixCh ? "store_" : "") + key;

    T Get<T>(string key) => Remote.GetValueOrDefault(key) is T remote ? remote : (T)Defaults[key];
}
