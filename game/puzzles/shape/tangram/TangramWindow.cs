/*
 * Shows a tangram in play and turns drags and hints into changes of the model. SelectShape lifts a
 * piece off the board, RefreshTargetPos looks for a landing place and keeps it in _targetPos, and
 * PlaceShape writes the piece there into dicPlacedPolygon, while SetShapeUnplace sends it back to
 * the tray. Hints use the same PlaceShape once the pieces in their way are taken back. Polygons
 * and places are in board units; _gridWidth scales them to the stage. OutlineCut draws the hollow
 * that the pieces fill.
 */
using Parlour.UI.Tangram;

namespace Parlour;

/// <summary>The screen of the three tangrams: pieces are carried into the outline and click into the nearest place.</summary>
public sealed class TangramWindow(TangramModel model) : PieceWindow
{
    readonly TangramModel _modelTangram = model;
    readonly TangramLevelData _levelData = model.levelData;
    readonly TangramModelProxy _proxyTangramModel = new(model);
    /// <summary>
    /// Has the same order as lstPolygon, so one index names a piece in the level, the model and
    /// here.
    /// </summary>
    readonly List<UITangramShapeFrame> _lstShapeFrame = [];
    UITangramPlayFrame _frmPlay = null!;
    Transition? _currGuideTransition;
    /// <summary>
    /// The upper left corner of the landing place in board units, or null when the piece fits
    /// nowhere near. PlaceShape relies on it being set.
    /// </summary>
    Vector2d? _targetPos;
    /// <summary>
    /// Where the selected piece lay on the board before it was picked up; null when it came from
    /// the tray.
    /// </summary>
    Polygon? lifted;

    protected override bool HasLesson => _levelData.lstGuideTransition.Count > 0;

    /// <summary>The next hint leads on to the known solution as long as no piece lies elsewhere. Otherwise it looks for others.</summary>
    protected override bool IsTipAway => _modelTangram.solution is var known
        && _modelTangram.dicPlacedPolygon.All(placed =>
            _proxyTangramModel.OffsetOf(placed.Key, placed.Value).IsNear(known[placed.Key], TangramModel.NearEnough))
        && Enumerable.Range(0, known.Count).Any(piece => !IsPlaced(piece) && IsTold((piece, known[piece])));

    float _gridWidth => TangramDefine.GridWidth(_levelData);

    protected override void OnInit()
    {
        base.OnInit();
        // A solution left by an earlier hint takes precedence over the level's own, so that hints
        // go on leading to the same figure.
        _modelTangram.solution = Hints.Ways.OfType<IReadOnlyList<Vector2d>>().LastOrDefault() ?? _modelTangram.solution;
        var frame = (UITangramFrame)ContentPane!;
        _frmPlay = frame.frmPlay;
        // It pulses as a whole, and may be as large as the board.
        _frmPlay.frmGuideShape.IsKept = true;
        // The order matters: the pieces are put into the tray that InitCanPlaceBg has laid out,
        // and painting needs their views.
        InitCanPlaceBg();
        InitShapeList();
        RefreshGameTheme();
        CharModel.inst.AddListener(CharEvent.GAME_THEME_CHANGE, OnGameThemeChange);
        UseTools(frame.frmBottom);
        GamePlayMonitor.GameStart();
        CheckGuide();
    }

    protected override void OnDispose()
    {
        // CharModel.inst outlives the window, and would go on calling it if the listener stayed.
        CharModel.inst.RemoveListener(CharEvent.GAME_THEME_CHANGE, OnGameThemeChange);
        base.OnDispose();
    }

    protected override void FindTip()
    {
        DropHeld();
        // Pinned pieces are copied before the search, so a later change of the list doesn't reach
        // it.
        var (known, pinned) = (_modelTangram.solution, _modelTangram.lstTipPlacedShape.ToArray());
        SearchTip(() => _modelTangram.dicPlacedPolygon,
            (placed, cancel) => _proxyTangramModel.FindTip(placed.ToDictionary(), pinned, known, cancel), ShowTip);
    }

