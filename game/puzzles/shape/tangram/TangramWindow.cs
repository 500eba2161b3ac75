using Parlour.UI.Tangram;

namespace Parlour;

/// <summary>The screen of the three tangrams: pieces are carried into the outline and click into the nearest place.</summary>
public sealed class TangramWindow(TangramModel model) : PuzzleWindow
{
    const float Tween = 0.1f;

    readonly TangramModel _modelTangram = model;
    readonly TangramLevelData _levelData = model.levelData;
    readonly TangramModelProxy _proxyTangramModel = new(model);
    readonly List<UITangramShapeFrame> _lstShapeFrame = [];
    readonly List<Carry> carries = [];
    UITangramPlayFrame _frmPlay = null!;
    Transition? _currGuideTransition;
    Vector2d? _targetPos;
    Polygon? lifted;

    float _gridWidth => TangramDefine.GridWidth(_levelData);

    protected override void OnInit()
    {
        base.OnInit();
        var frame = (UITangramFrame)ContentPane!;
        _frmPlay = frame.frmPlay;
        InitCanPlaceBg();
        InitShapeList();
        RefreshGameTheme();
        CharModel.inst.AddListener(CharEvent.GAME_THEME_CHANGE, OnGameThemeChange);
        UseTools(frame.frmBottom);
        GamePlayMonitor.GameStart();
        RefreshGuideTransition();
    }

    protected override void OnDispose()
    {
        CharModel.inst.RemoveListener(CharEvent.GAME_THEME_CHANGE, OnGameThemeChange);
        base.OnDispose();
    }

    protected override void Reset()
    {
        carries.ForEach(carry => carry.Drop());
        foreach (var index in _modelTangram.dicPlacedPolygon.Keys.Except(_modelTangram.lstTipPlacedShape).ToList())
            SetShapeUnplaced(index);
        RefreshGuideTransition();
        GamePlayMonitor.ResetOnce();
        AddRouletteTryCount();
    }

    /// <summary>Places the first piece that waits, for good. Those that lie in its way go home first.</summary>
    protected override bool ShowTip()
    {
        carries.ForEach(carry => carry.Drop());
        var index = _modelTangram.FirstWaiting;
        var place = _levelData.lstStandardPos[index];
        var polygon = _levelData.lstPolygon[index].Translate(place);
        foreach (var (other, lying) in _modelTangram.dicPlacedPolygon.ToList())
            if (TangramModelProxy.IsShapeOverlap(polygon, lying))
                SetShapeUnplaced(other);

        var view = _lstShapeFrame[index];
        var before = view.LocalToGlobal(view.Area);
        _targetPos = place;
        _modelTangram.lstTipPlacedShape.Add(index);
        PlaceShape(index);
        view.GlideFrom(before, Tween * 2);
        RefreshGuideTransition();
        return true;
    }

