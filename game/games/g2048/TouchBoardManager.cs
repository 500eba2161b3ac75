namespace Parlour.G2048;

/// <summary>Turns a touch into a move as soon as it has gone far enough, and makes no second one of it.</summary>
sealed class TouchBoardManager
{
    const float Shortest = 60;

    readonly Action<int> move;
    bool moveIsDone;

    public TouchBoardManager(Element board, Action<int> move)
    {
        this.move = move;
        var finger = new Swipe(board);
        finger.Begin.Add(() => moveIsDone = false);
        finger.Move.Add(() => Test(finger.Offset));
    }

    void Test(SKPoint way)
    {
        var isAcross = Math.Abs(way.X) > Math.Abs(way.Y);
        var length = isAcross ? way.X : way.Y;
        if (moveIsDone || Math.Abs(length) <= Shortest)
            return;
        moveIsDone = true;
        move(isAcross ? length < 0 ? Grid2048.Left : Grid2048.Right : length < 0 ? Grid2048.Up : Grid2048.Down);
    }
}
