namespace Parlour;

/// <summary>One room of the game: its UI package, the classes of that package, and the windows it holds.</summary>
public sealed record Room(string Package, Action BindAll, params RoomWindow[] Windows);

/// <summary>A window of a room.</summary>
public sealed record RoomWindow(WindowId Id, Type WindowType, Func<Component> Skin);

/// <summary>Enters every window of <see cref="Rooms"/>, once a run and before the first one opens.</summary>
public static class WinTool
{
    sealed class State
    {
        public bool IsRegistered;
    }

    public static void RegisteWindows()
    {
        var state = App.One<State>();
        if (state.IsRegistered)
            return;
        state.IsRegistered = true;
        foreach (var room in Rooms.All)
            InitWindowPackage(room);
    }

    static void InitWindowPackage(Room room)
    {
        room.BindAll();
        foreach (var window in room.Windows)
            WindowManager.Add(window.Id, room.Package, window.WindowType, window.Skin);
    }
}
