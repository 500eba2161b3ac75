namespace Parlour;

/// <summary>One room of the game: its UI package, the classes of that package, and the windows it holds.</summary>
public sealed record Room(string Package, Action BindAll, params RoomWindow[] Windows);

/// <summary>A window of a room.</summary>
/// <param name="Id">Its identifier.</param>
/// <param name="WindowType">Its class.</param>
/// <param name="Skin">Makes its content.</param>
/// <param name="Panel">Makes a panel of another room that stands above it and ends with it.</param>
public sealed record RoomWindow(WindowId Id, Type WindowType, Func<Component> Skin, Func<Component>? Panel = null);

/// <summary>Enters every window and template of <see cref="Rooms"/>, once a run and before the first window opens.</summary>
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
        foreach (var (path, make) in Rooms.Templates)
            Resources.Register(path, make);
    }

    static void InitWindowPackage(Room room)
    {
        room.BindAll();
        foreach (var window in room.Windows)
            WindowManager.Add(window.Id, room.Package, window.WindowType, window.Skin, window.Panel);
    }
}
