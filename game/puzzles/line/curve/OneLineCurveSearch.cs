/*
 * Searches for a way to finish the curves by trying passes on a model of its own, built from the
 * level, so trials leave the played board untouched.
 */
namespace Parlour;

/// <summary>Looks for passes that go on from what is drawn and complete every curve.</summary>
public sealed class OneLineCurveSearch : WaySearch<OneLineCurveCurveDrawModel>
{
    readonly OneLineCurveModel model;

    public OneLineCurveSearch(OneLineCurveLevelData level)
    {
        model = new() { levelData = level };
        model.Init();
    }

    protected override bool IsSolved => model.CheckComplete();

    /// <summary>
    /// Passes drawn in another order share a key if they end at the same point with equal counts.
    /// </summary>
    protected override string Key => new([(char)model.currStartPoint, .. model.lstCurveModel.Select(curve => (char)curve.drawCount)]);

    protected override List<OneLineCurveCurveDrawModel> Moves => model.GetLinkedCanDrawCurveList(model.currStartPoint);

    protected override void Make(OneLineCurveCurveDrawModel pass)
    {
        model.AddDrawCurve(pass.curveIndex, pass.isReverse, isTipDraw: false, now: 0);
        model.currStartPoint = model.EndOf(pass.curveIndex, pass.isReverse);
    }

    protected override void TakeBack() => model.Undo(false);
}
