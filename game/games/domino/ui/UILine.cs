using Parlour.Domino;

namespace Parlour.UI.Domino;

/// <summary>
/// The line on the table. It lies in the free area between the hands: its first tiles large, and smaller the longer it grows. After each
/// move all tiles glide to where they lie then.
/// </summary>
public partial class UILine
{
    /// The area between the hands, and the screen around it.
    const float Top = 214, Bottom = 742, ScreenWidth = 640, ScreenHeight = 1136;

    /// A grid unit before the zoom; a tile is two wide.
    const float Unit = 50;

    const float GlideTime = 1 / 3f, ZoomSpeed = 4, SmallestCamera = 10, Rest = 0.05f;

    /// The light round a tile that can be joined, and how much wider that of a counted one becomes.
    const float HaloReach = 12, PulseReach = 12;

    /// The room round a sign and at the table's edges, and how small signs become.
    const float SignGap = 4, EdgeGap = 4, SmallestSign = 0.72f;

    readonly Dictionary<int, UITile> tiles = [];
    readonly UITile ghost = UITile.CreateInstance();

    /// The places of the lifted tile by the laid tiles that it can join.
    Dictionary<int, (Vec Bottom, Vec Top)> places = [];

    /// The laid tile beside which the ghost lies.
    int? ghostOn;

    /// The lifted tile is over the table.
    bool isChoosing;

    DominoHand hand = null!;
    BoardLine line = null!;
    float cameraSize = SmallestCamera, targetCameraSize = SmallestCamera;
    SKPoint cameraPos, targetCameraPos;
    float top = Top, bottom = Bottom;

    /// <summary>The part of the width that the edges, or hands at the sides, leave free.</summary>
    float FreeWidth => hand.players.Length > 2 ? 0.82f : 0.96f;

    public void Show(DominoHand of)
    {
        hand = of;
        line = new(of, ScreenWidth * FreeWidth / (Bottom - Top));
        (PivotX, PivotY) = (0, 0);
        (ghost.IsGhost, ghost.Visible, ghost.PivotIsAnchor) = (true, false, true);
        AddChild(ghost);
        Zoom();
    }

    /// <summary>How far down the line comes, once it has found its place.</summary>
    public float Lowest => ScreenHeight / 2 + (targetCameraPos.Y - line.Bounds.Min.y + 1) * UnitOf(targetCameraSize);

    /// <summary>Makes room for something that reaches into the area between the hands.</summary>
    /// <param name="above">How far it comes down from the top; 0 when it is gone.</param>
    /// <param name="below">How far it comes up from below.</param>
    public void MakeRoom(float above = 0, float below = 0)
    {
        (top, bottom) = (Top + above, Bottom - below);
        AdjustCamera();
    }

    public UITile this[int id] => tiles[id];

    /// <summary>Where a point of the grid lies on the screen.</summary>
    public SKPoint ToScreen(SKPoint grid) => LocalToGlobal(new SKPoint(grid.X * Unit, -grid.Y * Unit));

    /// <summary>The middle of a laid tile on the screen.</summary>
    public SKPoint MiddleOf(int id)
    {
        var (x, y) = hand.dominoManagers[id].Middle;
        return ToScreen(new(x, y));
    }

    /// <summary>Gives every tile its place.</summary>
    /// <param name="from">Where the last one comes from, in root units.</param>
    public void LayDominoesOnBoard(SKRect? from = null)
    {
        line.LayDominoesOnBoard();
        foreach (var id in hand.layed_ids)
        {
            if (!tiles.ContainsKey(id))
                tiles[id] = Begin(id, from);
            MoveDominoToNewPlace(tiles[id], hand.dominoManagers[id]);
        }
        AdjustCamera();
    }

    /// <summary>Lights the laid tiles that a lifted one can join.</summary>
    /// <param name="targets">None once it is let go.</param>
    public void HighLightPossibleMoves(int id, IEnumerable<int> targets)
    {
        ghost.domino_id = id;
        places = targets.ToDictionary(on => on, on => line.PlaceOf(id, on));
        HighLightClosestMove(null);
    }

