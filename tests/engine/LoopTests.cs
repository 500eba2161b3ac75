/*
 * Checks what happens in and between the frames of a run without a window: scenes, routines,
 * timers, tweens, background work and the log. A test starts an app with Toolkit.Start, sets
 * things going through the static App members and then moves time on, either by seconds with
 * HeadlessHost.Run or by a single frame with app.Step. Time.Step is the length of one frame, so
 * Run(Time.Step * 2) means two of them. Results are gathered in lists and counters and compared
 * while the app still lives, so what its disposal causes doesn't count.
 */
namespace Parlour.Tests.Engine;

public class LoopTests
{
    /// What a busy machine may take to begin or end another thread.
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(20);

    /// <summary>
    /// Writes its life into a list that it may share with others, so that the order among several
    /// objects can be seen. With endsAtOnce it destroys itself while it is being created, and must
    /// then never start.
    /// </summary>
    sealed class Probe(List<string> log, string name, bool endsAtOnce = false) : SceneObject
    {
        protected override void Created()
        {
            log.Add(name + " created");
            if (endsAtOnce)
                Destroy();
        }

        protected override void Started() => log.Add(name + " started");
        protected override void Destroyed() => log.Add(name + " destroyed");
    }

    /// <summary>
    /// Hands out the very objects it was given. A scene gets new ones on each load only because the
    /// function passed to Scenes.Add makes them.
    /// </summary>
    sealed class Listed(params SceneObject[] objects) : Scene
    {
        public override IEnumerable<SceneObject> Objects() => objects;
    }

    [Fact]
    public void A_scene_is_created_as_a_whole_before_anything_in_it_starts()
    {
        using var app = Toolkit.Start();
        var log = new List<string>();
        App.Scenes.Changed += name => log.Add("now " + name);
        var kept = new Probe(log, "kept");

        App.Scenes.Add("one", () => new Listed(kept, new Probe(log, "a"), new Probe(log, "b", endsAtOnce: true)));
        App.Scenes.Add("two", () => new Listed());
        App.Scenes.Load("one");
        // Load only asks for the scene. The change comes with the next frame.
        Assert.Equal("", App.Scenes.Active);
        HeadlessHost.Run(Time.Step * 2);
        // Has to come before the next scene is loaded, or the object would be destroyed along with
        // the old one.
        kept.Keep();
        App.Scenes.Load("two");
        HeadlessHost.Run(Time.Step);
        // Both created lines stand before the first started one. "b" has gone before the scene
        // counts as active, so it has no started line, and "kept" has no destroyed one, as it
        // moves on into the second scene.
        Assert.Equal(["kept created", "a created", "b created", "b destroyed", "now one", "kept started", "a started", "a destroyed",
            "now two"], log);
    }

    /// <summary>
    /// Fails at the moment when it is to leave, which puts the change of scenes to the test.
    /// </summary>
    sealed class Stubborn : SceneObject
    {
        protected override void Disabled() => throw new InvalidOperationException("I stay");
    }

    [Fact]
    public void A_change_of_scenes_survives_what_fails_on_its_way()
    {
        using var app = Toolkit.Start();
        var log = new List<string>();
        // Added first on purpose: the listener that keeps the messages must still be reached after
        // this one has thrown.
        Log.Written += _ => throw new InvalidOperationException("a listener");
        Log.Written += entry => log.Add(entry.Message);
        App.Scenes.Add("one", () => new Listed(new Stubborn(), new Probe([], "other")));
        App.Scenes.Add("two", () => new Listed());
        App.Scenes.Load("one");
        HeadlessHost.Run(Time.Step * 2);
        App.Scenes.Load("two");
        HeadlessHost.Run(Time.Step * 2);
        // The object that throws is gone from the scene as well, and so is the one listed after
        // it.
        Assert.Equal(("two", 0), (App.Scenes.Active, App.Scenes.Objects.Count));
        // Single allows exactly one entry, so the listener's own failure must not be logged in its
        // turn.
        Assert.Contains("I stay", log.Single());
    }

    /// <summary>
    /// The scene that is wanted already has the name of the active one, so IsDone can't be told
    /// from the name. It must wait for the change itself, which takes a frame even after Allow.
    /// </summary>
    [Fact]
    public void A_scene_that_loads_itself_anew_has_arrived_only_then()
    {
        using var app = Toolkit.Start();
        App.Scenes.Add("one", () => new Listed());
        App.Scenes.Load("one");
        HeadlessHost.Run(Time.Step * 2);
        var load = App.Scenes.LoadAsync("one");
        load.Allow();
        Assert.False(load.IsDone);
        HeadlessHost.Run(Time.Step);
        Assert.True(load.IsDone);
    }

