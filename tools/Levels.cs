/*
 * Writes the level files and checks the ones that are there. Make asks each chosen maker for the
 * texts of a mode and writes them, while Check reads the stored texts back and hands them to the
 * same maker's Fault. Both also handle the further files in Rooms.Files and pick by name through
 * IsChosen and Chosen, where no names means everything. Check's result is the exit code.
 */
using System.Diagnostics;

namespace Parlour.Tools;

/// <summary>Makes levels and proves them.</summary>
static class Levels
{
    public static int Make(string[] args)
    {
        // Modes are counted from 1 on the command line, so "--mode 2" becomes (GameMode)1. A
        // missing or unreadable number throws here, so the slices below can rely on a value after
        // the flag.
        var at = Array.IndexOf(args, "--mode");
        GameMode? only = at < 0 ? null
            : int.TryParse(args.ElementAtOrDefault(at + 1), out var number) ? (GameMode)(number - 1)
            : throw new ArgumentException("--mode needs a number.");

        var names = at < 0 ? args : [.. args[..at], .. args[(at + 2)..]];
        // One chosen game with this mode is enough. Games with fewer modes are passed over in the
        // loop below.
        if (only != null && !Chosen(names).Any(chosen => (int)only >= 0 && (int)only < chosen.Maker.Stages.Length))
            throw new ArgumentException($"There is no mode {args[at + 1]}.");
        foreach (var files in Rooms.Files.Where(files => files.Make != null && IsChosen(names, files.Name)))
        {
            // The list is complete before the first write, so a maker that fails halfway leaves
            // its old files as they were.
            var made = files.Make!().ToList();
            made.ForEach(file => LevelFiles.Write(file.Path, file.Text));
            Console.WriteLine($"{files.Name}: {made.Count} files");
        }

        foreach (var (game, maker) in Chosen(names))
            for (var mode = GameMode.EASY; (int)mode < maker.Stages.Length; mode++)
            {
                if (only != null && only != mode)
                    continue;
                var clock = Stopwatch.StartNew();
                var texts = maker.Make(mode);
                // Checked before writing, so a wrong count leaves this mode's files untouched.
                // Modes finished earlier stay written.
                if (texts.Length != maker.Stages[(int)mode])
                    throw new ArgumentException(
                        $"{game} made {texts.Length} stages for {mode} instead of {maker.Stages[(int)mode]}.");
                // Stages are numbered from 1 in paths but from 0 in the array: texts[0] goes to
                // the path of stage 1.
                for (var i = 0; i < texts.Length; i++)
                    LevelFiles.Write(maker.Path(mode, i + 1) + maker.Ending, texts[i]);
                Console.WriteLine($"{game} {mode}: {texts.Length} levels in {clock.Elapsed.TotalSeconds:0.0} s");
            }

        return 0;
    }

    /// <summary>
    /// Returns 0 if nothing is wrong and 1 if any level or further file has a fault. Faults go to
    /// the error stream, totals to the output.
    /// </summary>
    public static int Check(string[] games)
    {
        var clock = Stopwatch.StartNew();
        var config = GameCfg.Read(Resources.Text(GameCfg.Path) ?? "",
            Json.Read<Dictionary<string, CharLevelData>>(Resources.Text(CharModel.LEVEL_DATA_PATH) ?? "").Values);
        // The number of modes and the stages in each must agree, in order, or the check stops
        // before any level is read.
        foreach (var (game, maker) in Chosen(games))
            if (!maker.Stages.SequenceEqual(config.arrGameBrief[(int)game].arrInfos.Select(info => info.stageNum)))
                throw new FormatException($"{GameCfg.Path} has other stages of {game} than its level maker.");

        var stages = from maker in Chosen(games).Select(chosen => chosen.Maker)
                     from mode in Enumerable.Range(0, maker.Stages.Length)
                     from stage in Enumerable.Range(1, maker.Stages[mode])
                     select (maker, mode: (GameMode)mode, stage);

        var all = stages.ToList();
        // Levels are checked on several threads, so a maker's Fault must not change shared state.
        // AsOrdered keeps the report in the order of game, mode and stage.
        var faults = all.AsParallel().AsOrdered().Select(s => (s, Fault: Fault(s.maker, s.mode, s.stage))).Where(f => f.Fault != null)
            .ToList();
        foreach (var (s, fault) in faults)
            Console.Error.WriteLine($"{s.maker.Path(s.mode, s.stage)}: {fault}");
        Console.WriteLine($"{all.Count - faults.Count} of {all.Count} levels are sound ({clock.Elapsed.TotalSeconds:0.0} s).");

        var others = Rooms.Files.Where(files => IsChosen(games, files.Name))
            .Select(files => (files.Name, Faults: files.Faults().ToList())).ToList();
        foreach (var (name, fault) in others.SelectMany(files => files.Faults.Select(fault => (files.Name, fault))))
            Console.Error.WriteLine($"{name}: {fault}");
        foreach (var (name, found) in others)
            Console.WriteLine($"{name}: {(found.Count == 0 ? "sound" : $"{found.Count} faults")}");
        return faults.Count == 0 && others.TrueForAll(files => files.Faults.Count == 0) ? 0 : 1;
    }

    /// <summary>
    /// Null means sound. An exception becomes the fault's text, so one broken level doesn't end the
    /// check of the others.
    /// </summary>
    static string? Fault(LevelMaker maker, GameMode mode, int stage)
    {
        try
        {
            return Resources.Text(maker.Path(mode, stage)) is { } text ? maker.Fault(text, mode, stage) : "is missing";
        }
        catch (Exception failure)
        {
            return failure.ToString();
        }
    }

    static bool IsChosen(string[] names, string name) => names.Length == 0 || names.Contains(name, StringComparer.OrdinalIgnoreCase);

    /// <summary>
    /// There is no yield here, so an unknown name throws at the call and not when the result is
    /// first read.
    /// </summary>
    static IEnumerable<(GameName Game, LevelMaker Maker)> Chosen(string[] names)
    {
        foreach (var name in names)
            if (!Array.Exists(Rooms.Puzzles, puzzle => IsChosen([name], puzzle.Game.ToString()))
                && !Array.Exists(Rooms.Files, files => IsChosen([name], files.Name)))
                throw new ArgumentException($"There are no levels of \"{name}\". Known: "
                    + string.Join(", ", Rooms.Puzzles.Select(puzzle => puzzle.Game.ToString()).Concat(Rooms.Files.Select(f => f.Name))));
        return Rooms.Puzzles.Where(puzzle => IsChosen(names, puzzle.Game.ToString())).Select(puzzle => (puzzle.Game, puzzle.Levels));
    }
}
