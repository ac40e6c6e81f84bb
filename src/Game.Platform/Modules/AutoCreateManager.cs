namespace Game.Platform.Modules;

/// <summary>A module that is created at its first use, and is kept when scenes change.</summary>
public abstract class AutoCreateManager<T> : AutoCreateSingleton<T> where T : AutoCreateManager<T>, new()
{
    protected override void Awake() => Persist(IsValid);
}
