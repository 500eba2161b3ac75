namespace Parlour.Engine;

/// <summary>
/// Work on another thread that belongs to something on screen. It ends with its owner, and its result arrives on the game's thread.
/// The work itself may touch neither <see cref="App"/> nor anything that is drawn.
/// </summary>
public static class Background
{
    /// <param name="owner">Whose end cancels the work: a scene object, an element, or whatever calls App.Routines.Stop(this).</param>
    /// <param name="work">Runs elsewhere. It should look at its token often; once that is cancelled, nobody waits for a result.</param>
    /// <param name="done">Gets the result, in one of the next frames.</param>
    /// <param name="failed">Hears of a failure, which is logged in any case.</param>
    /// <returns>The wait for the result. Stopping it cancels the work.</returns>
    public static Routine Run<T>(object owner, Func<CancellationToken, T> work, Action<T> done, Action? failed = null)
    {
        return App.Routines.Start(Steps(), owner);

        IEnumerable<Wait> Steps()
        {
            using var cancel = new CancellationTokenSource();
            var token = cancel.Token;
            // A thread of its own: the shared ones may all be busy, and the player waits for this.
            var task = Task.Factory.StartNew(() => work(token), token, TaskCreationOptions.LongRunning, TaskScheduler.Default);
            try
            {
                // Never within this call, however quick the work is: who began it isn't ready for a result yet.
                do
                {
                    yield return Wait.NextFrame;
                    App.Host.WaitFor(task);
                }
                while (!task.IsCompleted);
            }
            finally
            {
                cancel.Cancel();
            }

            if (task.IsCompletedSuccessfully)
                done(task.Result);
            else
            {
                Log.Error($"Work for {owner} failed", task.Exception?.GetBaseException() ?? new OperationCanceledException());
                failed?.Invoke();
            }
        }
    }
}