    /// <summary>Places the first piece that waits, for good, and pins it down.</summary>
    void ShowTip(TangramTip tip)
    {
        DropHeld();
        // False sorts before true, so waiting pieces come ahead of those on the board, each group
        // in the order of its indexes.
        var pieceAt = Enumerable.Range(0, _lstShapeFrame.Count).OrderBy(IsPlaced).ToDictionary(FactOf);
        // A piece that bars the solution counts as not placed, though it lies on the board.
        var (facts, comeBack) = TellPieces(pieceAt.Keys, fact => IsPlaced(pieceAt[fact]) && !tip.Wrong.Contains(pieceAt[fact]));
        if (facts.Count == 0)
            return;
        var pieces = facts.ConvertAll(fact => pieceAt[fact]);
        _modelTangram.solution = tip.Solution;
        // Whoever begins anew is led to the same one.
        Hints.Ways.Clear();
        Hints.Ways.Add(tip.Solution);
        // Unless comeBack is set, all barring pieces go. Otherwise only those go that overlap a
        // place which is about to be filled.
        var wrong = !comeBack ? tip.Wrong : Array.FindAll(tip.Wrong, index => pieces.Exists(piece => TangramModelProxy.IsShapeOverlap(
            _modelTangram.dicPlacedPolygon[index], _levelData.lstPolygon[piece].Translate(tip.Solution[piece]))));
        TakeBack(wrong, () =>
        {
            foreach (var index in pieces)
            {
                // Glide is handed PlaceShape, which reads its place from this field.
                _targetPos = tip.Solution[index];
                // From here on CanSelect refuses the piece, and LoosePieces leaves it out.
                _modelTangram.lstTipPlacedShape.Add(index);
                _lstShapeFrame[index].Pin(ToStage(_levelData.lstPolygon[index].Inmost));
                Glide(index, PlaceShape);
            }
        });
        CheckGuide();

        // Another solution may have the piece, or its equal, where hints have told of it, but for a rounding error.
        (int Piece, Vector2d At) FactOf(int piece) => Told<(int Piece, Vector2d At)>().Append((Piece: piece, At: tip.Solution[piece]))
            .First(fact => Lying(fact.Piece, fact.At).IsSame(Lying(piece, tip.Solution[piece]), TangramModel.NearEnough));

        Polygon Lying(int piece, Vector2d at) => _levelData.lstPolygon[piece].Translate(at);
    }

    /// <summary>Cuts the outline into the board, and lays the tray below it.</summary>
    void InitCanPlaceBg()
    {
        var (board, tray) = (_frmPlay.frmCanPlaceBg, _frmPlay.frmNotPlacedPos);
        tray.Show(TangramDefine.WaitingArea(_modelTangram.Game, _levelData));
        board.Resize(_gridWidth * _levelData.columnCount, _gridWidth * _levelData.lineCount);
        // Comes after the tray and the board have their sizes, which the layout depends on.
        LayOut(board, _frmPlay.face, _frmPlay.inlay, tray);
        _frmPlay.face.LipColor = '@' + Games.Look(_modelTangram.Game);
        // Its soft shadow would be drawn anew under every step of the hand that shows the way.
        board.IsKept = true;
        board.Content = new OutlineCut(PieceOutline.Of(ToStage(_levelData.canPlaceContainer), -1, 2));
    }

    void InitShapeList()
    {
        var marks = _modelTangram.Game == GameName.TANGRAM_SHAPES ? TangramDefine.MarksPath(_levelData.mode, _levelData.level) : "";
        foreach (var (index, piece) in _levelData.lstPolygon.Index())
        {
            var view = _frmPlay.graphShapes.AddChild(UITangramShapeFrame.CreateInstance());
            _lstShapeFrame.Add(view);
            var place = _levelData.lstStandardPos[index];
            // The negative place is the board's corner as seen from the piece: at (3, 2) with a
            // grid width of 40 it is (-120, -80).
            view.Init(ToStage(piece), marks, new((float)-place.x * _gridWidth, (float)-place.y * _gridWidth),
                _gridWidth * _levelData.columnCount);
            // Needs the view to be in the list already.
            SetShapeUnplace(index);
            LetCarry(index, _frmPlay.frmNotPlacedPos);
        }
    }

