namespace Parlour.UI.MazeDash;

public enum BodyState { Init, Head, Body, Body2, Tail }

/// <summary>One cell of a snake.</summary>
public partial class UIMazeDashPlayerBody
{
    /// <summary>Takes the shape of one cell of a body, turned the way in which the snake went there.</summary>
    /// <param name="lstDirection">The ways of the whole snake.</param>
    /// <param name="index">The cell's place in it.</param>
    /// <param name="isFromTransfer">The snake came out of a teleporter here: it always comes straight.</param>
    public void Show(List<MazeDashDirection> lstDirection, int index, bool isFromTransfer)
    {
        var now = lstDirection[index];
        var before = index == 0 || isFromTransfer ? now : lstDirection[index - 1];
        var state = lstDirection.Count == 1 ? BodyState.Init : index == 0 ? BodyState.Tail
            : index == lstDirection.Count - 1 ? BodyState.Head
            : before == now ? BodyState.Body : BodyState.Body2;
        ctrlType.SelectedPage = state.ToString();
        // The head may have gone on before it had shaken off its last bump.
        shake.Stop();
        Rotation = state == BodyState.Init ? 0 : state == BodyState.Body2 ? Bend(before, now) : (int)now * 90;
    }

    /// <summary>The bend is drawn from the left downwards. Whoever comes the other way round bends the same way.</summary>
    static float Bend(MazeDashDirection before, MazeDashDirection now) => (before, now) switch
    {
        (MazeDashDirection.RIGHT, MazeDashDirection.DOWN) or (MazeDashDirection.UP, MazeDashDirection.LEFT) => 0,
        (MazeDashDirection.RIGHT, MazeDashDirection.UP) or (MazeDashDirection.DOWN, MazeDashDirection.LEFT) => 90,
        (MazeDashDirection.DOWN, MazeDashDirection.RIGHT) or (MazeDashDirection.LEFT, MazeDashDirection.UP) => 180,
        _ => 270,
    };
}