    [Fact]
    public void One_frame_runs_input_timers_tweens_and_routines_in_their_order()
    {
        using var app = Toolkit.Start();
        var log = new List<string>();
        IEnumerable<Wait> Steps()
        {
            yield return Wait.NextFrame;
            log.Add("routine");
            yield return Wait.EndOfFrame;
            log.Add("end of frame");
        }

        // The press needs something to hit: the pane takes touches, covers the point 10, 10 and is
        // on the stage by way of its window.
        var pane = new Component { Opaque = true };
        pane.Resize(640, 1136);
        pane.TouchBegin.Add(() => log.Add("input"));
        new Window { ContentPane = pane }.Show();
        // Runs at once up to its first wait, so "routine" is logged only in the frame that
        // follows. These things are set up in another order than the expected one, so the result
        // shows the loop's order and not the order of the calls.
        App.Routines.Start(Steps());
        App.Timers.CallLater(() => log.Add("timer"));
        Tween.Run(_ => log.Add("tween"), 0);
        App.Input.PostPress(new(10, 10));
        app.Step(() => log.Add("draw"));
        Assert.Equal(["input", "routine", "timer", "tween", "draw", "end of frame"], log);
    }

    [Fact]
    public void What_an_object_has_begun_ends_with_it()
    {
        using var app = Toolkit.Start();
        var steps = 0;
        IEnumerable<Wait> Steps()
        {
            // The count rises when the routine goes on after a wait. Start brings it to the first
            // wait with 0, one frame makes it 1, and after the owner's end it must stay there,
            // though 0.1 seconds hold several frames.
            for (; ; steps++)
                yield return Wait.NextFrame;
        }

        var owner = App.Scenes.Add(new Probe([], "owner"));
        owner.Start(Steps());
        HeadlessHost.Run(Time.Step);
        owner.Destroy();
        HeadlessHost.Run(0.1f);
        Assert.Equal(1, steps);
    }

    /// <summary>A search would go on for minutes, and slow down whatever comes next.</summary>
    [Fact]
    public void Work_on_another_thread_is_cancelled_when_its_owner_ends()
    {
        using var app = Toolkit.Start();
        using ManualResetEvent began = new(false), cancelled = new(false);
        var owner = App.Root.AddChild(new Component());
        var results = 0;
        Background.Run(owner, cancel =>
        {
            // The work itself waits for this signal, so it ends early only if the cancelling
            // really reaches it.
            using var heard = cancel.Register(() => cancelled.Set());
            began.Set();
            return cancelled.WaitOne(Patience);
        }, _ => results++);
        // Without this wait the owner could be gone before the work has begun, and nothing would
        // have been cancelled in its midst.
        Assert.True(began.WaitOne(Patience));
        owner.Dispose();
        Assert.True(cancelled.WaitOne(Patience));
        // Gives a result some frames in which it could still arrive. It must not, since its owner
        // has ended.
        HeadlessHost.Run(0.1f);
        Assert.Equal(0, results);
    }

    [Fact]
    public void Steps_within_steps_take_no_frame_of_their_own_and_clean_up_from_the_inside()
    {
        using var app = Toolkit.Start();
        var log = new List<string>();
        IEnumerable<Wait> Inner(string name)
        {
            try
            {
                log.Add($"{name} begins");
                yield return Wait.NextFrame;
            }
            finally
            {
                log.Add($"{name} ends");
            }
        }
        IEnumerable<Wait> Outer()
        {
            try
            {
                // Even steps that hold nothing must not cost a frame: "first begins" is expected
                // right after Start.
                yield return Wait.Through([]);
                yield return Wait.Through(Inner("first"));
                yield return Wait.Through(Inner("second"));
            }
            finally
            {
                log.Add("outer ends");
            }
        }

        var routine = App.Routines.Start(Outer());
        Assert.Equal(["first begins"], log);
        HeadlessHost.Run(Time.Step);
        // One frame ends the first steps and begins the second. Stop then runs the inner finally
        // block before the outer one, as the last assertion shows.
        Assert.Equal(["first begins", "first ends", "second begins"], log);
        routine.Stop();
        Assert.Equal(["second ends", "outer ends"], log[3..]);
    }

