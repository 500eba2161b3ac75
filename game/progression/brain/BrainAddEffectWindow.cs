using Parlour.UI.Brain;

namespace Parlour;

/// <summary>
/// Celebrates that ten stages have trained an ability. It goes by itself or at the first press, which counts for what lies below.
/// </summary>
public sealed class BrainAddEffectWindow : WindowExtend
{
    const float BRAIN_ADD_EFFECT_TIME = 2.5f;

    readonly BrainType _brainType;

    public BrainAddEffectWindow(BrainType brainType)
    {
        _brainType = brainType;
        fitType = FitScreen.FullScreen;
    }

    protected override void OnInit()
    {
        base.OnInit();
        Touchable = false;
        if (CreateBrainAddEffect() is not { } effect)
            return;
        ContentPane!.AddChild(effect);
        var gain = $"+{BrainModel.ONCE_ADD_BRAIN}";
        ((TextField)effect.GetChild("txtBrainAdd")!).Text = gain;
        TimeManager.Add(BRAIN_ADD_EFFECT_TIME, Close, false, this);
    }

    protected override void OnShown()
    {
        base.OnShown();
        // It comes like a screen but goes like a card.
        Motions = WindowMotion.Dialog;
    }

    protected override void Update()
    {
        base.Update();
        if (App.Input.Phase == TouchPhase.Begin && App.Stage.HasMet || App.Input.Keys.Count > 0)
            Close();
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