    void OnGameThemeChange(object? param)
    {
        RefreshGameTheme();
        // Fetches the piece's Landing again for the pulsing place, now that the views are painted
        // anew.
        CheckGuide();
    }

    /// <summary>The pieces' tints lie between two colours of the theme in force.</summary>
    void RefreshGameTheme()
    {
        foreach (var (index, view) in _lstShapeFrame.Index())
        {
            var fill = TangramDefine.ColorOf(_modelTangram.Game, index, App.Stage.Palette);
            view.Paint(fill, Color.Mix(fill, SKColors.Black, 0.4f));
        }
    }

    SKPoint ToStage(Vector2d at) => new((float)at.x * _gridWidth, (float)at.y * _gridWidth);
    SKPoint[] ToStage(Polygon polygon) => [.. polygon.vertices.Select(ToStage)];

    protected override IEnumerable<int> LoosePieces => _modelTangram.dicPlacedPolygon.Keys.Except(_modelTangram.lstTipPlacedShape);

    protected override Element ViewOf(int index) => _lstShapeFrame[index];

    protected override bool IsPlaced(int index) => _modelTangram.dicPlacedPolygon.ContainsKey(index);

    protected override bool CanSelect(int index) => _modelTangram.selectIndex < 0 && !_modelTangram.lstTipPlacedShape.Contains(index);

    protected override void SelectShape(int index)
    {
        // While it is held a piece isn't on the board, so it doesn't count towards the finish. For
        // one from the tray, Remove sets lifted to null.
        _modelTangram.dicPlacedPolygon.Remove(index, out lifted);
        // Must be set before RefreshTargetPos, since the proxy's GetAroundPos uses it as an index.
        _modelTangram.selectIndex = index;
        _lstShapeFrame[index].Hold();
        _frmPlay.graphShapes.MoveToFront(_lstShapeFrame[index]);
    }

    /// <summary>
    /// Returns the landing corner on the stage, or null. A piece that hasn't moved keeps the place
    /// it was lifted from, so a mere touch doesn't shift it; one from the tray then has none.
    /// </summary>
    protected override SKPoint? RefreshTargetPos(int index, bool hasMoved)
    {
        var (view, board, piece) = (_lstShapeFrame[index], _frmPlay.frmCanPlaceBg, _levelData.lstPolygon[index]);
        // The view's corner becomes board units: 125 right of the board at a grid width of 40 is
        // 3.125. The first place that passes is taken. The cast to a nullable makes "none" null,
        // where a plain Vector2d would give (0, 0), a real place.
        if (hasMoved)
            _targetPos = _proxyTangramModel.GetAroundPos(new((view.X - board.X) / _gridWidth, (view.Y - board.Y) / _gridWidth))
                .Select(at => (Vector2d?)at).FirstOrDefault(at => _proxyTangramModel.CanPlaceShape(piece.Translate(at!.Value)));
        else
            _targetPos = lifted is { } lying ? _proxyTangramModel.OffsetOf(index, lying) : null;

        var shadow = _frmPlay.frmShadow;
        shadow.Visible = _targetPos != null;
        if (_targetPos is not { } target)
            return null;
        shadow.Content = view.Landing;
        var corner = BoardPlace(target);
        shadow.MoveTo(corner.X, corner.Y);
        return corner;
    }

    protected override void ReleaseShape()
    {
        // Leaves _targetPos alone, as PlaceShape may still need it.
        _modelTangram.selectIndex = -1;
        _frmPlay.frmShadow.Visible = false;
    }

    protected override void PlaceShape(int index)
    {
        var target = _targetPos!.Value;
        // Moves the level's own polygon by the exact target, so rounding of the view never gets
        // into the rules.
        _modelTangram.dicPlacedPolygon[index] = _levelData.lstPolygon[index].Translate(target);
        var (view, at) = (_lstShapeFrame[index], BoardPlace(target));
        view.Place();
        view.MoveTo(at.X, at.Y);
        SoundTool.inst.PlaySoundEffect(GamePath.SOUND + "Tangram/placeShape");
        if (!_proxyTangramModel.IsGameFinish)
            return;
        // The finished figure is shown without pins.
        _lstShapeFrame.ForEach(shape => shape.imgTip.Visible = false);
        Finish(_frmPlay.frmFinish, _frmPlay.graphShapes, _frmPlay.frmCanPlaceBg);
    }

