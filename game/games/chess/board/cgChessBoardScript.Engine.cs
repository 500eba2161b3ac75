using System.Collections.Concurrent;

namespace Parlour.Chess;

/// <summary>
/// The engine's turns and hints. A search works on its own copy of the board on another thread. Whatever changes the board stops it,
/// so no answer ever meets another position than the one that was asked about.
/// </summary>
public sealed partial class cgChessBoardScript
{
    /// Until then the engine varies between moves that are nearly as good. In a game it also overlooks none; puzzles are too short for
    /// that.
    const int EarlyMoves = 9;

    const float highlightMoveDuration = 2;

    const int HintDepth = 4;

    /// The engine never answers before the player's own move is seen to have ended.
    const float ShortestThought = 0.4f;

    ConcurrentQueue<float> _engineProgress = [];
    Routine? _engineThread;

    /// <summary>How far the engine looks ahead, after quiet moves and after promising ones.</summary>
    public int searchDepthWeak { get; set; } = 4;
    public int searchDepthStrong { get; set; } = 4;

    /// <summary>From 1 to 4: how well the engine plays.</summary>
    public int Difficulty { get; set; } = 4;

    /// <summary>The board is made for a mate, so a hint seeks that first. The difficulties stand for other skills there.</summary>
    public bool IsPuzzle { get; set; }

    /// <summary>Searches on another thread; otherwise on the game's own, a move a frame.</summary>
    public bool useMultiThreading { get; set; } = true;

    public bool randomizeEarlyEngineMoves { get; set; } = true;

    /// <summary>Where the engine's chances come from.</summary>
    public Random Chance { get; set; } = new();

    /// <summary>How much of the running search is done.</summary>
    public event Action<float>? OnEngineProgressUpdated;

    /// <summary>A hint was shown, or none was found.</summary>
    public event Action? OnSuggestMoveFinished;

    cgSkill Skill => cgSkill.Of(Difficulty, IsPuzzle);
    bool isThinking => _engineThread is { IsRunning: true };

    /// <summary>Shows the person the best move that can be found: on a puzzle's board the way to mate, as long as there is one.</summary>
    public void SuggestMove()
    {
        if (!playerCanMove || IsGameOver)
            return;
        Release();
        if (!IsPuzzle)
        {
            AskForHint();
            return;
        }
        StopThinking();
        var board = AbstractBoard.duplicate();
        _engineThread = Background.Run(this, cancel => MateSearch.FindHint(board, cancel), ShowMate, AskForHint);

        void ShowMate(cgSimpleMove? mate)
        {
            if (mate != null)
                _suggestMove([mate]);
            else
                AskForHint();
        }
    }

    /// <summary>Stops whatever search runs. Nobody hears of it any more.</summary>
    public void StopThinking()
    {
        _engineThread?.Stop();
        _engineThread = null;
    }

    protected override void Update()
    {
        // A quick search has told more than could be shown by its end. Then it is too late for that.
        if (isThinking && _engineProgress.TryDequeue(out var progress))
            OnEngineProgressUpdated?.Invoke(progress);
        if (view != null)
            foreach (var piece in _livePieces.ToArray())
                piece.Sort();
        if (layer != null && _hand == null && _livePieces.All(piece => piece.Motion == null))
            LowerBoard();
    }

    /// A hint is the strongest engine's, whoever the opponent is.
    void AskForHint() => MakeEngineMove(cgSkill.Expert, HintDepth, HintDepth, _suggestMove, () => _suggestMove([]));

    void AskEngine()
    {
        var begun = App.Time.RealNow;
        var skill = movesMade <= EarlyMoves && !IsPuzzle ? Skill with { OverlooksOnceIn = 0 } : Skill;
        MakeEngineMove(skill, searchDepthWeak, searchDepthStrong, Answer,
            () => Answer(AbstractBoard.findStrictLegalMoves(whiteTurnToMove)));

        void Answer(List<cgSimpleMove> moves) => _engineThread = App.Routines.Start(Rest(moves), this);

        IEnumerable<Wait> Rest(List<cgSimpleMove> moves)
        {
            yield return Wait.RealSeconds((float)Math.Max(0, begun + ShortestThought - App.Time.RealNow));
            _engineCallback(moves);
        }
    }

    void MakeEngineMove(cgSkill skill, int weakDepth, int strongDepth, Action<List<cgSimpleMove>> callback, Action failed)
    {
        StopThinking();
        // Each search has all of its own, so one that is just being stopped disturbs no other.
        var (progress, random) = (_engineProgress = [], new Random(Chance.Next()));
        var engine = new cgEngine(AbstractBoard.duplicate(), whiteTurnToMove, weakDepth, strongDepth, skill);

        _engineThread = useMultiThreading ? Background.Run(this, Search, callback, failed) : App.Routines.Start(SearchByFrames(), this);

        List<cgSimpleMove> Search(CancellationToken cancel)
        {
            var moves = engine.makeMove(progress.Enqueue, cancel);
            cgEngine.Tessaro_RandomizeMoves(moves, skill, random);
            return moves;
        }

        IEnumerable<Wait> SearchByFrames()
        {
            yield return Wait.RealSeconds(0.3f);
            using var steps = engine.Analyse().GetEnumerator();
            for (var isGoing = true; isGoing;)
            {
                isGoing = false;
                App.Guard(() => isGoing = steps.MoveNext());
                if (isGoing)
                    progress.Enqueue(steps.Current);
                yield return Wait.NextFrame;
            }
            if (engine.finished)
            {
                cgEngine.Tessaro_RandomizeMoves(engine.moves, skill, random);
                callback(engine.moves);
            }
            else
                failed();
        }
    }

    /// <summary>Plays the engine's move: the best one, or early in the game one that is nearly as good.</summary>
    void _engineCallback(List<cgSimpleMove> moves)
    {
        _engineThread = null;
        var selected = _selectedPiece;
        Release();
        var isEarly = randomizeEarlyEngineMoves && movesMade <= EarlyMoves;
        _makeMove(moves[isEarly ? Chance.Next(_findAllMovesNear(moves, Skill.EarlySpill).Count) : 0]);

        if (IsGameOver)
            _hand?.Drop();
        else if (!playerCanMove)
            AskEngine();
        else if (selected is { dead: false })
        {
            // What was taken up too early counts now.
            _hand?.Refresh();
            Select(selected);
        }
    }

    static List<cgSimpleMove> _findAllMovesNear(List<cgSimpleMove> moves, int spill) =>
        moves.FindAll(move => Math.Abs(move.val - moves[0].val) < spill);

    void _suggestMove(List<cgSimpleMove> moves)
    {
        _engineThread = null;
        if (moves is [var best, ..])
            foreach (var square in new[] { best.from, best.to })
                _squares[square].highlightTemporarily(cgSquareScript.Mark.Suggested, highlightMoveDuration);
        OnSuggestMoveFinished?.Invoke();
    }
}