    [Fact]
    public void A_failing_callback_is_logged_and_stops_nobody_else()
    {
        using var app = Toolkit.Start();
        var errors = 0;
        Log.Written += entry => errors += entry.Level == LogLevel.Error ? 1 : 0;
        var calls = 0;
        App.Timers.AddUpdate(() => throw new InvalidOperationException("broken"));
        App.Timers.AddUpdate(() => calls++);
        HeadlessHost.Run(Time.Step * 4);
        // Four frames make four calls, although the update added before it throws. That one may be
        // logged only once, not anew with each frame.
        Assert.Equal(4, calls);
        Assert.Equal(1, errors);
    }

    sealed class ClosedTerminal : StringWriter
    {
        /// <summary>
        /// Only this overload throws, so the test has a point just as long as the log writes its
        /// lines with it.
        /// </summary>
        public override void WriteLine(string? value) => throw new IOException("Input/output error");
    }

    sealed class Torn : Component
    {
        protected override void OnDispose() => throw new InvalidOperationException("I stay");
    }

    [Fact]
    public void A_run_has_its_thread_for_itself_until_it_ends_even_badly()
    {
        // The exception from Torn comes up while the app is being disposed. It must not leave the
        // using block, and the app must have ended all the same.
        using (Toolkit.Start())
            App.Root.AddChild(new Torn());
        Assert.False(App.IsRunning);
        // Left behind as by a test that fails: no other test may suffer from it.
        var next = Toolkit.Start();
        // A second start on the same thread is refused, and the refusal must leave the running app
        // in its place.
        Assert.Throws<InvalidOperationException>(Toolkit.Start);
        Assert.Same(next, App.Current);
    }

    [Fact]
    public void The_log_goes_on_when_its_terminal_has_been_closed()
    {
        using var app = Toolkit.Start();
        var log = new List<string>();
        Log.Written += entry => log.Add(entry.Message);
        // Console.Error belongs to the whole process, so it is put back in a finally block even if
        // logging throws.
        var terminal = Console.Error;
        Console.SetError(new ClosedTerminal());
        try
        {
            Log.Error("nobody reads this");
        }
        finally
        {
            Console.SetError(terminal);
        }
        Assert.Equal(["nobody reads this"], log);
    }

    [Fact]
    public void Held_time_stops_what_is_scaled_and_keeps_the_scale_that_was_set_meanwhile()
    {
        using var app = Toolkit.Start();
        var (scaled, real) = (0f, 0f);
        Tween.To(() => scaled, v => scaled = v, 1, 1).By(Eases.Linear);
        Tween.To(() => real, v => real = v, 1, 1).By(Eases.Linear).Unscaled();
        var hold = App.Time.Hold();

        HeadlessHost.Run(0.5f);
        App.Time.Scale = 2;
        Assert.Equal((0f, 0.5f), (scaled, MathF.Round(real, 1)));
        hold.Dispose();
        // Disposing a second time must change nothing.
        hold.Dispose();
        HeadlessHost.Run(0.25f);
        // A quarter of a second at the scale of 2 makes 0.5. Had the scale set during the hold
        // been lost, it would be 0.25.
        Assert.Equal(0.5f, scaled, 0.05f);
    }

    [Fact]
    public void Colours_glide_over_what_lies_between_and_arrive_exactly()
    {
        using var app = Toolkit.Start();
        var color = SKColors.Black;
        Tween.To(() => color, c => color = c, new(200, 100, 50), 1).By(Eases.Linear);
        HeadlessHost.Run(0.5f);
        Assert.InRange(color.Red, 95, 105);
        // Together 1.1 seconds, more than the tween lasts, so the end colour must be met exactly
        // and not just nearly.
        HeadlessHost.Run(0.6f);
        Assert.Equal(new(200, 100, 50), color);
    }

    /// <summary>
    /// The value is 9 beforehand, and the first picture must already show 0: timers come before
    /// tweens, so the new tween is set to its start in the same frame. In the second frame the
    /// first tween ends and the next begins, so 5 is seen and not the 1 between them. The third is
    /// one step further.
    /// </summary>
    [Fact]
    public void What_a_tween_moves_is_never_seen_before_its_start()
    {
        using var app = Toolkit.Start();
        var seen = new List<float>();
        var value = 9f;
        // One starts on a press, the other at the end of the first.
        App.Timers.CallLater(() => Tween.Run(t => value = t, Time.Step).By(Eases.Linear)
            .OnComplete(() => Tween.Run(t => value = 5 + t, 1).By(Eases.Linear)));
        for (var i = 0; i < 3; i++)
            app.Step(() => seen.Add(value));
        Assert.Equal([0, 5, 5 + Time.Step], seen, (a, b) => Math.Abs(a - b) < 0.01f);
    }

