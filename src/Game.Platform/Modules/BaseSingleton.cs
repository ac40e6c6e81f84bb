namespace Game.Platform.Modules;

/// <summary>Base class of the runtime modules: components that the whole program shares.</summary>
public abstract partial class BaseSingleton : Behaviour
{
    [Dependency] private static partial Family Shared { get; }

    /// <summary>True while the program ends, so that late callers do not create a module again.</summary>
    protected static bool IsQuitting
    {
        get => Shared.IsQuitting;
        set => Shared.IsQuitting = value;
    }

    /// <summary>Keeps a manager when scenes change. A second one of its type is refused, and stays in its scene.</summary>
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