    /// <summary>
    /// Shows where the lifted tile would land. While one place is the nearest, only that one shines; it does so alone where the line
    /// would have to move first to make room.
    /// </summary>
    /// <param name="closest">The laid tile there; null while the lifted one isn't over the table.</param>
    public void HighLightClosestMove(int? closest)
    {
        foreach (var id in tiles.Keys)
            Light(id, !places.ContainsKey(id) ? 0 : closest == null || closest == id ? 1 : 0.3f);

        ghostOn = closest is { } on && line.IsFree(places[on]) ? on : null;
        ghost.Visible = ghostOn != null;
        if (ghost.Visible)
        {
            var (bottom, end) = places[ghostOn!.Value];
            Turn(ghost, AngleOf(end - bottom));
            ghost.MoveTo(bottom.x * Unit, -bottom.y * Unit);
        }

        isChoosing = closest != null;
        AdjustCamera();
    }

    /// <summary>
    /// Finds places for signs at some ends of the line: where a lifted tile would lie, beyond the ghost once it lies there, and
    /// otherwise beyond the end itself.
    /// </summary>
    /// <param name="size">How wide a sign is at its full size.</param>
    /// <returns>Their middles on the grid, and how large they may be: a long line has small ones.</returns>
    public (List<SKPoint> Middles, float Scale) PlaceSigns(IEnumerable<int> ids, float size)
    {
        var unit = UnitOf(targetCameraSize);
        var scale = Math.Clamp(2 * unit / size, SmallestSign, 1);

        List<(Vec, Vec)> laid = [.. hand.layed_ids.Select(id => hand.dominoManagers[id]).Select(tile => (tile.bottom_pos, tile.top_pos))];
        if (ghostOn is { } on)
            laid.Add(places[on]);

        var signs = new SignPlaces(laid, FreeTable(unit), (size * scale / 2 + SignGap) / unit);
        return ([.. ids.Select(Place)], scale);

        SKPoint Place(int id)
        {
            var tile = hand.dominoManagers[id];
            if (!places.TryGetValue(id, out var place))
                return signs.Next((tile.bottom_pos, tile.top_pos), line.Beyond(id));

            var middle = (place.Bottom + place.Top) / 2;
            return id == ghostOn ? signs.Next(place, middle + BoardLine.Ahead * (middle - tile.Middle).Axis)
                : signs.Next((tile.bottom_pos, tile.top_pos), middle);
        }
    }

    /// <summary>The part of the grid between the hands. Its top is the lower edge, as y goes up there.</summary>
    SKRect FreeTable(float unit)
    {
        var (left, low) = (EdgeGap - ScreenWidth / 2, ScreenHeight / 2 - bottom);
        return SKRect.Create(targetCameraPos.X + left / unit, targetCameraPos.Y + low / unit,
            (ScreenWidth - 2 * EdgeGap) / unit, (bottom - top) / unit);
    }

    /// <summary>Lets a counted end swell and fade.</summary>
    /// <param name="t">How far it has come, from 0 to 1.</param>
    public void Pulse(int id, float t)
    {
        var isLit = t is > 0 and < 1;
        Light(id, isLit ? 1 - t : 0);
        tiles[id].HaloReach = HaloReach + (isLit ? PulseReach * Curves.smoothOut(5 * t) : 0);
    }

    /// <summary>Lights a tile from below the others, which its light would cover.</summary>
    void Light(int id, float strength)
    {
        var tile = tiles[id];
        if (tile.Halo == 0 && strength > 0)
            SetChildIndex(tile, 0);
        tile.Halo = strength;
    }

    protected override void Update()
    {
        if (cameraSize == targetCameraSize && cameraPos == targetCameraPos)
            return;
        var share = Math.Min(1, ZoomSpeed * App.Time.Delta);
        var way = targetCameraPos - cameraPos;
        var growth = targetCameraSize - cameraSize;
        cameraSize = Math.Abs(growth) > Rest ? cameraSize + growth * share : targetCameraSize;
        cameraPos = way.Length > Rest ? cameraPos + new SKPoint(way.X * share, way.Y * share) : targetCameraPos;
        Zoom();
    }

