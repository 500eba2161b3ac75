namespace Parlour;

/// <summary>Scene objects that are there as long as the program runs, whatever scene it shows: ads, toast, rating.</summary>
static class Kept
{
    sealed class Single<T>
    {
        public T? Value;
    }

    public static T One<T>() where T : SceneObject, new()
    {
        var single = App.One<Single<T>>();
        if (single.Value != null)
            return single.Value;
        single.Value = new();
        single.Value.Keep();
        return App.Scenes.Add(single.Value);
    }
}
