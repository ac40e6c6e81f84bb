namespace Game.Platform.Modules;

/// <summary>The root of the runtime modules, which are components that the whole program shares.</summary>
public abstract partial class BaseSingleton : Behaviour
{
    [Dependency] private static partial Family Shared { get; }

    /// <summary>Set once the program ends, so that late callers bring no module back to life.</summary>
    protected static bool IsQuitting
    {
        get => Shared.IsQuitting;
        set => Shared.IsQuitting = value;
    }

    /// <summary>Lets a manager outlive its scene; a second one of its kind is refused and stays where it is.</summary>
    private protected void Persist(bool hasPredecessor)
    {
        if (hasPredecessor)
            throw new InvalidOperationException("Duplicated manager");

        SceneObject.KeepAcrossScenes();
    }

    private sealed class Family
    {
        public bool IsQuitting { get; set; }
    }
}