    UITile Begin(int id, SKRect? from)
    {
        var tile = AddChild(UITile.CreateInstance());
        (tile.domino_id, tile.PivotIsAnchor) = (id, true);
        Turn(tile, 90);
        if (from is not { } area)
            return tile;
        // It is as large as it was in the hand, and so is its upper half.
        var local = GlobalToLocal(area);
        tile.MoveTo(local.MidX, local.Top + local.Height / 4);
        tile.SetScale(local.Width / tile.Width);
        return tile;
    }

    /// <summary>Lays a tile down in a direction. It turns and moves by the middle of its half with fewer pips.</summary>
    static void Turn(UITile tile, float angle)
    {
        var isLying = angle is 0 or 180;
        tile.Angle = angle;
        tile.Resize(isLying ? 4 * Unit : 2 * Unit, isLying ? 2 * Unit : 4 * Unit);
        (tile.PivotX, tile.PivotY) = angle switch { 0 => (0.25f, 0.5f), 180 => (0.75f, 0.5f), 90 => (0.5f, 0.25f), _ => (0.5f, 0.75f) };
    }

    static float AngleOf(Vec way) => way.x > 0 ? 0 : way.x < 0 ? 180 : way.y > 0 ? -90 : 90;

    static void MoveDominoToNewPlace(UITile tile, DominoManager domino)
    {
        var angle = AngleOf(domino.top_pos - domino.bottom_pos);
        var place = new SKPoint(domino.bottom_pos.x * Unit, -domino.bottom_pos.y * Unit);
        var (start, scale) = (new SKPoint(tile.X, tile.Y), tile.ScaleX);
        if (place == start && angle == tile.Angle && scale == 1)
            return;

        // The picture is the one of its new direction at once, and turns back from there.
        var turn = MathF.IEEERemainder(tile.Angle + tile.Rotation - angle, 360);
        Turn(tile, angle);
        App.Tweens.Kill(tile);
        Tween.Run(Step, GlideTime).By(Eases.Linear).For(tile);

        void Step(float t)
        {
            tile.MoveTo(start.X + (place.X - start.X) * t, start.Y + (place.Y - start.Y) * t);
            tile.Rotation = turn * (1 - t);
            tile.SetScale(scale + (1 - scale) * t);
        }
    }

    void AdjustCamera()
    {
        var (min, max) = line.Bounds;
        // All places of the lifted tile can be seen, not only the nearest: the table mustn't move while it looks for one.
        foreach (var place in isChoosing ? places.Values.SelectMany(place => new[] { place.Bottom, place.Top }) : [])
            (min, max) = (new(Math.Min(min.x, place.x), Math.Min(min.y, place.y)), new(Math.Max(max.x, place.x), Math.Max(max.y, place.y)));
        var wide = (Math.Abs(min.x) + Math.Abs(max.x) + 3) / FreeWidth / (ScreenWidth / ScreenHeight);
        var high = ScreenHeight * (Math.Abs(min.y) + Math.Abs(max.y) + 4) / (bottom - top);
        targetCameraSize = Math.Max(SmallestCamera, Math.Max(wide, high) / 2);
        var aboveMiddle = (ScreenHeight - top - bottom) / 2;
        targetCameraPos = new((min.x + max.x) / 2f, (min.y + max.y) / 2f - 2 * targetCameraSize * aboveMiddle / ScreenHeight);
    }

    /// <summary>How large a grid unit is on the screen.</summary>
    static float UnitOf(float camera) => ScreenHeight / (2 * camera);

    void Zoom()
    {
        var unit = UnitOf(cameraSize);
        SetScale(unit / Unit);
        MoveTo(ScreenWidth / 2 - cameraPos.X * unit, ScreenHeight / 2 + cameraPos.Y * unit);
    }
}
