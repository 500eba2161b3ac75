using System.Runtime.CompilerServices;

namespace Parlour.Tests;

static class Quiet
{
    /// <summary>
    /// Hundreds of tests provoke errors on purpose. On the error stream they would bury the one that failed; whoever
    /// asks for them hears them in <see cref="TestGame.Complaints"/>.
    /// </summary>
    [ModuleInitializer]
    internal static void Begin() => Console.SetError(TextWriter.Null);
}
