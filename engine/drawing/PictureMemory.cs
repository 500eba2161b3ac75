using System.Runtime.InteropServices;

namespace Parlour.Engine;

/// <summary>
/// The memory of large pictures. It is kept for the next ones: new memory has to be found and cleared by the system, which takes longer
/// than to draw most pictures.
/// </summary>
static unsafe class PictureMemory
{
    /// So many pictures as large as the largest wait unused: on a dense display they take four times the room. Never more than this.
    const int MostPictures = 8;
    const long Most = 96 << 20;

    static readonly Dictionary<int, Stack<nint>> Free = [];
    static long unused, largest;

    /// <summary>Cleared memory for so many bytes.</summary>
    public static nint Take(int bytes)
    {
        var size = Size(bytes);
        nint found = 0;
        lock (Free)
        {
            largest = Math.Max(largest, size);
            if (Free.TryGetValue(size, out var stack) && stack.TryPop(out found))
                unused -= size;
        }
        if (found == 0)
            found = (nint)NativeMemory.Alloc((nuint)size);
        NativeMemory.Clear((void*)found, (nuint)bytes);
        return found;
    }

    public static void Return(nint memory, int bytes)
    {
        var size = Size(bytes);
        lock (Free)
            if (unused + size <= Math.Min(Most, MostPictures * largest))
            {
                if (!Free.TryGetValue(size, out var stack))
                    Free[size] = stack = [];
                stack.Push(memory);
                unused += size;
                return;
            }
        NativeMemory.Free((void*)memory);
    }

    /// <summary>Gives back what waits unused.</summary>
    public static void Clear()
    {
        lock (Free)
        {
            foreach (var memory in Free.Values.SelectMany(stack => stack))
                NativeMemory.Free((void*)memory);
            Free.Clear();
            unused = largest = 0;
        }
    }

    /// <summary>Pictures of about the same size can follow each other: eight sizes lie between one and its double.</summary>
    static int Size(int bytes)
    {
        var step = Math.Max(1 << 12, (int)System.Numerics.BitOperations.RoundUpToPowerOf2((uint)bytes) / 16);
        return (bytes + step - 1) / step * step;
    }
}