    /// <summary>Cuts the outline into the board, and lays the tray below it.</summary>
    void InitCanPlaceBg()
    {
        const float margin = 40, lip = 9, gap = 26;
        var (board, face, tray) = (_frmPlay.frmCanPlaceBg, _frmPlay.face, _frmPlay.frmNotPlacedPos);
        var (page, wellHeight) = TangramDefine.WaitingArea(_modelTangram.Game, _levelData.lstPolygon.Count);
        tray.Show(page, wellHeight);
        board.Resize(_gridWidth * _levelData.columnCount, _gridWidth * _levelData.lineCount);
        face.LipColor = '@' + Lacquer;
        face.Resize(_frmPlay.Width, board.Height + margin * 2);
        face.MoveTo(0, MathF.Round((_frmPlay.Height - face.Height - lip - gap - tray.Height) / 2));
        board.MoveTo((_frmPlay.Width - board.Width) / 2, face.Y + margin);
        tray.MoveTo(0, face.Y + face.Height + lip + gap);
        _frmPlay.inlay.Resize(face.Width - 26, face.Height - 26);
        _frmPlay.inlay.MoveTo(13, face.Y + 13);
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
            view.Init(ToStage(piece), marks, new((float)-place.x * _gridWidth, (float)-place.y * _gridWidth), _gridWidth * _levelData.columnCount);
            SetShapeUnplaced(index);
            LetCarry(index, view);
            LetCarry(index, _frmPlay.frmNotPlacedPos.Wells[index]);
        }
    }

    string Lacquer => Games.Look(_modelTangram.Game);

    void OnGameThemeChange(object? param)
    {
        RefreshGameTheme();
        RefreshGuideTransition();
    }

    /// <summary>The pieces' tints lie between two colours of the theme in force.</summary>
    void RefreshGameTheme()
    {
        var palette = App.Stage.Palette;
        foreach (var (index, view) in _lstShapeFrame.Index())
        {
            var fill = Color.Mix(palette[Lacquer + ".lacquer"], palette[Lacquer + ".companion"], TangramDefine.Tint(index));
            view.Paint(fill, Color.Mix(fill, SKColors.Black, 0.4f));
        }
    }

    SKPoint[] ToStage(Polygon polygon) => [.. polygon.vertices.Select(v => new SKPoint((float)v.x * _gridWidth, (float)v.y * _gridWidth))];

    /// <summary>Lets a piece be taken by itself, or by its well while it waits there.</summary>
    void LetCarry(int index, Element handle)
    {
        const float hover = 60;
        var carry = new Carry(_lstShapeFrame[index], handle) { Hover = hover, Grip = new(0.5f, 1) };
        carry.CanLift = () => _modelTangram.selectIndex < 0 && (handle == _lstShapeFrame[index] || !_modelTangram.dicPlacedPolygon.ContainsKey(index))
            && (!_levelData.IsGuided || index == _modelTangram.currGuideIndex) && !_modelTangram.lstTipPlacedShape.Contains(index);
        carry.Lifted.Add(() =>
        {
            _modelTangram.dicPlacedPolygon.Remove(index, out lifted);
            _modelTangram.selectIndex = index;
            _lstShapeFrame[index].Hold();
            _frmPlay.graphShapes.MoveToFront(_lstShapeFrame[index]);
        });
        carry.FindPlace = () =>
        {
            RefreshTargetPos(index, carry.HasMoved);
            return _targetPos is { } target ? BoardPlace(target) : null;
        };
        carry.Landed.Add(() => Release(() => PlaceShape(index)));
        carry.WentHome.Add(() => Release(() =>
        {
            SetShapeUnplaced(index);
            if (carry.HasMoved)
                AddRouletteTryCount();
        }));
        carries.Add(carry);
    }

    /// <summary>Looks for the place where the held piece would land. A piece that was only tapped stays where it was.</summary>
    void RefreshTargetPos(int index, bool hasMoved)
    {
        var (view, board, piece) = (_lstShapeFrame[index], _frmPlay.frmCanPlaceBg, _levelData.lstPolygon[index]);
        if (hasMoved)
            _targetPos = _proxyTangramModel.GetAroundPos(new((view.X - board.X) / _gridWidth, (view.Y - board.Y) / _gridWidth))
                .Select(at => (Vector2d?)at).FirstOrDefault(at => _proxyTangramModel.CanPlaceShape(piece.Translate(at!.Value)));
        else
            _targetPos = lifted is { } lying ? lying.vertices[0] - piece.vertices[0] : null;

        var shadow = _frmPlay.frmShadow;
        shadow.Visible = _targetPos != null;
        if (_targetPos is not { } target)
            return;
        shadow.Content = view.Landing;
        var corner = BoardPlace(target);
        shadow.MoveTo(corner.X, corner.Y);
    }

    void Release(Action end)
    {
        _modelTangram.selectIndex = -1;
        _frmPlay.frmShadow.Visible = false;
        end();
        RefreshGuideTransition();
    }

    void PlaceShape(int index)
    {
        var target = _targetPos!.Value;
        _modelTangram.dicPlacedPolygon[index] = _levelData.lstPolygon[index].Translate(target);
        var (view, at) = (_lstShapeFrame[index], BoardPlace(target));
        view.Place();
        view.MoveTo(at.X, at.Y);
        SoundTool.inst.PlaySoundEffect(GamePath.SOUND + "Tangram/placeShape");
        if (_proxyTangramModel.IsGameFinish)
            GameFinishHandle();
    }

    /// <summary>Puts a piece into its well, as large as there is room for it.</summary>
    void SetShapeUnplaced(int index)
    {
        _modelTangram.dicPlacedPolygon.Remove(index);
        var (view, tray) = (_lstShapeFrame[index], _frmPlay.frmNotPlacedPos);
        var (well, middle) = (tray.Wells[index], tray.MiddleOf(index));
        view.Wait(TangramDefine.NotPlacedSize(_modelTangram.Game, new(view.Width, view.Height), SKRect.Create(well.Width, well.Height)));
        view.MoveTo(middle.X - view.Width / 2, middle.Y - view.Height / 2);
    }

    SKPoint BoardPlace(Vector2d at) =>
        new(MathF.Round(_frmPlay.frmCanPlaceBg.X + (float)at.x * _gridWidth), MathF.Round(_frmPlay.frmCanPlaceBg.Y + (float)at.y * _gridWidth));

    /// <summary>In a guided stage a hand carries the next piece to its place, which pulses, again and again.</summary>
    void RefreshGuideTransition()
    {
        _currGuideTransition?.Stop(false);
        _frmPlay.frmGuide.Visible = _frmPlay.frmGuideShape.Visible = false;
        var (index, names) = (_modelTangram.currGuideIndex, _levelData.lstGuideTransition);
        _currGuideTransition = index >= 0 && index < names.Count ? _frmPlay.GetTransition(names[index]) : null;
        if (_currGuideTransition == null)
            return;

        var (view, shape) = (_lstShapeFrame[index], _frmPlay.frmGuideShape);
        var (place, middle) = (BoardPlace(_levelData.lstStandardPos[index]), new SKPoint(view.Width / 2 - 20, view.Height / 2 - 25));
        _currGuideTransition.SetValue("piece", new SKPoint(view.X, view.Y) + middle);
        _currGuideTransition.SetValue("place", place + middle);
        _currGuideTransition.Play(-1);
        shape.body.Content = view.Landing;
        shape.MoveTo(place.X, place.Y);
        shape.tFlashing.Play(-1);
        _frmPlay.frmGuide.Visible = shape.Visible = true;
    }

    void GameFinishHandle()
    {
        SoundTool.inst.PlaySoundEffect(GamePath.SOUND + "Tangram/finish");
        Complete();
        // The last piece still glides into its place.
        TimeManager.Add(Tween * 2, () => _frmPlay.frmFinish.Shine(_frmPlay.graphShapes, _frmPlay.frmCanPlaceBg), 1, this);
    }
}

/// <summary>The outline, cut into the board.</summary>
sealed record OutlineCut(SKPath Outline) : IDrawable
{
    public SKRect Bounds => SKRect.Inflate(Outline.Bounds, 3, 3);

    public void Draw(Painter painter)
    {
        var canvas = painter.Canvas;
        canvas.DrawPath(Outline, painter.Fill("@cell"));
        canvas.Save();
        canvas.ClipPath(Outline, antialias: true);
        canvas.Translate(0, 3);
        var paint = painter.Line(painter.Palette["shadow"].WithAlpha(100), 7);
        using var soft = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 4);
        paint.MaskFilter = soft;
        canvas.DrawPath(Outline, paint);
        canvas.Restore();
        canvas.DrawPath(Outline, painter.Line("@edge", 2));
    }
}
