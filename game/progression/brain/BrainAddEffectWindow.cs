using Parlour.UI.Brain;

namespace Parlour;

/// <summary>Celebrates that ten stages have trained an ability. It goes by itself, or at the first press.</summary>
public sealed class BrainAddEffectWindow : WindowExtend
{
    const float BRAIN_ADD_EFFECT_TIME = 2.5f;

    readonly BrainType _brainType;

    public BrainAddEffectWindow(BrainType brainType)
    {
        _brainType = brainType;
        Modal = true;
        fitType = FitScreen.FullScreen;
    }

    protected override void OnInit()
    {
        base.OnInit();
        CloseOnBack();
        if (CreateBrainAddEffect() is not { } effect)
            return;
        ContentPane!.AddChild(effect);
        var gain = $"+{BrainModel.ONCE_ADD_BRAIN}";
        ((TextField)effect.GetChild("txtBrainAdd")!).Text = gain;
        ContentPane.Click.Add(Close);
        TimeManager.Add(BRAIN_ADD_EFFECT_TIME, Close, false, this);
    }

    Component? CreateBrainAddEffect() => _brainType switch
    {
        BrainType.LOGIC => UILogicAddEffect.CreateInstance(),
        BrainType.DIGITAL => UIDigitalAddEffect.CreateInstance(),
        BrainType.CREATIVE => UICreativeAddEffect.CreateInstance(),
        BrainType.ANALYSIS => UIAnalysisAddEffect.CreateInstance(),
        BrainType.IMAGINATION => UIImaginationEffect.CreateInstance(),
        _ => null,
    };
}
