using System.Runtime.InteropServices;

namespace Parlour.Engine;

/// <summary>
/// The memory of large pictures. It is kept for the next ones: new memory has to be found and cleared by the system, which takes longer
/// than to draw most pictures.
/// </summary>
static unsafe class PictureMemory
{
    /// So many bytes wait unused at most.
    const long Most = 48 << 20;

    /// Those that wait longest come first.
    static readonly List<(nint Place, int Size)> Free = [];
    static long unused;

    /// <summary>
    /// Memory for so many bytes, and how much it really is: up to twice as much, for pictures seldom have the same size. What was drawn
    /// there before still stands in it.
    /// </summary>
    public static (nint Place, int Size) Take(int bytes)
    {
        lock (Free)
        {
            var closest = Free.Where(memory => memory.Size >= bytes && memory.Size / 2 <= bytes).DefaultIfEmpty()
                .MinBy(memory => memory.Size);
            if (closest.Size > 0)
            {
                Free.Remove(closest);
                unused -= closest.Size;
                return closest;
            }
        }
        return ((nint)NativeMemory.Alloc((nuint)bytes), bytes);
    }

    /// <param name="place">Where it lies.</param>
    /// <param name="size">How much it really is.</param>
    public static void Return(nint place, int size)
    {
        lock (Free)
        {
            Free.Add((place, size));
            unused += size;
            while (unused > Most)
            {
                unused -= Free[0].Size;
                NativeMemory.Free((void*)Free[0].Place);
                Free.RemoveAt(0);
            }
        }
    }

    /// <summary>Gives back what waits unused.</summary>
    public static void Clear()
    {
        lock (Free)
        {
            foreach (var (place, _) in Free)
                NativeMemory.Free((void*)place);
            Free.Clear();
            unused = 0;
        }
    }
}