    [Theory]
    [InlineData(1, 10)]
    [InlineData(2, 0)]
    public void A_tween_that_goes_back_and_forth_ends_where_its_last_run_leads(int runs, float end)
    {
        using var app = Toolkit.Start();
        var value = 0f;
        // A run takes 0.5 seconds. After 0.4 the value is 8. After 0.8 a single run rests at 10,
        // while the second of two is 0.3 seconds into its way back, at 10 − 6 = 4. After 1.2 both
        // are over.
        Tween.To(() => value, v => value = v, 10, 0.5f).By(Eases.Linear).Loop(runs, backAndForth: true);
        HeadlessHost.Run(0.4f);
        Assert.InRange(value, 7.5f, 8.5f);
        HeadlessHost.Run(0.4f);
        Assert.Equal(runs == 1 ? 10 : 4, value, 0.5f);
        HeadlessHost.Run(0.4f);
        Assert.Equal(end, value);
    }

    [Fact]
    public void A_tween_reads_its_start_when_its_delay_is_over()
    {
        using var app = Toolkit.Start();
        var value = 0;
        Tween.To(() => value, v => value = v, 10, 0.1f).After(0.5f);
        HeadlessHost.Run(0.3f);
        value = 100;
        HeadlessHost.Run(0.22f);
        // At 0.52 seconds the tween has run for 0.02 of its 0.1, so it is still near 100. Had it
        // read its start when it was made, it would lie between 0 and 10.
        Assert.InRange(value, 50, 100);
        HeadlessHost.Run(0.2f);
        Assert.Equal(10, value);
    }

    [Fact]
    public void A_sequence_runs_its_parts_after_and_beside_each_other_as_often_as_it_should()
    {
        using var app = Toolkit.Start();
        var log = new List<string>();
        var (a, b) = (0f, 0f);
        // The joined parts run side by side, and the call waits for the longer one, until 0.4.
        // With the pause a round takes 0.6 seconds: the first run ends at 0.5, during the rest,
        // and the second at 1.5, after both rounds are over at 1.2.
        Tween.Sequence().Append(Tween.To(() => a, v => a = v, 1, 0.2f)).Join(Tween.To(() => b, v => b = v, 1, 0.4f))
            .Call(() => log.Add($"{a} {b}")).Pause(0.2f).Call(() => log.Add("rested")).Loop(2).OnComplete(() => log.Add("done"));
        HeadlessHost.Run(0.5f);
        Assert.Equal(["1 1"], log);
        HeadlessHost.Run(1);
        Assert.Equal(["1 1", "rested", "1 1", "rested", "done"], log);
    }

    [Fact]
    public void A_sequence_that_is_stopped_leaves_none_of_its_parts_behind()
    {
        using var app = Toolkit.Start();
        var owner = new Graph();
        // Loops without end, so only Kill or the end of its owner can stop it. The test does one
        // to each sequence and then expects no tween at all to be left, neither the sequences nor
        // their parts.
        Sequence Make() => Tween.Sequence().Append(Tween.Run(_ => { }, 1)).Append(Tween.Run(_ => { }, 1)).Loop(-1).For(owner);
        var stopped = Make();
        Make();
        HeadlessHost.Run(0.2f);
        stopped.Kill();
        owner.Dispose();
        HeadlessHost.Run(0.1f);
        Assert.Equal(0, App.Tweens.Count);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_sequence_keeps_its_order_also_when_all_of_it_falls_into_one_frame(bool isCutShort)
    {
        using var app = Toolkit.Start();
        var (value, seen) = (0f, new List<float>());
        var sequence = Tween.Sequence().Append(Tween.To(() => value, v => value = v, 10, 0.001f)).Call(() =>
        {
            seen.Add(value);
            value = 2;
        }).Append(Tween.Run(_ => seen.Add(value), 0.001f));

        if (isCutShort)
            sequence.Complete();
        HeadlessHost.Run(0.1f);
        // The call sees the first part's end, 10, and the last part sees the 2 that the call has
        // set. A first part that wrote its end once more would show 10 again. With Complete this
        // happens before any frame, and the run afterwards must add nothing.
        Assert.Equal([10, 2], seen);
        Assert.False(sequence.IsRunning);
    }
}
