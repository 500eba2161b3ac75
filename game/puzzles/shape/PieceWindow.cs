using Parlour.UI.Common;
using Parlour.UI.Puzzle;

namespace Parlour;

/// <summary>
/// The screen of a puzzle whose pieces wait in a tray and are carried onto the board. It holds how they are carried; where they may
/// lie is left to the subclasses.
/// </summary>
public abstract class PieceWindow : PuzzleWindow
{
    /// <summary>Seconds in which a piece moves by itself, so that the eye can follow.</summary>
    protected const float GlideTime = 0.2f;

    const float TrembleTime = 1 / 3f;

    /// The way of a piece that was wrong: it stirs where it lies before it goes home.
    static readonly Ease TrembleFirst = new Curve((0, 0), (0.08f, 0.016f), (0.2f, -0.016f), (0.32f, 0.016f), (0.44f, -0.016f),
        (0.56f, 0.008f), (TrembleTime / (TrembleTime + GlideTime), 0), (1, 1))
    {
        RestsAtKeys = true,
    };

    readonly List<(int Index, Carry Carry)> carries = [];

    /// <summary>The pieces on the board that a reset sends home.</summary>
    protected abstract IEnumerable<int> LoosePieces { get; }

    protected override bool HasWork => LoosePieces.Any();

    /// <summary>A held piece goes back before a hint comes, so until then nothing changes.</summary>
    protected override bool ComesBack => field = carries.Exists(held => held.Carry.IsHeld) ? field : IsTipAway;

    /// <summary>A piece that hints have told of isn't there, and the next one lays it.</summary>
    protected abstract bool IsTipAway { get; }

    protected abstract Element ViewOf(int index);

    /// <summary>The piece lies on the board.</summary>
    protected abstract bool IsPlaced(int index);

    /// <summary>The player may take a piece now.</summary>
    protected abstract bool CanSelect(int index);

    /// <summary>The finger takes a piece, which leaves the board.</summary>
    protected abstract void SelectShape(int index);

    /// <summary>
    /// Looks for the place where the held piece would land, and shows it. One that was only tapped stays where it was.
    /// </summary>
    /// <returns>Its upper left corner there; null when the piece would go home.</returns>
    protected abstract SKPoint? RefreshTargetPos(int index, bool hasMoved);

    /// <summary>The finger has let go, and nothing is held any more.</summary>
    protected abstract void ReleaseShape();

    /// <summary>Puts a piece onto the board where it was last found to land.</summary>
    protected abstract void PlaceShape(int index);

    /// <summary>Puts a piece into its well.</summary>
    protected abstract void SetShapeUnplace(int index);

    /// <summary>
    /// In a guided stage, where each piece has but one place, it shows the way of the held piece, or else of the first that waits.
    /// </summary>
    protected abstract void CheckGuide();

    protected override void Reset()
    {
        DropHeld();
        foreach (var index in LoosePieces.ToList())
            Glide(index, SetShapeUnplace);
        CheckGuide();
        GamePlayMonitor.ResetOnce();
        AddRouletteTryCount();
    }

    /// <summary>Gives a piece another place, to which its picture glides over all others.</summary>
    protected void Glide(int index, Action<int> move)
    {
        var view = ViewOf(index);
        var before = view.ShownArea;
        view.Parent!.MoveToFront(view);
        move(index);
        view.GlideFrom(before, GlideTime);
    }

    /// <summary>Takes back what bars the goal. It shows for a moment which pieces those are, above what is laid instead.</summary>
    protected void TakeBack(IReadOnlyCollection<int> wrong, Action lay)
    {
        foreach (var index in wrong)
            Glide(index, SetShapeUnplace);
        lay();
        foreach (var view in wrong.Where(index => !IsPlaced(index)).Select(ViewOf))
        {
            view.Parent!.MoveToFront(view);
            view.GlideFrom(view.ShownArea, TrembleTime + GlideTime, TrembleFirst);
        }
    }

    /// <summary>Lets a piece be taken by itself, or by its well while it waits there, or wherever it is seen on its way.</summary>
    protected void LetCarry(int index, UINotPlacedPosFrame tray)
    {
        const float settle = 0.1f;
        var (view, well) = (ViewOf(index), tray.Wells[index]);
        foreach (var handle in new[] { view, well, tray.Parent! })
        {
            var carry = new Carry(view, handle) { GlideTime = settle, TakesMiddle = () => !IsPlaced(index) };
            carry.CanLift = () => CanSelect(index)
                && (Caught is { } caught ? caught == index : handle == view || !IsPlaced(index)
                    && (handle == well || view.Motion != null && view.ShownArea.Contains(App.Input.Pointer)));
            carry.Lifted.Add(() =>
            {
                SelectShape(index);
                CheckGuide();
            });
            carry.FindPlace = () => RefreshTargetPos(index, carry.HasMoved);
            carry.Landed.Add(() => Release(() => PlaceShape(index)));
            carry.WentHome.Add(() => Release(() =>
            {
                SetShapeUnplace(index);
                if (carry.HasMoved)
                    AddRouletteTryCount();
            }));
            carries.Add((index, carry));
        }
    }

    /// <summary>Puts a board of this size and the waiting pieces midway between header and tools.</summary>
    /// <param name="board">Where pieces can lie.</param>
    /// <param name="face">The tile under it, at least as wide as it is.</param>
    /// <param name="inlay">The line round the board.</param>
    /// <param name="tray">The wells, with their page on show.</param>
    protected static void LayOut(Element board, Element face, Element inlay, Element tray)
    {
        const float margin = 40, lip = 9, gap = 28, rim = 13;
        var area = board.Parent!;
        face.Resize(Math.Max(face.Width, board.Width + margin * 2), board.Height + margin * 2);
        face.MoveTo((area.Width - face.Width) / 2, MathF.Round((area.Height - face.Height - lip - gap - tray.Height) / 2));
        board.MoveTo((area.Width - board.Width) / 2, face.Y + margin);
        tray.MoveTo(0, face.Y + face.Height + lip + gap);
        inlay.Resize(face.Width - rim * 2, face.Height - rim * 2);
        inlay.MoveTo(face.X + rim, face.Y + rim);
    }

    /// <summary>Whatever is held goes back to where it was taken before something else changes the board.</summary>
    protected void DropHeld()
    {
        foreach (var (index, carry) in carries.Where(held => held.Carry.IsHeld))
            carry.Drop(RefreshTargetPos(index, hasMoved: false));
    }

    /// <summary>All pieces lie on the board: they shine, as soon as the last one has come to rest.</summary>
    protected void Finish(UIFinishEffectFrame shine, Component pieces, Element board)
    {
        SoundTool.inst.PlaySoundEffect(GamePath.SOUND + "Tangram/finish");
        Complete();
        TimeManager.Add(GlideTime, () => shine.Shine(pieces, board), 1, this);
    }

    /// <summary>The piece that the finger meets on its way, above whatever lies there.</summary>
    int? Caught => carries.Select(held => (int?)held.Index).Where(index => CanSelect(index!.Value) && IsCaught(ViewOf(index.Value)))
        .MaxBy(index => ViewOf(index!.Value).Parent!.GetChildIndex(ViewOf(index.Value)));

    static bool IsCaught(Element view)
    {
        if (view.Motion == null)
            return false;
        var (shown, finger) = (view.ShownArea, App.Input.Pointer);
        return view.Hit(new((finger.X - shown.Left) / shown.Width * view.Width,
            (finger.Y - shown.Top) / shown.Height * view.Height)) != null;
    }

    void Release(Action end)
    {
        ReleaseShape();
        end();
        CheckGuide();
    }
}