    protected override void SetShapeUnplace(int index)
    {
        // Does nothing for a piece that isn't on the board, as at the start.
        _modelTangram.dicPlacedPolygon.Remove(index);
        var (view, tray) = (_lstShapeFrame[index], _frmPlay.frmNotPlacedPos);
        var middle = tray.MiddleOf(index);
        view.Wait(tray.PieceScale);
        view.MoveTo(middle.X - view.Width / 2, middle.Y - view.Height / 2);
    }

    /// <summary>
    /// Rounds to whole stage units, halves to the even one: a board at 20 and a place at 2.5 with a
    /// grid width of 33 give 102.5, thus 102.
    /// </summary>
    SKPoint BoardPlace(Vector2d at) =>
        new(MathF.Round(_frmPlay.frmCanPlaceBg.X + (float)at.x * _gridWidth),
            MathF.Round(_frmPlay.frmCanPlaceBg.Y + (float)at.y * _gridWidth));

    /// <summary>In a guided stage a hand carries the held or the next piece to its place, which pulses, again and again.</summary>
    protected override void CheckGuide()
    {
        // The old hand has to stop first, for the field is about to lose it.
        _currGuideTransition?.Stop(false);
        _frmPlay.frmGuide.Visible = _frmPlay.frmGuideShape.Visible = false;
        var (index, names) = (_modelTangram.currGuideIndex, _levelData.lstGuideTransition);
        // Null when all pieces are placed, the index being -1 then, or when the level names no
        // transition for this piece; both guide views then stay hidden.
        _currGuideTransition = index >= 0 && index < names.Count ? _frmPlay.GetTransition(names[index]) : null;
        if (_currGuideTransition == null)
            return;

        var (view, shape) = (_lstShapeFrame[index], _frmPlay.frmGuideShape);
        // The same offset serves start and end, so the hand's path runs parallel to the piece's. A
        // view of 100 by 80 gives (30, 15).
        var (place, middle) = (BoardPlace(_levelData.lstStandardPos[index]), new SKPoint(view.Width / 2 - 20, view.Height / 2 - 25));
        _currGuideTransition.SetValue("piece", new SKPoint(view.X, view.Y) + middle);
        _currGuideTransition.SetValue("place", place + middle);
        _currGuideTransition.Play(-1);
        shape.body.Content = view.Landing;
        shape.MoveTo(place.X, place.Y);
        shape.tFlashing.Play(-1);
        _frmPlay.frmGuide.Visible = shape.Visible = true;
    }
}

/// <summary>The outline, cut into the board.</summary>
sealed record OutlineCut(SKPath Outline) : IDrawable
{
    /// <summary>
    /// Reaches 3 beyond the outline, because the edge line lies half outside it.
    /// </summary>
    public SKRect Bounds => SKRect.Inflate(Outline.Bounds, 3, 3);

    public void Draw(Painter painter)
    {
        var canvas = painter.Canvas;
        canvas.DrawPath(Outline, painter.Fill("@cell"));
        canvas.Save();
        // Clips before the shift below, so the clip stays on the outline and the shadow can't
        // spill onto the board.
        canvas.ClipPath(Outline, antialias: true);
        // The line, 7 wide, reaches 3.5 to either side. Moved down by 3 it covers 6.5 inside an
        // upper side but only 0.5 inside a lower one, before the blur, which makes the outline
        // look sunken.
        canvas.Translate(0, 3);
        var paint = painter.Line(painter.Palette["shadow"].WithAlpha(100), 7);
        using var soft = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 4);
        paint.MaskFilter = soft;
        canvas.DrawPath(Outline, paint);
        // Drops both clip and shift, so that the edge is drawn in full width and in its true
        // place.
        canvas.Restore();
        canvas.DrawPath(Outline, painter.Line("@edge", 2));
    }
}
